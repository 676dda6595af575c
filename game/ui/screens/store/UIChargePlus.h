#pragma once
#include "game/ui/framework/CUIWindow.h"

class ChargeActivity;
class RowPool;

/// A tier's row in `UIChargePlus`.
class ChargePlusSlot : public Component {
public:
    void Show(const ChargeActivity& tier);

    Ref<Label> m_content, m_value, m_max, notBtnLabel;
    Ref<Button> m_btn;
    Ref<RowPool> m_grid;

private:
    static const Type description;
};

/// Shows the running bonuses for purchases: groups of tiers, and how far the player has come. The server mails their
/// rewards, so there is nothing to claim here.
class UIChargePlus : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Activity/UIChargePlus";

    void Initialize() override;
    /// Stays with its group, while that runs.
    void RefreshUI() override;

    Ref<RowPool> Groups, Tiers;
    Ref<ScrollView> TierView;
    Ref<Label> Content1, Content2; ///< the time left, and the group's description

private:
    static const Type description;

    void update() override;

    void setActivityDict();
    void OnSub(int group);
    void GoToStore();

    /// The tiers by group: those that are open first, and then by id.
    Dictionary<int, List<Ref<ChargeActivity>>> activityDict;
    int nowGroup = -1;
    bool showMessage = false; ///< the group's end has been told
};
