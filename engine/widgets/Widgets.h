#pragma once
// The 2D toolkit. An interface is a tree of scene objects below an `InterfaceRoot`, which scales it to the screen.
// Widgets (sprites, pictures, labels) are what is drawn; each belongs to the nearest `Panel` above it, which batches
// and clips them. Controls (buttons, toggles, sliders, fields, scroll views) are what is operated: `Pointers` gives
// each touch to the front-most `TouchArea` under it, and the control on that object raises an event such as `onClick`.
// Anchors and layouts place things late in the frame. Interfaces are written as templates, see docs/content.md; code
// only fills them in and listens.
//
// These are the widgets that most screens use, for their sources. Headers forward-declare them through WidgetTypes.h.
#include "engine/widgets/Panel.h"
#include "engine/widgets/WidgetTweens.h"
#include "engine/widgets/controls/Button.h"
#include "engine/widgets/controls/ScrollView.h"
#include "engine/widgets/controls/Slider.h"
#include "engine/widgets/controls/SpringMover.h"
#include "engine/widgets/controls/TextField.h"
#include "engine/widgets/controls/Toggle.h"
#include "engine/widgets/layout/GridLayout.h"
#include "engine/widgets/pictures/Picture.h"
#include "engine/widgets/pictures/Sprite.h"
#include "engine/widgets/text/Label.h"
#include "engine/widgets/text/Translations.h"
