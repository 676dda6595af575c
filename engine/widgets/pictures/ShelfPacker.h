#pragma once
#include "engine/display/Image.h"

namespace engine {

/// Hands out places on a sheet, row by row from the top. Internal to the toolkit.
class ShelfPacker {
public:
    /// In pixels from the sheet's upper left corner.
    struct Place {
        int left, top;
    };

    /// Who takes the highest places first can have the ends of all rows filled with lower ones.
    enum class Order { any, highestFirst };

    ShelfPacker(int width, int height, Order order = Order::any) : width(width), height(height), order(order) {}

    /// Nothing when the sheet is full.
    std::optional<Place> take(int placeWidth, int placeHeight);
    /// Cuts the sheet off below its last row.
    void trim() { height = std::max(usedHeight(), 1); }
    /// The texture coordinates of an image at a place, without its outermost pixels.
    Rect innerUv(Place place, const Image& image) const;
    /// A transparent image of the sheet's size.
    Image blankSheet() const;

private:
    struct Shelf {
        int top, height, usedWidth;
    };

    int usedHeight() const { return shelves.empty() ? 0 : shelves.back().top + shelves.back().height; }

    int width, height;
    Order order;
    List<Shelf> shelves;
};

} // namespace engine
