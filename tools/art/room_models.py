"""A room's model: a layout in a theme. Its template places the shared pieces of Scene/Kit on a ground of its own, and has
the parts that the game finds by name: other, hide, col, plane, nochest, rain, CutsceneObject, motion and dragonpos."""
import math
import random
from dataclasses import dataclass

import numpy as np

import floor_marks
import gltf
from lanterns import FLICKERS
from layouts import DOOR_WIDTH, LAYOUTS, STAIRS_DEPTH, STAIRS_RISE, distance_outside, nearest_border, outward_of, sides
from room_ground import ground
from themes import BORDER_LENGTH, PIECES, THEMES

AWAY_FROM_CAMERA = np.array((1, 1)) / math.sqrt(2)
SIGHT_SLOPE = 10.5 / 12  # the camera's height over its distance
BOSS_SIGHT_SLOPE = 3.75 / 15  # from the hero's chest to the lowest of the bosses' cameras
HERO_HEIGHT, HERO_CHEST, HERO_SHIN = 1.9, 1.25, .3
GATE_POST_X = 2.3
BACKDROP_SPACING, BACKDROP_DEPTH = 2.9, 11
LAMP_SPACING = 11
LIFT_RADIUS = 2
PASSAGE = 3  # what two fighters need to get past each other
NARROW = 1  # a gap in which a fighter would get stuck
DOORLIGHT = {"inn": 1.8}  # how far before a landmark light falls out of its door by night
LANTERN_SPACING, LANTERN_ASIDE, LANTERN_ROOM, LANTERN_RADIUS = 6.5, 2.5, 2, .35


def numbers(*values):
    return ",".join(f"{round(float(value), 2) + 0:g}" for value in values)


def yaw_of(direction):
    return math.degrees(math.atan2(*direction))


@dataclass(eq=False)
class Placed:
    name: str
    point: np.ndarray
    yaw: float = 0
    scale: tuple = (1, 1, 1)

    @property
    def piece(self):
        return PIECES[self.name]


class RoomModel:
    def __init__(self, theme, layout, landmark=None):
        self.name, self.theme, self.layout = "_".join(filter(None, (theme, layout, landmark))), THEMES[theme], LAYOUTS[layout]
        self.theme_name, self.landmark, self.waters = theme, landmark, floor_marks.waters(landmark, LAYOUTS[layout])
        chance = random.Random(self.name)
        self.obstacles = [Placed(self.theme.obstacles[i % len(self.theme.obstacles)], np.array(point), 90 * chance.randrange(4))
                          for i, point in enumerate(self.layout.obstacles)]
        if landmark:
            # It looks towards the camera by itself.
            placed = Placed(landmark, np.array(self.layout.landmark))
            self.obstacles = [placed, *(other for other in self.obstacles if self._has_passage(other, placed))]
        self.borders, self.lamps, self.posts = list(self._borders(chance)), list(self._lamps()), list(self._gate_posts())
        self.backdrop = list(self._backdrop(chance)) + list(self._island_growth(chance))

    @staticmethod
    def _has_passage(first, second):
        return np.linalg.norm(first.point - second.point) - first.piece.radius - second.piece.radius > PASSAGE

    def _border_runs(self):
        """The sides of the room without their doorways, and the shores of its islands."""
        for start, end in sides(self.layout.fenced_outline()):
            if distance_outside(self.layout.outline, (start + end) / 2)[0] < .01:
                yield start, end
        for x, z, width, depth in self.layout.islands:
            yield from sides([(x + i * width / 2, z + k * depth / 2) for i, k in ((-1, -1), (-1, 1), (1, 1), (1, -1))])

    def _borders(self, chance):
        for start, end in self._border_runs():
            out, length = outward_of(start, end), np.linalg.norm(end - start)
            names = self.theme.far_border if out @ AWAY_FROM_CAMERA > .3 else self.theme.near_border
            if self.layout.for_bosses:
                names = [name for name in names if PIECES[name].height < HERO_CHEST] or self.theme.near_border
            count = max(1, round(length / BORDER_LENGTH))
            for i in range(count):
                point = start + (end - start) * (i + .5) / count + out * .4
                yield Placed(chance.choice(names), point, yaw_of(-out), ((length + .3) / count / BORDER_LENGTH, 1, 1))

    def _lamps(self):
        """At corners and along long sides. On the far side they stand before the wall, which would cover them otherwise."""
        points = []
        for start, end in sides(self.layout.outline):
            count = max(1, round(np.linalg.norm(end - start) / LAMP_SPACING))
            for point in (start + (end - start) * i / count for i in range(count)):
                if all(np.linalg.norm(point - other) > 7 for other in points) and self._is_clear_of_doors(point):
                    points.append(point)
                    is_far = outward_of(start, end) @ AWAY_FROM_CAMERA > .3
                    yield Placed(self.theme.lamp, point * (1 + (-.3 if is_far else 1.3) / np.linalg.norm(point)), yaw_of(point) + 90)

    def _gate_posts(self):
        for door in self.layout.doors():
            x, z = self.layout.outward(door)
            for side in (-GATE_POST_X, GATE_POST_X):
                yield Placed(self.theme.gate_post, np.add(door, (z * side, -x * side)))

    def _is_clear_of_doors(self, point):
        return all(np.linalg.norm(point - door - self.layout.outward(door) * depth) > DOOR_WIDTH
                   for door in self.layout.doors() for depth in range(0, 16, 3))

    def _backdrop(self, chance):
        low, high = np.min(self.layout.outline, axis=0) - BACKDROP_DEPTH, np.max(self.layout.outline, axis=0) + BACKDROP_DEPTH
        for x in np.arange(low[0], high[0], BACKDROP_SPACING):
            for z in np.arange(low[1], high[1], BACKDROP_SPACING):
                point, name = np.array((x + chance.uniform(-1, 1), z + chance.uniform(-1, 1))), chance.choice(self.theme.backdrop)
                beyond, behind = distance_outside(self.layout.outline, [point, point + AWAY_FROM_CAMERA])
                # The camera sees only half as far towards itself as away.
                depth = BACKDROP_DEPTH * (.6 if behind < beyond - .5 else 1)
                is_at_shrine = self.layout.boss_stage and np.linalg.norm(point - self._shrine_point()) < 4
                if name and 1 + PIECES[name].spread * .7 < beyond < depth and self._is_clear_of_doors(point) and not is_at_shrine:
                    placed = Placed(name, point, chance.randrange(360), (chance.uniform(.85, 1.2),) * 3)
                    if not self._covers_floor(placed) and all(water.distance(point) > placed.piece.spread for water in self.waters):
                        yield placed

    def _island_growth(self, chance):
        for x, z, _, depth in self.layout.islands:
            for along in np.arange(2 - depth / 2, depth / 2 - 1, BACKDROP_SPACING):
                if name := chance.choice(self.theme.backdrop):
                    yield Placed(name, np.array((x + chance.uniform(-.5, .5), z + along)), chance.randrange(360))

    def _covers_floor(self, placed):
        """Whether it is tall enough to hide a hero who stands behind it, and there is floor to stand on."""
        height = placed.piece.height * placed.scale[1]
        behind = [placed.point + AWAY_FROM_CAMERA * reach for reach in np.linspace(1, height / SIGHT_SLOPE, 4)]
        return height > HERO_HEIGHT and distance_outside(self.layout.outline, behind).min() < 0

    def _fades(self, placed):
        if placed in self.posts:
            return True
        if not self.layout.for_bosses:
            return self._covers_floor(placed)
        reach = (placed.piece.height * placed.scale[1] - HERO_SHIN) / BOSS_SIGHT_SLOPE
        return reach > 0 and distance_outside(self.layout.outline, placed.point)[0] < reach + placed.piece.spread

    def pose(self, point, yaw=0, lift=0):
        x, y, z = self.layout.place(point)
        return f"at={numbers(x, y + lift, z)}" + (f" turn=0,{numbers(yaw)},0" if round(yaw, 2) else "")

    def _line(self, placed, number):
        scale = placed.scale[:1] if len(set(placed.scale)) == 1 else placed.scale
        return (f"    {placed.name}{number} from=Scene/Kit/{placed.name} {self.pose(placed.point, placed.yaw)}"
                + ("" if scale == (1,) else f" scale={numbers(*scale)}"))

    def _scenery(self):
        # Flames stand apart, because rain gives everything in "other" the look of wet ground.
        other, hide, fires = ["  other", f"    Ground from=Scene/Ground/{self.name}_ground"], ["  hide"], []
        for number, placed in enumerate(self.obstacles + self.borders + self.lamps + self.backdrop + self.posts):
            if self._fades(placed):
                width, height = 2 * placed.piece.spread + .6, placed.piece.height
                hide += [self._line(placed, number), f"      + BoxCollider center=0,{numbers(height / 2)},0 size={numbers(width, height, width)}",
                         "      Shape tag=Lighting"]
                if placed.piece.flame_height:
                    hide.append(f"      Fire from=Scene/Kit/fire at=0,{numbers(placed.piece.flame_height)},0")
            else:
                other.append(self._line(placed, number))
                if placed.piece.flame_height:
                    fires.append(f"    Fire{len(fires)} from=Scene/Kit/fire {self.pose(placed.point, lift=placed.piece.flame_height)}")
        if self.theme.indoors:
            fires += self.lamplight(self.lamps)
        return other + hide + (["  fires", *fires] if fires else [])

    def lamplight(self, lamps):
        """What they cast on the ground in the dark."""
        for number, lamp in enumerate(lamps):
            yield f"    Light{number} from=Scene/Kit/lamplight_{self.theme_name} {self.pose(lamp.point)}"
            yield f"      + ClipPlayer clips=Scene/Kit/flicker{number % FLICKERS}"

    def _blocks(self):
        lines, walls = ["  col"], sides(self.layout.fenced_outline())
        for number, (start, end) in enumerate(walls):
            # Where the room has a corner, a wall runs on to meet the next. Where it has a nose, that would jut into the floor.
            out, along = outward_of(start, end), (end - start) / np.linalg.norm(end - start)
            start = start - along * ((walls[number - 1][0] - start) @ out < 0)
            end = end + along * ((walls[(number + 1) % len(walls)][1] - end) @ out < 0)
            lines += [f"    Wall{number} {self.pose((start + end + out) / 2, yaw_of(out))}",
                      f"      + BoxCollider center=0,1,0 size={numbers(np.linalg.norm(end - start))},4,1"]
        for number, (x, z, width, depth) in enumerate(self.layout.islands):
            lines += [f"    Island{number} {self.pose((x, z))}", f"      + BoxCollider center=0,1,0 size={numbers(width, 4, depth)}"]
        for number, placed in enumerate(self.obstacles):
            shots_pass = " tag=TransparentWall" if placed.piece.height < HERO_HEIGHT else ""
            lines += [f"    Obstacle{number} {self.pose(placed.point)}{shots_pass}",
                      f"      + CapsuleCollider center=0,1,0 radius={numbers(placed.piece.radius)} height=3"]
            lines += self._gap_block(number, placed, shots_pass)
        return lines

    def _gap_block(self, number, placed, tag):
        """Fills what is left between an obstacle and the wall when it is too narrow to get through."""
        (border,), (beyond,) = nearest_border(self.layout.outline, placed.point)
        if -beyond - placed.piece.radius > NARROW:
            return []
        return [f"    Gap{number} {self.pose((placed.point + border) / 2, yaw_of(border - placed.point))}{tag}",
                f"      + BoxCollider center=0,1,0 size={numbers(2 * placed.piece.radius, 4, -beyond)}"]

    def _floors(self):
        width, depth = np.ptp(self.layout.outline, axis=0) + 16
        lines = ["  plane", "    Floor", f"      + BoxCollider center=0,-0.5,0 size={numbers(width, 1, depth)}"]
        if (foot := self.layout.stairs_z) is not None:
            pitch, middle = -math.degrees(math.atan2(STAIRS_RISE, STAIRS_DEPTH)), foot + STAIRS_DEPTH / 2
            lines += [f"    Stairs {self.pose((0, middle))} turn={numbers(pitch)},0,0",
                      f"      + BoxCollider center=0,-0.1,0 size={numbers(width, .2, math.hypot(STAIRS_RISE, STAIRS_DEPTH))}",
                      f"    Slope at=0,-1,{numbers(middle)} tag=LerpHeight", f"      + BoxCollider size={numbers(width, .2, STAIRS_DEPTH + 1.5)}",
                      f"    Terrace {self.pose((0, foot + STAIRS_DEPTH + .1 + depth / 2))}",
                      f"      + BoxCollider center=0,-0.5,0 size={numbers(width, 1, depth)}"]
        return lines

    def _ways(self):
        """No chest may fall into a doorway or onto a lift."""
        lines, lifts = ["  nochest"], []
        for name, point in self.layout.ways():
            lines += [f"    {name} {self.pose(point)}", f"      + BoxCollider isTrigger size={numbers(*[2 * LIFT_RADIUS + 2] * 3)}"]
            if self.layout.outward(point) is None and (name, self.layout.way_down) != ("Exit", "portal"):
                kind = self.layout.way_down if name == "Exit" else "lift"
                lifts.append(f"    {name}Lift from=Scene/Kit/{kind} {self.pose(point)}")
        return lines + (["  CutsceneObject", *lifts] if lifts else [])

    def _shrine_point(self):
        """Beyond the wall at the king's back."""
        return self.layout.boss_stage[0], np.max(self.layout.outline, axis=0)[1] + 2.5

    def _shows(self):
        lines = [] if self.theme.indoors else ["  rain from=Scene/Rain off"]
        # They know no height but the ground's.
        grounds = [heap for heap in np.multiply(self.layout.breakables, .7) if self.layout.height(heap[1] + 2.5) == 0]
        if self.theme.life and grounds:
            lines.append(f"  {self.theme.life} from=Scene/Kit/{self.theme.life} {self.pose(grounds[0])}")
        for name, point in zip(("spring_dawn", "spring_gloam"), self.layout.springs):
            lines.append(f"  {name} from=Scene/Kit/{name} {self.pose(point, 0)}")
        for number, water in enumerate(self.waters):
            is_stream = isinstance(water, floor_marks.Stream)
            kind, size, yaw = ("foam", water.half_width, yaw_of(water.along)) if is_stream else ("ripples", water.radius, 0)
            lines.append(f"  water{number} from=Scene/Kit/{kind} {self.pose(water.middle, yaw, .01)} scale={numbers(size, 1, 1 if is_stream else size)}")
        if stage := self.layout.boss_stage:
            lines += [f"  dragonpos {self.pose(stage, 180)}", f"  motion from=Scene/Kit/sun_shrine {self.pose(self._shrine_point(), 180)}"]
        return lines

    def write_template(self, path):
        lines = ["# Made by tools/art/room_models.py.", self.name, *self._scenery(), *self._blocks(), *self._floors(), *self._ways(), *self._shows()]
        path.write_text("\n".join(lines) + "\n")

    def ground(self):
        shades = [(*placed.point, .6 + placed.piece.spread) for placed in self.obstacles + self.borders + self.backdrop if placed.piece.height > 1.5]
        mark = floor_marks.mark(self.landmark, self.layout)
        return ground(self.layout, self.theme, shades, [lamp.point for lamp in self.lamps], mark, random.Random(self.name))

    def write_ground(self, path):
        gltf.write(path, [gltf.Node("Shape", mesh=self.ground())])


class NightRoom:
    """The same room by night: its lamps shine, and lanterns stand along the way, with room to get past them."""

    def __init__(self, day):
        self.day, self.name = day, f"{day.name}_night"
        self.lanterns = []
        for point in () if day.layout.for_bosses else self._roadsides():
            if all(np.linalg.norm(point - other.point) > LANTERN_SPACING for other in self.lanterns) and self._is_free(point):
                self.lanterns.append(Placed(f"lantern_{day.theme_name}", point))

    def _roadsides(self):
        """To the right and to the left of the way, by turns."""
        points = self.day.layout.way(np.linspace(.1, .95, 40))
        for number, (point, step) in enumerate(zip(points, np.gradient(points, axis=0))):
            aside = step[::-1] * (1, -1) / np.linalg.norm(step) * LANTERN_ASIDE
            yield from (point + aside * side for side in ((1, -1) if number % 2 else (-1, 1)))

    def _is_free(self, point):
        layout = self.day.layout
        things = [*layout.breakables, *layout.spikes, *layout.buffs, *filter(None, [layout.chest])]
        on_stairs = layout.stairs_z is not None and -1 < point[1] - layout.stairs_z < STAIRS_DEPTH + 1
        return (distance_outside(layout.outline, point)[0] < -LANTERN_ROOM and not on_stairs
                and np.linalg.norm(point) > layout.emblem_radius + LANTERN_RADIUS
                and all(np.linalg.norm(point - way) > 4 for _, way in layout.ways())
                and all(np.linalg.norm(point - thing) > LANTERN_ROOM for thing in things)
                and all(np.linalg.norm(point - other.point) - other.piece.radius > LANTERN_ROOM for other in self.day.obstacles))

    def write_template(self, path):
        lamps = self.lanterns + self.day.lamps * (not self.day.theme.indoors)
        if reach := DOORLIGHT.get(self.day.landmark):
            lamps.append(Placed(self.day.landmark, self.day.obstacles[0].point - AWAY_FROM_CAMERA * reach))
        lines = ["# Made by tools/art/room_models.py.", f"{self.name} from=Scene/{self.day.name}", "  lanterns",
                 *(f"    Lantern{number} from=Scene/Kit/{lantern.name} {self.day.pose(lantern.point)}" for number, lantern in enumerate(self.lanterns)),
                 *self.day.lamplight(lamps)]
        if self.lanterns:
            lines.append("  col")
        for number, lantern in enumerate(self.lanterns):
            lines += [f"    Lantern{number} {self.day.pose(lantern.point)} tag=TransparentWall",
                      f"      + CapsuleCollider center=0,1,0 radius={LANTERN_RADIUS} height=3"]
        path.write_text("\n".join(lines) + "\n")
