#pragma once
#include "game/ui/framework/CUIWindow.h"

class Hero;
class Item;

/// Sets the piece that a hero wears beside the one that is to replace it, and asks.
class UIHeroItemConfirm : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIHeroItemConfirm";

    /// Sends the change without asking. The window stays open meanwhile.
    static void PutOn(CUIWindow& window, Hero& hero, int part, const Item& piece, const Action& onWorn);

    /// `onFinished` runs when the new piece is worn and the window is closing.
    void Init(const Ref<Hero>& hero, int part, const Ref<Item>& worn, const Ref<Item>& piece, const Action& onFinished);

    /// Each has the children "Icon", "Name", "Power" and "Kinds".
    Ref<SceneObject> NowContent, NewContent;
    Ref<Button> ConfirmButton, CancelButton;

private:
    static const Type description;
};
