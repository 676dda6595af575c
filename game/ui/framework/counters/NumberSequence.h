#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// Shows a number by switching ready-made digits, so that no text is laid out when it changes.
class NumberSequence : public Component {
public:
    static Ref<NumberSequence> Show(const Ref<SceneObject>& parent, Vec3 localPosition);

    /// Makes as many columns as `max` has digits, to the right or to the left of its origin. A constant one shows
    /// `max`.
    void Init(int max, int labelSize, int depth, bool constant, bool growsRight);
    /// A value that its columns can't show is limited to what they can.
    void SetupValue(int value);
    /// The width of its columns and one more.
    int SequenceLength() const;

    /// Every digit is a copy of it.
    Ref<Label> sampleLabel;
    Vec3 basicPos{0, 0, -1};

private:
    /// The ten digits of a place, or the only one.
    using Column = List<Ref<Label>>;
    static const Type description;

    bool constNum = false;
    List<Column> numObjects; ///< the units first
};
