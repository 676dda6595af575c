#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// Counts the number in the label on its object from one value to another, by game time.
class UINumberAnimation : public Component {
public:
    /// `onFinish` runs once, when the end is shown: inside the call when there is no duration.
    void Play(int start, int end, float durationSeconds, Action onFinish = {});
    /// Stops at that value, without the finish action.
    void Skip(int end);

private:
    static const Type description;

    void update() override;
    void Finish();
    void Show(std::int64_t number);

    int m_StartNumber = 0, m_EndNumber = 0;
    float m_Duration = 0; ///< 0 while it rests
    float m_fTimeStamp = 0;
    Action m_fnOnFinish;
};
