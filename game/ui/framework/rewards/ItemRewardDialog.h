#pragma once
#include "game/ui/framework/CUIWindow.h"

class Item;
class UIWrapContent;
namespace engine {
class Tween;
}

/// Shows what the player has received: items, or a prepaid card. It is opened by `CUIManager::ShowRewardDialog`.
/// Empty texts stand for the usual ones, and `onOK` runs when it closes.
class ItemRewardDialog : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/ItemRewardDialog";

    void Initialize() override;
    /// With `isblack`, two items stand on either side of a plus sign.
    void Init(const std::string& ok, const std::string& title, const List<Ref<Item>>& itemlist, const Action& onOK,
              bool isblack);
    void InitRuvoCard(const std::string& ok, const std::string& title, const Action& onOK, int cardMoney,
                      const std::string& cardNO, const std::string& cardPW);

    Ref<Button> OKBtn;
    Ref<Label> OKText, Title;
    Ref<GridLayout> WrapContent_S; ///< has a row for each of a few rewards
    Ref<UIWrapContent> WrapContent_B;
    Ref<Panel> scrollpanel;
    Ref<Sprite> plusSprite;

    Ref<SceneObject> RuvoCardGameObject;
    Ref<Tween> animatorRuvo;
    Ref<Label> lb_CardInfo, lb_CardNo, lb_CardPW;
    Ref<Button> btn_CardNo, btn_CardPW;

private:
    static const Type description;

    void SetFrame(const std::string& ok, const std::string& title, const Action& onOK);
    /// A place without an item stays open.
    void SetSmallData(const List<Ref<Item>>& places);
};
