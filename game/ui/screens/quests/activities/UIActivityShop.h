#pragma once
#include "game/ui/screens/quests/LiveWindow.h"

class Activity;
class ActivityShopData;
class RowPool;
class UIWrapContent;

/// The shops that activities have opened: a button for each, and the chosen one's offers. It closes with that shop.
class UIActivityShop : public LiveWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Shop/UIActivityShop";

    void Initialize() override;
    bool OnUndo() override;
    void RefreshUI() override;

    /// Tells the player when it can't be paid.
    void BuyItem(const Ref<ActivityShopData>& item, const Action& onFinished = {});
    /// The same by way of the shops' dialog, which shows the first part of the price.
    void ShowItemData(const Ref<ActivityShopData>& item);

    Ref<Label> m_Title, m_CountDown;
    Ref<RowPool> m_Grid;
    Ref<UIWrapContent> m_Wrap;

private:
    static const Type description;

    void ChangeShop(int index);
    void FillRow(SceneObject& row, int index);
    void TellEnd();
    void updateTime() override;

    List<Ref<Activity>> m_activities; ///< as last drawn; each has a button
    Ref<Activity> m_Activity;         ///< the chosen one
    List<Ref<ActivityShopData>> m_offers;
    bool m_hasToldEnd = false;
};
