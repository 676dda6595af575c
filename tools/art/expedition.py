"""The four parts of the expedition's map, painted as the campaign's chapters are, each with its three stages."""
from chapters import FEN, HEIGHT, MEADOW, WIDTH, Chapter, Land, by_night, curve, painting
from svg import save_image

STEPPE = Land(("#ecd890", "#d0ac60", "#a07c48"), ("#c8c060", "#8c9440", "#566030"), ("#d0f0f0", "#58b8c8", "#3888a8"), "#f8ecc8", "#fff0b0")
TUNDRA = Land(("#f4f8ff", "#c8d8ec", "#94a8cc"), ("#a8d0d0", "#4c8890", "#2c5468"), ("#e8fcff", "#88c8ec", "#5890cc"), "#a89c98", "#ffffff")

PARTS = (
    Chapter(MEADOW, ((170, 300), (430, 170), (700, 280)), ((300, -20), (320, 130), (280, 280), (330, 530)), ((560, 390, 44),),
            (("village", 100, 140, 70), ("windmill", 610, 110, 60)), 11),
    Chapter(STEPPE, ((160, 180), (420, 310), (710, 190)), ((570, -20), (545, 150), (590, 330), (560, 530)), ((230, 380, 40),),
            (("camping-tent", 400, 130, 62), ("dolmen", 780, 350, 58)), 12),
    Chapter(TUNDRA, ((170, 290), (440, 190), (710, 300)), ((-20, 110), (200, 130), (300, 330), (340, 530)), ((640, 120, 52),),
            (("stone-tower", 480, 350, 80), ("hut", 800, 150, 56)), 13),
    Chapter(by_night(FEN), ((160, 200), (420, 310), (710, 210)), ((300, -20), (270, 160), (300, 330), (250, 530)), ((540, 120, 48),),
            (("dead-wood", 120, 360, 62), ("old-lantern", 600, 370, 46)), 14),
)


def template(number, part):
    lines = ["# Made by tools/art/expedition.py.", f"Expedition_0{number}", "  Painting",
             f"    + Picture texture=Textures/Maps/Expedition{number} size={WIDTH},{HEIGHT}"]
    for index, ((x, y), stretch) in enumerate(zip(part.stops, curve(part.stops) + [None])):
        lines.append(f"  Stage{index} from=UILocal/Prefabs/Expedition/Stage at={x - WIDTH / 2:.0f},{HEIGHT / 2 - y:.0f}")
        rock_x, rock_y = stretch[len(stretch) * 2 // 5] if stretch else (x + 110, y + 20)
        lines.append(f"    RockAni at={rock_x - x:.0f},{y - rock_y + 8:.0f}")
        if not stretch:
            lines[-1:-1] = ["    + ExpeditionStage type=CP", "    Door", "      + Sprite sprite=expedition_castle size=108,108"]
    return "\n".join(lines) + "\n"


def outputs():
    for number, part in enumerate(PARTS):
        yield f"Textures/Maps/Expedition{number}.jpg", lambda file, part=part: save_image(painting(part).render(1.5), file)
        yield (f"UILocal/Prefabs/Expedition/Expedition_0{number}.tree",
               lambda file, text=template(number, part): file.write_text(text))
