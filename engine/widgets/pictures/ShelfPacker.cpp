#include "engine/widgets/pictures/ShelfPacker.h"

namespace engine {

std::optional<ShelfPacker::Place> ShelfPacker::take(int placeWidth, int placeHeight) {
    Shelf* shelf = shelves.findIf([&](const Shelf& each) {
        const bool wastesLittle = order == Order::highestFirst || each.height <= placeHeight * 3 / 2 + 4;
        return each.height >= placeHeight && wastesLittle && each.usedWidth + placeWidth <= width;
    });
    if (!shelf) {
        const int top = usedHeight();
        if (placeWidth > width || top + placeHeight > height) return std::nullopt;
        shelf = &shelves.add({top, placeHeight, 0});
    }
    return Place{std::exchange(shelf->usedWidth, shelf->usedWidth + placeWidth), shelf->top};
}

Rect ShelfPacker::innerUv(Place place, const Image& image) const {
    return {(place.left + 1.f) / width, 1 - (place.top + image.height - 1.f) / height, (image.width - 2.f) / width,
            (image.height - 2.f) / height};
}

Image ShelfPacker::blankSheet() const { return {width, height, std::string(std::size_t{4} * width * height, '\0')}; }

} // namespace engine
