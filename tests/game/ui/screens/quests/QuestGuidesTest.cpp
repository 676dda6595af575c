#include "game/model/quests/QuestRecord.h"
#include "game/ui/screens/quests/activities/UIActivity.h"
#include "tests/support/FeatureTest.h"

namespace {

class GoButtons : public FeatureTest {
protected:
    GoButtons() {
        using namespace ScreenLinks;
        standIn(Gacha), standIn(GoldExchange), standIn(Campaign), standIn(EliteCampaign), standIn(Arena);
        standIn(Heroes), standIn(Enhance), standIn(Caves), standIn(Expedition), standIn(GuildList), standIn(AramStory);
        standIn(Store), standIn(Endless), standIn(ActivityQuests), standIn(LotteryShop), standIn(ScreenLinks::Shop);
        standIn(Difficulty);
        prepare({"veteran"});
    }

    /// The template of the window that has opened, which is closed again.
    std::string takeTopWindow() {
        rest();
        const Ref<CUIWindow> top = windows.LastWindow();
        const std::string path = top ? top->GetPath() : "";
        if (top) top->OnClose();
        rest();
        return path;
    }
};

TEST_F(GoButtons, OfQuestsLeadToTheirFeatures) {
    using Guide = QuestData::Guide;
    namespace To = ScreenLinks;
    const std::pair<Guide, const ScreenLink*> cases[] = {{Guide::Gacha, &To::Gacha},
                                                         {Guide::GoldHand, &To::GoldExchange},
                                                         {Guide::Stage, &To::Campaign},
                                                         {Guide::Arena, &To::Arena},
                                                         {Guide::Hero, &To::Heroes},
                                                         {Guide::Enchance, &To::Enhance},
                                                         {Guide::BuyStamina, &To::BuyStamina},
                                                         {Guide::EliteStage, &To::EliteCampaign},
                                                         {Guide::Cave, &To::Caves},
                                                         {Guide::Expedition, &To::Expedition},
                                                         {Guide::Guild, &To::GuildList},
                                                         {Guide::ARAMStory, &To::AramStory},
                                                         {Guide::Charge, &To::Store},
                                                         {Guide::Endless, &To::Endless},
                                                         {Guide::Gift, &To::Store},
                                                         {Guide::ActivityQuest, &To::ActivityQuests},
                                                         {Guide::BlackShop, &To::LotteryShop},
                                                         {static_cast<Guide>(UIWindowType::Shop_PVP), &To::Shop}};
    for (const auto& [guide, feature] : cases) {
        QuestRecord::gotoGuide(guide, 0);
        EXPECT_EQ(takeTopWindow(), feature->path) << static_cast<int>(guide);
    }
}

TEST_F(GoButtons, OfActivitiesLeadToTheirFeatures) {
    namespace To = ScreenLinks;
    const std::pair<const char*, const ScreenLink*> cases[] = {
        {"1 0 2", &To::Gacha},  {"2 0 3", &To::Campaign},        {"3 0 3", &To::EliteCampaign},
        {"4 0 11", &To::Caves}, {"5 0 3", &To::Expedition},      {"6 1 3", &To::Shop},
        {"7 0 0", &To::Arena},  {"8 2 1", &To::GuildList},       {"9 1 0", &To::SmithsCounter},
        {"14 0 2", &To::Gacha}, {"10 0 1", &To::ActivityQuests}, {"16 0 9002", &To::Difficulty}};
    for (const auto& [activity, feature] : cases) server.order(concat("activity ", activity, " 50"));
    reload();
    const Ref<UIActivity> list = open<UIActivity>();
    for (int i = 0; const auto& [activity, feature] : cases) {
        // The later entries lie outside the view.
        shownObject(concat("UIActivitySlot", i++))->get<Button>()->onClick();
        tap("GoBtn");
        ASSERT_EQ(takeTopWindow(), feature->path) << activity;
        EXPECT_FALSE(list->IsHidden());
    }
}

} // namespace
