#!/usr/bin/env python3
"""Tests the table checker: its reader, and that it finds damage done to the real tables."""
import re
import unittest

from check_tables import Content, find_faults, parse_settings, read_files, split_cells

CELLS = [
    ("7,,3,", ["7", "3"]),
    ('7,"",3', ["7", "", "3"]),
    ('two words, "a, b" , ', ["twowords", "a, b"]),
    ('"it\'s"tail,\'x\'', ["it's", "tail", "x"]),
    ("it's,1", ["s,1"]),
]

# File, the first match of a pattern, its replacement, and a part of the fault that must be told.
DAMAGE = [
    ("Drop.txt", r"\n(\d+),\d+,", r"\n\1,", "Drop:5: 4 cells instead of 5"),
    ("Drop.txt", r"\n(\d+),\d+,", r"\n\1,999999,", "Drop:5: Drop_ItemID: 999999 is not in item"),
    ("Drop.txt", r"\n(\d+),\d+,", r"\n\1,1.5,", 'Drop:5: Drop_ItemID: "1.5" is not a whole number'),
    ("Drop.txt", r"\n\d+,.*", "", "Drop: the header says"),
    ("HeroCountPower.txt", r"\nCount,", r"\nCuont,", "HeroCountPower: the column Count is missing"),
    ("HeroExp.txt", r"\n2,", r"\n1,", "HeroExp:6: the key 1 exists already"),
    ("ai.txt", r"\n1030701,", r"\n77,", "ai: the row 1030701 is needed"),
    ("Shop.txt", r"\n(\d+,1),300001,", r"\n\1,300002,", "shop 1 doesn't sell 300001"),
    ("Shop.txt", r",610002,", ",610003,", "no hero can use 610003"),
    ("item.txt", r"\n(540001,\w+),14,", r"\n\1,5,", "540001 is good for nothing"),
    ("version_setting.txt", r",35,40]", ",35,45]", "skill_cost: the steps must be those from 1 to 44"),
    ("version_setting.txt", r'"MaxHeroSkillLevel"', '"MaxSkillLevel"', "the setting MaxHeroSkillLevel is missing"),
    ("suitgroup.txt", r",121004,", ",111004,", "not every hero can wear 111004"),
    ("Enemy.txt", r",1011002,", ",1011999,", "1999 is not in MonsterTable2"),
    ("Enemy.txt", r",1011002,", ",3011002,", "3002 is not in MonsterArtTable"),
    ("Enemy.txt", r"\n(10010101,\d+),\d+,", r"\n\1,0,", "kills are asked, but 0 monsters come"),
    ("Round.txt", r"\n(10010101,.*?),-1,\d+,", r"\n\1,1011999,0,", "QuestParam: 1011999 is not among the round's monsters"),
    ("Round.txt", r"\n(10010101,.*?),0,-1,", r"\n\1,2,-1,", "LimitTime: to hold out needs a time"),
    ("Round.txt", r"\n(10010101,.*?),0,-1,", r"\n\1,1,-1,", "QuestType: only in a guild's raids does this mission end"),
    ("Round.txt", r"\n(10010101,.*?),0,-1,", r"\n\1,3,-1,", "QuestType: there is no mission of the kind 3"),
    ("Level.txt", r"\n(100304,.*?Info),4,", r"\n\1,5,", "LevelOrder: 100304 has this place already"),
    ("Level.txt", r"\n(100101,.*?,29001),0,", r"\n\1,10101,", "HeroType: with heroes to recommend, nobody can read the description"),
    ("Effect.txt", r"\n88013,101,", r"\n88013,119,", "SkillType: there is no effect of the type 119"),
    ("Effect.txt", r"\n88013,101,\d+,", r"\n88013,101,7,", "EffectType: 101 has no type 7"),
    ("Effect.txt", r"\n(88001,.*?),\d+(,[\d;]+,\d+,\d+,\d+,\"\")", r"\n\1,1;9\2", "Condition: there is no condition 9"),
    ("AramDifficulty.txt", r"\n\d+,", r"\n2,", "AramDifficulty:6: Level: the values must fall"),
    ("version_setting.txt", r'"RaidsTicket","\d+"', '"RaidsTicket","99"', "setting RaidsTicket: 99 is not in item"),
    ("Bsc/CommonTakes.json", r'"dodge":', '"roll":', "Dodge: dodge is not in the takes"),
    ("Localization/HerodataContent.txt", r"\nHero10101Name,", r"\nHero,", "Hero10101Name is not in the texts"),
    ("Localization/UIContent.txt", r'\n(UI1002,"[^"]*"),.*', r'\n\1,""', "zh-CN: UI1002 has no text"),
    ("Localization/UIContent.txt", r"\n(UI1007,.*)%level", r"\n\1", "zh-CN: UI1007 lacks %level"),
    ("Localization/UIContent.txt", r"\nUI1002,", r"\nUI1000,", "UI1000 exists already at LocalString"),
    ("version_setting.txt", r'(StaminaRecoveryTime)","360"', r'\1","300"', "doesn't name the 5 of StaminaRecoveryTime"),
]


class CheckerTest(unittest.TestCase):
    def test_splits_cells(self):
        for line, cells in CELLS:
            self.assertEqual(split_cells(line), cells, line)

    def test_a_list_setting_needs_its_comment(self):
        settings = parse_settings('"A","[1,2]","why"\n"B","[1,2]"\r\n "C","3"')
        self.assertEqual(settings, {"A": ["[1,2]", "why"], "B": ["[1", "2]"]})

    def test_finds_damage(self):
        files = read_files()
        for path, pattern, replacement, fault in DAMAGE:
            with self.subTest(fault):
                damaged = {**files, path: re.sub(pattern, replacement, files[path], count=1)}
                self.assertIn(fault, "\n".join(find_faults(Content(damaged))))


if __name__ == "__main__":
    unittest.main()
