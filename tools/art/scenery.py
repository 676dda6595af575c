"""Paints the places of the game with those who fight there, from the models that the game itself shows."""
from dataclasses import dataclass
from functools import cache
from pathlib import Path

import furnishings
import raster
from cast import HEROES, MONSTERS
from mesh import COLOUR, bearing, join
from motions import GUARDS
from palette import WHITE, rgb
from places import castle
from props import CHESTS, chest
from room_models import RoomModel
from svg import save_image
from themes import MOODS, PIECES


def _whole(nodes):
    """The parts of a model in their places, as one mesh."""
    return join(part.moved(*node.translation) for node in nodes for part in (*([node.mesh] if node.mesh else []), _whole(node.children)))


@cache
def _things():
    models = {Path(path).stem: _whole(made) for family in (furnishings.breakables, furnishings.traps) for path, made in family()
              if path.endswith(".glb")}
    chests = {Path(path).stem.removeprefix("ID_treasure_"): _whole(chest(*look)) for path, look in CHESTS.items()}
    return {name: piece.mesh for name, piece in PIECES.items()} | models | chests | furnishings.DROP_SHAPES | {"castle": castle()}


@cache
def _room(theme, layout):
    model = RoomModel(theme, layout)
    scenery = (placed.piece.mesh.scaled(*placed.scale).turned(y=placed.yaw).moved(*model.layout.place(placed.point))
               for placed in model.obstacles + model.borders + model.lamps + model.backdrop + model.posts)
    return model.ground().mirrored() + join(scenery)


@cache
def _figures():
    characters = HEROES | {monster.name: monster for monster in MONSTERS}
    return {name: character.posed(GUARDS[character.style]) for name, character in characters.items()}


@dataclass
class Actor:
    """A hero by number, a monster or a thing by name. It faces the viewer unless it is turned."""
    who: int | str
    right: float = 0
    nearer: float = 0
    turn: float = 0
    size: float = 1
    tint: str = WHITE

    def mesh(self):
        mesh = _figures()[self.who] if self.who in _figures() else _things()[self.who]
        return (mesh.changed(COLOUR, mesh.vertices[:, COLOUR] * rgb(self.tint)).turned(y=self.turn).scaled(self.size)
                .moved(self.right, 0, self.nearer))


@dataclass
class Scene:
    room: str  # "theme layout"
    mood: str
    actors: list
    span: float = 5  # the metres that the picture's height covers where the actors stand
    spot: tuple = (0, 0)
    bearing: float = 225  # where the viewer stands; the high walls are opposite
    lens: tuple = (9, 2.6)  # the viewer's distance and height
    aim: float = 1  # the height in the middle of the picture

    def save(self, size, path):
        x, z = self.spot
        stage = join(actor.mesh() for actor in self.actors).turned(y=self.bearing).moved(x, 0, z)
        distance, height = self.lens
        eye = bearing(self.bearing, distance, height) + (x, 0, z)
        save_image(raster.view(_room(*self.room.split()) + stage, size, eye, (x, self.aim, z), self.span, MOODS[self.mood]), path)
