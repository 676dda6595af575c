#include "game/ui/screens/shops/gacha/GachaPresentation.h"

#include "engine/animation/AnimationClip.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/PoseTweens.h"
#include "engine/render/ParticleEmitter.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/audio/GameSoundManager.h"
#include "game/fx/effects/interface/SetParticleDepth.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/quests/NewGuide.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/items/CurrencySprite.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/screens/shops/gacha/GachaTexts.h"

DESCRIBE(UIGachaCardset, slots)
DESCRIBE(UIGachaAction, cryaction, sfx, PlaySound)
DESCRIBE(GachaPresentation, _Action_Father, card_Set, vip_card_Set, card_White, card_Green, card_Blue, card_Purple,
         card_Gold, _break_Black, _break_SoulSfx, card_end_UI, end_Btn, again_Btn, again_Text, again_Cost, nowCoinLabel,
         again_Icon, nowCoinSprite, EnsureText, PlayBreakAction, ("private"), draw, ensureitemgem, _cardlist, herolist,
         isHeroShown, _action_temp)

namespace {

constexpr float summoningSeconds = 5.3f, secondsUntilSkip = 3, cardFlightSeconds = 0.3f;
constexpr int blueRank = 3, purpleRank = 4, goldRank = 5;

/// Where a card comes to lie, under its slot.
Vec3 PlaceOfCard(int cardCount, int index) {
    constexpr Vec2 hexagon[] = {{5, 270}, {-125, 180}, {-125, 40}, {5, -35}, {140, 40}, {140, 180}};
    constexpr int cardsInARow = 5;
    if (cardCount == 1) return {0, 47, 0};
    if (cardCount == std::ssize(hexagon)) return withZ(hexagon[index], 0);
    return {-250.f + 125 * (index % cardsInARow), index < cardsInARow ? 205.f : 50.f, 0};
}

std::string_view VoiceOfRank(int rank) {
    if (rank == blueRank) return "Voice_Gacha_Card_Rare";
    return rank == purpleRank ? "Voice_Gacha_Card_Epic" : rank == goldRank ? "Voice_Gacha_Card_Legendary" : "";
}

GameSoundManager& Sounds() { return *GameSoundManager::Instance(); }

} // namespace

void UIGachaAction::PlaySound(const ClipEvent& event) { Sounds().PlaySoundUI(event.text); }

void GachaPresentation::playaction(const Ref<GachaDraw>& shown, const std::string& bonusName) {
    draw = shown;
    ensureitemgem = bonusName;
    object().setActive(true);

    const UIGachaCardset& set = draw->kind.type == GachaType::Vip ? *vip_card_Set : *card_Set;
    for (const GachaDraw::Card& card : draw->cards) {
        _cardlist.add(setcard(card.item, set.slots[_cardlist.size()]));
        if (card.state != GachaDraw::State::Item) herolist.add(card);
    }
    CreateAction();
    run(startcardaction());
    run(breaktime());
}

void GachaPresentation::CreateAction() {
    constexpr const char* animationOfType[] = {"summon_sliver", "summon_gold", "summon_Soul"};
    const std::string path = concat("UILocal/Prefabs/Gacha/", animationOfType[static_cast<int>(draw->kind.type)]);
    _action_temp = instantiate(path, _Action_Father)->get<UIGachaAction>();
    // The effect goes on while the cards come, right behind them.
    _action_temp->sfx->get<SetParticleDepth>()->panel = card_Set->object().get<Panel>();
}

Ref<SceneObject> GachaPresentation::setcard(const Ref<Item>& item, const Ref<SceneObject>& slot) const {
    const List<Ref<SceneObject>> templateOfRank{card_White, card_White, card_Green, card_Blue, card_Purple, card_Gold};
    const Ref<SceneObject> card = instantiate(templateOfRank.valueOr(item->iRank, card_White), slot);
    const Ref<ItemSlot> face = card->getBelow<ItemSlot>(Search::includeInactive);
    face->SetItem(item, true, ItemSlotType::None, true);
    card->findDescendant("CardName")->get<Label>()->setText(item->Name);
    return card;
}

Routine GachaPresentation::startcardaction() {
    co_await seconds(summoningSeconds);
    for (int index = 0; index < _cardlist.size(); ++index) {
        if (draw->cards[index].state != GachaDraw::State::Item) co_await HeroCardAction(index);
        else if (_cardlist[index]->find("ItemSlot02")) co_await GoldCardAction(index);
        else co_await CardAction(index);
    }
    KillSfx();
}

Routine GachaPresentation::breaktime() {
    co_await seconds(secondsUntilSkip);
    _break_Black->setActive(!NewGuide::Instance()->IsCurNewGuideType(NewGuide::FirstDraw));
}

// The three ways in which a card comes

Routine GachaPresentation::CardAction(int index) {
    if (draw->cards[index].item->iRank == blueRank) {
        Sounds().PlaySoundSE("Drop_blue");
        if (draw->kind.type == GachaType::Coin) Sounds().PlayVoiceUnlessPlaying(VoiceOfRank(blueRank));
    }
    Sounds().PlaySoundUI("Gacha_CardWhite");
    _cardlist[index]->setActive(true);
    co_await Fly(index);
}

Routine GachaPresentation::GoldCardAction(int index) {
    const int rank = draw->cards[index].item->iRank;
    Sounds().PlaySoundUI("Gacha_CardWhite");
    Sounds().PlaySoundSE(rank == goldRank ? "Drop_gold" : "Drop_purple");
    Sounds().PlayVoiceUnlessPlaying(VoiceOfRank(rank));
    const Ref<SceneObject> card = _cardlist[index];
    card->setActive(true);
    while (card->get<ClipPlayer>()->isPlaying()) co_await nextFrame();
    card->find("ItemSlot02")->setActive(false);
    co_await Fly(index);
}

Routine GachaPresentation::HeroCardAction(int index) {
    co_await PresentHero();
    LayDown(index);
}

Routine GachaPresentation::Fly(int index) {
    SceneObject& card = *_cardlist[index];
    tweenTo<ScaleTween>(card, Vec3::one, cardFlightSeconds);
    const Ref<Tween> flight = tweenTo<PositionTween>(card, PlaceOfCard(_cardlist.size(), index), cardFlightSeconds);
    flight->ease = Ease::out;
    while (flight->isPlaying()) co_await nextFrame();
}

void GachaPresentation::LayDown(int index) {
    SceneObject& card = *_cardlist[index];
    card.setActive(true);
    for (const Ref<Component>& part : card.components())
        if (const Ref<Tween> tween = part.as<Tween>()) tween->stop();
    if (const Ref<ClipPlayer> reveal = card.get<ClipPlayer>()) reveal->stop();
    if (const Ref<SceneObject> face = card.find("ItemSlot01")) face->setLocalPose();
    if (const Ref<SceneObject> cover = card.find("ItemSlot02")) cover->setActive(false);
    card.setLocalPose(PlaceOfCard(_cardlist.size(), index));
}

// The player has been credited already, so only the card's state tells what is new.
Routine GachaPresentation::PresentHero() {
    using enum GachaDraw::State;
    const auto [item, state] = herolist.removeAt(0);
    Sounds().PlayVoiceUnlessPlaying(item->Type == ItemType::Skin ? VoiceOfRank(item->iRank) : "Voice_Gacha_GetHero");
    isHeroShown = true;
    const Action confirmed{this, [this] { isHeroShown = false; }};
    if (state == HeroChip || state == SkinChip)
        TheWindows().ShowHeroToChip(item, confirmed, {}, false, state == SkinChip);
    else TheWindows().ShowGetHero(state == Skin ? item->Item_SubType : item->ExtentionValue, confirmed);
    while (isHeroShown) co_await nextFrame();
}

// The end

void GachaPresentation::PlayBreakAction() {
    if (!_break_Black->isSwitchedOn()) return;
    stopRoutines();
    const Ref<ClipState> summoning = _action_temp->cryaction->defaultState();
    if (summoning->isPlaying()) summoning->setProgress(1);
    for (int index = 0; index < _cardlist.size(); ++index) LayDown(index);
    _break_SoulSfx->setActive(draw->kind.type == GachaType::Vip);
    _break_Black->setActive(false);
    run(BreakHeroCardAction());
}

// The end panel waits for the last hero, so that no tap between two of them can leave the rest out.
Routine GachaPresentation::BreakHeroCardAction() {
    while (isHeroShown) co_await nextFrame();
    while (!herolist.empty()) co_await PresentHero();
    KillSfx();
}

void GachaPresentation::KillSfx() {
    _break_Black->setActive(false);
    for (const Ref<ParticleEmitter>& effect : _action_temp->sfx->allBelow<ParticleEmitter>()) effect->stop();
    setEndButton();
    card_end_UI->setActive(true);
    card_end_UI->get<Tween>()->restart();
}

void GachaPresentation::setEndButton() {
    const GachaKind& kind = draw->kind;
    again_Btn->object().setActive(!kind.TakesTicket());
    again_Btn->object().parent()->get<GridLayout>()->arrange();
    again_Text->setKey(kind.count == GachaKinds::gemTen.count ? "UI90019" : "UI90018");
    again_Cost->setText(GachaTexts::Price(kind));
    for (const Ref<Sprite>& icon : {again_Icon, nowCoinSprite}) icon->setSprite(CurrencySprite(kind.Currency()));
    nowCoinLabel->setText(concat(ThePlayer().GetItemAmountByID(kind.Currency())));

    const int bonus = draw->gemTenBonusAmount;
    if (kind.IsGemSingle()) EnsureText->setText(GachaTexts::Guarantee());
    else EnsureText->setText(bonus > 0 ? FillText("UI90028", {{"%item", ensureitemgem}, {"%amount", bonus}}) : "");
}

void GachaPresentation::removecard() {
    for (const Ref<SceneObject>& card : std::exchange(_cardlist, {})) card->destroyNow();
    _Action_Father->destroyChildren();
    _break_SoulSfx->setActive(false);
    card_end_UI->setActive(false);
    object().setActive(false);
    draw = nullptr;
}
