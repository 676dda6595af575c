/*
 * Lets a range be read and written as a plain value: reading gives a list of both ends, and
 * writing takes such a list or one number.
 */
#include "engine/render/FloatRange.h"

namespace engine {

namespace {

Value readRange(const void* place, const ValueType&) {
    const FloatRange& range = *static_cast<const FloatRange*>(place);
    return ValueList{range.least, range.most};
}

void writeRange(void* place, const Value& value, const ValueType&) {
    // A lone 3 becomes the range from 3 to 3.
    const Vec2 ends = value.isList() ? valueAs<Vec2>(value) : Vec2{1, 1} * valueAs<float>(value);
    *static_cast<FloatRange*>(place) = {ends.x, ends.y};
}

} // namespace

constinit const ValueType TypeOf<FloatRange>::value{ValueType::Form::floats, "FloatRange", sizeof(FloatRange),
                                                    readRange, writeRange};

} // namespace engine
