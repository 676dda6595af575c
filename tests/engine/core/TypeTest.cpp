#include "tests/support/EngineTest.h"

namespace {

enum class SampleMood { calm, angry = 2, proud = 4, lost = -1 };
DESCRIBE_ENUM(SampleMood, calm, angry, proud, lost)

class SampleBase : public Object {
public:
    virtual std::string kind() const { return "base"; }
    int hits = 0;
    static const Type description;
};
DESCRIBE(SampleBase, hits, kind)

class SampleActor : public SampleBase {
public:
    std::string kind() const override { return "actor"; }
    int level() const { return hits * 10; }
    void setLevel(int level) { hits = level / 10; }
    std::string add(int a, int b) { return concat("ints ", a + b); }
    std::string add(std::string_view a, const std::string& b) { return concat("texts ", a, b); }
    std::string add(SampleActor& other) { return concat("actor ", other.hits); }
    static int twice(int number) { return 2 * number; }

    static inline int population = 0;
    SampleMood mood = SampleMood::calm;
    Color tint;
    List<Vec2> route;
    Dictionary<SampleMood, List<int>> scores;
    Ref<SampleActor> rival;
    static const Type description;
};
DESCRIBE(SampleActor, mood, tint, route, scores, population, twice, ("level", &Self::level, &Self::setLevel),
         ("add", overload<int, int>(&Self::add)), ("add", overload<std::string_view, const std::string&>(&Self::add)),
         ("add", overload<SampleActor&>(&Self::add)), ("private"), rival)

class SampleForgetful : public Object {
public:
    Ref<Object> listed, forgotten;
    static const Type description;
};
DESCRIBE(SampleForgetful, listed)

TEST(Type, FieldsAreWrittenAndReadByName) {
    const Ref<Object> actor = Type::find("SampleActor")->create();
    const struct {
        const char* field;
        Value written;
        const char* read;
    } cases[] = {
        {"hits", "12", "12"},
        {"level", 75.5, "70"},
        {"population", 3, "3"},
        {"mood", "lost", "-1"},
        {"mood", ValueList{"angry", "proud"}, "6"},
        {"tint", "#ff000000", "[1,0,0,0]"},
        {"route", ValueList{Value(ValueList{1, "2.5"})}, "[[1,2.5]]"},
        {"scores", ValueMap{{"proud", ValueList{7}}, {"0", ValueList()}}, R"({"4":[7],"0":[]})"},
        {"rival", make<SampleActor>(), "SampleActor"},
    };
    for (const auto& [field, written, read] : cases) {
        const Member& member = *actor->runtimeType().member(field);
        member.set(actor.get(), written);
        EXPECT_EQ(member.get(actor.get()).text(), read) << field;
    }
}

TEST(Type, ValuesThatDontFitAreRefused) {
    SampleActor actor;
    const ValueMap::Entry cases[] = {{"hits", "many"}, {"hits", 3000000000},          {"mood", "sad"}, {"tint", "#12"},
                                     {"route", 1},     {"rival", make<SampleBase>()}, {"twice", 1}};
    for (const auto& [field, value] : cases)
        EXPECT_THROW(typeOf<SampleActor>().member(field)->set(&actor, value), Fault) << field;
}

TEST(Type, CallsPickTheOverloadThatFits) {
    const auto actor = make<SampleActor>();
    EXPECT_EQ(callByName(*actor, "add", {1, 2}), Value("ints 3"));
    EXPECT_EQ(callByName(*actor, "add", {"1", "2"}), Value("texts 12"));
    EXPECT_EQ(callByName(*actor, "add", {actor}), Value("actor 0"));
    EXPECT_EQ(callByName(*actor, "twice", {"21"}), Value(42));
    EXPECT_EQ(callByName(*actor, "kind", {"surplus"}), Value("actor"));
    EXPECT_THROW(callByName(*actor, "add"), Fault);
    EXPECT_THROW(callByName(*actor, "hits"), Fault);
}

TEST(Type, KnowsBasesRolesAndForgottenFields) {
    EXPECT_EQ(typeOf<SampleActor>().base(), &typeOf<SampleBase>());
    EXPECT_FALSE(typeOf<SampleBase>().is(typeOf<SampleActor>()));
    EXPECT_EQ(typeOf<SampleActor>().member("rival")->role, MemberRole::internal);
    EXPECT_EQ(enumeratorName(SampleMood::proud), "proud");
    EXPECT_EQ(typeOf<SampleActor>().gapInFields(), std::nullopt);
    EXPECT_EQ(typeOf<SampleForgetful>().gapInFields(), "listed");
}

} // namespace
