"""Contact sheets, for looking at many pictures at once."""
from PIL import Image, ImageDraw

WIDTH = 1800
LARGEST = (880, 440)
GAP = 10
CAPTION_HEIGHT = 12
LETTER_WIDTH = 6


def write(paths, target):
    placed, x, y, row_height = [], GAP, GAP, 0
    for path in paths:
        picture = Image.open(path).convert("RGBA")
        picture.thumbnail(LARGEST, Image.LANCZOS)
        width = max(picture.width, LETTER_WIDTH * len(path.stem))
        if x + width > WIDTH:
            x, y, row_height = GAP, y + row_height + GAP, 0
        placed.append((path.stem, picture, x, y))
        x, row_height = x + width + GAP, max(row_height, picture.height + CAPTION_HEIGHT)

    sheet = Image.new("RGBA", (WIDTH, y + row_height + GAP), "#34305c")
    for name, picture, x, y in placed:
        ImageDraw.Draw(sheet).text((x, y), name, fill="#b9b4dc")
        sheet.alpha_composite(picture, (x, y + CAPTION_HEIGHT))
    sheet.save(target)
