#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Item;
class Quest;
class RowPool;
class UIQuest;

/// A row of the quest window. Its button collects the reward, or leads to where the quest is done. A row can be filled
/// again and again, and does only what its latest state says.
class UIQuestData : public Component {
public:
    void Init(const Ref<UIQuest>& mainUI, const Ref<Quest>& q);
    /// The gifts of the player's daily packs; without one, the way to the store.
    void InitVIP(const Ref<UIQuest>& mainUI);
    /// The meal that is being served, or the next.
    void FreeStamina(const Ref<UIQuest>& mainUI);

    Ref<Picture> Icon;
    Ref<Label> Name, Tip, Progress, ButtonText, RewardText;
    Ref<engine::Button> Button;
    Ref<RowPool> RewardObj;
    Ref<Sprite> thisSprite;

private:
    static const Type description;

    /// `target` is what lessons call the row.
    void Begin(const Ref<UIQuest>& mainUI, std::string target);
    void SetType(bool finished);
    void SetReward(const List<Ref<Item>>& items);
    void ShowDailyPacks();
    void RefreshFreeStamina();
    void OnButton() { m_onButton.callIfSet(); }

    Ref<UIQuest> m_window;
    std::string m_target;
    Action m_onButton;
};
