#!/usr/bin/env python3
"""Checks the game's reading of the tables, through dawnbrand-tables, against an independent one and a worked example."""
import json
import os
import subprocess
import tempfile
import unittest
from pathlib import Path

from check_tables import SETTING_TABLES, TABLE_FOLDER, read_settings, read_table

PROGRAM = Path(os.environ.get("DAWNBRAND_BUILD", "build/check")) / "dawnbrand-tables"

# The level of the worked example. Monster 1012007 is met at difficulty 3, as 1032007.
EXAMPLE = {
    "DungeonGroup": "ID,Dungeon\n7,30000000",
    "Round": "ID,Group,Difficulty,QuestParam\n3000000001,5000000001,3,-1\n3000000002,5000000001,0,-1",
    "Enemy": "ID,MonsterID,Number,Boss\n5000000001,1012007,2,1",
    "MonsterTable2": "ID,ModelName,MinHP,MaxHP,Str,Agi,Int,Vit,AttrAD,AttrAR\n2007,Imp,100,120,10,4,0,6,20,1",
    "MonsterDifficultyTable": "ID,MinHP,MaxHP,Str,Agi,Int,Vit,AttrAD\n101,0,0,0,0,0,0,0\n103,80,80,5,6,3,12,7",
    "MonsterRaceTable": "ID,MinHP,MaxHP,MinHPRate,MaxHPRate,Str,Agi,Int,Vit,AttrAD,AttrMR,Aspeed,Mspeed\n"
                        "2007,1.5,1.5,1,1.25,1.5,1,0.5,0.25,2,9,1.5,0.5",
    "MonsterArtTable": "ID,Aspeed,Mspeed\n1007,0.8,4.2",
}
# Round 1: STR (10+5)*1.5 = 22.5, INT 3*0.5 = 1.5 and VIT (6+12)*0.25 = 4.5 round up to 23, 2 and 5; AGI is 10. They give
#          4*23 + 3*10 + 3*2 + 8*5 = 168 health. Least: (100+80)*1.5 = 270. Most: (120+80)*1.5 = 300, + (168+300)/4 = 417.
# Round 2: the id keeps difficulty 1. STR 15, AGI 4, VIT 1.5 -> 2 give 88. Least: 150. Most: 180 + (88+180)/4 = 247.
EXAMPLE_ROUNDS = """\
Dungeon 30000000
Round 1: difficulty 3, group 5000000001
  2 x 1032007 Imp (boss)
      HP 270-417  STR 23  AGI 10  INT 2  VIT 5  AD 29  AP 0  AR 1  MR 9  attack speed 1.2  move speed 2.1
Round 2: difficulty 0, group 5000000001
  2 x 1012007 Imp (boss)
      HP 150-247  STR 15  AGI 4  INT 0  VIT 2  AD 22  AP 0  AR 1  MR 9  attack speed 1.2  move speed 2.1
"""


def run(*arguments, **environment):
    return subprocess.run([PROGRAM, *arguments], capture_output=True, encoding="utf-8", env={**os.environ, **environment})


def in_key_order(rows, key_count):
    """The views group rows under their keys, level by level, each in the order of first appearance."""
    first = {}
    for number, row in enumerate(rows):
        for length in range(1, key_count + 1):
            first.setdefault(tuple(row[:length]), number)
    return sorted(rows, key=lambda row: [first[tuple(row[:length])] for length in range(1, key_count + 1)])


def independent_reading():
    tables = {}
    for path in TABLE_FOLDER.glob("*.txt"):
        if path.stem in SETTING_TABLES:
            tables[path.stem] = {"labels": [], "rows": [[name, *values] for name, values in read_settings(path).items()]}
        else:
            table = read_table(path)
            rows = in_key_order([row.cells for row in table.rows], table.key_count)
            tables[path.stem] = {"labels": table.labels[table.key_count:], "rows": rows}
    return tables


class TableReading(unittest.TestCase):
    def setUp(self):
        scratch = tempfile.TemporaryDirectory()
        self.addCleanup(scratch.cleanup)
        self.folder = Path(scratch.name)

    def write_tables(self, tables):
        (self.folder / "Table").mkdir()
        for name, text in tables.items():
            width = text.split("\n")[0].count(",") + 1
            (self.folder / "Table" / f"{name}.txt").write_text(f"Table: 1\nDimension: 1, 0, {width}\nRawData:\n{text}\n")

    def assert_cells(self, result, but=()):
        read, expected = json.loads(result.stdout), independent_reading()
        self.assertEqual(sorted(read), sorted(expected))
        for name in expected.keys() - set(but):
            self.assertEqual(read[name], expected[name], name)

    def test_every_cell_is_read_alike_at_once_and_one_table_a_frame(self):
        for options in ([], ["--paced"]):
            result = run(*options, "cells")
            self.assertEqual((result.returncode, result.stderr), (0, ""))
            self.assert_cells(result)

    def test_damage_is_named_and_spares_the_other_tables(self):
        damaged = {"item": "ID,Item_Type\n1,0\nsword,1", "MonsterTable2": "ID,MinHP\n2007,plenty"}
        self.write_tables({**EXAMPLE, **damaged})
        result = run("--content", self.folder, "rounds", "7")
        self.assertEqual(result.returncode, 1)
        self.assertIn("item Error: line 6", result.stderr)
        self.assertIn("MonsterTable2 Error: line 5, column MinHP", result.stderr)
        self.assert_cells(run("--content", self.folder, "cells"), but=[*EXAMPLE, *damaged])

    def test_the_rounds_are_those_worked_by_hand_in_any_locale(self):
        self.write_tables(EXAMPLE)
        self.assertEqual(run("--content", self.folder, "rounds", "7").stdout, EXAMPLE_ROUNDS)
        for language, charset in (("de_DE", "ISO-8859-1"), ("tr_TR", "ISO-8859-9")):
            subprocess.run(["localedef", "-i", language, "-f", charset, self.folder / language], check=True)
            # The C library leaks its copy of LOCPATH.
            locale = {"LOCPATH": str(self.folder), "LC_ALL": language, "ASAN_OPTIONS": "detect_leaks=0"}
            self.assertEqual(subprocess.check_output(["/usr/bin/locale", "decimal_point"], env=locale), b",\n")
            self.assertEqual(run("--content", self.folder, "rounds", "7", **locale).stdout, EXAMPLE_ROUNDS)
            self.assert_cells(run("cells", **locale))


if __name__ == "__main__":
    unittest.main()
