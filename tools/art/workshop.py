"""The sprites of the workshop, the dragon souls and the relics' hall."""
from kit import *

WORKSHOP = {
    "workshop_anvil": symbol("anvil", SILVER, 240),
    "workshop_hammer": symbol("flat-hammer", GOLD, 170),
    "workshop_furnace": symbol("furnace", DAWN, 250),
    # A dragon soul, awake and asleep.
    "tim_p005_12": badge("dragon-head", DAWN, 84),
    "tim_p005_03": badge("dragon-head", GREY, 84, SILVER),
}
