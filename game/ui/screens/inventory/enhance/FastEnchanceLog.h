#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/model/items/Enhancement.h"

class EnhancePriceTag;
class UIWrapContent;

/// One line of the log: the attempt's number, what it cost and how it went.
class UIEnchanceLog : public Component {
public:
    void Init(int times, const EnchanceCost& attempt);
    /// Leaves the line's place empty.
    void Hide() { Line->setActive(false); }

    Ref<SceneObject> Line;
    Ref<Label> m_Times, m_Successs, m_Fail;
    Ref<EnhancePriceTag> Paid;

private:
    static const Type description;
};

/// Replays the attempts of a fast enhancement, which the server has made all at once: line after line flies in, is
/// written into the list and fades out above it. Afterwards the list can be scrolled.
class FastEnchanceLog : public Component {
public:
    void ShowLog(const List<EnchanceCost>& attempts);
    /// Writes the remaining lines at once and ends the replay. Without one it does nothing.
    void Skip();

    Callback<void(const EnchanceCost&)> onAttemptShown;
    /// Once for each replay, skipped or not.
    Action onEnd;

    Ref<ScrollView> m_FastLogScroll;
    Ref<UIWrapContent> m_FastLogWrap;
    /// The two lines that move above the list.
    Ref<UIEnchanceLog> m_FastInObject, m_FastOutObject;
    Ref<Button> m_FastSkipButton;
    /// Explains the empty list.
    Ref<SceneObject> Advice;

private:
    static const Type description;

    void whenCreated() override;

    Routine PlayLog();
    void Fly(UIEnchanceLog& line, int index);
    void FillLine(SceneObject& row, int index);
    /// Sets the list moving so that this line becomes the last in view.
    Ref<SpringMover> ScrollTo(int index);
    void SetPlaying(bool isPlaying);
    void OnEndFastAnimation();

    List<EnchanceCost> m_listLog;
    int writtenCount = 0;
    bool m_bFastAnimation = false;
    Vec3 m_FastLogPanelPos; ///< the view's, at the first line
};
