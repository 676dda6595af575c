#include "game/ui/framework/hints/CUIHint.h"
#include "tests/plays/ButtonRoutes.h"

namespace {

bool isRedDot(const Ref<Sprite>& sprite) { return sprite->sprite() == "UI_red"; }
bool isLit(SceneObject& place) { return std::ranges::any_of(place.allBelow<Sprite>(), isRedDot); }

using LitDeeds = LobbyTest;

/// A veteran in a guild, for whom nearly everything waits at once.
class RedDots : public ButtonRoutes {
protected:
    RedDots() {
        prepare({"veteran", "populate", "guild 1002 1", "loot", "calendar on"});
        enterLobby();
    }

    /// Those with a red dot.
    static Route litButtons(SceneObject& place) {
        Selection buttons{.mostAlike = 3};
        for (const Ref<Sprite>& dot : place.allBelow<Sprite>()) {
            Ref<SceneObject> owner = isRedDot(dot) ? dot->object().parent() : nullptr;
            while (owner && !owner->get<Button>()) owner = owner->parent();
            if (owner) buttons.add(*owner);
        }
        return buttons.paths;
    }

    /// Presses every lit button of the place, and those of each window that one of them opens.
    void follow(const Route& toHere, SceneObject& place) {
        for (const std::string& button : litButtons(place)) {
            returnToLobby();
            Route route = toHere;
            for (const std::string& step : toHere) press(step);
            const Ref<CUIWindow> before = windows.LastWindow();
            press(route.add(button));

            const Ref<CUIWindow> opened = windows.LastWindow();
            if (!opened || opened == before) continue; // it was a page, or has done its deed
            const std::string path = opened->GetPath();
            if (isLit(opened->object())) {
                if (visited.insert(path).second) follow(route, opened->object());
            } else if (!asksForTheDeed(path)) {
                for (int tries = 0; tries < 5 && windows.LastWindow() != before; ++tries) back();
                EXPECT_FALSE(isShown(button) && isLit(*shownObject(button)))
                    << button << " opens " << path << ", where nothing is lit, and calls on";
            }
        }
    }

private:
    /// Questions, choices and letters are what the dot has called for.
    static bool asksForTheDeed(const std::string& path) {
        constexpr std::array deeds{
            "WindowDialog",       "UITeam",         "Battle/UILevelInfo",   "UIGachaHero",
            "UITeamPowerLevelUp", "Mail/UIMailBox", "Guild/UIGuildBegging", "Guild/UIGuildMercenaryList"};
        return std::ranges::any_of(deeds, [&path](std::string_view deed) { return path.ends_with(deed); });
    }
};

TEST_F(RedDots, LeadFromTheLobbyToWhatWaitsOrGoOutWithTheVisit) {
    follow({}, *shownObject("UILobby"));
    EXPECT_GT(visited.size(), 15u);

    returnToLobby();
    for (const auto& [menu, kind] :
         {std::pair("BotButtonGrid", HintType::eSubBotContronl), {"Top_Object", HintType::eSubTopContronl}})
        EXPECT_TRUE(isLit(*shownObject(menu)) || !CUIHint::IsHintActive(kind)) << "The folded menu over " << menu;
}

TEST_F(LitDeeds, GoOutOnceTheyAreDone) {
    const struct {
        const char* order;
        const char* button;
        List<std::string> deed;
    } cases[] = {
        {"give 540001",
         "InventoryBtn",
         {"Btn_Consum", "ItemDetailBtn", "UIUseItemAmount/OK", "ItemRewardDialog/OKBtn"}},
        {R"(set stages.100101 {"Clear": 1, "Rank": 3})", "QuestBtn", {"UIQuestData0/Button", "ItemRewardDialog/OKBtn"}},
        {"give 13 60", "VipBtn", {"btnBuyGift", "WindowDialog/OKBtn", "ItemRewardDialog/OKBtn"}},
    };
    for (const auto& [order, button, deed] : cases) {
        SCOPED_TRACE(button);
        prepare({order});
        enterLobby();
        EXPECT_TRUE(isLit(*shownObject(button)));
        tap(button);
        for (const std::string& step : deed) tap(step), runFor(1.5f);
        EXPECT_FALSE(isLit(windows.LastWindow()->object()));
        back();
        EXPECT_FALSE(isLit(*shownObject(button)));
    }
}

} // namespace
