#include "tests/support/EngineTest.h"

// A field that a description forgets keeps its references after destruction, and with them whole circles of objects.
TEST(Descriptions, ListEveryField) {
    for (const Type* type : Type::all()) {
        const bool isCleared = type->is(typeOf<Component>()) || type->is(typeOf<Record>());
        if (!isCleared || type == &typeOf<Component>()) continue;
        if (const auto after = type->gapInFields())
            ADD_FAILURE() << "DESCRIBE(" << type->name << ") leaves out a field "
                          << (after->empty() ? "at its start" : "after ") << *after;
    }
}

TEST(Descriptions, HaveNamesOfTheirOwn) {
    for (const Type* type : Type::all())
        EXPECT_EQ(Type::find(type->name), type) << type->name << " is described twice.";
}
