/*
 * Builds objects from text templates and checks how their fields are filled, copied, amended and
 * reported on. Stall has a field for each kind of value, and the files added by the fixture supply
 * them. Fields that a template leaves out can be bound by name to objects below the component.
 * Mistakes in a single setting are logged while the rest is built, but text that can't be parsed
 * gives nothing at all.
 */
#include "engine/scene/TreeReader.h"
#include "tests/engine/scene/Tracer.h"

namespace {

enum class StallShelf { gold, silver };
DESCRIBE_ENUM(StallShelf, gold, silver)

class StallRow : public FieldGroup {
public:
    Ref<SceneObject> Price;
    static const Type description;
};
DESCRIBE(StallRow, Price)

class Stall : public Component {
public:
    // Stall.tree doesn't set this field: it is bound by its name, without the m_, to the object
    // Bell that has a Tracer.
    Ref<Tracer> m_Bell;
    List<Ref<StallRow>> Rows;
    Ref<SceneObject> Banner;
    Ref<TextAsset> rules;
    StallShelf shelf = StallShelf::gold;
    List<std::string> words;
    Dictionary<int, Vec2> spots;
    LayerMask seenBy;
    Event<void()> onSold;
    int visits = 0;
    std::string seenAtCreation;
    static const Type description;

private:
    // Copies the shelf at creation, so a test can tell that fields were set before this handler
    // ran.
    void whenCreated() override { seenAtCreation = enumeratorName(shelf); }
};
DESCRIBE(Stall, m_Bell, Rows, rules, shelf, words, spots, seenBy, onSold, ("optional"), Banner, ("private"), visits,
         seenAtCreation)

class TemplateTest : public EngineTest {
protected:
    TemplateTest() {
        addFile("Rules.txt", "No haggling.");
        addFile("Parts/Row.tree", "Row\n  Price at=5,0");
        addFile("Stall.tree", R"(
# A stall.
Anything layer=Actor tag=shop
  + Tracer
  + Stall shelf=silver rules=Rules onSold=ring   # trailing remark
      words=one,"two words","a\"b\n" seenBy=GUI,Player
      spots={7=1,2
             3=3,4}
  Rows
    Row{} from=Parts/Row repeat=2 at=0,100 step=0,-30
  Deep
    Bell
      + Tracer
)");
    }
};

TEST_F(TemplateTest, SetsFieldsBeforeTheCreationHandler) {
    const Ref<SceneObject> object = instantiate("Stall");
    const Stall& stall = *object->get<Stall>();
    EXPECT_EQ(object->name, "Stall(Clone)");
    EXPECT_EQ(World::findWithTag("shop"), World::find("Stall"));
    EXPECT_EQ(stall.seenAtCreation, "silver");
    EXPECT_EQ(stall.rules->text, "No haggling.");
    EXPECT_THAT(stall.words, ElementsAre("one", "two words", "a\"b\n"));
    EXPECT_EQ(stall.spots, (Dictionary<int, Vec2>{{7, {1, 2}}, {3, {3, 4}}}));
    EXPECT_EQ(stall.seenBy, LayerMask::of({"GUI", "Player"}));
    EXPECT_EQ(&stall.m_Bell->object(), object->find("Deep/Bell").get());
    // Price is looked up within its own row, though both rows have an object of that name.
    EXPECT_EQ(stall.Rows[1]->Price, object->find("Rows/Row1/Price"));
    // Row1 is one step of -30 below 100, which gives 70, and Price adds 5 across.
    EXPECT_THAT(stall.Rows[1]->Price->position(), IsNear(Vec3{5, 70, 0}));
    EXPECT_EQ(layerName(stall.Rows[1]->Price->layer()), "Actor");
}

TEST_F(TemplateTest, ACopyPointsIntoItselfAndLeavesRunTimeStateBehind) {
    const Ref<SceneObject> original = instantiate("Stall"), outside = SceneObject::create("Outside");
    Stall& source = *original->get<Stall>();
    source.Banner = outside;
    source.visits = 3;
    // This listener exists only at run time, beside the ring that the template wires to onSold.
    source.onSold += {source.m_Bell, &Tracer::ring};

    const Ref<SceneObject> copy = instantiate(original, outside);
    copy->name = "Copy";
    const Stall& stall = *copy->get<Stall>();
    EXPECT_EQ(stall.Rows[0]->Price, copy->find("Rows/Row0/Price"));
    EXPECT_EQ(source.Rows[0]->Price, original->find("Rows/Row0/Price"));
    // References into the original now point into the copy, while one to an outside object stays
    // as it is.
    EXPECT_EQ(stall.Banner, outside);
    // The field is described as private, so the copy starts with its default.
    EXPECT_EQ(stall.visits, 0);
    Tracer::takeTrace();
    stall.onSold();
    // One ring only: the listener added in code would have noted Bell.ring as well.
    EXPECT_EQ(Tracer::takeTrace(), "Copy.ring");
}

TEST_F(TemplateTest, AnIncludedTemplateIsAmendedByName) {
    const Ref<SceneObject> fair =
        spawn("Fair\n  Left from=Stall\n    + Stall shelf=gold Banner=Flag\n    Deep/Bell off\n    Sign\n"
              "  Right from=Stall\n    + Stall Banner=@Parts/Row m_Bell=none\n  Flag");
    const Stall &left = *fair->find("Left")->get<Stall>(), &right = *fair->find("Right")->get<Stall>();
    // Naming a component or child that the included template already has amends it. Tracer and
    // Stall stay two components, and Sign joins Rows and Deep as the third child.
    EXPECT_EQ(fair->find("Left")->components().size(), 2);
    EXPECT_EQ(fair->find("Left")->children().size(), 3);
    EXPECT_EQ(left.shelf, StallShelf::gold);
    EXPECT_EQ(left.Banner, fair->find("Flag"));
    EXPECT_FALSE(left.m_Bell->object().isActive());
    EXPECT_EQ(right.shelf, StallShelf::silver);
    // With @ the field refers to the template itself, which is dormant. The value none keeps the
    // field empty, and binding by name doesn't fill it.
    EXPECT_TRUE(right.Banner->isDormant() && !right.m_Bell);
}

TEST_F(TemplateTest, MistakesAreNamedAndTheRestIsBuilt) {
    const std::pair<const char*, const char*> cases[] = {
        {"+ Stall shelf=bronze", "Stall.shelf: \"bronze\" is none of: gold, silver."},
        {"+ Stall shelf=2", "Stall.shelf: 2 is no StallShelf."},
        {"+ Stall spots={1=nan,0}", "Stall.spots: nan is no finite number."},
        {"+ Stall shelve=gold", "Stall.shelve: There is no such field."},
        {"+ Stall visits=1", "Stall.visits: The field is private."},
        {"+ Stall m_Bell=Rows", "Stall.m_Bell: There is no Tracer \"Rows\"."},
        {"+ Stall rules=Lost", "Stall.rules: There is no TextAsset \"Lost\"."},
        {"+ Stall onSold=toll", "Stall.onSold: No component here or above has an operation toll without parameters."},
        {"+ Stal", "Stal: There is no such type."},
        {"+ StallRow", "StallRow: StallRow is not a component."},
        {"Deep/Bel", "Deep/Bel: There is no such object."},
    };
    for (const auto& [line, error] : cases) {
        EXPECT_TRUE(spawn(concat("Top from=Stall\n  ", line, "\n  Last"))->find("Last"));
        EXPECT_THAT(takeErrors(), ElementsAre(concat("test line 2, Top, ", error)));
    }
    spawn("Top\n  + Stall Rows=[]\n  Bell\n  Odd layer=Nowhere");
    EXPECT_THAT(takeErrors(),
                ElementsAre("test line 4, Top/Odd, layer: There is no layer \"Nowhere\".",
                            "test line 2, Top, Stall.m_Bell: It stays unbound: no object of its name has a Tracer."));
}

TEST_F(TemplateTest, ABrokenOrMissingFileGivesNothing) {
    const std::pair<const char*, const char*> cases[] = {
        {"", "there is no object in it"},
        {"A\n\nB", "line 3: a template has one object at its top"},
        {"+ Stall", "line 1: a component needs an object"},
        {"A at=", "line 1: a value is missing"},
        {"A\n\tB", "line 2: indent with blanks, not tabs"},
        {"A\n  + Stall words=[a\n  B\n  C", "line 2: a ] is missing"},
        {"A at=1]", "line 1: \"]\" is out of place"},
    };
    // These are faults of the syntax, so the reader returns an error in place of a tree.
    for (const auto& [text, error] : cases) EXPECT_EQ(readTemplate(text, "test").error(), error);

    addFile("Broken.tree", "A\n  B at=");
    addFile("Endless.tree", "A\n  B from=Endless");
    EXPECT_FALSE(instantiate("Broken"));
    EXPECT_FALSE(instantiate("../content/Stall"));
    EXPECT_TRUE(instantiate("Endless"));
    // Broken is reported twice, once for the reading and once for the instantiate call that got
    // nothing.
    EXPECT_THAT(takeErrors(),
                ElementsAre("Broken.tree can't be read: line 2: a value is missing", HasSubstr("\"Broken\""),
                            HasSubstr("../content/Stall"), HasSubstr("Endless.tree line 2")));
}

} // namespace
