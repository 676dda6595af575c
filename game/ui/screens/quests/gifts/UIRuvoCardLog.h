#pragma once
#include "game/ui/framework/CUIWindow.h"

class RowPool;

/// Tells how prize cards are collected; all of it is in its template.
class UIRuvoCardF1 : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIRuvoCardF1";

private:
    static const Type description;
};

/// The prize cards that the player has won, the newest first.
class UIRuvoCardLog : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIRuvoCardLog";

    void Initialize() override;

    Ref<RowPool> grid;
    Ref<SceneObject> Empty;

private:
    static const Type description;
};

/// The row of a prize card, whose number and password can be copied.
class UIRuvoCardOnceLog : public Component {
public:
    void Init(const std::string& number, const std::string& password, int money);

    Ref<Label> lb_CardCode, lb_Number, lb_Password;
    Ref<Button> btn_CopyNo, btn_CopyPw;

private:
    static const Type description;
};
