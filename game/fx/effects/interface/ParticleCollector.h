#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

namespace engine {
class ParticleEmitter;
}

/// The emitters of an effect that decorates a widget, so that a screen can put them all in front of it.
class ParticleCollector : public Component {
public:
    /// `depth` counts render queues in front of the widget.
    void SetParticleSprite(const Ref<Sprite>& sprite, int depth);
    void SetParticleTexture(const Ref<Picture>& texture, int depth);

    List<Ref<ParticleEmitter>> particleCollects;

private:
    static const Type description;

    void Follow(const Ref<Sprite>& sprite, const Ref<Picture>& texture, int depth);
};
