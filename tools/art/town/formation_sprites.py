"""The boxes, the groups' badges and the types' marks of formation PvP."""
from kit import *

BOXES = {f"ID_UI_p{388 + kind}": symbol("locked-chest", ramp, 128) for kind, ramp in enumerate((BRONZE, SILVER, GOLD, DAWN))}

GROUPS = {
    "ID_UI_p336_h1": badge("round-shield", BRONZE, 160, BRONZE),
    "ID_UI_p336_h2": badge("crossed-swords", GREY, 160, SILVER),
    "ID_UI_p336_h3": badge("laurel-crown", DAWN, 160),
    "ID_UI_p336_h5": badge("cut-diamond", BLUE, 160, SILVER),
    "ID_UI_p336_h4": badge("crown", PURPLE, 160, SILVER),
}


def type_marks(size):
    return {"ID_UI_p398": badge("shield", BLUE, size), "ID_UI_p399": badge("broadsword", RED, size),
            "ID_UI_p400": badge("heart-plus", GREEN, size)}


ATLASES = {"UILocal/Atlas/Formation": {**BOXES, **GROUPS, **type_marks(96), "versus": lettering("VS", DAWN, 120)}}
