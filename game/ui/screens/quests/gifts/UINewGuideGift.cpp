#include "game/ui/screens/quests/gifts/UINewGuideGift.h"

#include "engine/animation/PoseTweens.h"
#include "engine/render/Texture.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/items/Item.h"
#include "game/model/player/PlayerSignIn.h"
#include "game/model/quests/NewGuide.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/framework/lists/RowPool.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/tutorial/NewGuideButton.h"

DESCRIBE(UINewGuideGift, gift, bigTexture, LastDay, LastDayTaken, ("private"), m_owesGift, m_isOfToday)
DESCRIBE(UINewGuideGiftSlot, Cell, _day, Name, finish_Animation, not_Black, back_Sfx)

namespace {

constexpr int giftsPerWeek = 7;

const ScreenPlug newcomerGiftPlug(ScreenLinks::NewcomerGifts,
                                  [](SceneObject& window, int day, const Ref<Texture>& picture) {
                                      window.get<UINewGuideGift>()->SetingUI(day, picture);
                                  });

/// The days count from 1, in the order of the rows.
TableRow NewcomerGiftOf(int day) {
    auto& table = TheTables().mnewguidegiftTable;
    return day <= table.Count() ? table.Row(table.GetIDList()[day - 1]) : TableRow();
}

} // namespace

void UINewGuideGift::SetingUI(int day, const Ref<Texture>& picture) {
    if (picture) bigTexture->setTexture(picture);
    if (day != 0) InitSign(day);
    else InitNormal();
}

bool UINewGuideGift::OnUndo() { return m_owesGift || CUIWindow::OnUndo(); }

void UINewGuideGift::RefreshUI() {
    if (!m_owesGift && m_isOfToday && The<PlayerSignIn>().guidegiftstate == 0) OnClose();
}

void UINewGuideGift::InitSign(int day) {
    NewGuide::Instance()->SetNewGuidePoint(NewGuide::NewcomerGift);
    m_owesGift = true;
    ShowWeek(day, day);
    if (day % giftsPerWeek == 0) ShowReward(day);
    else gift->At<UINewGuideGiftSlot>(day % giftsPerWeek - 1)->SetToday({this, [this, day] { ShowReward(day); }});
    TheWindows().UpdateHintUI(HintType::eGuideTalmoGift);
}

void UINewGuideGift::InitNormal() {
    const int taken = The<PlayerSignIn>().GuideGiftCount();
    ShowWeek(std::min(taken + 1, TheTables().mnewguidegiftTable.Count()), taken);
    MarkHintSeen(HintType::eGuideTalmoGift, concat(taken));
}

void UINewGuideGift::ShowWeek(int day, int taken) {
    m_isOfToday = The<PlayerSignIn>().guidegiftstate != 0;
    const int firstDay = (day - 1) / giftsPerWeek * giftsPerWeek + 1, lastDay = firstDay + giftsPerWeek - 1;
    gift->Show<UINewGuideGiftSlot>(giftsPerWeek - 1, [=](UINewGuideGiftSlot& cell, int i) {
        cell.GiftSetting(firstDay + i, firstDay + i <= taken);
    });
    const Item last(NewcomerGiftOf(lastDay).Get("ItemID", ""));
    LastDay->setText(concat(FillText("UI110018", {{"%day", lastDay}}), '\n', last.ColorName()));
    LastDayTaken->setActive(lastDay <= taken);
}

// The gift is credited at once. Its dialog may wait for an earlier one that lies below this window.
void UINewGuideGift::ShowReward(int day) {
    m_owesGift = false;
    NewGuideButton::AddToCloseButton(*this, "UINewGuideGift");
    TheWindows().ShowRewardDialog(Translations::text("UI110022"), Translations::text("UI110023"),
                                  TheTables().GetRewardList(NewcomerGiftOf(day).Get("RewardID", 0)), true,
                                  {this, &UINewGuideGift::Finish_Hero});
}

void UINewGuideGift::Finish_Hero() {
    if (!isDestroyed()) InitNormal();
}

void UINewGuideGiftSlot::GiftSetting(int day, bool isTaken) {
    const TableRow row = NewcomerGiftOf(day);
    const auto item = make<Item>(row.Get("ItemID", ""), row.Get("ItemAmount", 0));
    Cell->SetItem(item, true, ItemSlotType::None, true);
    Name->setText(item->Name);
    _day->setText(FillText("UI110018", {{"%day", day}}));
    not_Black->setActive(!isTaken);
    back_Sfx->setActive(false);
    finish_Animation->object().setActive(isTaken);
}

void UINewGuideGiftSlot::SetToday(const Action& onStamped) {
    back_Sfx->setActive(true);
    finish_Animation->finished.set(onStamped);
    finish_Animation->restart();
}
