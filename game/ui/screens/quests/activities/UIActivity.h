#pragma once
#include "game/ui/screens/quests/LiveWindow.h"

class Activity;
class ActivityInfo;
class ChargeActivity;
class RowPool;

/// The running and coming activities: their entries on the left, and the chosen one on the right, with its rewards and
/// the way to the feature that it concerns. It closes when there is none left.
class UIActivity : public LiveWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Activity/UIActivity";

    void Initialize() override;
    void RefreshUI() override;

    static std::string getChargeContent(const ChargeActivity& offer);

    Ref<RowPool> grid, RewardGrid;
    Ref<Picture> Emblem;
    Ref<Label> Title, ActivityTimeContent, ActivityContent, GoLabel, Chargelb, ChargeValue;
    Ref<SceneObject> ActivityReward;
    Ref<Button> GoBtn;

private:
    static const Type description;

    void updateTime() override;
    static void closeUIActivityRedNotify();
    void Choose(int index);
    void setUI(const ActivityInfo& entry);
    void ShowOffer(const ChargeActivity& offer);
    void OnGo(const Activity& activity);

    List<Ref<ActivityInfo>> activityInfoList;
    int m_chosen = 0;
};
