#include "game/foundation/text/GUtJsSerializer.h"
#include "game/foundation/text/ModelUtils.h"
#include "game/foundation/text/QuillonFormatter.h"
#include "tests/support/EngineTest.h"

namespace {

using GLib::GUtJsSerializer;
using StringLib::QuillonFormatter;

struct SampleParcel : Object {
    enum class Wrapping { none, paper, box };

    void Serialize(GUtJsSerializer& serializer) {
        serializer.Serialize("name", name);
        serializer.Serialize("count", count);
        serializer.Serialize("serial", serial);
        serializer.Serialize("weight", weight);
        serializer.Serialize("sealed", sealed);
    }

    std::string name = "Ann";
    int count = 7;
    DateTime sent{2024, 3, 9, 18, 30};
    std::int64_t serial = 1;
    unsigned stamps = 1;
    float weight = 1;
    bool sealed = false;
    short shelf = 1;
    Wrapping wrapping = Wrapping::paper;
    List<float> sides;
    List<Vec2> corners;
    OffsetDateTime due;
    Ref<Object> owner;

    static const Type description;
};
DESCRIBE(SampleParcel, name, count, sent, ("private"), serial, stamps, weight, sealed, shelf, wrapping, sides, corners,
         due, owner)

class RecordsTest : public EngineTest {
protected:
    RecordsTest() {
        setenv("TZ", "Asia/Taipei", 1);
        tzset();
    }

    SampleParcel parcel;
};

TEST_F(RecordsTest, OneFunctionWritesAndReadsARecord) {
    parcel.name = "曙光";
    parcel.serial = 9'007'199'254'740'993;
    parcel.weight = 0.1f;
    parcel.sealed = true;
    const Ref<GUtJsSerializer> writer = GUtJsSerializer::Make({}, true);
    parcel.Serialize(*writer);
    const std::string json = toJson(writer->JasonData);
    EXPECT_EQ(json, R"({"name":"曙光","count":7,"serial":9007199254740993,"weight":0.1,"sealed":true})");

    SampleParcel copy;
    copy.Serialize(*GUtJsSerializer::Make(*parseJson(json), false));
    EXPECT_EQ(ModelUtils::DumpFields(copy), ModelUtils::DumpFields(parcel));
}

TEST_F(RecordsTest, TheReaderFallsBackForMembersOfAnotherKind) {
    GLib::GUtJsSerializeRead reader(
        *parseJson(R"({"ret":1,"down":-7.9,"text":"5","huge":3e9,"list":[1],"gone":null})"));
    EXPECT_EQ(reader.ReadString("ret", "false"), "false");
    EXPECT_EQ(reader.ReadInteger("down", 0), -7);
    for (const char* name : {"text", "huge", "gone", "missing"}) EXPECT_EQ(reader.ReadInteger(name, -1), -1) << name;
    EXPECT_EQ(reader.ReadLong("huge", 0), 3'000'000'000);
    EXPECT_EQ(toJson(reader.ReadObject("list")), "[1]");
    EXPECT_EQ(toJson(reader.ReadObject("text")), "{}");
}

TEST_F(RecordsTest, WhatCannotBeReadIsNamedWithItsPlace) {
    GLib::GUtJsSerializeRead reader(*parseJson(R"({"receipt":"secret","gone":null})"));
    for (const char* name : {"receipt", "gone", "missing"}) reader.ReadInteger(name, 0);
    EXPECT_THAT(logged, ElementsAre("The member \"receipt\" is not a number that fits."));

    ModelUtils::DictToModel(parcel, parseJson(R"({"count":"many","sides":[1,"x"],"wrapping":1.5})")->map());
    EXPECT_THAT(takeErrors(),
                ElementsAre(HasSubstr("SampleParcel.count: \"many\""), HasSubstr("SampleParcel.sides[1]: \"x\""),
                            HasSubstr("SampleParcel.wrapping: 1.5")));
}

TEST_F(RecordsTest, HexadecimalTexts) {
    EXPECT_EQ(GUtJsSerializer::UTF8HexEncode("a\né"), "610AC3A9");
    EXPECT_EQ(GUtJsSerializer::HexUTF8Decode("6a6BC3a96"), "jké");
    EXPECT_EQ(GUtJsSerializer::HexUTF8Decode("61C3"), "");
    EXPECT_THROW(GUtJsSerializer::HexUTF8Decode("6g"), Fault);
}

TEST_F(RecordsTest, FillsFieldsFromNamedValues) {
    struct Case {
        const char *field, *json, *stored;
        int messages = 0;
    };
    const Case cases[] = {
        {"count", R"("12")", "12"},
        {"count", "2.5", "2"},
        {"count", "3.5", "4"},
        {"count", "true", "1"},
        {"count", "null", "0"},
        {"count", R"("many")", "0", 1},
        {"count", "3000000000", "0", 1},
        {"stamps", "-1", "0", 1},
        {"serial", "9007199254740993", "9007199254740993"},
        {"name", "null", ""},
        {"name", "1.5", "1.5"},
        {"sealed", "2", "true"},
        {"sealed", R"("TRUE")", "true"},
        {"sealed", R"("1")", "false", 1},
        {"shelf", "5", "1"},
        {"sides", R"([1,"2.5","x"])", "[1,2.5,0]", 1},
        {"sides", "3", "[]"},
        {"corners", "[[1,2]]", "[]"},
        {"wrapping", "9", "9"},
        {"wrapping", R"("2")", "1"},
        {"wrapping", "1.5", "1", 2},
        {"wrapping", "null", "1", 2},
        {"sent", R"("2025-01-01T20:00:00Z")", "2025-01-02 04:00:00"},
        {"sent", R"("2025-01-01T20:00:00")", "2024-03-09 18:30:00"},
        {"sent", R"("2025-1-1T20:00:00Z")", "2024-03-09 18:30:00"},
        {"due", R"("2025-01-01T20:00:00Z")", "2025-01-02 04:00:00+08:00"},
        {"owner", "1", "null"},
    };
    for (const auto& [field, json, stored, messages] : cases) {
        SampleParcel filled;
        logged.clear();
        ModelUtils::DictToModel(filled, {{field, *parseJson(json)}});
        EXPECT_THAT(ModelUtils::DumpFields(filled), HasSubstr(concat(field, " = ", stored, "\n"))) << json;
        EXPECT_EQ(logged.size(), messages) << field << " " << json;
    }
    takeErrors();
}

TEST_F(RecordsTest, AnUnknownKeyIsReportedAndStopsNothing) {
    ModelUtils::DictToModel(parcel, {{"Count", 1}, {"name", "Bob"}});
    EXPECT_THAT(logged, ElementsAre("Failed to serialize field \"Count\"."));
    EXPECT_EQ(concat(parcel.name, parcel.count), "Bob7");
}

TEST_F(RecordsTest, FillsNamedPlacesFromWhatARecordShows) {
    EXPECT_EQ(QuillonFormatter::QuillonFormat("Hi {name}, {count:D4} {{count}} {sent:HH:mm} {serial} {count:} {open",
                                              &parcel),
              "Hi Ann, 0007 {7} 18:30 {serial} {count:} {open");
    EXPECT_EQ(QuillonFormatter::QuillonFormat("{name}", nullptr), "{name}");
    EXPECT_EQ(QuillonFormatter::Inject("{a}{b:F1}{c}", {{"a", "{b}"}, {"b", 0.25}, {"c", nullptr}}), "{b}0.3");
    EXPECT_THAT(AnonymousObject::ToWWWForm(parcel).values(), ElementsAre("Ann", "7", "2024-03-09 18:30:00"));
}

} // namespace
