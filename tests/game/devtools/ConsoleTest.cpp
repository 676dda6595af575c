/*
 * Drives the developer console with lines of text and compares what it logs. A line is split into
 * words, the first picks the command, and paths such as Specimen.place[1] are followed through the
 * described members to read, write or call. The target, the NonPublic switch and the specimen's
 * fields outlast a command, so the steps of a test depend on their order. Later tests cover
 * completion, the built-in commands, the time factor, random nonsense and the batch call that
 * writes its log to a file.
 */
#include "engine/app/LaunchOptions.h"
#include "engine/assets/Folders.h"
#include "engine/devgui/RichText.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/widgets/Widgets.h"
#include "game/devtools/console/Cmd.h"
#include "game/devtools/console/CommandLine.h"
#include "game/devtools/console/Reflection.h"
#include "tests/support/AccountTest.h"

namespace {

enum class Mood { calm, angry };
DESCRIBE_ENUM(Mood, calm, angry)

class Specimen : public Component {
public:
    // Both overloads change count and return its new value, so an answer in a session depends on
    // the calls before it.
    int Add(int a) { return count += a; }
    int Add(int a, int b) { return count += a * b; }
    Ref<Specimen> Self_() { return this; }
    bool Likes(const Ref<Specimen>& other) const { return other == this; }

    int count = 1;
    std::string word = "hi";
    Mood mood = Mood::calm;
    Vec3 place;
    List<int> numbers{1, 2};
    Dictionary<std::string, int> prices{{"tea", 3}};
    Ref<Specimen> next;
    int hidden = 7;

    static const Type description;
};
// The members are found under the names given here: Self_ is called Itself, and both overloads
// share the name Add. What follows "private" is found only once NP has switched NonPublic on.
DESCRIBE(Specimen, count, word, mood, place, numbers, prices, ("Add", overload<int>(&Self::Add)),
         ("Add", overload<int, int>(&Self::Add)), ("Itself", &Self::Self_), Likes, ("optional"), next, ("private"),
         hidden)

class ConsoleCommands : public EngineTest {
protected:
    ConsoleCommands() {
        CommandLine::Initialize();
        frames(2);
    }
    /// What it writes, without the tags; with "FAILED " before it when it fails.
    static std::string run(std::string_view commands) {
        // The log is emptied first, so that the answer holds only what these commands wrote.
        CommandLine::ClearLog();
        const bool succeeded = CommandLine::Execute(commands);
        return concat(succeeded ? "" : "FAILED ", trim(withoutTags(CommandLine::log())));
    }

    // A member's initializer runs before the body of the constructor, so the Jar is already there
    // when the console is initialized.
    const Ref<Specimen> specimen = SceneObject::create("Jar")->add<Specimen>();
};

TEST_F(ConsoleCommands, SplitIntoWordsAtBlanksOutsideQuotes) {
    // A backslash keeps the next quote from closing the word and stays in the result. Two of them
    // cancel out, so in the last case the quote does close and b is a word of its own.
    const std::pair<const char*, List<std::string>> cases[] = {{"  a  b ", {"a", "b"}},
                                                               {R"(say "a  b" c)", {"say", "a  b", "c"}},
                                                               {R"("a\" b")", {R"(a\" b)"}},
                                                               {R"("")", {""}},
                                                               {R"(" a")", {" a"}},
                                                               {R"("never closed)", {"never closed"}},
                                                               {R"("a\\" b)", {R"(a\\)", "b"}}};
    for (const auto& [line, words] : cases) EXPECT_THAT(CommandLine::ParseCommand(line), ElementsAre(words)) << line;
}

TEST_F(ConsoleCommands, ReadWriteAndCallByPath) {
    // One session on one specimen, so the order of the rows matters. The count goes from 5 to 7
    // with Add 2, to 13 with 2 * 3, to 15 with the overload picked by (int), and to 20 with
    // sendmsg. That it is 20 and not 5 also shows that a failing command ends its batch: the line
    // that sets count to 0 after Nothing.here is not run. Words beyond the parameters are ignored.
    const std::pair<const char*, const char*> session[] = {
        {"c Specimen.count", "Specimen.count = 1"},
        {"c Specimen.count 5", "Specimen.count = 5"},
        {"c t.mood angry", "CommandLine.target.mood = angry"},
        {"c Specimen.word null", "Specimen.word = \"null\""},
        {"c Specimen.place {1,2,3}\nc Specimen.place[1] 7.5", "Specimen.place = [1, 2, 3]\nSpecimen.place[1] = 7.5"},
        {"c Specimen.prices[tea] 4\nc Specimen.prices", "Specimen.prices[tea] = 4\nSpecimen.prices = {\"tea\": 4}"},
        {"c Specimen.numbers[0] 99999999999", "FAILED 99999999999 is outside the range of int."},
        {"c Specimen.numbers", "Specimen.numbers = [1, 2]"},
        {"c Specimen.Add 2", "Specimen.Add(2) ==> 7"},
        {"c Specimen.Add 2 3 surplus", "Specimen.Add(2, 3) ==> 13"},
        {"c Specimen.Add(int) 2 3", "Specimen.Add(2) ==> 15"},
        {"c Specimen.next t\nc t.next.Likes t",
         "Specimen.next = Jar (Specimen)\nCommandLine.target.next.Likes(Jar (Specimen)) ==> true"},
        {"c Mathf.Max(float[]) {6,1,6,9}", "Mathf.Max([6, 1, 6, 9]) ==> 9"},
        {"c CommandLine.Execute null", "CommandLine.Execute(\"\") ==> true"},
        {"c Specimen.hidden", "FAILED method [Specimen.hidden()] not found"},
        {"NP\nc Specimen.hidden", "NonPublic On\nSpecimen.hidden = 7"},
        {"c Specimen.Add(banana) 1", "FAILED invalid parameter type: banana"},
        {"d Specimen.Add", "FAILED target [Specimen.Add] not found"},
        {"c Nothing.here\nc Specimen.count 0", "FAILED type [Nothing.here] not found"},
        {"   \nsendmsg Jar Add 5\nc Specimen.count", "Specimen.count = 20"}};
    for (const auto& [commands, answer] : session) EXPECT_EQ(run(commands), answer) << commands;

    EXPECT_THAT(run("c Specimen.Add many"), HasSubstr("FAILED \"Specimen.Add\" was called with bad parameters."));
    EXPECT_THAT(run("c Specimen"), HasSubstr("public int Add (int, int)"));
    EXPECT_THAT(run("c Specimen.Itself"), HasSubstr("has been saved"));
    // The target becomes a command that executes the target, which would go on calling itself; the
    // console has to stop and say so.
    EXPECT_THAT(run("c CommandLine.target \"c CommandLine.Execute t\"\nc CommandLine.Execute t"),
                HasSubstr("without end"));
    // Storing the list in its own first element is refused, which keeps it from containing itself.
    CommandLine::target = ValueList{1, 2};
    EXPECT_EQ(run("c t[0] t"), "FAILED Parameter type is not matched");
    run("c Specimen.Itself");
    specimen->object().destroyNow();
    EXPECT_THAT(run("d t"), HasSubstr("[Dump] ==> null"));
    EXPECT_EQ(run("c Specimen.Add 1"), "FAILED There is no Specimen whose Add could be used.");
}

TEST_F(ConsoleCommands, NeverShowWhatWasTypedIntoAPasswordField) {
    // With np on, private members are shown too, so the secret has to stay hidden there as well.
    spawn("Secret from=UI/Kit/TextField\n  + TextField isSecret text=swordfish");
    EXPECT_THAT(run("np\nd TextField\nc TextField.text"), testing::Not(HasSubstr("swordfish")));
}

TEST_F(ConsoleCommands, CompleteCommandsTypesAndMembers) {
    // The number is the index at which the word to complete begins: in "call Console.M" that is 5
    // + 8 = 13. Where the command takes no path, or nothing is typed after it, the answer is empty
    // and the index 0.
    const std::tuple<const char*, int, List<std::string>> cases[] = {{" CL", 1, {"clear", "cls"}},
                                                                     {"call Specim", 5, {"Specimen"}},
                                                                     {"call Console.M", 13, {"Mathf"}},
                                                                     {"c Specimen.n", 11, {"next", "numbers"}},
                                                                     {"w Specimen.next.A", 16, {"Add"}},
                                                                     {"d Specimen.Add.", 15, {}},
                                                                     {"call ", 0, {}},
                                                                     {"goto Spec", 0, {}}};
    for (const auto& [input, start, candidates] : cases) {
        // Starting from -1 shows that the index is really written, even where 0 is expected.
        int pos = -1;
        EXPECT_EQ(CommandLine::AutoCompleteCommand(input, pos), candidates) << input;
        EXPECT_EQ(pos, start) << input;
    }
}

TEST_F(ConsoleCommands, TheBuiltInOnesDoTheirWork) {
    const Ref<Camera> camera = spawn("Eye tag=MainCamera\n  + Camera")->get<Camera>();
    EXPECT_THAT(run("help"), testing::ContainsRegex("call \\| c .*clear \\| cls .*swipedist"));
    EXPECT_EQ(run("showhide GUI"), "Hide \"GUI\" layer");
    EXPECT_FALSE(camera->layers.has(layerNumber("GUI")));
    EXPECT_EQ(run("swipespeed 3"), "minSwipeSpeed = 3");
    EXPECT_THAT(run("memory"), HasSubstr("FAILED Command \"memory\" not found"));
    EXPECT_EQ(run("goto 99"), "There is no scene named \"99\".");

    addFile("Scenes/Empty.scene", "Thing");
    run("goto Empty");
    frame();
    // The old object is held across the reload: it must be gone while another Thing exists, which
    // proves that the scene was built anew and not just kept.
    const Ref<SceneObject> thing = World::find("Thing");
    EXPECT_EQ(run("reload"), "Reload");
    frame();
    EXPECT_TRUE(!thing && World::find("Thing"));
    EXPECT_EQ(run("help\ncls"), "");
    EXPECT_EQ(run("setweb http://elsewhere/"), "Web Service URL: http://elsewhere/");
    EXPECT_EQ(run("ex\nc Nothing").substr(0, 26), "FAILED Catch Exception Off");
    EXPECT_EQ(takeErrors().size(), 1);
    run("quit");
    EXPECT_TRUE(FrameLoop::isQuitRequested());
}

TEST_F(ConsoleCommands, TheTimeFactorMultipliesWhatTheGameSets) {
    const float step = Clocks::physicsStepSeconds;
    // The second factor replaces the first, so the speed is 0.5 and not 0.125. When the game then
    // sets 2, the result is 2 * 0.5 = 1.
    run("ts 0.25\nts 0.5");
    frames(5);
    EXPECT_EQ(Clocks::scaled.speed, 0.5f);
    Clocks::scaled.speed = 2;
    frames(3);
    EXPECT_EQ(Clocks::scaled.speed, 1);

    spawn("Viewer\n  + AnimationViewer");
    play("key p\nwait 0.1");
    EXPECT_EQ(Clocks::scaled.speed, 0);
    // The physics step must stay above zero during a pause, although the speed is 0.
    EXPECT_GT(Clocks::physicsStepSeconds, 0);
    const double paused = Clocks::scaled.now();
    // While paused, the backslash key lets exactly one frame of time pass, however long the wait.
    play("key backslash\nwait 0.2");
    EXPECT_NEAR(Clocks::scaled.now() - paused, frameSeconds, 1e-4);
    play("key p\nwait 0.1");
    EXPECT_EQ(Clocks::physicsStepSeconds, step);
    play("key leftBracket\nwait 0.1");
    EXPECT_FLOAT_EQ(Clocks::scaled.speed, 0.99f);

    const double before = Clocks::scaled.now();
    // A negative scale makes the clock stand still and does not turn it back.
    run("c Time.timeScale -5");
    frames(3);
    EXPECT_EQ(Clocks::scaled.now(), before);
}

using ConsoleOnAnAccount = AccountTest;

TEST_F(ConsoleOnAnAccount, ReadsAndSetsWhatADeveloperAsksMost) {
    CommandLine::Initialize();
    EXPECT_TRUE(CommandLine::Execute("call MainPlayer.Level 17"));
    EXPECT_TRUE(CommandLine::Execute("call MainPlayer.Coin 42"));
    EXPECT_TRUE(player.Level() == 17 && player.Coin() == 42);
    for (const char* question : {"Username", "Stamina", "Heros", "ItemBag"})
        EXPECT_TRUE(CommandLine::Execute(concat("call MainPlayer.", question))) << question;
}

TEST_F(ConsoleCommands, SurviveNonsense) {
    const List<std::string> pieces =
        split("Specimen|Specimen.|t|t.|next.|count|word|mood|place|numbers|prices|Add|Itself|Likes|"
              "object|Mathf.Max|Mood|.|[|]|[0]|[-1]|[tea]|(|)|(int|,|{|}| | | |\"|\\|null|1|1e99|"
              "nan|-|<b>|光|\xff|-w",
              "|");
    const List<std::string> verbs{"c ", "c ", "d ", "w ", ""};
    // The fixed seed gives the same 4000 lines in every run, so a failure can be repeated. The
    // entries that occur more than once above, "c " and the blank, are simply drawn more often.
    Random dice(1);
    for (int round = 0; round < 4000; ++round) {
        std::string line = dice.pick(verbs) + (round % 2 ? "Specimen." : "");
        for (int count = dice.range(0, 7); count > 0; --count) line += dice.pick(pieces);
        int pos = 0;
        CommandLine::AutoCompleteCommand(line, pos);
        // A negative index fails here too, because the comparison with size() is unsigned.
        ASSERT_LE(pos, line.size()) << line;
        CommandLine::Execute(line);
        if (round % 200 == 0) frame();
    }
    EXPECT_LT(CommandLine::log().size(), CommandLine::maxLogStringLength);
}

TEST_F(ConsoleCommands, BreakNoComponentWithNonsenseInItsState) {
    run("np");
    List<Ref<SceneObject>> holders;
    for (const Type* type : Type::all()) {
        // In the C++ ABI that GCC and Clang share, the name of a type in namespace engine begins
        // with N6engine: N for nested, then the length of the word. Where names are formed
        // otherwise, no type would pass this filter.
        const bool isOfTheEngine = std::string_view(type->info.name()).starts_with("N6engine");
        if (!isOfTheEngine || !type->canCreate() || !type->is(typeOf<Component>())) continue;
        for (const char* word : {"1", "-1", "nan", "t"}) {
            const Ref<Component> component = holders.add(SceneObject::create("Holder"))->add(*type);
            for (const Member& member : type->members()) {
                // Set again for each member, so that t in the command means this component
                // whatever the command before it left behind.
                CommandLine::target = component;
                if (!member.isOperation()) CommandLine::Execute(concat("c t.", member.name, ' ', word));
            }
        }
        frame();
    }
    for (const Ref<SceneObject>& holder : holders) holder->destroyNow();
    // Errors are expected from such values and thrown away; what counts is that the frames and the
    // destruction get through.
    takeErrors();
}

TEST_F(ConsoleCommands, ABatchCallKeepsItsWordsAndReportsItsFailure) {
    // CmdLog is written beside the data folder, not in it. Moving data one level down keeps the
    // file inside the folder it pointed to before, and writing "made" creates the new folder, so
    // that the path with .. can be followed.
    Folders::data += "/client";
    ASSERT_TRUE(writeFile(Folders::data + "/made", ""));
    LaunchOptions::current =
        *LaunchOptions::parse({"-executeMethod", "Cmd.Call", "Specimen.word", "光 b", "-1", "--headless"});
    EXPECT_TRUE(Cmd::Call());
    EXPECT_EQ(*readFile(Folders::data + "/../CmdLog"), "Specimen.word = \"光 b\"\n");

    // The first word is the path and the rest are its arguments. A failed call returns false and
    // leaves one error.
    LaunchOptions::current.methodWords = {"Specimen.Add", "many"};
    EXPECT_FALSE(Cmd::Call());
    EXPECT_EQ(takeErrors().size(), 1);
}

} // namespace
