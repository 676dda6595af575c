#!/usr/bin/env python3
"""Checks the tables under content/Table: their form, their texts, and that all they refer to exists.

    tools/check_tables.py            report each fault with its file, line and column
    tools/check_tables.py --assets   list the pictures, models and sounds that the tables name
    tools/check_tables.py --recount  first write the true number of rows into each table's header

The reader shares nothing with the game's, so that tests can compare the two: see `read_table` and `read_settings`.
"""
import itertools
import json
import re
import sys
from collections import Counter, defaultdict
from dataclasses import dataclass
from pathlib import Path
from typing import Callable

TABLE_FOLDER = Path(__file__).resolve().parent.parent / "content" / "Table"
GAME = TABLE_FOLDER.parent.parent / "game"
SETTING_TABLES = ("version_setting_local", "version_setting", "UC_setting", "bantextname")


# Reading.

class Missing(Exception):
    """A column or a setting without which the checks can't go on."""


class Row(dict):
    """Cells by label, key columns included."""

    def __init__(self, table, line, cells):
        super().__init__(zip(table.labels, cells))
        self.table, self.line, self.cells = table, line, cells

    def __missing__(self, column):
        raise Missing(f"{self.table.name}: the column {column} is missing")

    @property
    def key(self):
        return self.cells[0]

    def place(self, column=None):
        return f"{self.table.name}:{self.line}" + (f": {column}" if column else "")


class Table:
    """`key_count`, `stated_rows` and `width` are the three numbers of the "Dimension:" line."""

    def __init__(self, name):
        self.name = name
        self.key_count = self.stated_rows = self.width = 0
        self.labels, self.rows, self.faults = [], [], []

    def keys(self):
        return {row.key for row in self.rows}


def split_cells(line):
    """Quoted cells are taken as written. Outside quotes blanks vanish, and so does a cell with nothing else."""
    cells = []
    for double, single, bare in re.findall(r"""[^,"']*(?:("[^"]*)"?|('[^']*)'?)|([^,"']+)""", line):
        if double or single:
            cells.append((double or single)[1:])
        elif bare.strip(" "):
            cells.append(bare.replace(" ", ""))
    return cells


def parse_table(name, text):
    """A row of the wrong width is left out, and told in `faults`."""
    table = Table(name)
    for number, line in enumerate(text.lstrip("\ufeff").replace("\r", "").split("\n"), 1):
        if not line or line.startswith(("Table:", "RawData:")):
            continue
        if line.startswith("Dimension:"):
            if found := re.fullmatch(r"Dimension: *(\d+) *, *(\d+) *, *(\d+) *", line):
                table.key_count, table.stated_rows, table.width = map(int, found.groups())
            else:
                table.faults.append(f"{name}:{number}: three numbers are expected")
            continue
        cells = split_cells(line)
        if len(cells) != table.width:
            table.faults.append(f"{name}:{number}: {len(cells)} cells instead of {table.width}")
        if not table.labels:
            table.labels = cells
        elif len(cells) == table.width:
            table.rows.append(Row(table, number, cells))
    return table


def parse_settings(text):
    """The values by name; the first is the setting, a second its comment."""
    settings = {}
    for line in text.split("\n"):
        if line.startswith('"'):
            name, *values = filter(None, line.split('",'))
            if len(values) == 1:
                values = filter(None, values[0].split(","))
            name, *values = [piece.strip().strip('"').strip(",") for piece in (name, *values)]
            settings[name] = values
    return settings


def read_table(path):
    return parse_table(Path(path).stem, Path(path).read_text(encoding="utf-8"))


def read_settings(path):
    return parse_settings(Path(path).read_text(encoding="utf-8"))


def read_files(folder=TABLE_FOLDER):
    """The text of each file, by its path below the folder."""
    paths = sorted(path for path in folder.rglob("*") if path.suffix in (".txt", ".json", ".tree"))
    return {path.relative_to(folder).as_posix(): path.read_text(encoding="utf-8") for path in paths}


def read_enumerations():
    """The values of columns that the code of the battle knows: by enumeration, or the struct around it, and by name."""
    enumerations = {}
    for header in (GAME / "data/DataTypes.h", GAME / "data/rows/RoundInfo.h", *sorted((GAME / "battle/combat").rglob("*.h"))):
        code = re.sub("//.*", "", header.read_text(encoding="utf-8"))
        for struct, enumeration, body in re.findall(r"(?:struct (\w+) \{\s*enum : int|enum class (\w+)) \{(.*?)\}", code, re.DOTALL):
            values, next_value = enumerations.setdefault(struct or enumeration, {}), 0
            for name, value in re.findall(r"(\w+)(?: = (-?\d+))?", body):
                values[name] = int(value or next_value)
                next_value = values[name] + 1
    return enumerations


class Content:
    """All tables, texts, settings and takes."""

    def __init__(self, files):
        self.files = files
        self.tables, self.text_tables, self.settings, self.takes, self.faults = {}, [], {}, {}, []
        for path, text in files.items():
            name = Path(path).stem
            if path.endswith(".json"):
                self.add_takes(name, text)
            elif path.startswith("Localization/"):
                self.text_tables.append(parse_table(name, text))
            elif path.endswith(".txt") and name not in SETTING_TABLES:
                self.tables[name] = parse_table(name, text)
        for name in SETTING_TABLES[:2]:
            self.settings.update(parse_settings(files[name + ".txt"]))
        self.keys = {name: table.keys() for name, table in self.tables.items()}
        self.keys[TEXT] = {key for table in self.text_tables for key in table.keys()}
        self.keys[TAKE] = set(self.takes)

    def add_takes(self, name, text):
        try:
            takes = json.loads(text)
        except ValueError as error:
            self.faults.append(f"{name}: {error}")
            return
        self.faults += [f"{name}: the take {key} exists already" for key in takes if key in self.takes]
        self.takes.update(takes)

    def rows(self, table):
        return self.tables[table].rows

    def setting(self, name):
        if name not in self.settings:
            raise Missing(f"the setting {name} is missing")
        return self.settings[name][0]

    def records(self, kind):
        """(take, record) of all animation events of a kind."""
        return [(key, record) for key, take in self.takes.items() for record in take.get(kind, [])]


# What the columns hold. A column that is named nowhere below holds whole numbers.

TEXT, TAKE = "the texts", "the takes"


def item_id(cell):
    """Digits behind the sixth tell rank, enhancement and enchantings."""
    return [cell[:6]]


def pieces(cell):
    return re.split("[:;,]", cell.strip("[]"))


def base_monster(cell):
    return [str(int(cell) % 10_000) if int(cell) >= 1_000_000 else cell]


@dataclass
class Link:
    """The cells of the columns (patterns, separated by blanks) name keys of `target`; "", 0 and -1 name nothing."""

    table: str
    columns: str
    target: str
    names: Callable = lambda cell: [cell]
    when: Callable = lambda row: True


def is_kind(column, *values):
    return lambda row: int(row[column]) in values


KEY = "<key>"  # stands for a table's first column
RANK_REWARDS = ("arenadailyreward", "ArenaHistoryRankReward", "EndlessReward", "DamageBossReward", "GuildRankReward",
                *("AramRankReward" + group for group in ("Copper", "Silver", "Gold", "Diamond", "Guild")))

LINKS = [
    # Heroes.
    Link("HeroData", "HeroDataMainID", "HeroData"),
    Link("HeroData", KEY, "HeroAttribute"),
    Link("HeroData", KEY, "Cut_in_List"),
    *(Link("HeroData", "HeroDataMainID", table)
      for table in ("HeroStarGrow", "HeroEquipment", "HeroParts", "HeroVoice", "HeroAbility", "HeroAttrStar")),
    Link("HeroData", "HeroDataPoseID", "pose"),
    Link("HeroData", r"HeroDataSkillID_\d", "Skill"),
    Link("HeroData", r"TalentSkill\d_.", "Talent"),
    Link("HeroData", "HeroDataSoulItemID", "item"),
    Link("HeroEquipment", r"HeroEQItemID_\d", "item"),
    Link("HeroSkinWing", KEY, "HeroData"),
    Link("HeroSkinWing", "HeroAttrRank", "HeroWingsAttribute"),
    Link("HeroWingsAttribute", "HeroAttrStyle", "WingArtTable"),
    Link("Talent", "ReplaceSkillID", "Skill"),
    Link("Talent", r"ReplaceBSCTakeName\w*", TAKE),
    Link("MainFetter", KEY + " FetterHero", "HeroData"),
    Link("MainFetter", KEY, "FetterEffect"),
    Link("MainFetter", KEY, "FetterRankCondition"),
    Link("FetterRankCondition", "FetterMatID", "FetterMat"),
    Link("FetterMat", "Mat", "item", item_id),
    Link("Fetterlevel", KEY, "HeroData"),
    Link("Fetterlevel", "LevelGroupID", "Level", lambda stage: [f"{stage}{n:02}" for n in range(1, 11)]),
    Link("DragonMain", "effect_id_.", "DragonEffect"),
    Link("DragonMain", "material_id_.", "DragonMaterial"),
    Link("DragonMaterial", "ItemID", "item", item_id),
    Link("ChessBoard", KEY, "ChessBoardUpgrade"),
    Link("ChessBoard", r"\w+CostMoney", "item"),
    # Skills and monsters.
    Link("pose", "(?!PoseID).*", TAKE),
    *(Link(table, r"EffectID\d*", "Effect") for table in ("Skill", "skill_to_effect", "PassiveSkillEffect", "BuffItem")),
    Link("Skill", "AISkillBehaviorID", "AISkillBehavior"),
    Link("AramSkill", KEY, "Skill", when=lambda row: row.key not in ("7031101", "7071101")),
    Link("Effect", "ValueID", "EffectValue"),
    Link("Effect", "SFX_ID2?", "SFXTable", pieces),
    Link("Effect", "Attr1", "Effect", when=is_kind("SkillType", 109, 113, 115, 303, 304, 401)),
    Link("Effect", "Attr1", "Enemy", when=is_kind("SkillType", 108, 300)),
    Link("EliteSkill", r"SkillID\d", "Skill"),
    *(Link(table, r"Skill0\d", "Skill") for table in ("MonsterTable2", "ObjectTable", "SkillGroup")),
    *(Link(table, "PoseID", "pose") for table in ("MonsterTable2", "ObjectTable", "MonsterArtTable")),
    Link("ai", r"Behavior\d+", "ai_behavior"),
    Link("Enemy", "MonsterID", "MonsterTable2", base_monster),
    Link("Enemy", "AI", "ai"),
    Link("Enemy", "SkillGroup", "SkillGroup"),
    Link("Enemy", "ContentID", TEXT, lambda number: ["M" + number]),
    Link("ARAMLevelEnemyHero", "HeroID", "HeroData"),
    Link("ARAMLevelEnemyHero", "MonsterID", "MonsterTable2", base_monster),
    Link("ArenaScore", "TypeArg", "MonsterTable2", base_monster, is_kind("Type", 1)),
    Link("WorldBossSetting", KEY, "WorldBossClinetSetting"),
    # Items.
    Link("item", r"Item_Combinematerial\d Item_SellItem Item_(After)?RankUpItemID", "item", item_id),
    Link("item", KEY, "equipattr1", when=is_kind("Item_Type", 8)),
    Link("item", KEY, "equipment", when=is_kind("Item_Type", 1, 13)),
    Link("item", KEY, "BuyExpSetting", when=lambda row: (row["Item_Type"], row["Item_SubType"]) == ("5", "1")),
    Link("item", "Item_ExtentionValue", "HeroData", when=is_kind("Item_Type", 7)),
    Link("item", "Item_SubType", "HeroData", when=is_kind("Item_Type", 10)),
    Link("item", "Item_SubType", "HeroWingsAttribute", when=is_kind("Item_Type", 11)),
    Link("item", "Item_SubType", "item", when=is_kind("Item_Type", 12)),
    Link("item", "Item_ExtentionValue", "RelicList", when=is_kind("Item_Type", 12)),
    Link("item", "Item_ExtentionValue", "TreasureList", when=is_kind("Item_Type", 14, 16)),
    Link("item", "Item_DropInfo", "ItemGuide Level", pieces),
    Link("ItemGuide", "OpenSystem", "system_open_level"),
    *(Link(table, KEY, "item") for table in ("equipattr1", "equipment", "BuyExpSetting", "RelicList", "buy_money")),
    Link("equipattr1", "SuitGroup", "suitgroup"),
    Link("suitgroup", r"SuitMember\w+", "item"),
    Link("suitgroup", r"SuitEffect\w+", "Skill"),
    Link("enchance", "MasterTicket", "item"),
    Link("enchanting_cost", "Material.", "item"),
    Link("enchanting_skill", "SkillID", "Skill"),
    Link("RelicList", "RelicAttr", "RelicLvAttr"),
    Link("RelicList", "RelicAttr", "RelicStarAttr"),
    Link("RelicList", "LvBreak StarBreak", "Resonance"),
    *(Link(table, "BreakMat", "BreakMat") for table in ("RelicLvAttr", "RelicStarAttr")),
    Link("BreakMat", "Mat", "item", item_id),
    *(Link(table, "Drop_ItemID", "item") for table in ("Drop", "TreasureList")),
    Link("reward", "ID", "item", item_id),
    # Levels.
    Link("Level", KEY, "LevelGroup", lambda level: [level[:-2]], lambda row: 100001 < int(row.key) < 1000001),
    Link("Level", KEY, "DungeonGroup"),
    Link("Level", KEY, "Level", lambda level: ["10" + level[2:]], lambda row: row.key.startswith("11")),
    Link("Level", KEY, "Goddess_CheckList", when=lambda row: 100100 < int(row.key) < 120000),
    Link("Level", KEY, "LevelDrop", when=lambda row: 100100 < int(row.key) < 600000),
    Link("Level", KEY, TEXT, lambda level: ["LN" + level]),
    Link("Level", "HeroType", TEXT, lambda number: ["UI" + number]),
    Link("Level", "OpenLevelSet", "Level"),
    Link("Level", r"Hero\d", "HeroData"),
    Link("Level", r"DropTarget\w*", "item"),
    *(Link(table, KEY, "Level") for table in ("DungeonGroup", "GuildLevel", "FTutorial", "ArenaScore",
                                              "ObjectLevelTable", "ARAMLevelEnemyHero", "Goddess_CheckList")),
    *(Link(table, KEY, "LevelGroup") for table in ("StarReward", "DragonSoul_Stage")),
    Link("LevelGroup", "LevelIDset", "Level"),
    # From 51 on, a dungeon is another map for the rounds of the stage's first.
    Link("DungeonGroup", "Dungeon", "Round", lambda dungeon: [(dungeon[:-2] + "01" if dungeon[-2] == "5" else dungeon) + "01"],
         lambda row: int(row.key) > 100000),
    *(Link(table, "Group", "Enemy") for table in ("Round", "RoundRandomData")),
    Link("Round", "RandomGroupID", "RoundRandomData"),
    Link("Round", r"EliteSkillGroupID\d", "EliteSkill"),
    Link("LevelDrop", "BOSSDropID LevelDropID GoldChestID", "Drop"),
    Link("LevelDrop", "FirstTimeReward", "reward"),
    Link("GuildLevel", KEY, "TreasureList"),
    Link("GuildLevel", "PreOpenLevel", "GuildLevel"),
    Link("guildiconrank", "Condition2", "GuildLevel"),
    *(Link(table, "LevelID", "Level") for table in ("EndlessLevel", "DragonSoul_Level_Set")),
    Link("DragonSoul_Level_Set", "LevelID", "DragonSoul_Stage", lambda level: [level[:-2]]),
    Link("ObjectLevelTable", "(?!LevelID).*", "ObjectTable"),
    Link("system_open_level", "Stage", "Level"),
    Link("nationalWars", "UIContent", TEXT, lambda number: ["UI" + number]),
    # Story and tutorials.
    Link("FTutorial", "FContentID", "FContent"),
    Link("FTutorial", "TimingArg", "Round", when=is_kind("Timing", 2, 5, 6)),
    Link("FContent", "TaskArg", "AVG2", when=is_kind("Task", 1)),
    Link("FContent", "TaskArg", "HeroData", when=is_kind("Task", 8)),
    Link("AVG2", "Side.", "AVGModelSetting"),
    Link("NewGuideType", "Step", "NewGuideStep"),
    Link("NewGuideType", "ConditionID", "NewGuideCondition"),
    Link("NewGuideStep", "NextStep", "NewGuideStep"),
    Link("NewGuideStep", "Condition", "NewGuideCondition"),
    Link("NewGuideStep", "Tip", "AVG2"),
    Link("NewGuideStep", "Value", "AVG2", when=lambda row: row["Type"] == "AVG"),
    Link("LanguageSetting", "Language", "LanguageProfile"),
    # Quests, shops and gifts.
    Link("quest", "RewardID", "reward", when=is_kind("ResetType", 0, 1, 2)),
    Link("quest", "RewardID", "HeroData", when=is_kind("ResetType", 6)),
    Link("quest", "GuideValue", "Level", when=is_kind("GuideType", 3, 8)),
    *(Link("quest", f"{role}Param{n}", target, when=is_kind(f"{role}Type{n}", *kinds))
      for role, n in (("Appear", 1), ("Appear", 2), ("Target", 1), ("Target", 2), ("Target", 3))
      for target, kinds in (("quest", [1]), ("Level", [8, 15]), ("HeroData", [20, 23, 27]), ("item", [25, 30, 34]))),
    *(Link(table, r"\w*Reward_?(ID)?\d?", "reward")
      for table in (*RANK_REWARDS, "StarReward", "EndlessLevel", "newguidegift", "StaticAcivityQuest",
                    "TraceBackLogin", "TraceBackCharge")),
    *(Link(table, r"ItemID\d*", "item", item_id)
      for table in ("Shop", "BlackShopReward", "BlackShopAdd", "vip_store", "newguidegift", "TraceBackGift",
                    "TraceBackBuy")),
    Link("Shop", "ShopID", "ShopSetting"),
    Link("Shop", "MoneyType", "item"),
    Link("buy_money", "MoneyTypeCost", "item"),
    Link("dailygift", "Gift", "item"),
    Link("vip_gift", "GiftContent", "reward"),
    Link("formationgiftdata", "Treasure", "TreasureList"),
    Link("StaticAcivitySub", r"Tab_\d", "StaticAcivityTab"),
    Link("StaticAcivityTab", "QuestList", "StaticAcivityQuest", pieces),
    Link("Goddess_MoneyGuide", "GroupID", "Goddess_MoneyGuide"),
    Link("ShopSetting", "ShopTalk", TEXT, pieces),
    Link("vip_unit", KEY, TEXT, lambda label: [f"VIP{label}", f"VIP{label}_post"]),
]

TEXT_KEYS = {
    "activityInfo": "Title Content", "AramSkill": "SkillName SkillTip", "ArenaRewardIcon": "IconText",
    "AVG2": "Talk Name", "BlackShopAdd": "Talk", "ChessBoard": "Text",
    "DragonSoul_Level_Set": "LevelNameID DescriptionID", "DragonSoul_Stage": "StageTip", "Enemy": "ContentTipID",
    "ExpeditionContent": "LevelNameID DescriptionID", "Fetterlevel": "UIContentID OpenTime",
    "formationgiftdata": "GiftName", "free_stamina": "TitleID ContentID", "Goddess_MoneyGuide": "UIContent",
    "HeroAbility": r"HeroAB\d", "HeroData": "Hero(Name|Title|Introduction|Source|Tip)ID",
    "HeroWingsAttribute": "HeroWingName HeroWingDescription", "item": "Item_Name Item_EffectInfo Item_Description",
    "ItemGuide": "Name", "Level": "LevelNameID LevelTipID DescriptionID", "LevelGroup": "TitleID NameID",
    "MainFetter": "FetterName FetterContent", "MonsterTable2": "Name Tip", "quest": "NameID ContentID",
    "ranktitle": "Menu Score1 RankTitle ScoreTitle", "Round": r"Quest\w+ID", "ShopSetting": "ShopName",
    "Skill": "SkillName SkillTip", "StaticAcivityQuest": "Content", "StaticAcivitySub": "Title Content",
    "StaticAcivityTab": "TabTitle ButtonContent", "Subtitle": "ContentID", "suitgroup": "SuitGroupName",
    "system_open_level": "Text", "Talent": "TalentName TalentTip", "TraceBackCharge": "TitleID Tip",
    "TraceBackGift": "Tip", "TraceBackLogin": "TitleID Tip", "user": r"(Icon|Title|Contant)ID\w*",
    "vip_store": "Title Content", "vip_unit": "UnitCode", "WorldBossClinetSetting": "BossName",
}
LINKS += [Link(table, columns, TEXT) for table, columns in TEXT_KEYS.items()]

# The folder in which the name in a cell is looked for.
ASSETS = {
    "Texture/Icon/": {
        "activityInfo": "Icon", "ArenaRewardIcon": "IconName", "guildicon": "IconName",
        "HeroData": "HeroDataCardIconName", "HeroWingsAttribute": "HeroWingIcon", "item": "Item_(big)?Icon",
        "ItemGuide": "Icon", "LevelGroup": "Icon", "MonsterTable2": "Icon", "system_open_level": "Icon",
        "vip_gift": "Icon", "vip_store": "Icon"},
    "Texture/Figure/": {"Cut_in_List": "FigureName", "DragonSoul_Stage": "FigureName", "GuildLevel": "Icon"},
    "UILocal/Texture/": {"StaticAcivityTab": "TabTexture", "vip_gift": "Background"},
    "UILocal/Atlas/": {"HeroData": "HeroData(Skill|Talent)Atlas"},
    "UILocal/Atlas/Dawn_Heroskill/": {"AramSkill": "SkillIcon", "Skill": "SkillIcon", "Talent": "TalentSprite"},
    "UILocal/Prefabs/AVG/": {"AVGModelSetting": "Model"},
    "Atlas/Common/": {
        "ChessBoard": "BackGroundIcon", "DragonMain": "icon_id_.", "guildiconrank": "IconName",
        "LanguageProfile": "Sprite", "ShopSetting": "ShopHead Icon"},
    "Model/": {"HeroData": "HeroDataModelName", "MonsterTable2": "ModelName", "WingArtTable": "ModelName"},
    "Model/drop/": {"BuffItem": "model"},
    "SFX/BSC/": {"MonsterTable2": "HurtSFX", "ObjectTable": "HurtSFX", "SFXTable": r"\w+MonsterSFX"},
    "Sound/SE/": {
        "DobjectSound": r"\w+Sound", "DoorSound": "Sound", "DropSound": r"\w+Sound", "MonsterTable2": "HurtSound",
        "ObjectTable": "HurtSound", "SFXTable": "SoundSE"},
    "Sound/UI/": {"ShopSetting": r"UI\w*Sound"},
    "Sound/voice/": {
        "AVG2": "StoryBoxSound", "HeroData": "Hplow Combo", "HeroVoice": r"Voice HitSound\d",
        "ShopSetting": "ShopVoice"},
}
TAKE_ASSETS = {
    "Hit": {"SP1": "SFX/BSC/", "SP3": "Sound/SE/"},
    "SFX": {"SP1": "SFX/BSC/", "SP2": "SFX/BSC/"},
    "Sound": {"SP1": "Sound/voice/", "SP2": "Sound/voice/", "SP3": "Sound/voice/", "SP4": "Sound/SE/"},
    "FlyItem": {"SP1": "SFX/BSC/", "SP2": "SFX/BSC/", "SP3": "Sound/SE/", "SP4": "SFX/BSC/", "SP5": "Sound/SE/"},
}

OTHER_TEXTS = {
    "ai_behavior": r"Condition\d", "AtlasSetting": ".*", "bantexttalk": "BanText", "ChessBoard": "Icon Attribute",
    "DobjectSound": KEY, "DoorSound": KEY, "DropSound": KEY, "Effect": r"StringAttr\d Condition2? ConValue2? SFX_ID2?",
    "EliteSkill": KEY, "Enemy": "Position", "ExpeditionPower": "Color", "FContent": "TaskArg2",
    "FetterEffect": "FetterType", "formationattribute": r"\w+Attribute\d", "HeroPower": KEY,
    "item": "Item_DropInfo Item_DropModel", "ItemGuide": "OpenSystem", "LanguageProfile": "Language Label",
    "LanguageSetting": ".*", "levelPower": "Color", "NewGuideCondition": "Type Param",
    "NewGuideStep": "StepID Type Param Value NextStep ArrowRotation Tip", "NewGuideType": "Step",
    "ObjectTable": "ModelName", "PassiveSkillEffect": "UseDependenceSkillLevel", "pvpPower": "Color",
    "quest": "Icon Version", "Round": r"EliteSkillGroupID\d", "SFXTable": "SoundSEType TransformType",
    "ShopSetting": r"AutoRefreshTime\d", "StaticAcivityTab": "QuestList", "Subtitle": KEY, "system_name": "Content",
    "system_open_level": "Label Version IconPath", "vip_gift": "Name", "vip_unit": KEY,
}

PROFILE_DECIMALS = r"Grow\w+ [AMR]speed MAnSpeed AtkRange Bodysize ResistDamageRate"
DECIMALS = {
    "ai_behavior": r"\w*Distance CDTime", "AVG2": "Soundframe", "AVGModelSetting": r"\w+Offset",
    "DropSound": "DropTime", "Effect": r"\w+Time", "EffectValue": "SkillLifeTime", "enchance": "reduce",
    "FetterEffect": "FetterAbility", "HeroAttribute": "HeroAttackRange", "HeroData": "Bodysize SkinRate",
    "HeroPower": "(?!Skill).*", "HeroStarGrow": r"HeroDataGrow\w+", "Level": "Force",
    "MonsterArtTable": PROFILE_DECIMALS, "MonsterDifficultyTable": PROFILE_DECIMALS + " Str Agi Int Vit",
    "MonsterRaceTable": PROFILE_DECIMALS + r" Str Agi Int Vit M\w+HP(Rate)?", "MonsterTable2": PROFILE_DECIMALS,
    "NewGuideStep": "ArrowScale", "ObjectTable": PROFILE_DECIMALS, "RelicList": "TransPower",
    "ShopSetting": "BGMVolume", "Subtitle": r"\w+Time", "system_open_level": "Scale X Y",
}

# Tables in which several rows share a key.
LIST_TABLES = """
    Subtitle HeroSkinWing HeroAttrStar EffectValue enchanting_skill reward AISkillBehavior buy_money AVG2 vip_store
    PassiveSkillEffect Drop TreasureList FTutorial FContent NewGuideCondition RoundRandomData DungeonGroup
    WorldBossSetting system_name activityInfo bantexttalk ArenaScore ARAMLevelEnemyHero DragonMaterial RelicLvAttr
    RelicStarAttr Resonance BreakMat MainFetter FetterMat Enemy DobjectSound EliteSkill""".split()

# Lookups take the first row that fits, so the column must fall (-1) or rise (1); in a list table, within each key.
ORDERS = [
    *((table, "Power", -1) for table in ("levelPower", "pvpPower", "ExpeditionPower", "PCTeamPower")),
    *((table, "Rank", 1) for table in RANK_REWARDS),
    ("AramDifficulty", "Level", -1), ("runes_difficulty", "Level", -1), ("WorldBossSetting", "Time", -1),
    ("EffectValue", "LevelInterval", 1), ("HeroCountPower", "Count", 1), ("vip", "Charge", 1),
]

# Rows that the code asks for by id. A text is a setting: rows from 1 to its value.
REQUIRED_ROWS = {
    "item": [1, 2, *range(4, 13), *range(901, 904), *range(911, 914), *range(921, 924), 111001, 211001, 212001, 214001,
             402021, 500301, 500302, 511002, 600007, 600011],
    "HeroData": [10101], "HeroWingsAttribute": [0], "HeroPower": ["ATK", "DEF", "HEAL", "Per", "ALL"],
    "Skill": [*range(6, 11), 7001101], "pose": [201, *range(209, 213), 1050, 1051], "ai": [1030701],
    "MonsterTable2": [101312, 101314], "LevelGroup": [1001, 1101, 2001, 2002, 2003, 9002],
    "Level": [100001, 100101, 110101, 90013, 90021, 90032, 90039, 90047, 1000001,
              *(cave * 100 + n for cave in (2001, 2002, 2003) for n in range(1, 11))],
    "LevelDrop": [cave * 10000 + n * 100 + 1 for cave in (2001, 2002, 2003) for n in range(1, 11)],
    "ShopSetting": range(1, 8), "Shop": range(10001, 10007), "BlackShopAdd": range(1, 17), "vip": range(16),
    "vip_store": [10011], "signinprice": range(1, 32), "nationalWars": range(1, 30), "guildicon": [0],
    "enchanting_cost": range(1, 7), "formationattribute": [1, 2, 3], "StaticAcivitySub": [1, 2, 3],
    "StaticAcivityTab": [1, 2, 3, 5], "TraceBackGift": [1], "TraceBackBuy": [1], "activityInfo": [15],
    "system_name": [1, 2], "LanguageSetting": ["en"], "user": "MaxLevel", "HeroExp": "MaxLevel",
    "DragonMain": "MaxLevel", "FetterCost": "MaxLevel", "ExpeditionContent": "ExpeditionMaxLevel",
    "TraceBackLogin": "TraceBackDurationDay",
}

SETTING_LINKS = {
    "item": """UniversalSoulItemID RelicApproach EnchanceTicket NewGuideHead1 NewGuideHead2 NewGuideItem
               RuvocardItemIDs ResumeItemID GemGachaItem VipGachaItem NewGuideGiftReward RaidsTicket
               NationalWarsTitlesItem NationalWarsCoin1""",
    "HeroData": "HeroSummonPriorityList NewGuideHero NewGuideHero2 NewGuideHero3",
    "Resonance": "RelicLvResonance RelicStarResonance", "AramSkill": "AramBuffSkillID",
    "Level": "UnlockAutoBtnLevel", "quest": "GuildCoinQuest", TEXT: "ChargeActivityLobbyLabel",
}

# Texts that write out a setting's figure, and the unit in which they do.
WRITTEN_FIGURES = [
    ("FaqStaminaText", "StaminaRecoveryTime", 60), ("FeatureAboutFreeStamina", "FreeStaminaRecoveryTime", 3600),
    ("ExpeditionRulesText", "ExpeditionMaxLevel", 1), ("MineOwnRules", "MineMaxTime", 3600),
    ("MineOwnRules", "MineHeroCD", 3600), ("SoulRules", "GuildChipLimitTime", 3600),
    ("UI20707", "MercenaryMaxTIme", 3600),
]
NUMBER_WORDS = "zero one two three four five six seven eight nine ten eleven twelve".split()

# What an item is good for: it is worn, opened or sold, as its "Item_Type" says; it is a price in one of these columns; a
# setting names it; or the code does, as all that is picked up in a battle.
USEFUL_KINDS = "3 6 7 8 10 11 12 13 14 16".split()
PRICES = {
    "BreakMat": "Mat", "buy_money": "MoneyTypeCost", "ChessBoard": r"\w+CostMoney", "DragonMaterial": "ItemID",
    "enchance": "MasterTicket", "enchanting_cost": "Material.", "FetterMat": "Mat", "HeroEquipment": r"HeroEQItemID_\d",
    "item": r"Item_Combinematerial\d", "Shop": "MoneyType"}
USED_BY_CODE = [3, 7, 12, 13, *range(901, 924), 10901, 10902, 500301, 500302, *range(521001, 521004)]

ANY_HEROES = "29001"  # a "HeroType"
SHOP_WINDOWS = {"1002": "1", "1003": "4", "1004": "6", "1005": "5", "1007": "7", "1008": "3"}  # "Guide": "ShopID"


# The checks. Each yields its faults.

def columns_of(table, patterns):
    patterns = [re.escape(table.labels[0]) if pattern == KEY else pattern for pattern in patterns.split()]
    return [label for label in table.labels if any(re.fullmatch(pattern, label) for pattern in patterns)]


def filled_cells(table, patterns):
    """(row, column) of the cells that name something."""
    columns = columns_of(table, patterns)
    return [(row, column) for row in table.rows for column in columns if row[column] not in ("", "0", "-1")]


def check_form(content):
    yield from content.faults
    for table in (*content.tables.values(), *content.text_tables):
        yield from table.faults
        yield from (f"{table.name}: two columns are named {label}" for label, n in Counter(table.labels).items() if n > 1)
        if len(table.labels) <= table.key_count:
            yield f"{table.name}: a column behind the keys is needed"
    for table in content.tables.values():
        if table.stated_rows != len(table.rows) and not table.faults:
            yield f"{table.name}: the header says {table.stated_rows} rows, but there are {len(table.rows)} (see --recount)"


def check_numbers(content):
    texts = defaultdict(str, OTHER_TEXTS)
    for link in LINKS:
        if link.target in (TEXT, TAKE) and link.columns != KEY:
            texts[link.table] += " " + link.columns
    for tables in ASSETS.values():
        for name, columns in tables.items():
            texts[name] += " " + columns
    for name, table in content.tables.items():
        free, decimal = columns_of(table, texts[name]), columns_of(table, DECIMALS.get(name, ""))
        for column in (label for label in table.labels if label not in free):
            kind, form = ("a number", r"-?\d+(\.\d+)?") if column in decimal else ("a whole number", r"-?\d+")
            fits = re.compile(form).fullmatch
            yield from (f'{row.place(column)}: "{row[column]}" is not {kind}' for row in table.rows if not fits(row[column]))


def check_keys(content):
    for name, table in content.tables.items():
        seen = set()
        for row in table.rows if table.key_count and name not in LIST_TABLES else []:
            key = tuple(row.cells[:table.key_count])
            if key in seen:
                yield f"{row.place()}: the key {' '.join(key)} exists already"
            seen.add(key)
    for name, keys in REQUIRED_ROWS.items():
        keys = range(1, int(content.setting(keys)) + 1) if isinstance(keys, str) else keys
        yield from (f"{name}: the row {key} is needed" for key in keys if str(key) not in content.keys[name])
    yield from (f"vip_unit: the row {label} is needed" for label in content.tables["vip"].labels[1:]
                if label not in content.keys["vip_unit"])


def check_links(content):
    for link in LINKS:
        table = content.tables[link.table]
        if not all(columns_of(table, pattern) for pattern in link.columns.split()):
            yield f"{link.table}: a column of {link.columns} is missing"
        targets = [link.target] if link.target in content.keys else link.target.split()
        for row, column in filled_cells(table, link.columns):
            for name in link.names(row[column]) if link.when(row) else []:
                if not any(name in content.keys[target] for target in targets):
                    yield f"{row.place(column)}: {name} is not in {' or '.join(targets)}"
    for target, names in SETTING_LINKS.items():
        for name in names.split():
            values = pieces(content.setting(name)) if name in content.settings else ["its value"]
            yield from (f"setting {name}: {value} is not in {target}" for value in values if value not in content.keys[target])


def check_orders(content):
    for name, column, direction in ORDERS:
        rows = content.rows(name)
        for before, row in zip(rows, rows[1:]):
            same_list = name not in LIST_TABLES or before.key == row.key
            if same_list and (int(row[column]) - int(before[column])) * direction <= 0:
                yield f"{row.place(column)}: the values must {'rise' if direction > 0 else 'fall'}"


def check_sources(content):
    """A shop that an item names as its source must sell it; of a relic, the first rank."""
    shops = {row.key: SHOP_WINDOWS.get(row["Guide"]) for row in content.rows("ItemGuide")}
    sold = {(row["ShopID"], row["ItemID"]) for row in content.rows("Shop")}
    for row, column in filled_cells(content.tables["item"], "Item_DropInfo"):
        item = row.key[:-1] + "1" if row["Item_Type"] == "12" else row.key
        yield from (f"{row.place(column)}: shop {shops[guide]} doesn't sell {item}" for guide in pieces(row[column])
                    if shops.get(guide) and (shops[guide], item) not in sold)


def check_souls(content):
    """A universal soul serves heroes with up to five stars, the next one those with up to ten, and so on."""
    most_stars = max(int(row["Star"]) for row in content.rows("HeroStarGrow"))
    useless = pieces(content.setting("UniversalSoulItemID"))[(most_stars + 3) // 5:]
    for name, column in (("Shop", "ItemID"), ("TreasureList", "Drop_ItemID")):
        yield from (f"{row.place(column)}: no hero can use {row[column]}" for row in content.rows(name) if row[column] in useless)


def check_uses(content):
    """Whatever a purse or a bag can hold is good for something. The festivals' stalls have their prices in the calendar."""
    calendar = json.loads((TABLE_FOLDER.parent / "Server" / "Calendar.json").read_text(encoding="utf-8"))
    useful = {*map(str, USED_BY_CODE), *(price for shop in calendar["shops"] for offer in shop["offers"] for price in offer["price"])}
    for name, columns in PRICES.items():
        useful |= {row[column][:6] for row, column in filled_cells(content.tables[name], columns)}
    for name in SETTING_LINKS["item"].split():
        useful |= set(pieces(content.setting(name)))
    for row in content.rows("item"):
        drunk = row["Item_Type"] == "5" and row["Item_SubType"] in ("1", "2")
        if not drunk and row["Item_Type"] not in USEFUL_KINDS and row.key not in useful:
            yield f"{row.place()}: {row.key} is good for nothing"


def check_steps(content):
    """What a step costs stands in the row that it leaves. So the highest row of all has none, and every other one has."""
    tops = {"TeamPowerExp": len(content.rows("TeamPowerAttr")),
            "skill_cost": int(pieces(content.setting("MaxHeroSkillLevel"))[-1])}
    for name, top in tops.items():
        if content.keys[name] != {str(step) for step in range(1, top)}:
            yield f"{name}: the steps must be those from 1 to {top - 1}, which leads to {top}"


def check_suits(content):
    """Every hero can complete a gold suit."""
    worn = [row.cells[1:] for row in content.rows("HeroParts")]
    kinds = {row.key: row["EquipType"] for row in content.rows("item")}
    yield from (f"{row.place(column)}: not every hero can wear {row[column]}"
                for row, column in filled_cells(content.tables["suitgroup"], r"SuitMemberGold\d")
                if not all(kinds[row[column]] in kinds_of_hero for kinds_of_hero in worn))


def check_monsters(content):
    """A composed monster needs its race and art rows, and a difficulty row for every difficulty that a mode asks for."""
    difficulties = {int(row["Difficulty"]) for name in ("Round", "AramDifficulty", "runes_difficulty")
                    for row in content.rows(name)} - {0}
    for row in content.rows("Enemy") + content.rows("ARAMLevelEnemyHero"):
        kind, base = int(row["MonsterID"]) // 1_000_000, int(row["MonsterID"]) % 10_000
        needed = [("MonsterRaceTable", base), ("MonsterArtTable", kind * 1000 + base % 1000),
                  *(("MonsterDifficultyTable", kind * 100 + difficulty) for difficulty in sorted(difficulties))]
        yield from (f"{row.place('MonsterID')}: {key} is not in {name}" for name, key in needed
                    if kind and str(key) not in content.keys[name])


def check_missions(content):
    """The battle stands still in a mission that nothing ends."""
    missions = read_enumerations()["MissionKinds"]
    raids = {row["Dungeon"] for row in content.rows("DungeonGroup") if row.key in content.keys["GuildLevel"]}
    for row in content.rows("Round"):
        kind = int(row["QuestType"])
        if kind not in missions.values():
            yield f"{row.place('QuestType')}: there is no mission of the kind {kind}"
        elif kind == missions["Point"] and row.key[:-2] not in raids:
            yield f"{row.place('QuestType')}: only in a guild's raids does this mission end"
        elif kind == missions["HoldOut"] and int(row["LimitTime"]) <= 0:
            yield f"{row.place('LimitTime')}: to hold out needs a time"


def check_rounds(content):
    """A round that is won by kills must bring enough of the monsters that count."""
    groups = defaultdict(list)
    for enemy in content.rows("Enemy"):
        groups[enemy.key].append(enemy)
    sieges = {level.key for level in content.rows("Level") if level["BGM"] == "4"}  # their waves repeat for ever
    rounds = [row for row in content.rows("Round") if row["QuestType"] == "0" and row.key[:-2] not in sieges]
    for row in rounds + content.rows("RoundRandomData"):
        count = sum(int(enemy["Number"]) for enemy in groups[row["Group"]] if row["QuestParam"] in ("-1", enemy["MonsterID"]))
        if not count and row["QuestParam"] != "-1":
            yield f"{row.place('QuestParam')}: {row['QuestParam']} is not among the round's monsters"
        elif count < int(row["QuestParam2"]):
            yield f"{row.place('QuestParam2')}: {row['QuestParam2']} kills are asked, but {count} monsters come"


def check_stages(content):
    """A map's stops take its levels by their order. The pop-up of a level has room for its description or for heroes."""
    taken = {}
    for row in content.rows("Level"):
        place = row.key[:-2], row["LevelOrder"]
        if len(row.key) > 5 and taken.setdefault(place, row.key) != row.key:
            yield f"{row.place('LevelOrder')}: {taken[place]} has this place already"
        if row["HeroType"] == ANY_HEROES and any(row[f"Hero{n}"] != "0" for n in range(1, 7)):
            yield f"{row.place('HeroType')}: with heroes to recommend, nobody can read the description"


# The enumerations that name the values of "EffectType" for a "SkillType"; "A+B" are sums. Other types don't read it.
EFFECT_TYPES = {"Passive": "PassiveTypes", "SkillDamage": "DamageKinds+EAttackType", "DefenceUp": "DefenceTypes",
                "Status": "StatusTypes", "Heal": "HealTypes", "Recovery": "RecoveryTypes", "Pose": "Placement",
                "PassivePose": "Placement", "DamageReduce": "DamageKinds+EAttackType", "Penetration": "PenetrationTypes"}


def known_effects(enumerations):
    """The effect types of each skill type; None where the game doesn't read them."""
    kinds = enumerations["SkillTypes"]
    known = {0: None, **{kind: None for name, kind in kinds.items() if name != "LastSelfPassive"}}
    known |= dict.fromkeys(range(kinds["FirstSpecial"], kinds["LastSpecial"] + 1), {*enumerations["SpecialTypes"].values()})
    for name, summands in EFFECT_TYPES.items():
        values = [enumerations[summand].values() for summand in summands.split("+")]
        known[kinds[name]] = {sum(each) for each in itertools.product(*values)}
    return known


def check_effects(content):
    """The game passes over an effect or a condition that it doesn't know."""
    enumerations = read_enumerations()
    known, conditions = known_effects(enumerations), {str(value) for value in enumerations["ConditionKinds"].values()}
    for row in content.rows("Effect"):
        kind, effect_type = int(row["SkillType"]), int(row["EffectType"])
        if kind not in known:
            yield f"{row.place('SkillType')}: there is no effect of the type {kind}"
        elif known[kind] and effect_type not in known[kind]:
            yield f"{row.place('EffectType')}: {kind} has no type {effect_type}"
        for column in ("Condition", "Condition2"):
            yield from (f"{row.place(column)}: there is no condition {condition}" for condition in row[column].split(";")
                        if condition not in conditions)


def check_takes(content):
    for key, take in content.takes.items():
        if next(iter(take), None) != "Take":
            yield f'take {key}: "Take" must come first'
    for key, record in content.records("FlyItem"):
        if str(record.get("IP7")) not in content.keys["Skill"]:
            yield f"take {key}: the projectile's skill {record.get('IP7')} is not in Skill"
    listed = content.files.get("BscJsonContainer.tree", "")
    yield from (f"{path} is not listed in BscJsonContainer" for path in content.files
                if path.endswith(".json") and "Table/" + path.removesuffix(".json") not in listed)


def placeholders(text):
    return set(re.findall(r"%[A-Za-z]+|[%#]\d|\{\d\}|<\$t>", text))


def check_texts(content):
    languages = [row.key for row in content.rows("LanguageProfile") if row["Available"] == "1"]
    places = {}
    for table in content.text_tables:
        if table.labels[1:] != languages:
            yield f"{table.name}: the columns must be the key and {', '.join(languages)}"
        for row in table.rows:
            if places.setdefault(row.key, row.place()) != row.place():
                yield f"{row.place()}: {row.key} exists already at {places[row.key]}"
            # A placeholder has no end mark, so letters may follow it: "%mins" holds "%min".
            marks = {mark for text in row.cells[1:] for mark in placeholders(text)}
            for language in table.labels[1:]:
                if not row[language]:
                    yield f"{row.place(language)}: {row.key} has no text"
                held = tuple(placeholders(row[language]))
                yield from (f"{row.place(language)}: {row.key} lacks {mark}" for mark in sorted(marks)
                            if mark not in row[language] and not mark.startswith(held))


def check_written_figures(content):
    texts = {row.key: row for table in content.text_tables for row in table.rows}
    for key, setting, unit in WRITTEN_FIGURES:
        figure = int(content.setting(setting)) // unit
        if not {str(figure), *NUMBER_WORDS[figure:figure + 1]} & set(re.findall(r"\w+", texts[key]["en-US"].lower())):
            yield f"{texts[key].place()}: {key} doesn't name the {figure} of {setting}"


def find_faults(content):
    """The later checks rely on whole rows and proper numbers, so they wait until those are mended."""
    for checks in ((check_form,), (check_numbers,),
                   (check_keys, check_links, check_orders, check_sources, check_souls, check_uses, check_steps, check_suits,
                    check_monsters, check_missions, check_rounds, check_stages, check_effects, check_takes, check_texts,
                    check_written_figures)):
        try:
            faults = [fault for check in checks for fault in check(content)]
        except Missing as missing:
            faults = [str(missing)]
        if faults:
            return faults
    return []


def named_assets(content):
    paths = {folder + row[column] for folder, tables in ASSETS.items() for name, columns in tables.items()
             for row, column in filled_cells(content.tables[name], columns)}
    for kind, folders in TAKE_ASSETS.items():
        paths |= {folders[name] + value for _, record in content.records(kind) for name, value in record.items()
                  if name in folders and value}
    for take in content.takes.values():
        record = {"SP1": take["Take"]} if isinstance(take["Take"], str) else take["Take"][0]
        if "FP1" not in record:  # with a length of its own, a take needs no clip
            paths.add("Model/animation/" + record["SP1"])
    return sorted(paths)


def recount(tables):
    for table in tables:
        if table.stated_rows != len(table.rows) and not table.faults:
            file = TABLE_FOLDER / f"{table.name}.txt"
            file.write_bytes(re.sub(rb"(Dimension: *\d+ *, *)\d+", rb"\g<1>%d" % len(table.rows), file.read_bytes(), count=1))


def main(arguments):
    if arguments == ["--recount"]:
        recount(Content(read_files()).tables.values())
        arguments = []
    content = Content(read_files())
    if arguments == ["--assets"]:
        for path in named_assets(content):
            print(path if any(TABLE_FOLDER.parent.glob(path + ".*")) else path + " (missing)")
        return 0
    if arguments:
        sys.exit(__doc__)
    faults = find_faults(content)
    print(*faults, f"{len(content.tables) + len(SETTING_TABLES)} tables, {len(content.keys[TEXT])} texts, "
          f"{len(content.takes)} takes: {len(faults)} faults", sep="\n")
    return 1 if faults else 0


if __name__ == "__main__":
    sys.exit(main(sys.argv[1:]))
