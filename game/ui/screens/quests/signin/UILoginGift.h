#pragma once
#include "game/ui/screens/quests/LiveWindow.h"

class Item;
class RowPool;

/// The month's sign-in calendar. It takes today's free sign by itself, and offers to make up missed days for gems.
///
/// From a sign's request until its reward window has closed the calendar is busy, and can be neither used nor left.
class UILoginGift : public LiveWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UILoginGift";

    void Initialize() override;
    bool OnUndo() override;
    void RefreshUI() override;

    static std::string getMonthString(int month);
    /// Offers the next day for gems, also one that is ahead of the calendar.
    void SignFinsh();

    Ref<RowPool> _item_Grid;
    Ref<Label> _title2, _title3, _title4, _cost;
    Ref<Button> _sign_Btn;
    Ref<SceneObject> CostIcon, _gift_Rule_UI;

private:
    static const Type description;

    void ShowMakeUpOffer();
    /// Follows a new day.
    void updateTime() override;
    bool IsMonthOver() const;
    void ToggleRules();

    /// Takes what is the player's for nothing: first the VIP shares that are owed, then today's sign.
    void TakeFreeGifts();
    void TakeFreeSign();
    void OnMakeUp();
    void SendSign();
    void ShowResult(const Ref<Item>& gift);
    void SignRelock();

    int _daymonth = 0, _dayyear = 0;
    int todaydate = 0;
    bool _onSign = false;
    bool m_hasTriedFreeSign = false; ///< today; one that has failed isn't repeated by itself
    bool m_hasToldEnd = false;
};
