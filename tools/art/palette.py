"""The colours of Dawnbrand: deep indigo panels, warm gold trim, dawn-orange accents."""

WHITE = "#ffffff"
BLACK = "#000000"
INK = "#0d0b22"
NIGHT = "#161335"
INDIGO = "#262259"
INDIGO_LIGHT = "#3d3886"
LAVENDER = "#a9a3e0"
CREAM = "#fff4dc"

# A ramp is (light, middle, dark).
GOLD = ("#fff0b8", "#e9b95a", "#9a6524")
DAWN = ("#ffc873", "#f58a3c", "#bf4a1e")
ROYAL = ("#8a90f0", "#5252bd", "#2e2b7d")
DUSK = (INDIGO_LIGHT, INDIGO, NIGHT)
RED = ("#ff9484", "#dd4447", "#8c1c30")
GREEN = ("#b9f291", "#55bd5c", "#23703f")
BLUE = ("#a8e2ff", "#449ff0", "#2252ad")
PURPLE = ("#e6b8ff", "#a660ea", "#5a2aa3")
TEAL = ("#b0f7e6", "#35bfae", "#17697a")
ROSE = ("#ffcbdb", "#f0719f", "#a3306b")
SILVER = ("#ffffff", "#c6ccdf", "#757c9c")
BRONZE = ("#ffd2a6", "#cb8450", "#7c4426")
GREY = ("#9896ad", "#6b6983", "#46445c")
IVORY = (WHITE, CREAM, "#e3c58c")

# Item and hero grades 1 to 6.
GRADES = (SILVER, GREEN, BLUE, PURPLE, GOLD, RED)


def rgb(colour):
    """The three channels of '#rrggbb', each from 0 to 1."""
    return tuple(int(colour[i:i + 2], 16) / 255 for i in (1, 3, 5))


def mix(first, second, share):
    """The colour `share` of the way from the first to the second."""
    return "#" + "".join(f"{round(255 * (a + (b - a) * share)):02x}" for a, b in zip(rgb(first), rgb(second)))
