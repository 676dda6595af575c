#pragma once
#include "game/model/shops/GoldHands.h"
#include "game/ui/framework/CUIWindow.h"

class GoldHandsLog;
class UIInfiniteScrollBar;
class UIWrapContent;

/// The gold hands, which the player knows as the Golden Touch: gems for coins, a use at a time or in a batch. The uses
/// of a reply are revealed one by one at the top of a log, and the offer follows them. Nothing can be bought meanwhile.
class UIGoldHands : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIGoldHands";

    void Initialize() override;
    void RefreshUI() override;
    /// The offer after the uses that have been revealed.
    GoldHandsOffer UIInformation() const;
    /// Opens the gem store.
    static void UseStore();

    // The offer
    Ref<Label> top_Explain;
    Ref<SceneObject> buy_UI, manyBuy_UI, manyBuy_Normal;
    Ref<Button> buy_Btn, manybuy_Btn;
    Ref<Label> buy_Gem, buy_Coin, manybuy_Gem, manybuy_Coin, many_Count, many_Vip, manybuy_Btn_Text;

    // In its place when the day's uses are made
    Ref<SceneObject> limit_UI;
    Ref<Label> limit_Label, max_Vip, Limit_Btn_Text;
    Ref<Button> vip_Btn;

    // The results
    Ref<SceneObject> firstLog; ///< stands in the log until it has a row
    Ref<UIWrapContent> WrapContent;
    Ref<ScrollView> scrollview_UI;
    Ref<UIInfiniteScrollBar> scrollbar;
    Ref<GoldHandsLog> logAction_Object; ///< the row that is being revealed
    Ref<ClipPlayer> loguse_Action;
    Ref<Button> fast_Btn; ///< skips the rest of a batch
    Ref<SceneObject> sucess_UI, fail_UI;
    Ref<Button> black_Btn; ///< dismisses the failure

private:
    static const Type description;

    void ShowOffer(const GoldHandsOffer& offer);
    void ShowLimit();
    void ButtonControl(bool enabled);

    void OnBuy();
    void OnManyBuy();
    void OnLimitButton();
    bool CheckCount();
    void OfferStore();
    void Exchange(int count);
    void OnReply(const GoldHands& exchange);

    Routine PlayAction(List<GoldHands::Use> uses);
    Routine TweenLog(float slideSeconds);
    Routine LogAction(GoldHands::Use use, float clipSpeed);
    void Getdata(const GoldHands::Use& use);
    void LogUI();

    List<GoldHands::Use> datalist; ///< the newest first
    int unrevealed = 0;
    bool _break = false;
};
