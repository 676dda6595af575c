// A form is a whole second hero, made in advance and kept in no list. Turning into it puts it wherever the hero was
// listed, so the rest of the battle goes on with the form without noticing.
#include "game/battle/ai/heroes/AutoCharAI.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/combat/influence/Influence.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/flow/party/BattleParty.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/hud/world/HUDHPBar.h"
#include "game/fx/effects/FakeParentManager.h"

namespace {

void ReplaceInRegister(ICtrlManager& actors, const Ref<IController>& outgoing, const Ref<IController>& incoming) {
    using enum EICtrlType;
    for (ActorList* list : {&actors.PcCampGroup, &actors.EnemyCampGroup, &actors.PCTeam, &actors.OfKind(Player),
                            &actors.OfKind(Friend), &actors.OfKind(Enemy)})
        if (const int place = list->indexOf(outgoing); place >= 0) (*list)[place] = incoming;
}

/// A change of the game speed reaches only those in the register.
void HandOverSpeed(CharAnimation& outgoing, CharAnimation& incoming) {
    incoming.m_fPausingAnimationSpeed = std::exchange(outgoing.m_fPausingAnimationSpeed, 1.f);
    incoming.RefreshSpeed();
    outgoing.RefreshSpeed();
}

void HandOverCondition(PCController& outgoing, PCController& incoming) {
    incoming.CharAttr()->SetHPPercentage(outgoing.CharAttr()->GetHPPercentage());
    incoming.UpdateHUDValue();
    incoming.CharAttr()->SetMPPercentage(outgoing.CharAttr()->GetMPPercentage());
    outgoing.Influence()->TransferBuff2B(*incoming.Influence());
    HandOverSpeed(*outgoing.CharAnimation(), *incoming.CharAnimation());
    incoming.setEnabled(outgoing.isEnabled());
}

/// A hired hero stays on the call that was paid for.
void HandOverCall(PCController& outgoing, PCController& incoming) {
    const Ref<AutoCharAI> before = outgoing.AI.as<AutoCharAI>(), now = incoming.AI.as<AutoCharAI>();
    if (before && now) now->TakeOverCall(*before);
}

void ShowOnPortrait(HUDGameUI& hud, PCController& hero) {
    const Ref<Texture>& head = hero.CharAttr()->HeadTexture;
    if (hero.teamType == TeamType::Enemy) hud.SetEnemyIcon(hero.TeamIndex, head);
    else if (hero.teamType == TeamType::Friend) hud.SetFriendIcon(hero.TeamIndex, head);
    else hud.SetPlayerIcon(hero.TeamIndex, head);
}

} // namespace

void ZephMainController::SetExchange(const Ref<PCController>& hero, const Ref<PCController>& form) {
    for (int i = party->exchangeMap.size() - 1; i >= 0; --i)
        if (party->exchangeMap[i].contains(hero)) return static_cast<void>(party->exchangeMap[i].add(form));
    party->exchangeMap.add({hero, form});
}

Ref<PCController> ZephMainController::Exchange(const Ref<PCController>& hero) {
    using enum Game::BattleType;
    // The argument may be an entry of a list that is about to change.
    const Ref<PCController> outgoing = hero;
    // Another device would go on steering the one that has gone.
    const BattleParty::Forms* group = outgoing->networkingIsMine() ? party->GetExchangeList(*outgoing) : nullptr;
    const Ref<PCController> incoming = group ? (*group)[(group->indexOf(outgoing) + 1) % group->size()] : nullptr;
    if (!incoming) return nullptr;

    const bool wasMainPC = outgoing == MainPCCtrl();
    ReplaceInRegister(*iCtrlManager, outgoing, incoming);
    if (Friend == outgoing) Friend = incoming;
    incoming->TeamIndex = outgoing->TeamIndex;
    incoming->teamType = outgoing->teamType;
    TakePlaceOf(*outgoing, *incoming);
    FakeParentManager::Instance()->ExChange(&outgoing->object(), &incoming->object());
    if (HasTwoTeams()) HandOverTeamBar(*outgoing, *incoming);
    HandOverCondition(*outgoing, *incoming);
    HandOverCall(*outgoing, *incoming);
    if (outgoing->object().isActive()) {
        outgoing->ExchangeOut();
        incoming->ExchangeIn();
    }
    iCtrlManager->ClearAITarget(outgoing);

    if (wasMainPC && !GameMode(PVP, PVP2, PVP3)) RefreshAutoAIEnable();
    else {
        incoming->SetAIEnable(true);
        incoming->ResetAI();
    }
    if (wasMainPC) {
        FollowMainPC();
        ChangeLightOwner(*outgoing, *incoming);
        ViewModeHandle();
        GameUI->ResetGamePadIcon();
    }
    ShowOnPortrait(*GameUI, *incoming);
    return incoming;
}

Ref<IController> ZephMainController::InOwnForm(const Ref<IController>& actor) const {
    const BattleParty::Forms* forms = party->GetExchangeList(*actor);
    return forms ? Ref<IController>(forms->front()) : actor;
}

Ref<Hero> ZephMainController::HeroOf(const Ref<IController>& actor) const { return InOwnForm(actor)->CharAttr()->hero; }

void ZephMainController::HandOverTeamBar(PCController& outgoing, PCController& incoming) {
    if (const Ref<HUDHPBar> bar = outgoing.HPBar()) bar->ShowBar(false, true);
    if (!incoming.HPBar()) {
        incoming.AccountName = outgoing.AccountName;
        GiveTeamBar(incoming);
        SetARAMName(&incoming);
        StartKillRecord(incoming);
    }
    if (const Ref<HUDHPBar> bar = incoming.HPBar()) bar->ShowBar(true, true);
}

void ZephMainController::ResetInfluence(const Ref<CharController>& character) {
    const BattleParty::Forms* group = party->GetExchangeList(*character);
    if (!group) return character->Influence()->Reset();
    for (BattleParty::Forms forms = *group; !forms.empty();)
        if (const Ref<PCController> form = forms.removeLast()) form->Influence()->Reset();
}
