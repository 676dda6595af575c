"""What the player presses in a battle, and the frames of the team's portraits. sprites.py makes them."""
from kit import *
from town.formation_sprites import type_marks
from kit import TRIM, _mark, _medallion


def ring(middle, radius, stroke, width, **attributes):
    return circle(middle, middle, radius, "none", stroke=stroke, stroke_width=width, **attributes)


def skill_frame(with_socket):
    """Lies over an icon of 94. The socket, for the count of arrows, makes the picture larger but not the frame."""
    size = 122 if with_socket else 110
    corner = size / 2 - 48
    body = "".join(rect(corner, corner, 96, 96, "none", 12, stroke=paint, stroke_width=width)
                   for paint, width in ((INK, 10), (TRIM, 5)))
    if with_socket:
        body += circle(size - 22, 22, 20, INK) + circle(size - 22, 22, 17.5, vertical(INDIGO, NIGHT), stroke=TRIM, stroke_width=2.5)
    return Picture(size, size, body)


def stick_ring(size=160):
    middle = size / 2
    arrows = "".join(placed(polygon([(0, -66), (8, -56), (-8, -56)], CREAM, opacity=.8), middle, middle, turn=90 * i)
                     for i in range(4))
    return Picture(size, size, circle(middle, middle, middle - 4, INK, opacity=.45) + ring(middle, middle - 4, INK, 6, opacity=.6)
                   + ring(middle, middle - 4, TRIM, 3) + arrows)


def portrait_frame(size=168):
    """Around a head of 128, with a groove for the ultra gauge."""
    middle = size / 2
    return Picture(size, size, ring(middle, 72.5, INK, 22) + ring(middle, 72.5, INDIGO, 11)
                   + ring(middle, 64, TRIM, 3.5) + ring(middle, 80.5, TRIM, 3))


def halo_ring(size=128):
    middle = size / 2
    return Picture(size, size, ring(middle, middle * .74, WHITE, 13, filter=blur(5)))


def pause_button(size=64):
    bars = "".join(rect(x, 20, 8, 24, CREAM, 2.5, stroke=INK, stroke_width=1.5) for x in (21, 35))
    return Picture(size, size, _medallion(size, ROYAL) + bars)


def speed_badge(times):
    return plaque(f"x\N{THIN SPACE}{times}", GREEN, 46)  # the times sign is too small to be read here


CONTROLS = {
    "attack": badge("broadsword", DAWN, 136),
    "dodge": skill("dodge", TEAL, 94),
    "id_hud_011": skill_frame(False),
    "id_hud_012": skill_frame(True),
    "skill_glow": selection(WHITE),
    "open_chest": badge("key", GOLD, 76),
    "ride": badge("hand", BLUE, 76),
    "next_boss": Picture(48, 48, _medallion(48, RED) + _mark("skip", 24, 24, .85, CREAM)),
    "stick_ring": stick_ring(),
    "stick_knob": round_button(ROYAL, size=72),
    "key_cap": Picture(24, 22, rect(1, 1, 22, 20, INK, 5, opacity=.9, stroke=LAVENDER, stroke_width=1.2), (7, 0, 7, 0)),

    "pause": pause_button(),
    "id_hud_015": badge("cycle", ROYAL, 64),
    "id_hud_015_1": badge("cycle", GREEN, 64),
    "ID_UI_p228": speed_badge(1),
    "ID_UI_p229": speed_badge(1.5),
    "ID_UI_p230": speed_badge(2),

    "portrait_frame": portrait_frame(),
    "portrait_glow": halo_ring(),
    **type_marks(32),
}

# Whole pictures, by their paths.
CONTROL_PICTURES = {
    "UILocal/Texture/round_mask": disc(WHITE, 128),
    "UILocal/Texture/ultra_ring": Picture(168, 168, ring(84, 72.5, vertical(GOLD[0], DAWN[1]), 11)),
    "UILocal/Texture/cut_in_light": fade(horizontal((0, DAWN[1], .55), (1, DAWN[1], 0))),
    "UILocal/Texture/ID_WorldBossIcon_1": badge("biceps", RED, 32),
    "UILocal/Texture/ID_WorldBossIcon_2": badge("magic-shield", BLUE, 32),
    "UILocal/Texture/ID_WorldBossIcon_3": badge("wingfoot", TEAL, 32),
}
