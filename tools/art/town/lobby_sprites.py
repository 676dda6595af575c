"""The pictures on the lobby's buttons, and the signs and digits of its VIP marks."""
from kit import *

BUTTONS = {
    "arena": badge("crossed-axes", RED, 76),
    "adventure": badge("treasure-map", GREEN, 76),
    "heroes": symbol("visored-helm", SILVER),
    "bag": symbol("knapsack", BRONZE),
    "quests": symbol("scroll-unfurled", IVORY),
    "enhance": symbol("anvil-impact", SILVER),
    "furnace": symbol("furnace", DAWN),
    "stamps": symbol("wax-seal", RED),
    "guild": symbol("vertical-banner", BLUE),
    "relics": symbol("holy-grail", GOLD),
    "summon": symbol("crystal-ball", PURPLE),
    "shop": symbol("shop", GOLD),
    "lottery": symbol("rolling-dices", TEAL),
    "ranking": symbol("laurels-trophy", GOLD),
    "guide": symbol("muscle-up", GREEN),
    "first_charge": symbol("open-treasure-chest", GOLD),
    "offers": symbol("cut-diamond", BLUE),
    "sign_in": symbol("calendar", IVORY),
    "newcomer": symbol("present", ROSE),
    "events": symbol("party-popper", DAWN),
    "top_up": symbol("gems", BLUE),
    "exchange": symbol("trade", GREEN),
    "comeback": symbol("return-arrow", TEAL),
    "fortune": symbol("clover", GREEN),
    "contest": symbol("podium-winner", GOLD),
    "community": symbol("world", BLUE),
    "talk": badge("hand", DAWN, 92),
    "bubble": symbol("chat-bubble", IVORY, 52),
}

# A chained label draws "/" with "m0", and the marks that follow it with "m1" and so on.
VIP_LEVEL = {"m0": lettering("VIP", GOLD, 20, 38), **{f"num{digit}": lettering(str(digit), GOLD, 20, 13) for digit in range(10)}}
# Beside a name one sprite shows the whole mark; the digit 0 stands for any level above 15.
VIP_MARK = {"num0": plaque("V+", DAWN, 40), **{f"num{level}": plaque(f"V{level}", DAWN, 40) for level in range(1, 10)},
            **{f"m{i}": plaque(f"V{10 + i}", DAWN, 40) for i in range(6)}}

ATLASES = {"UILocal/Atlas/Lobby": {**BUTTONS, **VIP_LEVEL}, "UILocal/Atlas/VipMark": VIP_MARK}
