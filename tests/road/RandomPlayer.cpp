#include "tests/road/RandomPlayer.h"

#include "engine/display/Display.h"
#include "game/data/CommonData.h"
#include "game/ui/framework/WindowDialog.h"
#include "tests/support/WindowTest.h"

namespace {

/// Whatever of the same view is nearest to it serves as a handle.
std::string scrollTowards(const TouchArea& hidden) {
    const Vec2 goal = hidden.screenCenter();
    std::optional<Vec2> handle;
    for (const Ref<TouchArea>& area : hidden.object().getAbove<ScrollView>()->object().allBelow<TouchArea>())
        if (isInReach(*area) && (!handle || distance(area->screenCenter(), goal) < distance(*handle, goal)))
            handle = area->screenCenter();
    const Vec2 from = handle.value_or(Display::size() / 2);
    return concat("drag ", scriptPoint(from), ' ', scriptPoint(from + (from - goal) * 1.3f), " 0.6");
}

} // namespace

std::string RandomPlayer::gesture() {
    if (TextField::focused() && chance(70)) return typing();
    const int roll = between(1, 100);
    if (roll <= 60) return "tap " + scriptPoint(aim());
    if (roll <= 75) return hurry();
    if (roll <= 80) return "tap " + scriptPoint(anywhere());
    if (roll <= 86)
        return concat("drag ", scriptPoint(aim()), ' ', scriptPoint(anywhere()), ' ', oneOf({"0", "0.2", "1"}));
    if (roll <= 95) return "key back";
    return concat("key ", oneOf({"enter", "tab", "up", "down", "left", "right", "padA", "padB"}));
}

std::string RandomPlayer::explore() {
    if (TextField::focused() && chance(70)) return typing();
    const Ref<CUIWindow> top = TheWindows().LastWindow();
    if (const Ref<WindowDialog> dialog = top.as<WindowDialog>(); dialog && dialog->ExitDialog) return stepTowardLobby();
    Ref<TouchArea> chosen = chance(12) ? curiosity.any(random) : curiosity.next(random);
    if (!chosen && !top && isShown("UILobby")) chosen = curiosity.any(random);
    if (!chosen) return stepTowardLobby();
    if (!isInReach(*chosen)) return scrollTowards(*chosen);

    const std::string point = scriptPoint(chosen->screenCenter());
    const std::string touch = chance(4) ? concat("drag ", point, ' ', point, " 1") : "tap " + point;
    const bool seeksOpponent = chosen->object().name == "fight_Btn";
    return concat("# ", chosen->object().path(), '\n', touch, seeksOpponent ? "\nwait 20" : "");
}

Vec2 RandomPlayer::aim() {
    const Ref<TouchArea> chosen = curiosity.any(random);
    if (!chosen) return anywhere();
    std::puts(concat("aim at ", chosen->object().path()).c_str());
    return chosen->screenCenter();
}

Vec2 RandomPlayer::anywhere() { return {random.fraction() * Display::size().x, random.fraction() * Display::size().y}; }

// All are aimed at the screen as it is now, so the later ones hit whatever has come in between.
std::string RandomPlayer::hurry() {
    List<std::string> steps{"tap " + scriptPoint(aim())};
    for (int more = between(1, 3); more > 0; --more)
        steps.add(chance(40) ? std::string(steps.back()) : chance(30) ? "key back" : "tap " + scriptPoint(aim()));
    return join(steps, "\n");
}

std::string RandomPlayer::typing() {
    const char* odd = oneOf({"DAWN", "DAWN", "晨曦之子", "😀😀😀😀😀😀😀😀😀😀", "[b][FF0000]x[-",
                             "{0} %name \"\\&=", "x", "A name that is far too long for any field of the game"});
    const std::string text = chance(40) ? concat("Hero", between(100, 999)) : odd;
    const std::string steps = chance(70) ? typeInstead(TextField::focused()->text(), text) : "type " + text;
    return chance(50) ? steps + "\nkey enter" : steps;
}

std::string RandomPlayer::mishap() {
    using enum VersionControl;
    switch (between(1, 20)) {
    case 1: return "server offline";
    case 2: return "server expire";
    case 3: return "server release";
    case 4: return "server status maintain 1";
    case 5: return concat("server mail ", oneOf({"-", "1:700", "2:300,511001:2", "7:30", "3:400,13:50"}), " News");
    case 6: return parcel();
    // Nothing tells a running client of a gift, so it comes with a new login.
    case 7: return concat("server give ", oneOf({"1 900", "2 500", "3 300", "7 40", "511001 3"}), "\nserver expire");
    case 8: return concat("server notice ", between(1, 8), " Lyra 511001 3");
    case 9:
    case 10:
        return concat("server switch ",
                      static_cast<int>(oneOf({UseLargeOption, UseLargeOption, BindingOnceOnly, Bulletin, Loading_KR})),
                      ' ', between(0, 1));
    case 11: return concat("device signIn ", oneOf({"refusal", "failure", "silence"}));
    default: return brokenRequest();
    }
}

std::string RandomPlayer::parcel() {
    const List<int> ids = CommonData::Instance()->mItemTable.GetIDList();
    List<std::string> items{concat("3:", between(1, 300))};
    for (int more = between(1, 12); more > 0 && !ids.empty(); --more)
        items.add(concat(random.pick(ids), ':', between(1, 3)));
    return concat("server mail ", join(items, ","), " Parcel");
}

std::string RandomPlayer::brokenRequest() {
    constexpr int requestsOfALogin = 60;
    const std::string passes = isShown("UILobby") ? "" : concat("server ", between(1, requestsOfALogin), "x pass *\n");
    return concat(passes, "server ", oneOf({"", "", "", "2x ", "7x "}),
                  oneOf({"refuse *", "refuse * 1003", "cut *", "cut *", "stall *", "stall *", "rubbish *", "fail *",
                         R"(answer * {"error": 5})", R"(answer * {"errorcode": 9999})"}));
}

std::string RandomPlayer::stepTowardLobby() {
    const std::optional<std::string> step = wayHome.nextStep(random);
    return step ? *step : "tap " + scriptPoint(aim());
}
