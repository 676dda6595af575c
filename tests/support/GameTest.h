#pragma once
#include "game/data/CommonData.h"
#include "tests/support/EngineTest.h"

/// An `EngineTest` in which `CommonData` holds the sample tables and animation events. Every feature switch is off,
/// as before the server has answered.
class GameTest : public EngineTest {
protected:
    GameTest();

    /// Gives a table other rows for this test: a line of labels and then the rows, without the header lines.
    /// Columns may be left out, and the text keys in it may be made up.
    /// Call `data.MakeAssociation()` afterwards when the test needs the derived lists.
    ///
    ///     setTable(data.mLevelTable, R"(LevelID, LevelOrder, LevelNameID
    ///                                   100101,  1,          "")");
    static void setTable(GUtTable& table, std::string_view rows);
    /// Puts these texts, in the language "en-US", in place of all others: any other key then reads as itself.
    static void setTexts(const TableContent& textsByKey);
    void setSetting(std::string_view label, std::string value);
    template<class Id> void setSwitch(Id id, bool on = true) { data.m_VersionDict[static_cast<int>(id)] = on; }

    CommonData& data = *CommonData::Instance();
};
