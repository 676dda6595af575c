#pragma once
#include "engine/core/Core.h"

/// What somebody does who only wants an empty lobby: answers dialogs, closes windows, follows a lesson's finger, and
/// sees a battle through or leaves it. Every step is one of the scripted player.
class WayHome {
public:
    /// Nothing when the same screen has been tried for too long, and anything else is as good.
    std::optional<std::string> nextStep(engine::Random& random);

private:
    std::optional<std::string> stepInBattle(engine::Random& random);

    std::string lastStep;
    int repeats = 0;
    /// When the present battle will have gone on for too long, by the real clock.
    std::optional<double> givingUp;
};

/// A point of the screen as a script names it.
std::string scriptPoint(engine::Vec2 point);
/// The steps that replace the focused field's text.
std::string typeInstead(const std::string& present, std::string_view text);
