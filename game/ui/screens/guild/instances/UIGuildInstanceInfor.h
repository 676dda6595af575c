#pragma once
#include "game/ui/framework/CUIWindow.h"

class ItemSlot;

/// One of the guild's instances: its progress and drops, and the ways to its ranking, its queues and its battle.
class UIGuildInstanceInfor : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Guild/UIGuildInstanceInfor";

    void Initialize() override;
    /// Shows the progress and the plays as they are known now: a new day brings the plays back.
    void RefreshUI() override;
    /// `points` are the guild's, and `plays` the player's.
    void SettingData(int levelID, int points, int plays);
    /// What the level's monsters may drop, each once.
    static List<std::string> GetDropItemList(int levelID);

    Ref<Picture> Painting;
    Ref<Label> _title_Text, _title_Explain_Text, _grade_Rate, _useCount;
    Ref<Sprite> BarFill;
    List<Ref<ItemSlot>> Drops;
    Ref<Button> _rank_Btn, _gift_Btn, _ready_Btn;
    Ref<SceneObject> _cuihint;

private:
    static const Type description;

    int LevelValue(std::string_view column) const;
    void RefreshHint();
    void OpenRanking();
    void OpenQueues();
    void Challenge();
    void StartBattle();

    int _levelID = 0;
    int m_playsLeft = 0;
    float rate = 0;
};
