/*
 * Chooses, one script step at a time, what a player would do to get back to an empty lobby.
 * nextStep asks in a fixed order: whatever covers the screen, then the back key for a window left
 * open, then the battle, and last the retry or play button. The helpers return script text, or
 * nothing to pass the decision on. Between calls only the last step with its repeat count and the
 * present battle's deadline are kept.
 */
#include "tests/road/WayHome.h"

#include "engine/display/Display.h"
#include "engine/render/Camera.h"
#include "game/battle/ai/core/iAI.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/model/quests/NewGuide.h"
#include "game/startup/windows/UIAccountLogin.h"
#include "game/ui/framework/InputDialog.h"
#include "game/ui/screens/tutorial/NewGuideButton.h"
#include "tests/support/WindowTest.h"

namespace {

constexpr const char* shortWait = "wait 0.5";

std::string tapOn(const TouchArea& area) {
    return concat("# ", area.object().path(), "\ntap ", scriptPoint(area.screenCenter()));
}

/// Taps the first of them that a finger can reach.
std::optional<std::string> tapFirstOf(std::initializer_list<const char*> names) {
    // The order of names is an order of preference: a later name counts only when no object of an
    // earlier one can be reached.
    for (const char* name : names)
        for (const Ref<SceneObject>& object : World::allNamed(name))
            if (const Ref<TouchArea> area = object->get<TouchArea>(); area && area->isReachable()) return tapOn(*area);
    return std::nullopt;
}

std::string fillIn(const TextField& field, Random& random) {
    const std::string typed = typeInstead(field.text(), concat("Hero", random.range(1000, 10000)));
    return concat(tapOn(*field.touchArea()), '\n', typed, '\n');
}

std::string fillIn(const InputDialog& form, Random& random) {
    if (isShown("UILobby")) return tapOn(*form.CancelBtn->touchArea());
    if (!alertTexts().empty()) return shortWait; // it covers the field
    return fillIn(*form.InputText, random) + tapOn(*form.OKBtn->touchArea());
}

/// Whoever has typed a password at random doesn't know it any more, and begins anew with another account.
std::string signUp(const SceneObject& form, Random& random) {
    std::string steps;
    for (const char* name : {"UserName", "Password"}) steps += fillIn(*form.find(name)->get<TextField>(), random);
    // An earlier login may still be under way, and close the form when it succeeds.
    return steps + "if SubmitButton tap SubmitButton";
}

/// Where a lesson points. The menu may still be sliding in, and windows opened since may hide it.
std::optional<std::string> followFinger() {
    if (!NewGuide::Instance()->IsNewGuide() || !isShown("Fingertip") || ZephMainController::Instance())
        return std::nullopt;
    const Ref<SceneObject> finger = shownObject("Fingertip");
    const Vec2 tip = finger->get<InterfaceElement>()->screenCenter();
    if (!Rect::between({}, Display::size()).contains(tip)) return shortWait;
    // Nothing, unlike a wait, lets nextStep go on to the back key, which can close the window
    // lying over the button.
    if (!finger->getAbove<NewGuideButton>()->IsReachable()) return std::nullopt;
    return "tap Fingertip";
}

/// For what covers everything else.
std::optional<std::string> answerWhatAsks(Random& random) {
    const CUIManager& windows = TheWindows();
    const Ref<CUIWindow> top = windows.LastWindow();
    // Waiting comes first, because a button of a window still moving may be elsewhere by the time
    // the tap lands.
    if (windows.IsConnectShown() || (top && top->IsTween())) return shortWait;
    if (const Ref<WindowDialog> dialog = top.as<WindowDialog>())
        return tapOn(
            *(dialog->Text->text() == Translations::text("LS6") ? dialog->CancelBtn : dialog->OKBtn)->touchArea());
    if (const Ref<InputDialog> form = top.as<InputDialog>()) return fillIn(*form, random);
    if (const Ref<UIAccountLogin> form = top.as<UIAccountLogin>()) return signUp(form->object(), random);

    if (const auto tap = tapFirstOf({"_skip_Btn", "_confirm_Btn", "ItemRewardDialog/OKBtn", "UISystemOpen", "TapArea",
                                     "ConfirmButton", "BossConfirmButton", "SkipArea", "Start", "YesBtn", "LeaveBtn",
                                     "quitBtn", "SurrenderBtn"}))
        return tap;
    return followFinger();
}

/// Walks up to the nearest monster and strikes it; when there is none, to a lesson's marker or to the door.
std::string fightOn(ZephMainController& battle, Random& random) {
    const Vec3 here = battle.MainPC()->Position();
    std::optional<Vec3> foe;
    for (const Ref<CharController>& monster : battle.MonstersStillAlive())
        if (!foe || distance(here, monster->Position()) < distance(here, *foe)) foe = monster->Position();
    const char* const actions[] = {"j", "j", "j", "k", "l", "i", "e", "space"};
    const char* action = random.pick(actions);
    if (foe && distance(here, *foe) < 2.5f) return concat("key ", action, "\npress j\nwait 0.6\nlift j");

    const Ref<SceneObject> marker = World::find("SFX_Convey_03(Clone)");
    const Vec3 way = foe.value_or(marker ? marker->position() : battle.nextExitPos()) - here;
    const Vec3 right = battle.CameraMain->object().right();
    // Turns the world's direction into the camera's: x is the share along its right, y the share
    // along the ground ahead, and height drops out as long as the camera isn't rolled. With right
    // (1, 0, 0) and up (0, 1, 0), a way of (3, 0, 4) gives (0.6, 0.8), and the sideways tilt below
    // would be (0.8, -0.6).
    const Vec2 push = Vec2{dot(way, right), dot(way, cross(right, Vec3::up))}.normalized();
    // Now and then sideways, around whatever is in the way.
    const Vec2 tilt = random.range(0, 6) == 0 ? Vec2{push.y, -push.x} : push;
    return concat("stick ", tilt.x, ' ', tilt.y, " 0.5\nkey ", action);
}

} // namespace

// Scripts count y from the opposite edge of the screen: at a height of 720, the point (100.5, 20)
// becomes "101 700".
std::string scriptPoint(Vec2 point) {
    return concat(roundHalfAway(point.x), ' ', roundHalfAway(Display::size().y - point.y));
}

std::string typeInstead(const std::string& present, std::string_view text) {
    std::string steps = "key end\n";
    // One backspace per unit, starting from the end, empties the field: a present text of "ab"
    // takes two.
    for (int i = 0; i < unitCount(present); ++i) steps += "key backspace\n";
    return concat(steps, "type ", text);
}

std::optional<std::string> WayHome::nextStep(Random& random) {
    constexpr int mostRepeats = 8;
    // A deadline belongs to one battle, so it is dropped once there is none, and stepInBattle sets
    // a new one.
    if (!ZephMainController::Instance()) givingUp.reset();
    std::optional<std::string> step = answerWhatAsks(random);
    if (!step && TheWindows().LastWindow()) step = "key back";
    if (!step) step = stepInBattle(random);
    if (!step) step = tapFirstOf({"RetryButton", "PlayButton"}).value_or(shortWait);

    // The window count tells progress from standstill: pressing back with three windows open and
    // then with two gives different texts, so repeats starts again at 0.
    const std::string tried = concat(*step, World::all<CUIWindow>().size());
    repeats = std::exchange(lastStep, tried) == tried ? repeats + 1 : 0;
    // The eighth equal try in a row (repeats is 7) yields nothing, and so does the sixteenth;
    // those between are handed out as usual.
    return repeats % mostRepeats == mostRepeats - 1 ? std::nullopt : step;
}

std::optional<std::string> WayHome::stepInBattle(Random& random) {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    if (!battle || battle->State() != ZephMainController::GameState::FIGHTING || !battle->MainPC()) return std::nullopt;
    // They lie over the pause dialog, and are no window of their own there.
    if (const auto closeOptions = tapFirstOf({"UIOption/CloseButton"})) return closeOptions;
    if (!givingUp) givingUp = Clocks::real() + random.range(0, 240);
    // Stands before the check for AI, so that a battle fought automatically can be given up too.
    // If the pause button can't be reached, the fight goes on.
    if (Clocks::real() > *givingUp && random.range(0, 4) == 0)
        if (const auto pause = tapFirstOf({"PauseBtn"})) return pause;

    if (battle->MainPC()->AI && battle->MainPC()->AI->isEnabled()) return "wait 2";
    if (const auto automatic = random.range(0, 3) == 0 ? tapFirstOf({"AutoBtn"}) : std::nullopt) return automatic;
    return fightOn(*battle, random);
}
