#pragma once
#include "game/foundation/Engine.h"

/// Marks a button that the tutorial can point at.
class NewGuideButton : public Component {
public:
    /// A tap on it no longer takes the tutorial a step on.
    void CancelAutoEvent() { m_bAutoEvent = false; }

    /// What the tutorial's steps call it.
    std::string m_sValue;
    bool m_bAutoEvent = true;

private:
    static const Type description;
};
