#pragma once
#include "game/foundation/Engine.h"

class BossViewHandler;
class HUDBossBtn;
class NPCController;

/// A row of the bosses' faces beside the large bar: a tap on one turns the camera to that boss. Bosses beyond the third
/// wait until a button is free. No battle shows it at present.
class HUDBossHPSelector : public Component {
public:
    static constexpr int MaxButtons = 3;
    static constexpr float ButtonSpacing = 60;

    /// The mark moves to the button of the camera's boss.
    void Init(const Ref<SceneObject>& buttonTemplate, const Ref<SceneObject>& mark,
              const Ref<BossViewHandler>& handler);
    void Register(const Ref<NPCController>& npc);
    void UnRegister(const Ref<NPCController>& npc);
    /// Gives a free button to the boss that has waited longest.
    void Refresh();
    /// These count the button as used. The first makes one when none is free; nothing when that is impossible.
    Ref<HUDBossBtn> GetBossBtn();
    Ref<HUDBossBtn> GetUnusedBossBtn();
    void SetTexture(HUDBossBtn& button, const Ref<NPCController>& npc);
    void OnChangeTarget(const Ref<NPCController>& npc);

private:
    static const Type description;

    void whenStarted() override;

    Ref<HUDBossBtn> ButtonOf(const Ref<NPCController>& npc) const;
    void ArrangeButtons();

    Ref<SceneObject> bossBtnPrefab, selectMark;
    Ref<BossViewHandler> viewHandler;
    List<Ref<HUDBossBtn>> unusedBossBtns, usedBossBtns;
    /// Those that wait.
    List<Ref<NPCController>> npcs;
};
