#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class BossViewHandler;

/// A row of buttons, one for each boss.
// Unfinished: all but its set-up.
class HUDBossHPSelector : public Component {
public:
    void Init(const Ref<SceneObject>& buttonTemplate, const Ref<SceneObject>& selectMark,
              const Ref<BossViewHandler>& viewHandler);
};
