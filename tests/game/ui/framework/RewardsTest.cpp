#include "engine/device/Device.h"
#include "engine/input/Input.h"
#include "game/assets/localization/LocalizationEx.h"
#include "game/model/items/ItemRankUpManager.h"
#include "game/model/player/money/PlayerResources.h"
#include "game/ui/framework/items/CurrencySlot.h"
#include "game/ui/framework/items/HeadIcon.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/framework/rewards/ItemRewardDialog.h"
#include "game/ui/framework/rewards/RewardItem.h"
#include "tests/support/FeatureTest.h"
#include "tests/support/tutorial/Lessons.h"

namespace {

class Rewards : public FeatureTest {
protected:
    Rewards() {
        standIn(ScreenLinks::HeroPresentation, [](SceneObject& window, const ScreenLinks::HeroPresentationData& hero) {
            notes.add(concat(hero.toGems ? "gems" : hero.toChips ? "chips" : "hero", hero.heroID));
            window.get<CUIWindow>()->onClose += hero.onConfirm;
        });
        standIn(ScreenLinks::SystemOpen, [](SceneObject& window, const std::string& feature, const Action& next) {
            notes.add(feature);
            // The next feature follows when this window is destroyed, not already when it closes.
            window.get<CUIWindow>()->onDestroy += next;
        });
    }
    // `finish` becomes a note when the whole sequence is over, so its place among the notes shows
    // what came before it.
    void grant(const Dictionary<int, int>& amounts, const char* finish = "done", bool asPair = false) {
        List<Ref<Item>> items;
        for (const auto& [id, amount] : amounts) items.add(make<Item>(id, amount));
        windows.ShowRewardDialog("", "", items, true, noting(finish), asPair);
        rest();
    }
    /// The cells of the reward window, from the left.
    std::string listed() {
        List<Ref<ItemSlot>> cells = windows.GetWindow<ItemRewardDialog>()->object().allBelow<ItemSlot>();
        // Sorted by place on screen, because the order of the children needn't be the order the
        // player sees.
        std::ranges::sort(cells, {}, [](const Ref<ItemSlot>& cell) { return cell->object().position().x; });
        List<std::string> entries;
        for (const Ref<ItemSlot>& cell : cells) entries.add(concat(cell->tableID, "x", cell->Amount));
        return join(entries, " ");
    }
    void closeTop(int times = 1) {
        // Windows appear one after another, so each press must be followed by a rest that lets the
        // next one open.
        for (int i = 0; i < times; ++i) back(), rest();
    }
};

TEST_F(Rewards, SeveralInARowAreEachCreditedAndShownOnce) {
    grant({{511001, 3}, {1, 1000}}, "first");
    grant({{2, 50}}, "second");
    windows.ShowRuvoCardRewardDialog("", "", noting("third"), 30, "1234 5678", "SUN-RISE");
    // Both grants are credited while the first window is still open; the display waits in a queue,
    // the balances don't.
    EXPECT_EQ(player.Coin(), 6000u);
    EXPECT_EQ(player.Gem(), 150u);
    // Item 1 was granted last but is listed first, so the window sorts its cells.
    EXPECT_EQ(listed(), "1x1000 511001x3");
    screenshot("Rewards");
    tap("OKBtn");
    rest();
    EXPECT_EQ(listed(), "2x50");
    play("key enter");
    rest();

    screenshot("RewardCard");
    tap("btn_CardNo");
    EXPECT_EQ(Device::clipboard(), "1234 5678");
    tap("btn_CardPW");
    EXPECT_EQ(Device::clipboard(), "SUN-RISE");
    closeTop();
    // Each finish action runs once, in the order of the calls, even though all three were queued
    // together.
    EXPECT_EQ(takeNotes(), "first second third");
    EXPECT_EQ(windows.getWindowCount(), 0);
}

TEST_F(Rewards, ManyScrollAndAPairKeepsItsOrder) {
    LocalizationEx::SetLanguage("zh-CN");
    grant({{1, 1}, {2, 2}, {511001, 3}, {111001, 1}, {211001, 5}, {401021, 6}, {540002, 7}, {600001, 8}, {550001, 9}});
    screenshot("RewardList");
    // Only the beginning is compared here; the end is compared after scrolling there.
    EXPECT_THAT(listed(), testing::StartsWith("1x1 2x2 211001x5 600001x8"));
    windows.GetWindow<ItemRewardDialog>()->scrollpanel->object().get<ScrollView>()->moveTo({-850, 24, 0});
    EXPECT_THAT(listed(), testing::EndsWith("550001x9 540002x7"));
    closeTop();

    // As a pair the items keep the order of the grant, where the usual sorting would put item 1 in
    // front.
    grant({{511001, 3}, {1, 10}}, "done", true);
    screenshot("RewardPair");
    EXPECT_EQ(listed(), "511001x3 1x10");
    EXPECT_TRUE(isShown("plusSprite"));
}

TEST_F(Rewards, CardsAndSkinsArePresentedAndListedAsWhatTheyBecame) {
    grant({{700002, 1}});
    // A lone card goes straight to its presentation, and the finish action follows that single
    // closing, with no list in between.
    EXPECT_FALSE(windows.GetWindow<ItemRewardDialog>());
    closeTop();
    EXPECT_EQ(takeNotes(), "hero10201 done");

    grant({{1, 5}, {700001, 2}, {710001, 2}, {720011, 2}});
    // Both 700001 and 710001 turn into 600001 and add the same amount, so half of what the player
    // now owns is what each cell must show.
    const std::string souls = concat("600001x", player.GetItemAmountByID(600001) / 2);
    EXPECT_THAT(listed(), testing::StartsWith(concat("1x5 ", souls, " ", souls, " 2x100")));
    // One closing for the list and three for the presentations. The pair of 720011 gives both a
    // presentation and 100 of item 2.
    closeTop(4);
    EXPECT_EQ(takeNotes(), "chips10101 chips10101 hero10102 done");

    // Repeats the same grants on the server, including the lone card from above, so that both
    // sides can be compared.
    for (const char* order : {"give 700002 1", "give 1 5", "give 700001 2", "give 710001 2", "give 720011 2"})
        server.order(order);
    expectInStepWithLedger();
}

TEST_F(Rewards, TheFinishActionRunsWithoutAnythingToShowOrToShowItIn) {
    // With nothing to show, the finish action must still run, or whoever waits for it would be
    // stuck.
    grant({}, "empty");
    // The list holds no hero, so there is nothing to present and the action runs directly.
    windows.ShowGetHeroList({make<Item>(511001)}, noting("potion"));
    // Without these windows the sequence must skip their steps. The card is then listed under its
    // own ID, and one closing is enough to reach the finish action.
    ScreenLinks::HeroPresentation.Plug(nullptr);
    ScreenLinks::LevelUp.Plug(nullptr);
    ScreenLinks::SystemOpen.Plug(nullptr);
    grant({{700002, 1}, {3, 30}}, "unbuilt");
    EXPECT_EQ(listed(), "3x30 700002x1");
    closeTop();
    EXPECT_EQ(takeNotes(), "empty potion unbuilt");
}

TEST_F(Rewards, ALevelUpAndItsFeaturesComeBeforeTheFinishAction) {
    standIn(ScreenLinks::LevelUp, [](SceneObject& window, const ScreenLinks::LevelUpData& up) {
        notes.add(concat(up.oldLevel, ">", up.newLevel, ":", up.oldStamina));
        // Copies `up`, since the reference belongs to the call that opened the window and the
        // action runs later.
        window.get<CUIWindow>()->onClose +=
            {nullptr, [up] { CUIManager::Instance()->ShowLevelSystemOpen(up.oldLevel, up.newLevel, up.onFinished); }};
    });
    // A stamina noted beforehand is what the level-up window must report, here 7.
    The<PlayerResources>().oldStamina = 7;
    grant({{3, 60}});
    EXPECT_EQ(takeNotes(), "");
    // Five closings: the reward, the level-up and the three features that levels 2 and 3 open. The
    // finish note comes last.
    closeTop(5);
    EXPECT_EQ(takeNotes(), "1>3:7 Skill OnlineGift FreeStamina done");
    // The 7 from before must not be reported again; the stamina is now taken from the player's own
    // data.
    player.SetStamina(60, 300);
    grant({{3, 90}});
    closeTop(5);
    EXPECT_THAT(takeNotes(), HasSubstr(":60 ")) << "No quest has told the stamina of before.";

    player.SetStamina(30, 300);
    // Called directly, the window works out the earlier stamina from the present 30: 10 for one
    // level gained and 0 for two.
    windows.ShowLevelUp(1, 2);
    windows.ShowLevelUp(1, 3);
    rest();
    closeTop(2);
    // Only these two are required, because the opened features leave notes of their own.
    EXPECT_THAT(notes, testing::IsSupersetOf({"1>2:10", "1>3:0"}));
}

using Notices = FeatureTest;

TEST_F(Notices, AlertsFitTheirTextAndFade) {
    windows.ShowAlertMessage("Short");
    EXPECT_EQ(shownObject("UIAlertMessage/Sprite")->get<Sprite>()->width(), 360);
    // A plain alert catches touches in the middle of the screen; a rising one lets them through.
    EXPECT_TRUE(TouchArea::at({480, 320}));
    runFor(2);
    windows.ShowAlertMessage("Rising", Color::green, true);
    EXPECT_FALSE(TouchArea::at({480, 320}));
    runFor(1);
    windows.ShowAlertMessage(text("UI560001") + " " + text("UI10005"));
    windows.ShowForce(1, 2);
    // The second change replaces the first display, so one UIForce is left.
    windows.ShowForce(9870, 12345);
    runFor(0.6f);
    screenshot("Notices");
    EXPECT_EQ(World::allNamed("UIForce").size(), 1);
    // "Rising" is 1.6 seconds old and still there next to the long alert; two seconds later both
    // are gone.
    EXPECT_EQ(alertTexts().size(), 2);
    EXPECT_EQ(shownObject("UIAlertMessage/Sprite")->get<Sprite>()->width(), 870);
    runFor(2);
    EXPECT_THAT(alertTexts(), IsEmpty());
}

TEST_F(Notices, TheBulletinOpensOnlyWithNewsAndTheMarqueeStartsOnce) {
    standIn(ScreenLinks::Bulletin);
    // An empty reply opens no window and raises an alert instead; a single entry is enough to open
    // it.
    for (const auto& [reply, opened] : {std::pair{"[]", 0}, {R"([{"Content": "Dawn"}])", 1}}) {
        server.order(concat("answer bulletin/bulletin ", reply));
        windows.ShowBulletin();
        rest();
        EXPECT_EQ(windows.getWindowCount(), opened);
        if (opened == 0) EXPECT_EQ(takeAlert(), text("BulletinEmpty"));
    }
    standIn(ScreenLinks::Marquee, [](SceneObject&) { notes.add("started"); });
    // Each call places the marquee anew for the current display size, while its window is set up
    // only the first time, hence the single note.
    for (const auto& [width, height, y] : {std::tuple{1024, 768, 244}, {1280, 720, 180}}) {
        Display::resize(width, height);
        frame();
        windows.ShowAllMarquee();
        EXPECT_NEAR(windows.getMarquee()->localPosition().y, y, 0.01);
    }
    EXPECT_EQ(takeNotes(), "started");
}

class ItemCells : public FeatureTest {
protected:
    // One cell is reused for item after item, so marks left over from the previous one would be
    // noticed.
    const Ref<ItemSlot> cell = ItemSlot::Create(windows.GetUICamera());
};

TEST_F(ItemCells, ShowEveryKindOfItemWithItsMarks) {
    const Ref<Item> piece = make<Item>(111001, 1);
    piece->iBonus = 7;
    piece->iLock = 1;
    piece->enchanting1 = 1;
    piece->belongHero = player.GetHeroByID(10101);
    setSwitch(VersionControl::EquipmentLock);
    // The marks are the names of the parts switched on, in the order of the cell's children, so
    // moving a part in the template changes these strings.
    const std::pair<Ref<Item>, const char*> cases[] = {{piece, "S_LV enchantingSprite belongHeroMark lockSprite Plus"},
                                                       {make<Item>(600001, 20), "IsChip ItemAmount"},
                                                       {make<Item>(401021, 2), "IsChip ItemAmount"},
                                                       {make<Item>(550001, 3), "IsFetter ItemAmount"},
                                                       {make<Item>(820101, 1), "S_LV ItemAmount"},
                                                       {make<Item>(540002, 1), "ItemAmount btn_TreasureInfo"},
                                                       {make<Item>(1, 1234567), "ItemAmount"},
                                                       {nullptr, "ItemAmount"}};
    for (float x = -420; const auto& [item, marks] : cases) {
        cell->SetItem(item, true, ItemSlotType::None, false, true);
        List<std::string> shown;
        for (const Ref<SceneObject>& part : cell->object().children())
            if (part->isSwitchedOn()) shown.add(part->name);
        // These three parts are left out of the comparison, as they don't tell the kinds apart.
        for (const char* always : {"ItemIcon", "Itemgrade", "informationLb"}) shown.remove(always);
        EXPECT_EQ(join(shown, " "), marks);
        EXPECT_EQ(cell->ItemIcon->texture() != nullptr, item != nullptr);
        // IDs up to 100 have no grade frame, and the same holds for the empty cell.
        EXPECT_EQ(cell->Itemgrade->sprite().empty(), cell->tableID <= 100);
        // Leaves a copy of each state for the screenshot, 100 apart from x = -320 on, since the
        // cell itself is refilled next.
        instantiate(&cell->object(), windows.GetUICamera())->setLocalPosition({x += 100, 120, 0});
    }
    cell->SetItem(nullptr, false, ItemSlotType::Add);
    const Ref<SceneObject> head = instantiate(HeadIcon::Path, windows.GetUICamera());
    head->setLocalPosition({-100, 0, 0});
    // Hero 10102 must be resolved to 10101.
    head->get<HeadIcon>()->Init(HeadIcon::IconType::Hero, 10102);
    EXPECT_EQ(head->get<HeadIcon>()->HeroID, 10101);
    const Ref<SceneObject> coins = instantiate(CurrencySlot::Path, windows.GetUICamera());
    coins->setLocalPosition({150, 0, 0});
    coins->get<CurrencySlot>()->Init(make<Item>(1, 500));
    screenshot("ItemCells");

    // Goes through the whole item table, so a new item without an icon or a grade sprite in the
    // atlas fails here with its ID.
    for (const int id : data.mItemTable.GetIDList()) {
        cell->SetItem(make<Item>(id, 1), false, ItemSlotType::None, true);
        EXPECT_TRUE(cell->ItemIcon->texture() && Atlas::standard()->find(cell->Itemgrade->sprite())) << id;
    }
}

TEST_F(ItemCells, GrayOnesComeBackToTheirColours) {
    const Ref<ItemSlot> slot = ItemSlot::Create(camera);
    slot->SetItem(make<Item>(511001, 1));
    // Graying comes first, so that the second pass proves shader, colour and text are all set
    // back.
    for (const bool gray : {true, false}) {
        slot->Gray(gray, true, gray);
        EXPECT_EQ(slot->ItemIcon->shader(), gray ? Widget::grayShader : Widget::plainShader);
        EXPECT_EQ(slot->Itemgrade->color(), gray ? Color::gray : Color::white);
        EXPECT_EQ(slot->informationLb->text(), gray ? text("UI690012") : "");
    }
}

TEST_F(ItemCells, ASmallRewardKeepsOneCellAndShowsACurrencyBare) {
    const Ref<SceneObject> reward =
        spawn("Reward\n  + RewardItemPrefab\n  Item_Father\n  amount_Text from=UI/Kit/Text", camera);
    // Filling the same reward twice must not leave two cells. Type 1 shows the grade frame and
    // "x7", type 0 hides the frame and shows "7".
    for (const auto& [type, amount] : {std::pair{1, "x7"}, {0, "7"}}) {
        reward->get<RewardItemPrefab>()->SettingUI(make<Item>(511001, 7), type);
        frame();
        ASSERT_EQ(reward->allBelow<ItemSlot>().size(), 1);
        EXPECT_EQ(reward->getBelow<ItemSlot>()->Itemgrade->object().isActive(), type != 0);
        EXPECT_EQ(textOf("amount_Text"), amount);
    }
}

TEST_F(ItemCells, MaterialsShowWhatIsNeededAndOwned) {
    player.AddItem(511001, 4, false);
    // Set before the item is filled in, as the amount text and its colour are worked out from it:
    // "4/4" is green, "5/4" red, with the needed amount first.
    cell->isMaterial = true;
    for (const auto& [needed, color] : {std::pair{4, Color::green}, {5, Color::red}}) {
        cell->SetItem(make<Item>(511001, needed));
        EXPECT_EQ(cell->ItemAmount->text(), concat(needed, "/4"));
        EXPECT_EQ(cell->ItemAmount->color(), color);
    }
}

TEST_F(ItemCells, HoldingShowsATipAndTappingEquipmentItsDetailsExceptInTheTutorial) {
    standIn(ScreenLinks::ItemTip, [](SceneObject&, ItemSlot& held) { notes.add("tip" + held.ItemID); });
    standIn(ScreenLinks::ItemDetails, [](SceneObject&, const Ref<Item>&) { notes.add("details"); });
    // Presses the cell in the middle of the screen for the given time and returns the notes made
    // until after the release.
    const auto hold = [this](float seconds) {
        Input::postTouch(0, Touch::Phase::began, {480, 320});
        runFor(seconds);
        Input::postTouch(0, Touch::Phase::ended, {480, 320});
        rest();
        return takeNotes();
    };
    // Equipment is put in first and replaced at once; the short tap below must not open its
    // details.
    cell->SetItem(make<Item>(111001), true);
    cell->SetItem(make<Item>(511001), true);
    EXPECT_EQ(hold(0.2f), "");
    EXPECT_EQ(hold(0.5f), "tip511001");
    rest();
    // The tip goes away once the finger is lifted.
    EXPECT_FALSE(isShown("StandIn"));

    cell->SetItem(make<Item>(111001), true);
    setTable(data.mNewGuideStepTable, "StepID,Type\nOne,Button");
    // While the lesson waits, neither a tip nor the details may open; once it is cleared, a short
    // tap works again.
    startLessonAt("One");
    EXPECT_EQ(hold(0.5f), "");
    NewGuide::Instance()->ClearType();
    EXPECT_EQ(hold(0.1f), "details");
}

TEST_F(ItemCells, MaterialsForARankUpAreChosenUpToTheLimit) {
    ItemRankUpManager& rankUp = *player.itemRankUpManager;
    const Ref<Item> target = make<Item>(111001);
    // With room for one, choosing the same piece again takes it back, so the mark alternates and
    // the list ends up full.
    rankUp.maxChoose = 1;
    cell->SetItem(make<Item>(111001));
    for (const bool isChosen : {true, false, true}) {
        cell->ItemRankUpChoose(target);
        EXPECT_EQ(isShown("chooseRankUp"), isChosen);
    }
    cell->SetItem(make<Item>(111002));
    cell->ItemRankUpChoose(target);
    EXPECT_EQ(takeAlert(), text("UI510007"));
    // The list is still full, yet a piece worn by a hero gives its own alert, so that check comes
    // before the limit.
    cell->m_item->belongHero = player.GetHeroByID(10101);
    cell->ItemRankUpChoose(target);
    EXPECT_EQ(takeAlert(), text("UI510006"));
    EXPECT_EQ(rankUp.itemRankUpChooseList.size(), 1);
}

} // namespace
