#pragma once
#include "game/ui/framework/CUIWindow.h"

/// The packs of free stamina that wait, the time until the next, and a button that takes them all.
class UIFreeStamina : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIFreeStamina";

    /// As a panel of another window: without its frame, title and tip.
    static Ref<SceneObject> Embed(const Ref<SceneObject>& parent);
    void Initialize() override;

    List<Ref<SceneObject>> m_Chickens; ///< a picture for each pack
    Ref<Button> m_ChickenButton;
    Ref<Label> m_CountDown;

private:
    static const Type description;

    void update() override;
    void Claim();

    int m_iPacks = -1, m_iSeconds = -1; ///< as last drawn
};
