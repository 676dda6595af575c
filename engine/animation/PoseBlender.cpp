/*
 * Blends the tracks of several clips into one value per slot and writes it to the scene. Binding
 * maps each track to a slot, which stands for one value of one object or component and is shared
 * by the tracks that move it. In each round `add` must get the clips from the highest layer down,
 * and gathers weighted sums. `write` then tops up what is short of full weight from the filler,
 * sets the values and clears the sums for the next round.
 */
#include "engine/animation/PoseBlender.h"

namespace engine {

namespace {

using Form = ValueType::Form;

Vec4 asVector(Quat rotation) { return {rotation.x, rotation.y, rotation.z, rotation.w}; }

Ref<SceneObject> findTarget(SceneObject& top, const std::string& target) {
    if (target.empty()) return &top;
    if (Ref<SceneObject> found = top.find(target)) return found;
    return top.findDescendant(target);
}

bool canAnimate(const Member* member) {
    if (!member || member->isOperation()) return false;
    const Form form = member->type->form;
    return form == Form::flag || form == Form::integer || form == Form::number || form == Form::floats;
}

Vec4 readField(const Member& member, Component& component) {
    const Value value = member.get(&component);
    if (member.type->form == Form::flag) return {value.flag() ? 1.f : 0.f};
    if (!value.isList()) return {static_cast<float>(value.number())};
    float parts[4] = {};
    for (int i = 0; i < std::min(value.list().size(), 4); ++i) parts[i] = static_cast<float>(value.list()[i].number());
    return {parts[0], parts[1], parts[2], parts[3]};
}

Value fieldValue(const ValueType& type, Vec4 value) {
    if (type.form == Form::flag) return value.x >= 0.5f;
    if (type.form == Form::integer) return roundHalfAway(value.x);
    if (type.form == Form::number) return double(value.x);
    ValueList parts{double(value.x), double(value.y), double(value.z), double(value.w)};
    // Cut to the member's own count: 12 bytes give three parts.
    parts.resize(std::min<int>(type.size / sizeof(float), 4));
    return parts;
}

} // namespace

Vec4 PoseBlender::Slot::read() const {
    switch (channel) {
    case Channel::position: return withW(object->localPosition(), 0);
    case Channel::scale: return withW(object->localScale(), 0);
    case Channel::active: return {object->isSwitchedOn() ? 1.f : 0.f};
    case Channel::field: return component ? readField(*member, *component) : Vec4();
    // This is rotation; `slotFor` turns angles into it, so no slot keeps that channel.
    default: return asVector(object->localRotation());
    }
}

void PoseBlender::Slot::write(Vec4 value) const {
    switch (channel) {
    case Channel::position: return object->setLocalPosition(value.xyz());
    case Channel::scale: return object->setLocalScale(value.xyz());
    case Channel::active: return object->setActive(value.x >= 0.5f);
    case Channel::field: return component ? member->set(&*component, fieldValue(*member->type, value)) : void();
    default: return object->setLocalRotation({value.x, value.y, value.z, value.w});
    }
}

void PoseBlender::Slot::add(Vec4 value, float share) {
    // Compared with the sum so far, as opposite signs of the same rotation would cancel out.
    const bool takesLongWay = channel == Channel::rotation && dot(sum, value) < 0;
    sum = sum + value * (takesLongWay ? -share : share);
    weight += share;
}

void PoseBlender::bind(Binding& binding, const AnimationClip& clip, SceneObject& top) {
    // Links match the tracks by index, so a track that can't be bound still gets one, with slot
    // -1. Playing the clip again looks nothing up anew.
    while (binding.links.size() < clip.tracks().size())
        binding.links.add({.slot = slotFor(clip.tracks()[binding.links.size()], clip, top)});
}

// Clips are shared between skeletons, so a bone that one of them lacks is no mistake; a missing field is.
int PoseBlender::slotFor(const Track& track, const AnimationClip& clip, SceneObject& top) {
    Slot wanted{.object = findTarget(top, track.target),
                .channel = track.channel == Channel::angles ? Channel::rotation : track.channel};
    if (track.channel == Channel::field) {
        const Type* type = Type::find(track.component);
        if (wanted.object && type) wanted.component = wanted.object->get(*type);
        if (wanted.component) wanted.member = wanted.component->runtimeType().member(track.field);
        if (!canAnimate(wanted.member)) {
            logErrorOnce("The clip \"", clip.name, "\" can't move ", track.component, ".", track.field, " of \"",
                         track.target, "\" below ", top.path(), ".");
            return -1;
        }
    }
    if (!wanted.object) return -1;

    // Angles and rotation of one object land in the same slot, so clips of either kind blend.
    const Slot* known = slots.findIf([&](const Slot& slot) {
        return slot.channel == wanted.channel && slot.object == wanted.object && slot.component == wanted.component &&
               slot.member == wanted.member;
    });
    if (known) return known - slots.begin();
    // Rest is the value found when the slot is made, before this blender has written to it.
    wanted.rest = wanted.filler = wanted.read();
    slots.add(std::move(wanted));
    return slots.size() - 1;
}

void PoseBlender::fillFromRest() {
    for (Slot& slot : slots) slot.filler = slot.rest;
}

void PoseBlender::fillFromCurrent(const Binding& binding) {
    for (const Binding::Link& link : binding.links)
        if (link.slot >= 0) slots[link.slot].filler = slots[link.slot].read();
}

void PoseBlender::add(Binding& binding, const AnimationClip& clip, float time, float weight, int layer) {
    for (int i = 0; i < binding.links.size(); ++i) {
        Binding::Link& link = binding.links[i];
        if (link.slot < 0) continue;
        Slot& slot = slots[link.slot];
        // Freezes what higher layers have taken when a layer starts on the slot. With 0.75 above,
        // two clips of 0.5 add 0.125 each and fill the rest; without the freeze the second would
        // add less.
        if (!std::exchange(slot.touched, true) || slot.layer != layer) slot.weightAbove = slot.weight;
        slot.layer = layer;

        const Track& track = clip.tracks()[i];
        // The hint lives in the binding, so players that share the clip don't disturb each other.
        const Vec4 value = track.sample(time, link.keyHint);
        // Turned into a quaternion only after sampling: halfway from 0 to 360 degrees must be 180,
        // not 0.
        slot.add(track.channel == Channel::angles ? asVector(Quat::fromEuler(value.xyz())) : value,
                 weight * (1 - slot.weightAbove));
    }
}

// By index: switching an object runs handlers, which may bind more clips.
void PoseBlender::write() {
    for (int i = 0; i < slots.size(); ++i) {
        Slot& slot = slots[i];
        // A slot that got nothing this round is left alone, so the pose of a stopped clip stays.
        if (!std::exchange(slot.touched, false)) continue;
        if (slot.weight < 1) slot.add(slot.filler, 1 - slot.weight);
        slot.weight = 0;
        // Cleared before the write, whose handlers may sample again. Nothing may use `slot` after
        // it, since added slots can move the list.
        const Vec4 value = std::exchange(slot.sum, {});
        if (slot.object) slot.write(value);
    }
}

} // namespace engine
