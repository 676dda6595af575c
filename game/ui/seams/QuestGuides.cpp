#include "game/model/player/Player.h"
#include "game/model/quests/PlayerLevelGift.h"
#include "game/model/quests/QuestRecord.h"
#include "game/ui/framework/CUIManager.h"

namespace {

UIWindowType FeatureOfGuide(QuestData::Guide guide) {
    using Guide = QuestData::Guide;
    switch (guide) {
    case Guide::None:
    case Guide::Trial: return UIWindowType::None;
    case Guide::Gacha: return UIWindowType::Gacha;
    case Guide::GoldHand: return UIWindowType::GoldHand;
    case Guide::Stage: return UIWindowType::Battle;
    case Guide::Arena: return UIWindowType::PVP;
    case Guide::Hero: return UIWindowType::Hero;
    case Guide::Enchance: return UIWindowType::Enchance;
    case Guide::BuyStamina: return UIWindowType::BuyStamina;
    case Guide::EliteStage: return UIWindowType::Battle_Elite;
    case Guide::Cave: return UIWindowType::Cave;
    case Guide::Expedition: return UIWindowType::Expedition;
    case Guide::Guild: return UIWindowType::Guild;
    case Guide::ARAMStory: return UIWindowType::Aram;
    case Guide::Charge: return UIWindowType::Store;
    case Guide::Endless: return UIWindowType::Endless;
    case Guide::ActivityQuest: return UIWindowType::ActivityQuest;
    case Guide::Gift: return UIWindowType::Gift;
    case Guide::BlackShop: return UIWindowType::Shop_Black;
    }
    return static_cast<UIWindowType>(guide);
}

} // namespace

void QuestRecord::gotoGuide(QuestData::Guide type, int guideValue, const Action& HideUI, const Action& Refresh) {
    const bool isDialog = type == QuestData::Guide::GoldHand || type == QuestData::Guide::BuyStamina;
    // To a stage that isn't open yet the way leads over the map, which shows the next one.
    if (type == QuestData::Guide::Stage && !ThePlayer().IsLevelOpen(guideValue)) guideValue = 0;
    CUIManager::ShowWindowByType(FeatureOfGuide(type), HideUI, guideValue, false, ShowWindowParam::eNone,
                                 isDialog ? Refresh : Action());
}

void PlayerLevelGift::OnSGiftBtn() { TheWindows().ShowWindow("UILocal/Prefabs/UILimitGiftNew"); }
