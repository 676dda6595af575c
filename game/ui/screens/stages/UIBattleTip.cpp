#include "game/ui/screens/stages/UIBattleTip.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/data/rows/MonsterInfo.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerTrials.h"
#include "game/model/special/ExpeditionManager.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/items/HeadIcon.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/framework/screen/DesignScreen.h"
#include "game/ui/screens/inventory/ItemLooks.h"

DESCRIBE(UIBattleTip, Name, Content, ContentNumber, Tip, MoneyNumber, BG, icon, MoneyIconGameObject, ("private"),
         levelID, Quadrant)

namespace {

constexpr float tipIconScale = 0.7f;
/// Where the price stands when no use level does.
constexpr Vec3 lonePricePlace{-116.1f, 5, 0};

const ScreenPlug itemTipPlug(ScreenLinks::ItemTip, [](SceneObject& tip, ItemSlot& cell) {
    const Ref<TouchArea> area = cell.object().get<TouchArea>();
    tip.get<UIBattleTip>()->setTip(UIBattleTip::Icontype::Item, cell.ItemID, cell.object(),
                                   area ? area->size() : Vec2());
});

std::string TipTextOf(Item& item) {
    if (item.Type == ItemType::Equip) return item.AttrString("", "", "");
    if (item.Type != ItemType::NewEquip) return item.EffectInfo;
    item.GetAttrMinorMax(0, true);
    item.GetAttrMinorMax(0, false);
    return Item::ParseMinMAxAttrString(item.MinAttr, "", "");
}

float EnemyForceIn(int levelID) {
    if (BattleInfo::getLevelBattleType(levelID) != Game::BattleType::Expedition)
        return TheTables().mLevelTable.GetValue(levelID, "Force", 0.f);
    const List<int>& forces = ThePlayer().expeditionManager->exForce;
    return static_cast<float>(forces.valueOr(The<PlayerTrials>().ExpeditionRecord));
}

} // namespace

void UIBattleTip::setTip(Icontype type, const std::string& id, const SceneObject& tr, Vec2 frame,
                         const std::string& EnemyNameID, const std::string& EnemyTipID) {
    const Ref<SceneObject> uiCamera = TheWindows().GetUICamera();
    if (!uiCamera) return;
    PlaceBeside(tr, frame, *uiCamera);
    icon->getOrAdd<Panel>()->setDepth(object().getOrAdd<Panel>()->depth() + 1);
    if (type == Icontype::Item) ShowItem(id);
    if (type == Icontype::Enemy) ShowEnemy(parseInt(id).value_or(0), EnemyNameID, EnemyTipID);
}

Ref<UIBattleTip> UIBattleTip::ShowAreaTip(const std::string& text, const Widget& beside) {
    constexpr float margins = 36;
    const Ref<SceneObject> bubble = ScreenLink("UILocal/Prefabs/Battle/UIAreaTip").Float();
    if (!bubble) return nullptr;
    const Ref<UIBattleTip> tip = bubble->get<UIBattleTip>();
    tip->Tip->setText(text);
    tip->BG->setHeight(tip->Tip->height() + margins);
    tip->PlaceBeside(beside.object(), beside.size(), *bubble->parent());
    return tip;
}

std::string UIBattleTip::getSuitDeteil(const Item& item) { return join(ItemLooks::SuitEffectsOf(item), ""); }

// All in the interface's units, counted from the middle of the screen.
void UIBattleTip::PlaceBeside(const SceneObject& tr, Vec2 frame, const SceneObject& uiCamera) {
    const Vec3 at = uiCamera.toLocal(tr.position());
    const Vec2 half = BG->size() / 2, apart = half + frame / 2;
    Vec2 shift;
    if (std::abs(at.x) + half.x < DesignScreen::GetScreenWidth() / 2.f) {
        const bool fitsAbove = at.y + apart.y + half.y <= DesignScreen::GetScreenHeight() / 2.f;
        Quadrant = 0;
        shift = {0, fitsAbove ? apart.y : -apart.y};
    } else {
        const bool isRight = at.x > 0, isUp = at.y > 0;
        Quadrant = isUp ? (isRight ? 1 : 2) : (isRight ? 4 : 3);
        shift = {isRight ? -apart.x : apart.x, isUp ? -apart.y : apart.y};
    }
    object().setLocalPosition({at.x + shift.x, at.y + shift.y, 0});
}

void UIBattleTip::ShowItem(const std::string& id) {
    const Ref<Item> item = make<Item>(id, 1);
    const Ref<ItemSlot> cell = ItemSlot::Create(icon);
    cell->object().setLocalScale(Vec3::one * tipIconScale);
    cell->SetItem(item, false, ItemSlotType::Info);
    cell->object().get<TouchArea>()->setEnabled(false);
    Name->setText(item->ColorName());
    Tip->setText(TipTextOf(*item));

    const Ref<SceneObject> priceRow = MoneyNumber->object().parent();
    const bool isSold = item->Type != ItemType::None;
    MoneyNumber->setText(concat(item->Price));
    priceRow->setActive(isSold);
    cell->Itemgrade->object().setActive(isSold);

    const bool isWorn = item->Type == ItemType::Equip || item->Type == ItemType::NewEquip;
    Content->object().setActive(isWorn);
    if (!isWorn) return priceRow->setLocalPosition(lonePricePlace);
    Content->setText(Translations::text("UI20010"));
    ContentNumber->setText(concat(item->UseLevel));
}

void UIBattleTip::ShowEnemy(int id, const std::string& nameKey, const std::string& tipKey) {
    const int row = Game::MonsterInfo::GetNewMonsterTableKey(id);
    const Ref<HeadIcon> head = instantiate(HeadIcon::Path, icon)->get<HeadIcon>();
    head->object().setLocalScale(Vec3::one * tipIconScale);
    head->Init(HeadIcon::IconType::Enemy, row);
    head->button->object().get<TouchArea>()->setEnabled(false);

    GUtTableKey1<int>& monsters = TheTables().mMonsterTable;
    Name->setText(Translations::text(nameKey == "M0" ? monsters.GetValue(row, "Name", "") : nameKey));
    Tip->setText(Translations::text(tipKey == "0" ? monsters.GetValue(row, "Tip", "") : tipKey));
    Content->setText(Translations::text("UI20011"));
    MoneyNumber->object().parent()->setActive(false);
    if (levelID != 0) ContentNumber->setText(concat(EnemyPower(id)));
}

int UIBattleTip::EnemyPower(int id) const {
    const Ref<Game::MonsterInfo> monster = TheTables().GetMonsterInfo(id);
    if (!monster) return 0;
    const float force = EnemyForceIn(levelID);
    const auto grown = [force](int base, float growth) { return base + truncateToInt(force * growth); };
    // The four main attributes have the same numbers in both enumerations.
    return truncateToInt(GetPowerByKey(grown(monster->m_Str, monster->m_StrUp), grown(monster->m_Agi, monster->m_AgiUp),
                                       grown(monster->m_Int, monster->m_IntUp), grown(monster->m_Vit, monster->m_VitUp),
                                       static_cast<ItemAttribute>(monster->m_eMainAttr)));
}

float UIBattleTip::GetPowerByKey(int strength, int agility, int intelligence, int vitality, ItemAttribute main) {
    constexpr int forEachPoint = 6, moreForMainPoint = 2;
    using enum ItemAttribute;
    const int mainPoints = main == Str   ? strength
                           : main == Dex ? agility
                           : main == Int ? intelligence
                           : main == Vit ? vitality
                                         : 0;
    return static_cast<float>(forEachPoint * (strength + agility + intelligence + vitality) +
                              moreForMainPoint * mainPoints);
}
