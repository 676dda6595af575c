#include "game/ui/framework/counters/TypewriterEffectEx.h"

#include "engine/widgets/text/Label.h"

DESCRIBE(TypewriterEffectEx, charsPerSecond, delayChars, FinalText, ("optional"), eventListener, ("private"), mText,
         mOffset, mNextChar)

void TypewriterEffectEx::whenStarted() {
    mText = object().get<Label>()->text();
    object().get<Label>()->setText("");
}

void TypewriterEffectEx::update() {
    constexpr int colorStartLength = 8, colorEndLength = 3;
    const int length = unitCount(mText);
    if (mOffset >= length) {
        if (eventListener) eventListener->send("OnTypewriterDone");
        return destroy();
    }
    if (Clocks::real() < mNextChar) return;

    const bool lingers = containsText(delayChars, unitRange(mText, mOffset, 1));
    mNextChar = Clocks::real() + (lingers ? 4. : 1.) / std::max(charsPerSecond, 1);
    while (unitRange(mText, mOffset, 1) == "[")
        mOffset += unitRange(mText, mOffset, 2) == "[-" ? colorEndLength : colorStartLength;
    mOffset = std::min(mOffset + 1, length);
    object().get<Label>()->setText(unitRange(mText, 0, mOffset));
}
