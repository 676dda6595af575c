#pragma once
#include "game/foundation/Engine.h"

/// Grows and shrinks a list by one element.
class ArrayHelper {
public:
    /// Answers the element in its new place.
    template<class T> static T& AddArrayElement(List<T>& array, std::type_identity_t<T> elToAdd = T()) {
        return array.add(std::move(elToAdd));
    }
    /// An index that the list doesn't have only gives a warning.
    template<class T> static void DeleteArrayElement(List<T>& array, int index) {
        if (array.hasIndex(index)) array.removeAt(index);
        else logWarning("invalid index in DeleteArrayElement: ", index);
    }
};
