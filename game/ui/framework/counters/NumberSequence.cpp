#include "game/ui/framework/counters/NumberSequence.h"

#include "engine/widgets/text/Label.h"

DESCRIBE(NumberSequence, sampleLabel, basicPos, ("private"), constNum, numObjects)

Ref<NumberSequence> NumberSequence::Show(const Ref<SceneObject>& parent, Vec3 localPosition) {
    const Ref<SceneObject> sequence = instantiate("UILocal/Prefabs/NumberSequence", parent);
    if (!sequence) return nullptr;
    sequence->setLocalPosition(localPosition);
    return sequence->get<NumberSequence>();
}

void NumberSequence::Init(int max, int labelSize, int depth, bool constant, bool growsRight) {
    for (const Column& column : std::exchange(numObjects, {}))
        for (const Ref<Label>& digit : column) digit->object().destroyNow();
    constNum = constant;
    sampleLabel->setFontSize(labelSize);
    sampleLabel->setText("0");
    sampleLabel->setEnabled(false);

    const std::string digits = concat(std::max(max, 0));
    const int columnCount = static_cast<int>(digits.size());
    for (int place = 0; place < columnCount; ++place) {
        // The units stand furthest right, whichever way it grows.
        const float x = sampleLabel->width() * (growsRight ? columnCount - 1 - place : -place);
        Column& column = numObjects.add({});
        for (const char digit : constant ? digits.substr(columnCount - 1 - place, 1) : "0123456789") {
            Label& label = *column.add(instantiate(&sampleLabel->object(), &object())->get<Label>());
            label.object().setLocalPosition(basicPos + Vec3{x, 0, 0});
            label.setPivot(growsRight ? Pivot::left : Pivot::right);
            label.setDepth(depth);
            label.setText(concat(digit));
            label.setEnabled(constant);
        }
    }
    SetupValue(0);
}

void NumberSequence::SetupValue(int value) {
    if (constNum) return;
    int rest = std::clamp(value, 0, truncateToInt(std::pow(10., numObjects.size()) - 1));
    for (int place = 0; place < numObjects.size(); ++place, rest /= 10)
        for (int digit = 0; digit < 10; ++digit)
            numObjects[place][digit]->setEnabled(digit == rest % 10 && (rest > 0 || place == 0));
}

int NumberSequence::SequenceLength() const {
    return numObjects.empty() ? 0 : roundHalfToEven(numObjects[0][0]->width()) * (numObjects.size() + 1);
}
