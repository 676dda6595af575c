"""The upright paintings on the cards of modes and special stages: an emblem that glows over a landscape."""
from backdrops import DAYBREAK, FIRST_LIGHT, GLOAMING, MARSH_MIST, MORNING, landscape
from palette import *
from svg import *

WIDTH, HEIGHT = 294, 414

# The light, the glyph and its colours. A stage's painting is named after its id.
CARDS = {
    "Stage2001": (MARSH_MIST, "round-potion", GREEN),
    "Stage2002": (FIRST_LIGHT, "crystal-cluster", BLUE),
    "Stage2003": (DAYBREAK, "open-treasure-chest", GOLD),
    "Stage3001": (FIRST_LIGHT, "heart-shield", ROSE),
    "Stage3002": (MORNING, "high-shot", GREEN),
    "Stage9002": (GLOAMING, "asian-lantern", DAWN),
    "AramStory": (MORNING, "siege-tower", BRONZE),
    "Expedition": (DAYBREAK, "treasure-map", IVORY),
    "Raid": (MARSH_MIST, "ogre", TEAL),
    "WorldBoss": (GLOAMING, "spiked-dragon-head", RED),
    "Rune": (FIRST_LIGHT, "rune-stone", PURPLE),
    "Endless": (GLOAMING, "dungeon-gate", SILVER),
    "AramRank": (DAYBREAK, "tower-flag", BLUE),
    "PVP": (MORNING, "crossed-swords", GOLD),
    "AramGuild": (FIRST_LIGHT, "knight-banner", RED),
    "NationalWars": (DAYBREAK, "castle", IVORY),
    "Formation": (GLOAMING, "chess-knight", TEAL),
    "Rival": (MARSH_MIST, "war-pick", PURPLE),
}


def card(light, subject, ramp, seed):
    scale, middle = HEIGHT / 800, WIDTH / 2
    scenery = placed(landscape(light, seed, 800, 500, None), middle - 800 * scale, 0, scale)
    return Picture(WIDTH, HEIGHT, scenery + circle(middle, 185, 165, halo(ramp[1], .9))
                   + glyph(subject, middle, 185, 190, vertical(*ramp), 5))


def outputs():
    for seed, (name, look) in enumerate(CARDS.items()):
        yield f"Textures/Modes/{name}.jpg", card(*look, seed).save
