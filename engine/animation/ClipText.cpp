/*
 * Turns a text tree into a clip. The tree must have one top object; the reader walks down from it,
 * building a target path for each object, and makes events or tracks of its entries. The first
 * mistake ends the reading with an exception, which is caught outside the reader and joined with
 * the line noted last. Asset loading goes through the same function as direct calls.
 */
#include "engine/animation/ClipText.h"

#include "engine/assets/Resources.h"
#include "engine/scene/TreeText.h"

namespace engine {

// A track may name these channels; a described field is written with a dot instead.
DESCRIBE_ENUM(Channel, position, angles, scale, active)

namespace {

/// Mistakes raise a `Fault`; `line` then says where.
class ClipReader {
public:
    Ref<AnimationClip> read(const TreeNode& top) {
        // Entries come first, since they lengthen the clip. A written length has the last word: 1
        // stands even if the last key is at 2.
        readObject(top, "");
        for (const TreeSetting& setting : top.settings) {
            line = setting.line;
            if (setting.name == "wrap") clip->wrap = valueAs<Wrap>(setting.value);
            else if (setting.name == "length") clip->lengthSeconds = valueAs<float>(setting.value);
            else throw Fault(concat("a clip has no setting \"", setting.name, "\""));
        }
        return clip;
    }

    // Needed after a throw, so the reader must live outside the `try`.
    int line = 0;

private:
    void readObject(const TreeNode& node, const std::string& target) {
        for (const TreeNode& entry : node.components) {
            line = entry.line;
            if (entry.name == "event") readEvent(entry);
            else readTrack(entry, target);
        }
        // The top's own name is left out: a child `Hips` with a child `Spine` gives `Hips` and
        // `Hips/Spine`.
        for (const TreeNode& child : node.children)
            readObject(child, target.empty() ? child.name : concat(target, "/", child.name));
    }

    void readEvent(const TreeNode& entry) {
        const Ref<ClipEvent> event = make<ClipEvent>();
        for (const TreeSetting& setting : entry.settings) {
            const Member* member = typeOf<ClipEvent>().member(setting.name);
            if (!member) throw Fault(concat("an event has no setting \"", setting.name, "\""));
            member->set(&*event, setting.value);
        }
        if (event->operation.empty()) throw Fault("an event needs an operation");
        // An event may lie past the last key, and the clip must reach it to raise it.
        clip->lengthSeconds = std::max(clip->lengthSeconds, event->time);
        clip->addEvent(event);
    }

    void readTrack(const TreeNode& entry, const std::string& target) {
        Track track{.target = target, .channel = Channel::field};
        // Only the first dot splits: `Lamp.glow.x` gives the component `Lamp` and the field
        // `glow.x`.
        if (const std::size_t dot = entry.name.find('.'); dot != entry.name.npos) {
            track.component = entry.name.substr(0, dot);
            track.field = entry.name.substr(dot + 1);
        } else {
            track.channel = valueAs<Channel>(entry.name);
        }
        // Done before the settings are read, so that `jumps` can override it.
        track.jumps = track.channel == Channel::active;
        for (const TreeSetting& setting : entry.settings) {
            line = setting.line;
            if (setting.name == "ease") track.ease = valueAs<Ease>(setting.value);
            else if (setting.name == "jumps") track.jumps = setting.value.flag();
            else addKey(track, setting);
        }
        if (track.keys.empty()) throw Fault("a track needs a key");
        clip->addTrack(std::move(track));
    }

    static void addKey(Track& track, const TreeSetting& setting) {
        const std::optional<float> time = parseFloat(setting.name);
        if (!time) throw Fault(concat("\"", setting.name, "\" is no time"));
        // Equal times fail too, so every step has a length above zero.
        if (!track.keys.empty() && *time <= track.keys.back().time) throw Fault("the keys' times must rise");
        track.keys.add({*time, keyValue(track.channel, setting.value)});
    }

    static Vec4 keyValue(Channel channel, const Value& written) {
        if (written.isList()) {
            // Missing parts become 1 for a scale and 0 otherwise, but the fourth is 1 for all: a
            // position of 1, 2 becomes 1, 2, 0, 1, and a colour of three parts is opaque.
            ValueList parts = written.list();
            while (parts.size() < 4) parts.add(channel == Channel::scale || parts.size() == 3 ? 1 : 0);
            return valueAs<Vec4>(parts);
        }
        const std::string word = written.text();
        if (word == "true" || word == "false") return {word == "true" ? 1.f : 0.f};
        if (word.starts_with('#')) return valueAs<Vec4>(toValue(valueAs<Color>(written)));
        const float number = valueAs<float>(written);
        if (channel == Channel::position) throw Fault("a position needs two or three numbers");
        // A single number for angles turns about z: 90 becomes 0, 0, 90. Elsewhere it fills three
        // parts, so a scale of 2 is even.
        return channel == Channel::angles ? Vec4{0, 0, number} : Vec4{number, number, number, 1};
    }

    const Ref<AnimationClip> clip = make<AnimationClip>();
};

const AssetFormat clipTextFormat(described<AnimationClip>, {".clip"}, [](const AssetFile& file) -> Result<Ref<Object>> {
    const Result<Ref<AnimationClip>> clip = readClipText(file.bytes);
    if (!clip) return Failure{clip.error()};
    return Ref<Object>(*clip);
});

} // namespace

Result<Ref<AnimationClip>> readClipText(std::string_view text) {
    const Result<List<TreeNode>> tops = parseTreeText(text);
    if (!tops) return Failure{tops.error()};
    if (tops->size() != 1) return Failure{"a clip has one object at the top"};
    ClipReader reader;
    try {
        return reader.read(tops->front());
    } catch (const Fault& fault) {
        return Failure{concat("line ", reader.line, ": ", fault.what())};
    }
}

} // namespace engine
