#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// Keeps the effect on its object in front of a widget of the interface, or else of the panel that it lies in.
class SetParticleDepth : public Component {
public:
    /// Sorts it now; frames do it whenever the widget's place has changed.
    void Init();
    /// The render queue of what it follows.
    int getNowQueue();

    int Depth = 5;       ///< render queues in front
    int m_SortOrder = 0; ///< 0 for none, which in battle is the panel's
    Ref<Sprite> sprite;
    Ref<Picture> texture;
    Ref<Panel> panel;

private:
    static const Type description;

    void whenStarted() override;
    void update() override;

    int QueueDepth = -1; ///< the queue applied last
};
