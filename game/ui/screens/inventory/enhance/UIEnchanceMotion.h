#pragma once
#include "game/ui/framework/CUIWindow.h"

class Item;
class UIEquipment;

/// The hammering that covers the wait for an enhancement's reply, and the success or failure that follows when both
/// are over. A tap skips the clip that plays; after the last it closes the window.
class UIEnchanceMotion : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/SFX/UIenchance_motion";
    /// A reply that takes longer deserves the connecting overlay.
    static constexpr float hammeringSeconds = 1.2f;

    /// The piece is drawn as it is now, and again at the end.
    void Init(const Ref<Item>& item, int level);
    /// `onFinished` runs once, after the result's clip.
    void SetResult(bool success, const Action& onFinished);
    void OnClickEvent();
    /// Only the finished show can be left.
    bool OnUndo() override { return m_bReslutFinished && CUIWindow::OnUndo(); }

    Ref<UIEquipment> m_Equipment;
    Ref<Button> TapArea;
    Ref<ClipPlayer> m_Aniamtion;

private:
    static const Type description;

    Routine Perform();

    bool m_bWaitResult = true, m_bSuccesss = false, m_bReslutFinished = false;
    Action m_fnOnEnd;
};
