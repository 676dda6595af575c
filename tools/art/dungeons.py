"""Every dungeon of the game, and which files are written for them. See docs/dungeons.md."""
import json
from dataclasses import dataclass, replace
from functools import cache, partial
from pathlib import Path

import numpy as np

import floor_marks
import gltf
import lanterns
import room_fittings
from layouts import LAYOUTS
from palette import WHITE, rgb
from room_models import NightRoom, RoomModel, numbers
from themes import MOODS, PIECES, THEMES
from town import square

ROUND_TABLE = Path(__file__).resolve().parents[2] / "content/Table/Round.txt"
DOOR_POSE, PORTAL_POSE = 301, 302
LIFT_DROP = 5  # the exit of a lift lies this far down its shaft: the room changes when the hero comes near it
CAMPS = {"Dawn": "PcCamp", "Gloam": "EnemyCamp"}
# Rows of ObjectTable.
OBJECT_IDS = {"Barrel": 1, "Vessel": 1, "Vessel_Mana": 1, "Vessel_Ultra": 1, "Crate": 2, "Trap_Spikes": 3, "Trap_Snare": 8,
              "Tower_Dawn": 100001, "Tower_Gloam": 100002, "Nexus_Dawn": 100003, "Nexus_Gloam": 100004}
# Of each kind of jar: its model, and the type that says what it holds.
VESSELS = {"health": ("Vessel", "HPVessel"), "mana": ("Vessel_Mana", "MPVessel"), "ultra": ("Vessel_Ultra", "UCVessel")}
HEAP = ((0, 0), (1.1, .2), (.3, -1.1), (-1, .4))


@dataclass
class Dungeon:
    """Rooms are written "theme layout", followed by any of "rain", "spikes", "snares", "boons" and the room's landmark behind an @. The
    mood is the first theme's unless it is given."""
    rooms: str
    mood: str = None
    has_loot: bool = True  # chests, barrels and crates
    room_digits: int = 2
    door_prefix: str = ""
    rounds_of: int = None  # the dungeon whose rounds are fought here too, when a level has several maps
    inner_id: int = None  # what its rooms are numbered from, if not from the id that it is asked for by


DUNGEONS = {
    # The game knows the last room of the opening battle by its id, 100001013.
    100001: Dungeon("ruin lane rain, ruin yard rain, ruin keep rain", "Storm", has_loot=False, room_digits=1, inner_id=10000101),
    100101: Dungeon("meadow lane @gate_tower, meadow yard"),
    100102: Dungeon("meadow yard @barley_wagon, meadow bend, meadow ring"),
    100103: Dungeon("crypt hall @chapel_bell, crypt shaft, crypt landing"),
    100104: Dungeon("meadow lane_left rain @mill, meadow bend rain, meadow yard rain", "Mist"),
    100105: Dungeon("meadow bend @larkspur, meadow terrace, ruin ring boons", "Dusk"),
    100106: Dungeon("ruin hall @broken_tower, ruin terrace spikes, ruin ring"),
    100107: Dungeon("meadow yard_left spikes @briars, meadow lane spikes boons, meadow terrace", "Dusk"),
    100108: Dungeon("meadow lane_left @trilithon, ruin terrace, ruin ring"),
    100201: Dungeon("fen lane @waymark, fen bend snares, fen yard snares"),
    100202: Dungeon("fen yard @reed_hut, fen lane spikes, fen ring"),
    100203: Dungeon("fen lane_left rain @sunken_arch, ruin lane rain, ruin terrace rain", "Storm"),
    100204: Dungeon("fen bend @market_stall, fen yard_fork spikes, crypt vault @gold_heap, ruin hall", "Dusk"),
    100205: Dungeon("fen yard_left snares @heron_stones, ruin terrace boons, fen ring boons"),
    100206: Dungeon("fen bend_left rain @ferry, fen lane rain spikes, fen ring rain", "Storm"),
    100207: Dungeon("crypt terrace @great_jar, crypt shaft, crypt landing"),
    100208: Dungeon("fen lane_left @witch_lantern, fen portal, fen ring", "Night"),
    100301: Dungeon("snow lane @milestone, snow yard, snow bend"),
    100302: Dungeon("snow yard @sledge, snow lane_left, snow ring"),
    100303: Dungeon("snow bend_left @frozen_fall, snow pit, abbey ring", "Blizzard"),
    100304: Dungeon("snow lane_left @wolf_totem, snow bend, snow ring", "Dusk"),
    100305: Dungeon("abbey terrace @pilgrim_shrine, abbey hall_fork, abbey vault @gold_heap, abbey terrace"),
    100306: Dungeon("snow yard_left @ice_orchard, snow yard_fork spikes, cave vault @gold_heap, snow terrace"),
    100307: Dungeon("abbey hall @bell_wheel, abbey terrace spikes, abbey ring", "Blizzard"),
    100308: Dungeon("abbey yard @belfry, abbey hall, abbey ring"),
    100309: Dungeon("snow bend_left @inn", "Night"),
    100401: Dungeon("garden lane @sunset_gate, garden yard, court hall"),
    100402: Dungeon("garden bend @rose_arch, garden yard_left spikes, garden ring"),
    100403: Dungeon("garden yard @harp, garden lane_left, garden terrace"),
    100404: Dungeon("court hall @mask, court stair, court ring"),
    100405: Dungeon("court terrace @clock, court hall_fork spikes, court vault @gold_heap, court ring"),
    100406: Dungeon("court yard_left @banquet, court lane, court ring"),
    100407: Dungeon("garden yard_left @sun_cage, court terrace spikes, court ring"),
    100408: Dungeon("court lane_left @throne, court terrace, court ring", "Dusk"),
    100409: Dungeon("court hall @banquet", "Night"),
    110101: Dungeon("meadow lane @gate_tower, meadow yard, meadow ring", "Night"),
    110102: Dungeon("meadow yard @barley_wagon, meadow bend spikes boons, meadow ring", "Night"),
    110103: Dungeon("crypt hall @chapel_bell spikes, crypt shaft, crypt landing", "Night"),
    110104: Dungeon("meadow lane_left rain @mill, meadow bend rain, meadow ring rain", "Night"),
    110201: Dungeon("fen lane @waymark spikes, fen bend, fen yard", "Night"),
    110202: Dungeon("fen yard @reed_hut, fen lane spikes, fen ring", "Night"),
    110203: Dungeon("fen lane_left rain @sunken_arch, ruin lane rain spikes boons, ruin terrace rain", "Night"),
    110204: Dungeon("fen bend @market_stall spikes, fen yard spikes, ruin ring", "Night"),
    200101: Dungeon("cave yard @dew_spring, cave ring"),
    200151: Dungeon("cave lane_left @dew_spring, cave hall", rounds_of=200101),
    200201: Dungeon("cave bend @great_crystal, cave yard, cave ring"),
    200251: Dungeon("cave hall @great_crystal, cave lane, cave yard_left", rounds_of=200201),
    200301: Dungeon("cave ring @gold_heap, cave bend"),
    200351: Dungeon("cave yard_left @gold_heap, cave hall", rounds_of=200301),
    300101: Dungeon("crypt terrace @oath_statues, crypt hall boons"),
    300110: Dungeon("crypt terrace @oath_statues, crypt hall"),
    300201: Dungeon("meadow bend @hunters_butts, meadow ring", "Dusk"),
    300210: Dungeon("meadow bend @hunters_butts, meadow ring", "Dusk"),
    300301: Dungeon("snow terrace @pilgrim_shrine, abbey ring", "Sunset"),
    300310: Dungeon("snow terrace @pilgrim_shrine, abbey ring", "Sunset"),
    400101: Dungeon("meadow ring @camp"),
    400151: Dungeon("fen ring @camp", rounds_of=400101),
    400152: Dungeon("snow ring @camp", "Blizzard", rounds_of=400101),
    400153: Dungeon("garden ring @camp", rounds_of=400101),
    500101: Dungeon("meadow lane spikes @war_machine, ruin terrace, ruin ring", "Dusk"),
    500102: Dungeon("ruin lane @broken_tower, ruin hall spikes, ruin ring", "Night"),
    800101: Dungeon("crypt hall @obelisk"),
    800104: Dungeon("crypt ring", "Deep"),
    900201: Dungeon("ruin shrine", "Dusk", has_loot=False),
    900251: Dungeon("garden shrine", has_loot=False, rounds_of=900201),
    900252: Dungeon("snow shrine", "Night", has_loot=False, rounds_of=900201),
    1000001: Dungeon("ruin crater boons", "Dusk", has_loot=False),
    90013: Dungeon("ruin arena", has_loot=False),
    90032: Dungeon("ruin arena", "Dusk", has_loot=False),
    90039: Dungeon("cave mine", has_loot=False),
    # Two devices meet in its room 900211, at the exit Jail01door1.
    90021: Dungeon("meadow siege boons", has_loot=False, room_digits=1, door_prefix="Jail01"),
    600101: Dungeon("meadow siege boons", "Dusk", has_loot=False),
    90047: Dungeon("meadow lanes boons", has_loot=False, room_digits=1),
}
# The later chapters' elite stages are their first four, by night.
DUNGEONS |= {level + 10000: replace(DUNGEONS[level], mood="Night") for chapter in (1003, 1004) for level in range(chapter * 100 + 1, chapter * 100 + 5)}


def vector(x, y, z):
    return {axis: round(float(value), 2) + 0 for axis, value in zip("xyz", (x, y, z))}


def facing(place, forward=(0, 1)):
    return {"Pos": vector(*place), "Forward": vector(forward[0], 0, forward[1]), "Scale": vector(1, 1, 1)}


def standing(model, place, turned_round=False):
    rotation = {"x": 0, "y": int(turned_round), "z": 0, "w": int(not turned_round)}
    return {"ModelName": model, "Pos": vector(*place), "Rotation": rotation, "Scale": vector(1, 1, 1)}


def _breakable_group(model, kind, places, count):
    return {**standing(model, (0, 0, 0)), "DObjectType": kind, "MaxRandomCount": count,
            "Children": [{**facing(place), "MonsterID": OBJECT_IDS[model]} for place in places]}


_model = cache(RoomModel)


class Room:
    def __init__(self, description, has_loot, by_night=False):
        self.theme, self.plan, *flags = description.split()
        self.landmark = next((flag[1:] for flag in flags if flag.startswith("@")), None)
        assert set(flags) <= {"rain", "spikes", "snares", "boons", f"@{self.landmark}"}, f"'{description}' has an unknown word."
        self.day_model, self.layout = _model(self.theme, self.plan, self.landmark), LAYOUTS[self.plan]
        self.model = NightRoom(self.day_model) if by_night else self.day_model
        self.rains, self.has_spikes, self.has_boons, self.has_loot = "rain" in flags, "spikes" in flags, "boons" in flags, has_loot
        self.has_snares = "snares" in flags
        self.objects_name = f"{self.plan}{'_loot' * has_loot}{'_spikes' * self.has_spikes}{'_snares' * self.has_snares}_objects"

    def exit(self, name, point, target):
        entry = {"ExitID": name, "TargetRoomID": target[0] if target else "", "TargetExitID": target[1] if target else ""}
        outward, (x, y, z) = self.layout.outward(point), self.layout.place(point)
        if outward is None and point == self.layout.exit and self.layout.way_down == "portal":
            return {**entry, "ModelName": "gate_portal", "DoorName": "door_portal", "PoseID": PORTAL_POSE, **facing((x, y, z))}
        if outward is None:
            # An arriving party stands on the lift, and the grid finds no zone from the very cell of an exit.
            return {**entry, "ModelName": "Cube", **facing((x, y - LIFT_DROP, z) if point == self.layout.exit else (x - 1, y, z - 1), (1, 0))}
        # Bars without a pose never open: those of the way into the dungeon.
        return {**entry, "ModelName": f"gate_{self.theme}", "DoorName": "door_bars", "PoseID": DOOR_POSE if target or point == self.layout.exit else 0,
                **facing((x, y, z), -outward)}

    def chests(self, room_id, has_small, is_last):
        """The drops decide what the small chest is, and whether the great one falls from the sky after the last round."""
        def group(model, kind, point):
            return {"ModelName": model, "ChestType": kind, "BelongToRoomID": room_id, "Children": [facing(self.layout.place(point), (-1, -1))]}

        if not self.has_loot:
            return []
        return [group("ID_treasure_chest04_small", "0", self.layout.chest)] * has_small + [group("ID_treasure_chest01", "-1", (0, 0))] * is_last

    def objects(self):
        layout, breakables, traps = self.layout, [], []
        for number, middle in enumerate(layout.breakables if self.has_loot else ()):
            *heap, vessel = (layout.place(np.add(middle, offset)) for offset in HEAP)
            model = ("Barrel", "Crate")[(number + self.plan.endswith("_left")) % 2]
            breakables.append(_breakable_group(model, model, heap, 2))
            if number < len(layout.vessels):
                breakables.append(_breakable_group(*VESSELS[layout.vessels[number]], [vessel], 1))
        for number, point in enumerate(layout.spikes if self.has_spikes else ()):
            traps.append({**standing("Trap_Spikes", layout.place(point)), "MonsterID": OBJECT_IDS["Trap_Spikes"], "Camp": "EnemyCamp",
                          "AttackMode": "Auto", "DelayTime": 1 + 1.5 * number, "PerTime": 3})
        for point in layout.spikes if self.has_snares else ():
            traps.append({**standing("Trap_Snare", layout.place(point)), "MonsterID": OBJECT_IDS["Trap_Snare"], "Camp": "EnemyCamp", "AttackMode": "Trigger"})
        for kind, x, z, side, place, lane in layout.buildings:
            model = f"{kind}_{side}"
            if kind == "Nexus":
                breakables.append(_breakable_group(model, kind, [(x, 0, z)], 1))
            else:
                traps.append({**standing(model, (x, 0, z), z > 0), "MonsterID": OBJECT_IDS[model], "Camp": CAMPS[side], "CanBeAttacka": True,
                              "CanBeAttackaIndex": place, "RoadNumber": lane, "AttackMode": "Trigger"})
        return {"Dobjects": breakables, "Traps": traps}

    def exits(self, way_back, way_on, aside, prefix):
        """By name. The way from the first door to the second is said to lead through the side room, so that the arrow and automatic play
        visit it: whoever comes from there arrives at a fourth exit, in the doorway of the third. The second door is open all the while."""
        layout, names = self.layout, [f"{prefix}door{number}" for number in (1, 2, 3, 4)]
        exits = [self.exit(names[0], layout.entry, way_back)]
        if layout.exit:
            exits.append(self.exit(names[1], layout.exit, way_on))
        if layout.side:
            to_side = self.exit(names[2], layout.side, aside)
            from_side = {**self.exit(names[3], layout.side, None), "ModelName": "Cube"}
            del from_side["DoorName"], from_side["PoseID"]
            exits = [exits[0], {**exits[1], "ConnectID": 1}, to_side, {**from_side, "ConnectID": 1}]
        return {exit["ExitID"]: exit for exit in exits}

    def entry(self, room_id, exits, has_small_chest, is_last, mood):
        layout = self.layout
        optional = {"Chests": self.chests(room_id, has_small_chest, is_last),
                    "UseCutsceneObject": bool(layout.exit) and layout.outward(layout.exit) is None and layout.way_down != "portal",
                    "RoomObjects": self.objects_name if any(self.objects().values()) else None,
                    "RainSetting": "WetGround" if self.rains else None,
                    "Mines": [standing("Rune_Stone", layout.place(point)) for point in layout.runes],
                    "BuffItemCreaters": [{**standing("Cube", layout.place(point)), "BuffItemIDs": layout.buff_items, "WaitingTime": 30}
                                         for point in layout.buffs * self.has_boons]}
        return {"RoomID": room_id, **facing((0, 0, 0)), "ModelName": self.model.name, "EnemyGroupID": 0, "Skybox": f"Sky{mood}",
                "Exits": exits, **{key: value for key, value in optional.items() if value}}


def rooms_of(dungeon):
    return [Room(description, dungeon.has_loot, dungeon.mood == "Night") for description in dungeon.rooms.split(",")]


@cache
def _round_ids():
    return [int(line.split(",")[0]) for line in ROUND_TABLE.read_text().splitlines()[4:] if line]


def _rounds(number, room_ids):
    """The table's rounds whose ids begin with the dungeon's, dealt out evenly. Earlier rooms get those that are over."""
    rounds = [round_id for round_id in _round_ids() if round_id // 100 == number]
    return {str(round_id): room_ids[i * len(room_ids) // len(rounds)] for i, round_id in enumerate(rounds)}


def _air(mood):
    def colour(text):
        return {**{channel: round(value, 3) for channel, value in zip("rgb", rgb(text))}, "a": 1}

    return {"Fog": True, "FogColor": colour(mood.fog), "FogMode": 1, "FogDensity": 0, "LinearFogStart": mood.fog_start,
            "LinearFogEnd": mood.fog_end, "AmbientLight": colour(mood.ambient),
            **({"SunLight": colour(mood.sunlight)} if mood.sunlight != WHITE else {})}


def _file(number, entries, rest):
    first, *_, last = [*entries] * 2
    return {"DungeonID": str(number), "LevelID": number, **facing((0, 0, 0)), "StartRoom": first,
            "StartExitID": [*entries[first]["Exits"]][0], "EndRoom": last, "EndExitID": [*entries[last]["Exits"]][-1], **rest, "Rooms": entries}


def _joined(rooms, ids, prefix):
    """Each room's exits. The rooms with an exit follow each other, and a dead end lies beside the one before it."""
    first, second, third, fourth = (f"{prefix}door{number}" for number in (1, 2, 3, 4))
    road = [(room.layout, room_id) for room, room_id in zip(rooms, ids) if room.layout.exit]
    for number, (room, room_id) in enumerate(zip(rooms, ids)):
        if not room.layout.exit:
            assert rooms[number - 1].layout.side, f"No side door leads to the {room.plan}."
            yield room.exits((ids[number - 1], fourth), None, None, prefix)
            continue
        place = road.index((room.layout, room_id))
        before, after = road[place - 1] if place else None, road[place + 1] if place + 1 < len(road) else None
        # What leads down takes nobody back up.
        is_level = before and before[0].outward(before[0].exit) is not None
        yield room.exits((before[1], second) if is_level else None, after and (after[1], first), (ids[number + 1], first) if room.layout.side else None,
                         prefix)


def dungeon_file(number, dungeon):
    rooms = rooms_of(dungeon)
    mood = dungeon.mood or THEMES[rooms[0].theme].mood
    inner_id = dungeon.inner_id or number
    ids = [f"{inner_id}{i + 1:0{dungeon.room_digits}}" for i in range(len(rooms))]
    has_side_room = any(room.layout.side for room in rooms)  # which then has the only small chest
    entries = {room_id: room.entry(room_id, exits, not has_side_room or not room.layout.exit, room is rooms[-1], mood)
               for room, room_id, exits in zip(rooms, ids, _joined(rooms, ids, dungeon.door_prefix))}
    rounds = _rounds(dungeon.rounds_of or number, [room_id for room, room_id in zip(rooms, ids) if room.layout.exit])
    return _file(inner_id, entries, {"RenderSetting": _air(MOODS[mood]), **({"Rounds": rounds} if rounds else {})})


def _json(value, indent=""):
    """What is short stays on one line."""
    text, deeper = json.dumps(value), indent + "  "
    if len(text) <= 120:
        return text
    if isinstance(value, dict):
        return "{\n" + ",\n".join(f"{deeper}{json.dumps(key)}: {_json(member, deeper)}" for key, member in value.items()) + f"\n{indent}}}"
    return "[\n" + ",\n".join(deeper + _json(member, deeper) for member in value) + f"\n{indent}]"


def write_json(value, path):
    path.write_text(_json(value) + "\n")


def write_text(text, path):
    path.write_text(("" if path.suffix == ".material" else "# Made by tools/art/dungeons.py.\n") + text + "\n")


def outputs():
    rooms = [room for dungeon in DUNGEONS.values() for room in rooms_of(dungeon)]
    for number, dungeon in DUNGEONS.items():
        yield f"ScenePageData/DungeonData/{number}.json", partial(write_json, dungeon_file(number, dungeon))
    yield "ScenePageData/DungeonData/90025.json", partial(write_json, _file(90025, {"9002501": square.room_entry()}, {}))
    yield from square.outputs(write_text)

    objects = {f"ScenePageData/RoomObjects/{room.objects_name}": room.objects() for room in rooms if any(room.objects().values())}
    for name, lists in objects.items():
        yield f"{name}.json", partial(write_json, lists)
    container = "DungeonDataContainer\n  + TextAssetCollector textCollects=[" + "".join(f"\n      {name}" for name in sorted(objects)) + "]"
    yield "ScenePageData/DungeonDataContainer.tree", partial(write_text, container)

    for model in {room.day_model.name: room.day_model for room in rooms}.values():
        yield f"Scene/{model.name}.tree", model.write_template
        yield f"Scene/Ground/{model.name}_ground.glb", model.write_ground
    for model in {room.model.name: room.model for room in rooms if room.model is not room.day_model}.values():
        yield f"Scene/{model.name}.tree", model.write_template
    for name, piece in PIECES.items():
        yield f"Scene/Kit/{name}.glb", partial(gltf.write, nodes=[gltf.Node("Shape", mesh=piece.mesh)])
    for name, nodes in (room_fittings.MODELS | lanterns.MODELS | floor_marks.MODELS).items():
        yield f"{name}.glb", partial(gltf.write, nodes=nodes)
    for name, text in (room_fittings.TEXTS | lanterns.TEXTS | floor_marks.TEXTS).items():
        yield name, partial(write_text, text)
    for name, mood in MOODS.items():
        yield f"Material/Sky{name}.material", partial(write_text, f"Sky/Gradient _Zenith={mood.zenith} _Horizon={mood.fog} _Ground={mood.fog}")
