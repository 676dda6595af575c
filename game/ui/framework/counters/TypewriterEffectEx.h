#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// Reveals the text that the label on its object has when it starts, a character at a time and by the real clock.
/// Then it removes itself.
class TypewriterEffectEx : public Component {
public:
    /// Gets the message "OnTypewriterDone".
    Ref<SceneObject> eventListener;
    int charsPerSecond = 40;
    /// The pause after these is four times as long.
    std::string delayChars = ".\n!?，！？";
    std::string FinalText;

private:
    static const Type description;

    void whenStarted() override;
    void update() override;

    std::string mText;
    int mOffset = 0; ///< in 16-bit units
    double mNextChar = 0;
};
