#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/data/rows/MonsterInfo.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/heroes/Hero.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerTrials.h"
#include "game/ui/framework/items/HeadIcon.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/heroes/UIHeroIcon.h"
#include "game/ui/screens/stages/UIBattleTip.h"
#include "game/ui/screens/stages/popup/UILevelInfo.h"
#include "game/ui/screens/team/TeamRules.h"

namespace {

/// The best quality of each of the first few items that can drop.
Dictionary<int, int> BestDrops(int dropID) {
    constexpr int mostShown = 5;
    Dictionary<int, int> qualities;
    for (const TableRow& row : TheTables().mDropTable.GetDataList(dropID)) {
        const int itemID = row.Get("Drop_ItemID", 0), quality = row.Get("DropMaxQuality", 0);
        if (int* best = qualities.find(itemID)) *best = std::max(*best, quality);
        else if (qualities.size() < mostShown && make<Item>(itemID)->Type != ItemType::None)
            qualities[itemID] = quality;
    }
    return qualities;
}

} // namespace

void UILevelInfo::setEnemyicon() {
    // Five slots of monsters, then five of enemies that stay unknown. The last of each five is a boss.
    constexpr int slotsOfAKind = 5;
    constexpr float minionScale = 0.9f;
    for (int slot = 1; slot <= 2 * slotsOfAKind; ++slot) {
        const TableContent enemy = TheTables().getEnemyID(LevelID, slot);
        if (enemy.empty()) continue;
        const Ref<HeadIcon> head = instantiate(HeadIcon::Path, &Headslot->object())->get<HeadIcon>();
        const bool isBoss = slot % slotsOfAKind == 0;
        head->BossSprite->object().setActive(isBoss);
        head->object().setLocalScale(Vec3::one * (isBoss ? 1 : minionScale));
        if (slot > slotsOfAKind) {
            head->Init("ID_icon_h001");
            continue;
        }
        const int monsterID = parseInt(enemy.valueOr("MonID")).value_or(0);
        head->Init(HeadIcon::IconType::Enemy, Game::MonsterInfo::GetNewMonsterTableKey(monsterID));
        head->button->onPress += {this, [this, head, slot] { OpenEnemyTip(head, slot); }};
        head->button->onRelease += {this, [this, head] { CloseEnemyTip(head); }};
    }
    Headslot->arrange();
}

void UILevelInfo::OpenEnemyTip(const Ref<HeadIcon>& head, int slot) {
    constexpr int tipDepth = 600;
    if (window) return;
    const Ref<SceneObject> tip = ScreenLinks::ItemTip.Float();
    if (!tip) return;
    tip->get<Panel>()->setDepth(tipDepth);
    window = tip->get<UIBattleTip>();
    headBtn = head;
    const TableContent enemy = TheTables().getEnemyID(LevelID, slot);
    window->levelID = LevelID;
    window->setTip(UIBattleTip::Icontype::Enemy, enemy.valueOr("MonID"), head->object(),
                   head->object().get<Widget>()->size(), enemy.valueOr("MonName"), enemy.valueOr("MonTip"));
}

void UILevelInfo::CloseEnemyTip(const Ref<HeadIcon>& head) {
    if (window && head == headBtn) window->OnUndo();
}

void UILevelInfo::setItemicon() {
    const bool isCave = BattleType == Game::BattleType::Cave;
    onlyUseGemLabel->setActive(isCave);
    const TableRow drops = TheTables().mLevelDrop.Row(isCave ? LevelID * 100 + 1 : LevelID);
    const int bossDropID = drops.Get("BOSSDropID", 0);
    for (const auto& [itemID, quality] : BestDrops(bossDropID != 0 ? bossDropID : drops.Get("LevelDropID", 0))) {
        const Ref<Item> item = make<Item>(quality == 0 ? concat(itemID) : formatText("{0}{1:00}", itemID, quality));
        const Ref<ItemSlot> slot = ItemSlot::Create(&Itemslot->object());
        slot->SetItem(item, true, ItemSlotType::Info);
        if (item->Type == ItemType::None) slot->Itemgrade->object().setActive(false);
    }
    Itemslot->arrange();
}

void UILevelInfo::setPower() {
    constexpr int teamSize = 3;
    BattleInfo& session = *BattleInfo::Instance();
    const int power = BattleInfo::getLevelPower(LevelID);
    session.levelID = LevelID;
    const std::string color = session.PowerData(BattleType, power, LevelValue("Team")).valueOr("Color");
    session.LevelPower = power;
    HeroLevelPower = power / teamSize;
    Power->setText(concat(color.empty() ? "" : concat("[", color, "]"), Translations::text("UI20030"), power));
    HeroPower->setText(concat(Translations::text("UI20031"), HeroLevelPower));
}

void UILevelInfo::setLevelContent() {
    constexpr int heroColumns = 6;
    CommonData& tables = TheTables();
    const TableRow level = tables.mLevelTable.Row(LevelID);
    const bool isExpedition = BattleType == Game::BattleType::Expedition;
    const TableRow words =
        isExpedition ? tables.mExpeditionContent.Row(The<PlayerTrials>().ExpeditionRecord + 1) : level;
    LevelTitle->setText(Translations::text(words.Get("LevelNameID", "")));
    const std::string limits = TeamRules::DescribeLimits(TeamRules::LimitsOf(LevelID));
    const std::string description = Translations::text(words.Get("DescriptionID", ""));
    LevelContent->setText(limits.empty() ? description : concat(description, "\n", limits));

    List<int> heroes;
    for (int n = 1; n <= heroColumns; ++n)
        if (const int heroID = level.Get(concat("Hero", n), 0)) heroes.add(heroID);
    contentg->setActive(heroes.empty());
    recommendHero->setActive(!heroes.empty());
    if (heroes.empty()) return;
    for (const int heroID : heroes) AddRecommendedHero(heroID);
    recommendHerop->arrange();
    recommendlb->setText(
        formatText(Translations::text("UI20054"), Translations::text("UI" + level.Get("HeroType", ""))));
}

void UILevelInfo::AddRecommendedHero(int heroID) {
    constexpr int previewStar = 16;
    const Ref<Hero> preview = make<Hero>(heroID, 1, 1, previewStar);
    Action introduce;
    if (!ThePlayer().GetHeroByID(heroID))
        introduce = {this, [preview] { ScreenLinks::HeroIntro.Open(ShowWindowParam::ePage, preview); }};
    const Ref<UIHeroIcon> icon = instantiate(UIHeroIcon::Path, &recommendHerop->object())->get<UIHeroIcon>();
    icon->Init(preview, introduce, UIHeroIcon::Type::eNormal);
    for (SceneObject* mark : {&icon->m_LV->object(), &icon->m_LVB->object(), &icon->m_Star->object()})
        mark->setActive(false);
}

void UILevelInfo::ShowFirstReward(int rewardID) {
    constexpr int perRow = 2;
    constexpr float slotScale = 0.8f;
    firstReward->setActive(true);
    onOpen += {this, [this] { firstRewardSFX->setActive(!IsHidden()); }};

    const List<Ref<Item>> rewards = TheTables().GetRewardList(rewardID);
    const Ref<SceneObject> column = itemSlotGrid->object().parent();
    List<Ref<SceneObject>> rows{&itemSlotGrid->object()};
    if (rewards.size() > perRow) rows.add(instantiate(rows.front(), column))->setSiblingIndex(0);
    for (int i = 0; i < std::min(rewards.size(), perRow * rows.size()); ++i) {
        const Ref<ItemSlot> slot = ItemSlot::Create(rows[i / perRow]);
        slot->object().setLocalScale(Vec3::one * slotScale);
        slot->SetItem(rewards[i], true, ItemSlotType::None, true);
    }
    for (const Ref<SceneObject>& row : rows) row->get<GridLayout>()->arrange();
    column->get<GridLayout>()->arrange();
}
