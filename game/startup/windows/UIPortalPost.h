#pragma once
#include "game/ui/framework/CUIWindow.h"

class GamePost;

/// Shows the portal's posts, one after another.
class UIPortalPost : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Login/UIPortalPost";

    /// Opens nothing when none of them is active.
    static Ref<UIPortalPost> ShowActive(List<Ref<GamePost>> posts);

    Ref<Label> Heading, NextText;
    Ref<Picture> Poster;

private:
    static const Type description;

    void ShowFirst();
    void Next();
    void OpenLink();

    /// The one on show, and those after it.
    List<Ref<GamePost>> m_posts;
};
