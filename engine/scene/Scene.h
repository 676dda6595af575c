#pragma once
// The scene layer. The world is a tree of `SceneObject`s, each with a name, a pose and components. A `Component` is
// where code lives: the frame loop calls its handlers, and it runs routines and delayed calls that end with it. Objects
// are rarely put together in code: `instantiate` copies a template, whose text has set the components' fields. `World`
// finds objects by name, tag or component, and `Scenes` replaces them all.
//
// This is what every component needs of the engine. It is precompiled, so including it costs nothing.
#include "engine/assets/Resources.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
