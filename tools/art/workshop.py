"""The sprites of the workshop, the dragon souls and the relics' hall."""
from kit import *

WORKSHOP = {
    "workshop_anvil": symbol("anvil", SILVER, 240),
    "workshop_hammer": symbol("flat-hammer", GOLD, 170),
    "workshop_furnace": symbol("furnace", DAWN, 250),
    "relic_hall": symbol("holy-grail"),
    "relic_runes": symbol("rune-stone"),
    "relic_chess": symbol("chess-knight"),
    "relic_star": star(GOLD, 46),
    # The frames of relics and runes, by rank.
    **{f"ID_UI_p_s0{number}": grade_frame(ramp) for number, ramp in zip((28, 29, 30, 31, 32, "32_2"), GRADES)},
    # A dragon soul, awake and asleep.
    "tim_p005_12": badge("dragon-head", DAWN, 84),
    "tim_p005_03": badge("dragon-head", GREY, 84, SILVER),
}
