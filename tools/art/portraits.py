"""Head icons and full figures, drawn from the characters' own models."""
from functools import partial

import raster
from cast import HEROES, MONSTERS
from kit import tile
from mesh import POSITION
from motions import GUARDS, STAND, right
from svg import SHARP, save_image

HEAD_SIZE = 128
FIGURE_SIZE = (480, 480)
FIGURE_SPAN, FIGURE_MARGIN = 2.32, .08
SPEAKERS = {"2D_BOSS_1": "Gloam_King", "2D_Ringer": "Gloam_Ringer", "2D_Witch": "Gloam_Witch", "2D_Sovereign": "Gloam_Sovereign",
            "2D_Knight": "Dawn_Hero_CassianDusk"}


def write_head(character, path):
    weapon_out_of_sight = right((0, 0, -10), 0, 80)
    bust = character.posed(STAND | weapon_out_of_sight | {"LeftHand": (80, 0, 0)}).turned(y=16).turned(x=3)
    backdrop = tile(character.ramp, HEAD_SIZE, brightness=.9).render(SHARP)
    picture = backdrop.copy()
    picture.alpha_composite(raster.draw(bust, backdrop.size, (.02, 1.5), .98))
    picture.putalpha(backdrop.getchannel("A"))
    save_image(picture, path, SHARP)


def write_figure(character, path, is_whole=False):
    """Heroes share one scale, since cards show a part of them. Who speaks in a talk is whole, whatever it carries."""
    figure = character.posed(GUARDS[character.style]).turned(y=14).turned(x=6)
    span = FIGURE_SPAN
    if is_whole:
        x, y, _ = figure.vertices[:, POSITION].T
        span = max(span, 2 * abs(x).max() + FIGURE_MARGIN, y.max() + 2 * FIGURE_MARGIN)
    centre = (0, span / 2 - FIGURE_MARGIN)
    save_image(raster.draw(figure, tuple(side * SHARP for side in FIGURE_SIZE), centre, span), path, SHARP)


def outputs():
    for number, hero in HEROES.items():
        yield f"Texture/Icon/hero_{number}.png", partial(write_head, hero)
        yield f"Texture/Figure/figure_{number}.png", partial(write_figure, hero)
    for monster in MONSTERS:
        yield f"Texture/Icon/{monster.name.lower()}.png", partial(write_head, monster)
    yield "Texture/Icon/ID_icon_h001.png", partial(write_head, HEROES[10101])
    for picture, name in SPEAKERS.items():
        speaker = next(character for character in (*MONSTERS, *HEROES.values()) if character.name == name)
        yield f"UILocal/Texture/{picture}.png", partial(write_figure, speaker, is_whole=True)
