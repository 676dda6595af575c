#include "game/ui/screens/shops/gacha/UIGachaCard.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/widgets/WidgetTweens.h"
#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/ui/framework/AnimationExtensions.h"
#include "game/ui/framework/items/ItemSlot.h"

DESCRIBE(UIGachaCard, item, count, rank, card_btn, Face, itemname, summon_card, sfx_basic, sfx_reversal, card_animation,
         ("private"), state)

void UIGachaCard::whenStarted() { card_btn->onClick += {this, &UIGachaCard::OpenClick}; }

void UIGachaCard::OpenClick() {
    if (state == State::closed) run(Turn());
}

void UIGachaCard::SetItem() { Face->SetItem(make<Item>(item, count), true); }

Routine UIGachaCard::Turn() {
    constexpr int highestPlainRank = 2;
    constexpr float nameFadeSeconds = 0.3f;
    state = State::turning;
    SetItem();
    sfx_reversal->setActive(true);
    co_await AnimationExtensions::PlayToEnd(card_animation, rank > highestPlainRank ? "summon_card01_reversal_blue"
                                                                                    : "summon_card01_reversal");
    itemname->setText(Face->m_item->Name);
    itemname->setAlpha(0);
    tweenTo<AlphaTween>(itemname->object(), 1, nameFadeSeconds);
    card_animation->crossFade("summon_card01_reversal_loop");
    state = State::open;
}

void UIGachaCard::ShowTip() { Face->ShowTip(); }

void UIGachaCard::HideTip() { Face->HideTip(); }

void UIGachaCard::Deletethreed() {
    summon_card->setActive(false);
    if (sfx_basic) sfx_basic->destroy();
}

void UIGachaCard::AddAlpha() {
    tweenTo<AlphaTween>(object(), 0, 1)->finished += {this, [this] { object().destroy(); }};
}
