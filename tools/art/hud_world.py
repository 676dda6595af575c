"""The sprites that the battle's HUD pins to the world (bars, icons, arrows), and the digits of its combo counter."""
from kit import *


def gauge(ramp):
    return Picture(16, 8, rect(0, 0, 16, 8, vertical(*ramp), 2), (3, 0, 3, 0))


def pointer(ramp, size=56):
    """An arrowhead that points up."""
    outline = "M28,5 L50,44 L28,35 L6,44 Z"
    body = path(outline, INK, stroke=INK, stroke_width=7, opacity=.8) + path(
        outline, vertical(*ramp), stroke=CREAM, stroke_width=1.5)
    return Picture(size, size, group(body, transform=f"scale({size / 56})"))


def pin():
    """White, to be tinted; its tip points down."""
    outline = "M36,69 L20,53 A24,24 0 1 1 52,53 Z"
    return Picture(72, 72, path(outline, WHITE, stroke=INK, stroke_width=3)
                   + circle(36, 35, 19, INK, opacity=.75))


BARS = {
    "bar_back": Picture(16, 12, rect(0, 0, 16, 12, INK, 3.5, opacity=.85), (4, 0, 4, 0)),
    "id_hud_039": gauge(GREEN),
    "id_hud_040": gauge(BLUE),
    "id_hud_041": gauge(RED),
    "tick": flat(INK),
    "resisted": symbol("shield-reflect", SILVER, 40),
    # Armour against magic, against blows, and against both.
    "HUD_p43": symbol("checked-shield", PURPLE, 24),
    "HUD_p43_bl": symbol("checked-shield", BLUE, 24),
    "HUD_p43_ye": symbol("checked-shield", GOLD, 24),
    "ID_icon_debuff01": badge("knocked-out-stars", DAWN, 26),
    "ID_icon_debuff02": badge("snail", BLUE, 26),
}

ARROWS = {
    "HUD_p43": badge("horned-skull", RED, 32),
    "HUD_p22b": bead(BLUE, 32),
    "HUD_p22": bead(GREEN, 32),
    "HUD_p13": bead(GOLD, 32),
    "pin": pin(),
    "ID_UI_p35": symbol("locked-chest", BRONZE, 30),
    "ID_UI_p38": symbol("locked-chest", GOLD, 30),
    "ID_UI_p37": symbol("locked-chest", GREEN, 30),
    "ID_UI_p36": symbol("cut-diamond", GOLD, 30),
    "ID_UI_p116": pointer(DAWN),
    "ID_UI_p74": pointer(TEAL),
    "finger": pointer(GOLD, 64),
}

# The digit d is "HUD_p1" and 10 - d.
COMBO = {f"HUD_p1{(10 - digit) % 10}": lettering(str(digit), (GOLD[0], DAWN[0], DAWN[1]), 64, 46) for digit in range(10)}

ATLASES = {"UILocal/Atlas/Bars": BARS, "UILocal/Atlas/Arrows": ARROWS, "UILocal/Atlas/Combo": COMBO}
