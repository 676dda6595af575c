#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/screens/heroes/UIHeroIcon.h"
#include "game/ui/screens/stages/UIBattleTip.h"
#include "tests/support/FeatureTest.h"

namespace {

class BattleTip : public FeatureTest {
protected:
    Ref<UIBattleTip> tipAt(Vec3 place, UIBattleTip::Icontype type, const std::string& id, int level = 0) {
        const Ref<SceneObject> anchor = SceneObject::create("Anchor", camera);
        anchor->setLocalPosition(place);
        const Ref<UIBattleTip> tip = instantiate(UIBattleTip::Path, camera)->get<UIBattleTip>();
        tip->levelID = level;
        tip->setTip(type, id, *anchor, {80, 80}, "M0", "0");
        return tip;
    }
};

TEST_F(BattleTip, StaysOnTheScreenBesideItsIcon) {
    const std::tuple<Vec3, int, Vec3> cases[] = {{{0, 0, 0}, 0, {0, 150, 0}},
                                                 {{0, 200, 0}, 0, {0, 50, 0}},
                                                 {{400, 200, 0}, 1, {205, 50, 0}},
                                                 {{-400, -200, 0}, 3, {-205, -50, 0}}};
    for (const auto& [icon, quadrant, place] : cases) {
        const Ref<UIBattleTip> tip = tipAt(icon, UIBattleTip::Icontype::Item, "511001");
        EXPECT_EQ(tip->Quadrant, quadrant);
        EXPECT_THAT(tip->object().localPosition(), IsWithin(place, 0.1f));
    }
}

TEST_F(BattleTip, ShowsWhatSuitsTheItemOrTheEnemy) {
    using enum UIBattleTip::Icontype;
    const auto coin = tipAt({-320, 0, 0}, Item, "1"), sword = tipAt({0, 0, 0}, Item, "111001"),
               potion = tipAt({0, -280, 0}, Item, "511001"), husk = tipAt({320, 0, 0}, Enemy, "1011002", 100101);
    screenshot("Tips");
    EXPECT_FALSE(coin->MoneyNumber->object().isActive());
    EXPECT_TRUE(sword->Content->object().isActive());
    EXPECT_NE(sword->Tip->text(), "");
    EXPECT_TRUE(potion->MoneyNumber->object().isActive());
    EXPECT_FALSE(potion->Content->object().isActive());
    EXPECT_EQ(husk->Name->text(), text("M1002"));
    EXPECT_GT(parseInt(husk->ContentNumber->text()), 0);
    EXPECT_EQ(UIBattleTip::GetPowerByKey(10, 20, 30, 40, ItemAttribute::Dex), 640);
    EXPECT_EQ(UIBattleTip::GetPowerByKey(10, 20, 30, 40, ItemAttribute::None), 600);
}

TEST_F(BattleTip, ComesAndGoesWithAnItemCell) {
    const Ref<ItemSlot> cell = ItemSlot::Create(camera);
    cell->ItemID = "511001";
    cell->ShowTip();
    EXPECT_TRUE(isShown("UITip"));
    cell->HideTip();
    rest();
    EXPECT_FALSE(isShown("UITip"));
}

class HeroTile : public FeatureTest {
protected:
    using enum UIHeroIcon::Type;
    Ref<UIHeroIcon> newIcon() { return instantiate(UIHeroIcon::Path, camera)->get<UIHeroIcon>(); }
};

TEST_F(HeroTile, EachTypeShowsItsOwnParts) {
    const std::tuple<UIHeroIcon::Type, std::string> cases[] = {{eNormal, "head level stars wing "},
                                                               {eSelect, "head level stars wing mark "},
                                                               {eGray, "head wing "},
                                                               {eBlock, "head stars "},
                                                               {eEmpty, ""},
                                                               {eHide, ""}};
    float x = -350;
    for (const auto& [type, expected] : cases) {
        const Ref<UIHeroIcon> icon = newIcon();
        icon->object().setLocalPosition({x += 100, 0, 0});
        icon->Init(nullptr, {}, eNormal);
        icon->Init(10101, 1, 12, 7, 101011, {}, type);
        if (type == eNormal) icon->SetBar(80, 50, 20);
        EXPECT_EQ(concat(icon->m_Icon->texture() ? "head " : "", icon->m_LV->object().isActive() ? "level " : "",
                         icon->m_Star->object().isActive() && icon->m_Star->width() == 100 ? "stars " : "",
                         icon->m_Wing->object().isActive() ? "wing " : "", icon->m_Select->isActive() ? "mark " : ""),
                  expected);
    }
    screenshot("HeroIcons");
}

TEST_F(HeroTile, KeepsItsActionUntilAnotherTakesItsPlace) {
    const Ref<UIHeroIcon> icon = newIcon();
    icon->Init(noting("click"));
    icon->Init(10101, 1, 1, 1, 0, {}, eNormal);
    tap("HeroIcon");
    icon->SwitchEvent(noting("switch"));
    tap("HeroIcon");
    icon->PlayLevelUp(noting("grown"), true);
    runFor(2.1f);
    EXPECT_EQ(takeNotes(), "click switch grown");
}

} // namespace
