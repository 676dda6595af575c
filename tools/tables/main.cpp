// Shows the game's tables as the game itself reads them.
#include "engine/app/App.h"
#include "engine/assets/Resources.h"
#include "engine/scene/FrameLoop.h"
#include "game/data/CommonData.h"
#include "game/data/rows/EnemyInfo.h"
#include "game/data/rows/MonsterInfo.h"
#include "game/data/rows/RoundInfo.h"

#include <clocale>
#include <cstdio>

namespace {

constexpr const char* usage = R"(dawnbrand-tables [OPTION]... rounds LEVEL   a level's rounds with their scaled monsters
dawnbrand-tables [OPTION]... cells          every table as JSON: its labels and rows, key cells first

  --content FOLDER   files that take the place of the game's own, such as FOLDER/Table/Enemy.txt
  --paced            load one table a frame, as the login does

It ends with 1 when an error was logged.)";

void Print(const std::string& line) { std::puts(line.c_str()); }

// Hands the startup tables their text first, then loads from that and steps frames without drawing
// until the data reports the end.
void LoadTables(CommonData& data, bool paced) {
    bool finished = false;
    data.LoadLocalTables();
    for (GUtTable* table : data.StartupTabels())
        if (const Ref<TextAsset> asset = Resources::load<TextAsset>(table->ResourcePath()))
            table->SetTextAsset(asset->text);
    // Set before the loading begins, so that a load which ends within the call is noticed too; the
    // loop then runs no frame.
    data.OnLoadTableFinish = {nullptr, [&finished] { finished = true; }};
    data.LoadDataFromCache(paced);
    while (!finished) FrameLoop::step(1.f / 60, Drawing::skip);
    // The callback refers to a local variable and must not outlive this function.
    data.OnLoadTableFinish = nullptr;
}

// The enemy must have its monster info, which is read without a check.
void PrintEnemy(const Game::EnemyInfo& enemy) {
    const Game::MonsterInfo& m = *enemy.m_MonsterInfo;
    Print(formatText("  {0} x {1} {2}{3}", enemy.m_Num, m.m_ID, m.m_ModelName, enemy.m_Boss != 0 ? " (boss)" : ""));
    Print(formatText("      HP {0}-{1}  STR {2}  AGI {3}  INT {4}  VIT {5}  AD {6}  AP {7}  AR {8}  MR {9}  attack "
                     "speed {10:0.###}  move speed {11:0.###}",
                     m.m_MinHP, m.m_MaxHP, m.m_Str, m.m_Agi, m.m_Int, m.m_Vit, m.m_AD, m.m_AP, m.m_AR, m.m_MR,
                     m.m_AttackSpeed, m.m_MoveSpeed));
}

void PrintRounds(CommonData& data, int levelID) {
    const List<int> dungeons = data.mDungeonGroup.GetValueList<int>(levelID, "Dungeon");
    // The logged error is what makes the program end with 1; the loop below then has nothing to
    // do.
    if (dungeons.empty()) logError("Level ", levelID, " has no dungeon.");
    for (const int dungeon : dungeons) {
        Print(concat("Dungeon ", dungeon));
        // One for all rounds of a dungeon, handed to each in order, and a new one for the next
        // dungeon.
        Game::RoundInfo::RandomGroups randomGroups;
        // Rounds count from 1 and end at the first missing ID: of the rounds 1, 2 and 4, the first
        // two are printed.
        for (int n = 1; data.mRoundTable.HasKey(Game::RoundInfo::MakeID(dungeon, n)); ++n) {
            Game::RoundInfo round(Game::RoundInfo::MakeID(dungeon, n));
            round.Init(randomGroups);
            Print(formatText("Round {0}: difficulty {1}, group {2}{3}", n, round.difficulty, round.m_EnemyGroupID,
                             round.randomGroupID > 0 ? " (drawn)" : ""));
            for (const Ref<Game::EnemyInfo>& enemy : round.enemyInfos) PrintEnemy(*enemy);
        }
    }
}

/// Gathers a table's labels and rows through the queries of its view.
class CellCollector {
public:
    // Labels and rows pile up in the members, so each table needs a collector of its own. A table
    // that fits none of the views yields no rows.
    Value Collect(GUtTable& table) {
        TryViews<GUtTableKey0List, GUtTableKey1<int>, GUtTableKey1<std::int64_t>, GUtTableKey1<std::string>,
                 GUtTableKey1List<int>, GUtTableKey1List<std::int64_t>, GUtTableKey1List<std::string>,
                 GUtTableKey2<int, int>, GUtTableKey2<std::string, std::string>, GUtTableKey3<int, int, int>,
                 GUtTableSetting, SmallTableDictionary<int>>(table);
        // Comes after the walk, so these labels replace any that a walk has set.
        if (auto* view = dynamic_cast<GUtTableEX*>(&table)) labels = view->GetLabelList();
        return ValueMap{{"labels", Value::listOf(labels)}, {"rows", rows}};
    }

private:
    // Tries the views in the order given and walks every one that the table turns out to be. A
    // table that matched two of them would have its rows listed twice, so the views named above
    // must exclude each other.
    template<class... View> void TryViews(GUtTable& table) {
        ((dynamic_cast<View*>(&table) ? Walk(static_cast<View&>(table)) : void()), ...);
    }

    // Keys go in front as text, in the order passed: keys 7 and 2 with cells a and b make the row
    // 7, 2, a, b. Without keys the row is the cells alone.
    template<class... Key> void AddRow(const List<std::string>& cells, const Key&... keys) {
        ValueList row{Value(concat(keys))...};
        row.append(cells);
        rows.add(std::move(row));
    }

    void Walk(GUtTableKey0List& view) {
        for (int i = 0; i < view.Count(); ++i) AddRow(*view.Row(i).Cells());
    }
    template<class T> void Walk(GUtTableKey1<T>& view) {
        for (const T& id : view.GetIDList()) AddRow(*view.GetDataList(id), id);
    }
    // Several rows can share an ID here, and each of them repeats it as its first cell.
    template<class T> void Walk(GUtTableKey1List<T>& view) {
        for (const T& id : view.GetIDList())
            for (const TableRow& row : view.GetDataList(id)) AddRow(*row.Cells(), id);
    }
    template<class T> void Walk(GUtTableKey2<T, T>& view) {
        for (const T& id : view.GetIDList())
            for (const T& id2 : view.GetID2List(id)) AddRow(*view.Row(id, id2).Cells(), id, id2);
    }
    void Walk(GUtTableKey3<int, int, int>& view) {
        for (const int id : view.GetIDList())
            for (const int id2 : view.GetID2List(id))
                for (const int id3 : view.GetID3List(id, id2)) AddRow(*view.Row(id, id2, id3).Cells(), id, id2, id3);
    }
    void Walk(GUtTableSetting& settings) {
        for (const auto& [name, values] : settings.m_mapData) AddRow(values, name);
    }
    // Here an entry maps labels to values, and its values already include the first cell, so no
    // key is passed. The first label is dropped to match: an entry with the labels ID, A and B
    // gives three cells but the labels A and B. The labels of the last entry stay.
    void Walk(SmallTableDictionary<int>& table) {
        for (const int id : table.m_mapEntry.Keys()) {
            AddRow(table.m_mapEntry[id].values());
            labels = table.m_mapEntry[id].keys();
            labels.removeAt(0);
        }
    }

    List<std::string> labels;
    ValueList rows;
};

void PrintCells(const CommonData& data) {
    ValueMap tables;
    for (GUtTable* table : data.AllTables()) tables[table->m_sPath] = CellCollector().Collect(*table);
    Print(toJson(tables));
}

/// False for a wrong command line.
bool Run(List<std::string> words) {
    // Options are taken out wherever they stand, so that what remains must be exactly a command.
    const bool paced = words.remove("--paced");
    // Without a folder after it the option stays among the words, and the command is then
    // rejected. The same happens to a second one.
    if (const int at = words.indexOf("--content"); at >= 0 && words.hasIndex(at + 1)) {
        words.removeAt(at);
        // Once the option is removed, its folder has moved to the same index. It has to be mounted
        // before the tables are loaded.
        Resources::mount(make<FolderSource>(words.removeAt(at)));
    }
    // A level that isn't a number leaves this empty, and since the words aren't "cells" either,
    // the usage is shown.
    const std::optional<int> levelID = words.size() == 2 && words[0] == "rounds" ? parseInt(words[1]) : std::nullopt;
    if (!levelID && words != List<std::string>{"cells"}) return false;

    CommonData& data = *CommonData::Instance();
    LoadTables(data, paced);
    if (levelID) PrintRounds(data, *levelID);
    else PrintCells(data);
    return true;
}

} // namespace

int main(int argumentCount, char** arguments) {
    // Nothing may follow the locale; taking it on lets a check show that.
    std::setlocale(LC_ALL, "");
    // Static, so the log handler can use it without a capture, even for entries written after
    // `main` has returned.
    static bool hasErrors = false;
    Log::leastPrinted = LogKind::warning;
    Log::written += [](const LogEntry& entry) { hasErrors |= entry.kind >= LogKind::error; };
    Random::shared() = Random();
    mountContent();

    List<std::string> words;
    words.append(std::span(arguments + 1, argumentCount - 1));
    // The result is kept until after the shutdown, so that errors logged there still count towards
    // the exit code: 2 for a wrong command line, otherwise 1 or 0.
    const bool understood = Run(words);
    FrameLoop::shutDown();
    if (!understood) Print(usage);
    return understood ? hasErrors : 2;
}
