#include "game/ui/screens/heroes/bonds/UIHeroFetterItem.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/heroes/Hero.h"
#include "game/model/player/Player.h"
#include "game/model/player/growth/FetterManager.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/hints/CUIHint.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/heroes/HeroViews.h"
#include "game/ui/screens/heroes/bonds/BondTexts.h"
#include "game/ui/screens/heroes/bonds/UIFetterRankUp.h"
#include "game/ui/screens/heroes/detail/UIHeroData.h"
#include "game/ui/screens/tutorial/NewGuideButton.h"

DESCRIBE(UIHeroFetterItem, mheroIcon, mheroFrame, mheroName, mheroRank, mfetterName, mfetterRank, mfetterAttrName,
         mfetterLvAttr, mNewLVLabel, mMoneyLabel, rankUpBtn, levelUpBtn, selectBtn, nofetterBtn, mSelectGo, mDisableGo,
         AtTop, mDiablelb, unlockHint, levelHint, ta, onLevelUp, ("private"), RefreshUIHeroData, mainID, m_partnerID,
         mMaxRank, mFetterName)

void UIHeroFetterItem::Init(int mainHeroID, int partnerID, std::string fetterName, int maxRank) {
    mainID = mainHeroID;
    m_partnerID = partnerID;
    mFetterName = std::move(fetterName);
    mMaxRank = maxRank;
    object().name = concat("Bond", partnerID);

    rankUpBtn->onClick.set({this, &UIHeroFetterItem::onRankUp});
    levelUpBtn->onClick.set({this, &UIHeroFetterItem::onLevelUp2});
    selectBtn->onClick.set({this, &UIHeroFetterItem::onSelect});
    nofetterBtn->onClick.set({this, &UIHeroFetterItem::OnNoFetterBtn});
    for (const Ref<Button>& button : {levelUpBtn, selectBtn, nofetterBtn})
        NewGuideButton::AddNewGuideButton(button->object(), "Fetter", button->object().name, concat(partnerID));
    Refresh();
}

Ref<Fetter> UIHeroFetterItem::Bond() const {
    const Ref<Fetter> bond = ThePlayer().fetterManager->FindBond(mainID, m_partnerID);
    return bond ? bond : make<Fetter>(m_partnerID);
}

Ref<UIHeroData> UIHeroFetterItem::Window() const { return object().getAbove<UIHeroData>(); }

void UIHeroFetterItem::Refresh() {
    const Ref<Fetter> bond = Bond();
    mfetterName->setText(BondTexts::ColoredName(mFetterName, bond->Rank));
    mfetterRank->setText(bond->Rank > 0 ? FillText("HeroBondRank", {{"%rank", bond->Rank}}) : "");
    mSelectGo->setActive(bond->Equip);
    ShowPartner(*bond);
    ShowEffect(*bond);
}

void UIHeroFetterItem::ShowPartner(const Fetter& bond) {
    const Ref<Hero> partner = ThePlayer().GetHeroByID(m_partnerID);
    HeroViews::ShowHead(*mheroIcon, m_partnerID);
    mheroName->setKey(TheTables().mHeroTable.GetValue(m_partnerID, "HeroNameID", ""));
    mheroFrame->setSprite(Hero::GetHeroStarTextureName(partner ? partner->m_iStar : 1));
    mheroRank->setText(Hero::GetHeroRankText(partner ? partner->m_iRank : 1, true));
    mfetterName->object().parent()->setActive(partner != nullptr);

    const bool isFormed = partner && bond.Rank != 0;
    mDisableGo->setActive(!isFormed);
    levelUpBtn->object().parent()->setActive(isFormed);
    mDiablelb->setText(partner ? "[FFE9A0]" + Translations::text("UI80134")
                               : "[999999]" + Translations::text("UI80133"));
    unlockHint->SetActiveType(partner && !isFormed);
    levelHint->SetActiveType(isFormed && FetterManager::CanLevelUp(bond.Level));
}

void UIHeroFetterItem::ShowEffect(const Fetter& bond) {
    const TableRow effect = TheTables().mFetterEffect.Row(mainID, m_partnerID);
    mfetterAttrName->setText(CommonData::ChangeAttributetoShortText(effect.Get("FetterType", "")));
    mfetterLvAttr->setText(formatText("+{0:F2}", BondTexts::Bonus(mainID, bond)));
    mNewLVLabel->setText(concat(Translations::text("UI80127"), ' ', bond.Level));

    const int cost = FetterManager::getLevelCost(bond.Level);
    mMoneyLabel->setText(concat(cost));
    mMoneyLabel->object().parent()->setActive(cost != 0);
    AtTop->setActive(cost == 0);
}

void UIHeroFetterItem::OnRefresh() {
    Refresh();
    ThePlayer().fnUpdateUI();
    RefreshUIHeroData.callIfSet();
}

void UIHeroFetterItem::OnNoFetterBtn() {
    Player& player = ThePlayer();
    if (!player.GetHeroByID(m_partnerID)) {
        const auto introduce = [partner = HeroViews::Preview(m_partnerID)] {
            ScreenLinks::HeroIntro.Open(ShowWindowParam::ePage, partner);
        };
        return Window()->LeaveFor({nullptr, introduce});
    }
    const auto formed = [this] {
        if (ThePlayer().fetterManager->checkCanEquip(mainID)) Equip();
        else OnRefresh();
    };
    if (Bond()->Rank == 0)
        player.fetterManager->RankUP(mainID, m_partnerID, {}, Window()->WhileConnecting({this, formed}));
}

void UIHeroFetterItem::onLevelUp2() {
    const int level = Bond()->Level, cost = FetterManager::getLevelCost(level);
    if (!Window()->CheckCoins(cost)) return;
    if (!FetterManager::CanLevelUp(level)) return TheWindows().ShowAlertKey("UI80136");
    FetterManager& bonds = *ThePlayer().fetterManager;
    bonds.LevelUP(mainID, m_partnerID, cost, {this, &UIHeroFetterItem::OnRefresh});
    bonds.RecordLevelUp(mainID, m_partnerID);
}

void UIHeroFetterItem::onLevelUp() {
    if (!FetterManager::CanLevelUp(Bond()->Level)) return TheWindows().ShowAlertKey("UI80136");
    Ask(FillText("UI350001", {{"%", FetterManager::getLevelCost(Bond()->Level)}}),
        {this, &UIHeroFetterItem::onLevelUp2});
}

void UIHeroFetterItem::onRankUp() {
    if (BondTexts::CheckRankUp(mainID, m_partnerID, Bond()->Rank, mMaxRank))
        Window()->LeaveFor({this, &UIHeroFetterItem::OpenRankUp});
}

void UIHeroFetterItem::OpenRankUp() {
    const Ref<UIFetterRankUp> window = TheWindows().ShowWindow<UIFetterRankUp>(ShowWindowParam::eMask);
    if (!window) return;
    window->fetterRefresh = {this, &UIHeroFetterItem::OnRefresh};
    window->Init(mainID, m_partnerID, mFetterName, mMaxRank);
}

void UIHeroFetterItem::onSelect() {
    FetterManager& bonds = *ThePlayer().fetterManager;
    if (Bond()->Equip) bonds.UnEquip(mainID, m_partnerID, {this, &UIHeroFetterItem::OnRefresh});
    else if (bonds.checkCanEquip(mainID)) Equip();
    else TheWindows().ShowAlertKey("UI80140");
}

void UIHeroFetterItem::Equip() {
    ThePlayer().fetterManager->Equip(mainID, m_partnerID, {this, &UIHeroFetterItem::OnRefresh});
    ta->restart();
}
