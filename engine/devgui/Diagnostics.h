#pragma once
#include "engine/core/Core.h"

namespace engine {

/// What the developer tools tell about the machine and about the memory in use. All of it is asked at the call.
namespace Diagnostics {

std::string processorName();
/// The pages of the process that are in memory and not shared.
std::int64_t privateBytes();
/// What the allocator has handed out, and what it has taken from the system.
std::int64_t heapBytesInUse();
std::int64_t heapBytesReserved();
/// The graphics driver's names and limits; empty without a display.
Dictionary<std::string, std::string> graphicsFacts();
/// The unpacked size of a texture's pixels, a sound's samples or a clip's keys; 0 for anything else.
std::int64_t bytesOf(const Object& asset);
/// The loaded assets, and all objects and components of the scenes, switched on or not.
List<Ref<Object>> loadedObjects();

template<class T> List<Ref<T>> only(const List<Ref<Object>>& objects) {
    List<Ref<T>> found;
    for (const Ref<Object>& object : objects)
        if (const Ref<T> typed = object.as<T>()) found.add(typed);
    return found;
}

} // namespace Diagnostics

} // namespace engine
