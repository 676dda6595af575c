#pragma once
#include "game/foundation/Engine.h"

/// Names assets in a template, so that they are loaded with it and stay while it does.
class WidgetsCollector : public Component {
public:
    List<Ref<Object>> collects;

private:
    static const Type description;
};
