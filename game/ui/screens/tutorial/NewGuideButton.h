#pragma once
#include "game/foundation/Engine.h"

/// Marks a button that the tutorial can point at.
class NewGuideButton : public Component {
public:
    static Ref<NewGuideButton> AddNewGuideButton(SceneObject& button, std::string type, std::string param,
                                                 std::string value);

    /// A tap on it no longer takes the tutorial a step on.
    void CancelAutoEvent() { m_bAutoEvent = false; }

    /// What the tutorial's steps call it.
    std::string m_sType, m_sParam, m_sValue;
    /// Unfinished: the tutorial raises it when a step points here.
    Event<void()> onTarget;
    bool m_bAutoEvent = true;

private:
    static const Type description;
};
