/*
 * Passes a widget and a depth to the SetParticleDepth of each listed emitter, adding that
 * component where it is lacking.
 */
#include "game/fx/effects/interface/ParticleCollector.h"

#include "engine/render/ParticleEmitter.h"
#include "game/fx/effects/interface/SetParticleDepth.h"

DESCRIBE(ParticleCollector, particleCollects)

void ParticleCollector::SetParticleSprite(const Ref<Sprite>& sprite, int depth) { Follow(sprite, nullptr, depth); }

void ParticleCollector::SetParticleTexture(const Ref<Picture>& texture, int depth) { Follow(nullptr, texture, depth); }

void ParticleCollector::Follow(const Ref<Sprite>& sprite, const Ref<Picture>& texture, int depth) {
    for (const Ref<ParticleEmitter>& emitter : particleCollects) {
        if (!emitter) continue;
        const Ref<SetParticleDepth> sorter = emitter->object().getOrAdd<SetParticleDepth>();
        // Both are written, one of them null, so a sprite from an earlier call can't take
        // precedence over a new texture.
        sorter->sprite = sprite;
        sorter->texture = texture;
        sorter->Depth = depth;
    }
}
