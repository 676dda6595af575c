#include "game/ui/framework/hints/CUIHint.h"

#include "engine/widgets/pictures/Sprite.h"
#include "game/ui/framework/CUIManager.h"

DESCRIBE_ENUM(HintType, eNone, eMenu, eHero, eQeust, eGacha, eMail, ePvP, eHeroEquip, eDailyLoginGift, eCustom, eAram,
              eGuildTalk, eBlackshop, eEnchance, eSkin, ePvpAndAram, eExplore, eCave, eExpedition, eGuildInstance,
              eGuildMercenary, eGuideTalmoGift, eFreeStamina, eGuildBegging, eEndlessLevel, eWorldTalk, eTalk,
              eSpecialGift, ePrivilege, ePrivilegeLobby, eSubTopContronl, eSubBotContronl, eAllShop, eLegion,
              eTraceBack, eGuild, eIAP, eArena, eMinePerson, eActivityShop, eFetterStage, eItemBag, eActivityQuest,
              eActivityCharge, eItemBagInventory, eGoddness, eRankingList, eDragonSoul)
DESCRIBE(CUIHint, type, param, m_bBluelight, Refresh, ("private"), onRefresh, m_Active, m_Hide, m_newGuide,
         m_RegisterUpdateList, m_registry)

void CUIHint::whenCreated() {
    TheWindows().AddHint(type, this);
    if (type == HintType::eMenu || type == HintType::eHero) Register(UpdateHintType::eSkillPoint);
    if (type == HintType::eCave) Register(UpdateHintType::eCave);
    // A purchase earns the rewards of those who come back, and its VIP level a share of the days that are signed.
    if (type == HintType::eTraceBack || type == HintType::eDailyLoginGift) Register(UpdateHintType::ePlayerChargeMoney);
    // A ticket is a free wish.
    if (type == HintType::eActivityShop || type == HintType::eGacha) Register(UpdateHintType::eItem);
    if (type == HintType::eActivityShop) Register(UpdateHintType::eCurrency);
}

void CUIHint::whenDestroyed() {
    if (!m_registry) return;
    for (const UpdateHintType change : m_RegisterUpdateList) m_registry->UnRegisterUpdateHint(change, this);
}

void CUIHint::Register(UpdateHintType change) {
    if (m_RegisterUpdateList.contains(change)) return;
    m_RegisterUpdateList.add(change);
    m_registry = CUIManager::Instance();
    m_registry->RegisterUpdateHint(change, this);
}

void CUIHint::Refresh() {
    if (type != HintType::eCustom) m_Active = IsNews(type, param);
    if (type == HintType::eCustom) onRefresh.callIfSet();
    if (type == HintType::eDailyLoginGift && m_Active) m_Hide = false;
    CheckHint_();
}

void CUIHint::SetHide(bool hide, bool newGuideState) {
    (newGuideState ? m_newGuide : m_Hide) = hide;
    CheckHint_();
}

void CUIHint::SetActiveType(bool active) {
    m_Active = active;
    CheckHint_();
}

void CUIHint::TakeOver(SceneObject& screen) {
    for (const Ref<CUIHint>& badge : screen.allBelow<CUIHint>(Search::includeInactive))
        TheWindows().AddHint(badge->type, badge);
}

void CUIHint::CheckHint_() {
    object().setActive(m_Active && !m_Hide && !m_newGuide);
    if (const Ref<Sprite> dot = object().getBelow<Sprite>()) dot->setSprite(m_bBluelight ? "UI_blue" : "UI_red");
}
