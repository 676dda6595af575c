"""The ground plans of dungeon rooms. Points are (x, z) in the game's world; the camera looks from -X and -Z."""
import math
from dataclasses import dataclass, replace

import numpy as np

DOOR_WIDTH, PORCH_DEPTH = 3.6, 3
STAIRS_DEPTH, STAIRS_RISE = 3, .75


@dataclass
class Layout:
    """The party comes in at `entry` and goes on at `exit`. Each is a door, at whole coordinates on a side of the outline
    that runs along an axis, or else a lift in the open. The party starts five units from its door, towards the origin.
    A room without an exit is a dead end, to which the `side` door of the room before it leads."""
    outline: list  # counter-clockwise, with +Z up
    entry: tuple
    exit: tuple = None
    side: tuple = None
    obstacles: tuple = ()
    landmark: tuple = None  # where it stands: in the first picture, ahead of the party, but off the straight way to the exit
    islands: tuple = ()  # (x, z, width, depth) of stretches that nobody can enter
    roads: tuple = (0,)  # how far along X each road passes the origin, in the themes that have roads
    stairs_z: float = None  # from here stairs of the room's whole width rise towards +Z
    emblem_radius: float = 0  # of the sun that is laid into the floor
    chest: tuple = None
    breakables: tuple = ()  # the middles of heaps of barrels and crates
    vessels: tuple = ("health",)  # what the jars beside those heaps restore
    spikes: tuple = ()  # where traps lie in the dungeons that ask for them
    buildings: tuple = ()  # (kind, x, z, side, place in the order of defence, lane) of towers and bases
    springs: tuple = ()  # where Dawn and the Gloam recover: at the places from which their heroes set out
    runes: tuple = ()
    buff_items: tuple = (1, 2)  # rows of BuffItem, of which one lies at each of the places below
    buffs: tuple = ()  # where power and haste lie, in the dungeons that ask for them
    boss_stage: tuple = None  # where the opening's king arrives
    way_down: str = "lift"  # what an exit in the open is: a piece of the kit, or a portal
    for_bosses: bool = False  # their camera is low, and goes all round

    def mirrored(self):
        """The same room, in which the way leads to the left on the screen instead of to the right."""
        swapped = {name: tuple(point[::-1] for point in getattr(self, name)) for name in ("obstacles", "breakables", "spikes", "buffs")}
        return replace(self, outline=[point[::-1] for point in self.outline[::-1]], entry=self.entry[::-1], exit=self.exit[::-1],
                       landmark=self.landmark[::-1], chest=self.chest[::-1], **swapped)

    def height(self, z):
        if self.stairs_z is None:
            return np.zeros_like(z, float)
        return np.clip((np.asarray(z, float) - self.stairs_z) / STAIRS_DEPTH, 0, 1) * STAIRS_RISE

    def place(self, point):
        return point[0], float(self.height(point[1])), point[1]

    def outward(self, point):
        """The way out through the door at that point; None for a lift."""
        return next((outward_of(start, end) for start, end in sides(self.outline) if _lies_on(point, start, end)), None)

    def way(self, shares):
        """Points of the curve from its entry past the origin to its exit, or to the middle of a dead end."""
        start, end, shares = np.array(self.entry, float), np.array(self.exit or (0, 0), float), np.array(shares)[:, None]
        return start * (1 - shares) ** 2 + end * shares ** 2

    def doors(self):
        return [point for _, point in self.ways() if self.outward(point) is not None]

    def ways(self):
        """By name, the doors and lifts that it has."""
        return [(name, point) for name, point in (("Entry", self.entry), ("Exit", self.exit), ("Side", self.side)) if point]

    def fenced_outline(self):
        """With a porch behind each door, so that the hero can walk through it but not out of the world."""
        points = []
        for start, end in sides(self.outline):
            points.append(start)
            along, out = (end - start) / np.linalg.norm(end - start) * DOOR_WIDTH / 2, outward_of(start, end) * PORCH_DEPTH
            for door in (np.array(door) for door in self.doors() if _lies_on(door, start, end)):
                points += [door - along, door - along + out, door + along + out, door + along]
        return points


def sides(outline):
    points = np.array(outline, float)
    return list(zip(points, np.roll(points, -1, axis=0)))


def outward_of(start, end):
    x, z = (end - start) / np.linalg.norm(end - start)
    return np.array((z, -x)).round(6) + 0.0


def _nearest_on(points, start, end):
    share = np.clip((points - start) @ (end - start) / ((end - start) @ (end - start)), 0, 1)
    return start + np.multiply.outer(share, end - start)


def _lies_on(point, start, end):
    return np.linalg.norm(_nearest_on(np.array(point, float), start, end) - point) < 1e-3


def nearest_border(outline, points):
    """For each point the nearest one on the outline, and the distance to it, which is negative inside."""
    points = np.array(points, float).reshape(-1, 2)
    candidates = np.array([_nearest_on(points, start, end) for start, end in sides(outline)])
    distances = np.linalg.norm(candidates - points, axis=2)
    # A point is inside when a ray from it towards +X crosses the outline an odd number of times.
    inside = np.zeros(len(points), bool)
    for (ax, az), (bx, bz) in sides(outline):
        if az != bz:
            inside ^= ((az > points[:, 1]) != (bz > points[:, 1])) & (points[:, 0] < ax + (points[:, 1] - az) * (bx - ax) / (bz - az))
    return candidates[distances.argmin(axis=0), np.arange(len(points))], np.where(inside, -1, 1) * distances.min(axis=0)


def distance_outside(outline, points):
    return nearest_border(outline, points)[1]


def chamfered(width, depth, cut, middle_x=0):
    x, z = width / 2, depth / 2
    corners = [(cut - x, -z), (x - cut, -z), (x, cut - z), (x, z - cut), (x - cut, z), (cut - x, z), (-x, z - cut), (-x, cut - z)]
    return [(middle_x + x, z) for x, z in corners]


def round_of(radius):
    """Twelve sides, of which four run along the axes at that distance."""
    reach = radius / math.cos(math.radians(15))
    return [(reach * math.cos(math.radians(a)), reach * math.sin(math.radians(a))) for a in range(15, 360, 30)]


def _defences(lanes, tower_distances, base):
    """Dawn holds -Z and the Gloam +Z. A lane's outer tower must fall first."""
    towers = [("Tower", x, sign * z, side, place, lane) for side, sign in (("Dawn", -1), ("Gloam", 1))
              for lane, x in enumerate(lanes) for place, z in enumerate(tower_distances, 1)]
    return (*towers, ("Nexus", base[0], -base[1], "Dawn", 0, 0), ("Nexus", base[0], base[1], "Gloam", 0, 0))


LAYOUTS = {
    "yard": Layout(chamfered(22, 20, 4), (-2, -10), (11, 2), obstacles=((-5, 4), (5, -4)), landmark=(-.5, 3.2), chest=(1, 7.5),
                   breakables=((-8, -3), (6, 6.5)), vessels=("health", "mana"), spikes=((0, 0), (3, 2)), buffs=((-3, -1),)),
    "bend": Layout([(-9, -10), (-7, -12), (3, -12), (5, -10), (5, -5), (7, -3), (13, -3), (15, -1), (15, 7), (13, 9), (-5, 9), (-9, 5)],
                   (-2, -12), (15, 3), obstacles=((-4.5, 3),), landmark=(-1, -1.7), chest=(1, 6.5),
                   breakables=((-6.5, -5), (9, 6.8)), vessels=("health", "ultra"), spikes=((2, 0), (7, 2)), buffs=((-1, -4),)),
    "lane": Layout(chamfered(32, 16, 3), (-16, 0), (16, 0), obstacles=((-4, 3.5), (4, -3.5)), landmark=(-8, 5.9), chest=(9, 5.5),
                   breakables=((-9, -5.5), (3, 5.8)), vessels=("health", "mana"), spikes=((0, 0), (8, -1)), buffs=((-1, -4),)),
    "terrace": Layout(chamfered(20, 26, 3), (0, -13), (0, 13), obstacles=((-5.5, -3), (5.5, -3)), stairs_z=1, landmark=(5.5, -3), chest=(6.5, 9),
                      breakables=((-7, 8), (7, -8.5)), vessels=("health", "ultra"), spikes=((0, -2), (0, 7)), buffs=((-2.5, 6),)),
    "hall": Layout(chamfered(24, 22, 2), (-12, 0), (0, 11), obstacles=((-5, -5), (5, -5), (5, 5), (-5, 5)), emblem_radius=2.8, landmark=(-5.7, 5.7),
                   chest=(9.5, 0), breakables=((9, 8), (0, -8.5)), vessels=("health", "mana"), spikes=((-2, 3), (2, -3)), buffs=((0, 0),)),
    "ring": Layout(round_of(12), (0, -12), (0, 12), emblem_radius=4, landmark=(7.5, -6.5), chest=(9, 3), breakables=((-8.5, 4),),
                   buffs=((-6, -5), (5, 6)), for_bosses=True),
    "shaft": Layout(chamfered(20, 20, 5), (0, -10), (4, 4), obstacles=((-5, 2),), chest=(-1, 7.5), breakables=((7, -3),)),
    "landing": Layout(chamfered(22, 22, 5), (-5, -4), (0, 11), obstacles=((5, -3),), emblem_radius=2.4, chest=(8, 4), breakables=((-7.5, 5),)),
    "vault": Layout(chamfered(16, 14, 4), (-8, 0), emblem_radius=1.8, landmark=(4, 3), chest=(4.5, -2), breakables=((-3.5, 4.6), (0, -4.6)),
                    vessels=("health", "ultra")),
    # The grounds of the modes, about the fixed places of game/battle/flow/BattlePlaces.h.
    "keep": Layout(round_of(14), (0, -14), (14, 0), emblem_radius=4.5, boss_stage=(1.25, .4), for_bosses=True),
    "shrine": Layout(round_of(13), (0, -13), (0, 13), emblem_radius=4, buildings=(("Nexus", 0, 0, "Dawn", 0, 0),)),
    # Both doors are behind the boss, since the camera stands behind the heroes, outside the ring.
    "crater": Layout(round_of(20), (3, 20), (-3, 20), emblem_radius=6, for_bosses=True,
                     buff_items=(3, 4, 5), buffs=((-7, 3), (7, 3), (0, -9))),
    "arena": Layout(chamfered(22, 42, 6), (0, -21), (0, 21), emblem_radius=4),
    "mine": Layout(chamfered(34, 36, 5), (0, -18), (0, 18), obstacles=((-5, -7), (5, 7)), runes=((0, 0), (-11, 1), (11, -1))),
    "siege": Layout(chamfered(16, 112, 4), (0, -56), (0, 56), emblem_radius=3, buildings=_defences((3,), (13, 27), (0, 41)),
                    springs=((0, -50), (0, 50)), buffs=((-5.5, 0), (5.5, 0))),
    "lanes": Layout(chamfered(35, 140, 10, middle_x=1.5), (0, -70), (0, 70), islands=((1.5, -20, 5, 28), (1.5, 20, 5, 28)), roads=(-8, 11),
                    buildings=_defences((-11, 14), (15, 33), (1.5, 53)), springs=((0, -64), (0, 64)), buffs=((1.5, 0),)),
}
LAYOUTS |= {"pit": replace(LAYOUTS["shaft"], way_down="broken_ice"), "stair": replace(LAYOUTS["shaft"], way_down="hidden_stair"),
            "portal": replace(LAYOUTS["shaft"], way_down="portal")}
LAYOUTS |= {"yard_fork": replace(LAYOUTS["yard"], side=(1, 10)), "hall_fork": replace(LAYOUTS["hall"], side=(12, 0))}
LAYOUTS |= {f"{name}_left": LAYOUTS[name].mirrored() for name in ("yard", "bend", "lane")}
