"""The pictures of the quest, gift and activity windows, which sprites.py and icons.py take in."""
from kit import *


def plate():
    return Picture(144, 144, ellipse(72, 104, 68, 28, INK, opacity=.5) + ellipse(72, 98, 68, 28, vertical(CREAM, SILVER[1]))
                   + ellipse(72, 97, 48, 18, vertical(SILVER[1], CREAM)))


def reel():
    """Three digits one above the other, smeared. It repeats every 88 units, so that it can run in a loop."""
    digits = "".join(text("8", 32, 68 + 88 * row, 72, GOLD[1]) for row in (-1, 0, 1, 2))
    return Picture(64, 176, group(digits, filter=blur("1.5 12")))


SPRITES = {
    "free_meal": symbol("chicken-leg", DAWN, 112),
    "free_meal_plate": plate(),
    "comeback_gift": symbol("present", DAWN, 140),
    "sign_in_calendar": symbol("calendar", GOLD, 112),
    "lucky_god": symbol("cornucopia", GOLD, 220),
    "lucky_reel": reel(),
    **{f"lucky_digit{digit}": lettering(str(digit), GOLD, 80) for digit in range(10)},
}

# The lobby's buttons for the activities that have quests.
ICONS = {
    "event_first_week": symbol("sunrise", GOLD, 96),
    "event_lanterns": symbol("paper-lantern", DAWN, 96),
    "event_online": symbol("stopwatch", ROSE, 96),
    "ID_UI_p291": symbol("present", GOLD, 96),
}
