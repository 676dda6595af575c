"""The pieces of the chess board."""
from kit import *

# By the column Icon of the table ChessBoard, in the order of their sprites' numbers.
PIECES = {"Soldier": "chess-pawn", "Knight": "chess-knight", "Bishop": "chess-bishop", "Castle": "chess-rook",
          "Queen": "chess-queen", "King": "chess-king"}

CHESS = {
    **{piece: symbol(glyph_name, GOLD, 32) for piece, glyph_name in PIECES.items()},
    **{f"ID_UI_p{370 + number}_{suffix}": symbol(glyph_name, ramp, 96)
       for number, glyph_name in enumerate(PIECES.values()) for suffix, ramp in zip("abcdef", GRADES)},
}
