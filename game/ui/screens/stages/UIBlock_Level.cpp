#include "game/ui/screens/stages/UIBlock_Level.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/Icons.h"
#include "game/data/CommonData.h"
#include "game/data/rows/MonsterInfo.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/stages/map/UIBattleSetting.h"

DESCRIBE(UIBlock_Level, StageName, HeroIcon, Block, ("private"), ItemID)

std::string UIBlock_Level::BossIconOf(int levelID) {
    constexpr int bossSlot = 5;
    const int monsterID = parseInt(TheTables().getEnemyID(levelID, bossSlot).valueOr("MonID")).value_or(0);
    return TheTables().mMonsterTable.GetValue(Game::MonsterInfo::GetNewMonsterTableKey(monsterID), "Icon",
                                              "feature_stage");
}

void UIBlock_Level::SetLevel(const std::string& itemID, int placeID) {
    CommonData& tables = TheTables();
    ItemID = itemID;
    if (tables.IsStageGuide(placeID)) return ShowLevel(placeID);
    if (!tables.IsItemDropGuideVersion(placeID)) return object().setActive(false);

    StageName->setText(Translations::textOrItself(tables.GetItemDropGuideName(placeID)));
    HeroIcon->setTexture(LoadIcon(tables.GetItemDropGuideIcon(placeID)));
    Block->onClick.set({this, [this, placeID] { OnSpecialGo(placeID); }});
}

void UIBlock_Level::ShowLevel(int levelID) {
    using enum Game::BattleType;
    CommonData& tables = TheTables();
    const Game::BattleType type = BattleInfo::getLevelBattleType(levelID);
    StageName->setText(type == Normal || type == Elite
                           ? tables.getSimpleLevelName(levelID, true)
                           : Translations::text(tables.mLevelTable.GetValue(levelID, "LevelNameID", "")));
    if (type == Elite) CUIManager::SetEliteStageColor(*StageName);
    HeroIcon->setTexture(LoadIcon(type == Cave ? "ID_icon_reward04" : BossIconOf(levelID)));
    Block->onClick.set({this, [this, levelID] { OnLevelTouched(levelID); }});
}

void UIBlock_Level::OnLevelTouched(int levelID) {
    if (ThePlayer().IsLevelOpen(levelID)) return OnGo(levelID);
    const bool isCave = BattleInfo::getLevelBattleType(levelID) == Game::BattleType::Cave;
    TheWindows().ShowAlertKey(isCave && ThePlayer().HasUnlocked("Cave") ? "UI80098" : "UI80026");
}

void UIBlock_Level::OnSpecialGo(int placeID) {
    if (TheTables().IsStageGuide(placeID)) OnGo(placeID);
    else CUIManager::ShowItemDropGuideWindow(placeID, {}, ItemID);
}

void UIBlock_Level::OnGo(int levelID) {
    using enum Game::BattleType;
    using enum ShowWindowParam;
    const Game::BattleType type = BattleInfo::getLevelBattleType(levelID);
    if (type == Expedition && ThePlayer().HasUnlocked("Expedition"))
        ScreenLinks::Expedition.LeadTo(ePage | eHas3DObject);
    if (type == Cave && ThePlayer().HasUnlocked("Cave")) ScreenLinks::Caves.LeadTo(eFramedPage);
    if (type != Normal && type != Elite) return;

    BattleInfo& session = *BattleInfo::Instance();
    session.RaidsTargetItem = make<Item>(ItemID, 1);
    session.RaidsTargetItemAmount = 0;
    session.RaidsLevelID = levelID;
    if (const Ref<SceneObject> map = ScreenLinks::Campaign.LeadTo(ePage))
        map->get<UIBattleSetting>()->setBattleUI(levelID, true);
}
