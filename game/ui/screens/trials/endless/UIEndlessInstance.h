#pragma once
#include "game/rules/TrialRules.h"
#include "game/ui/screens/quests/LiveWindow.h"

class EntryList;
struct EndlessFloor;

/// The endless dungeon: its floors from the top down, with the player on the next one to be played. `EndlessDungeon`
/// tells the rules. Two panels lie over the list when they are needed: the rules, and the choice of three chests, which
/// serves a reward floor as well as the jump to the record.
class UIEndlessInstance : public LiveWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Battle/UIEndlessInstance";

    /// After a battle the list stands where it was, and the player then goes down to the next floor.
    void settingUI(bool afterBattle);
    static List<EndlessFloor> GetLevelList();

    void Initialize() override;
    void RefreshUI() override;
    bool OnUndo() override;

    Ref<EntryList> Floors;
    Ref<Picture> AnimationIcon;
    Ref<SceneObject> _animation_UI, _rule_UI, reward_UI;
    Ref<ClipPlayer> _animation;
    Ref<Button> _rule_Btn, _rule_Close_Btn, _reset_Btn, _fast_Btn, _reward_Btn;
    Ref<Button> _reward1_Btn, _reward2_Btn, _reward3_Btn, _reward_Close_Btn;
    Ref<Label> _rule_Text, _resetandbuy, _record_Text, _sliver_Text, _gold_Text, _reward_rule_Text, _reward_score;

private:
    static const Type description;
    enum class RewardMode { floor, jump };

    void updateTime() override { RefreshCaptions(); }
    void RefreshCaptions();

    // The list
    /// In place of the one that is under way.
    void Move(Routine movement);
    void SetRowActions(bool areOn);
    /// So that the floor after that many stands in the second row.
    Routine TweenToNow(int progress, float strength);
    Routine ShowProgress();
    Routine Descend();
    Routine GotoRecord();
    Routine playsound();

    // The buttons and the fight
    void OnResetClick();
    void BuyInstanceCount();
    void OpenRanking();
    void PlayeFight(int levelID);
    void gofight(int levelID);

    // The chests (UIEndlessInstanceChests.cpp)
    void OnFastClick();
    void OpenRewardUI(RewardMode mode);
    List<int> FloorsOfChests() const;
    void GetReward(TrialRules::Chest choice);
    void TakeChest(TrialRules::Chest choice);
    void JumpToRecord(TrialRules::Chest choice);

    RewardMode m_rewardMode = RewardMode::floor;
    /// The jump was accepted but couldn't be paid, so the next tap on the first floor offers it again.
    bool _gotocheck = false;
    /// The list's movement, and where its view stands at the top.
    Routine m_movement;
    std::optional<Vec3> m_listTop;
};
