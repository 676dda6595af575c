#pragma once
#include "game/ui/framework/CUIWindow.h"

/// Asks for a line of text. The manager's `ShowInputDialog` opens and fills it.
class InputDialog : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/InputDialog";

    /// `fn` runs for the OK button, when the dialog has begun to close.
    void Init(const std::string& ok, const std::string& cancel, const std::string& title, const std::string& text,
              Action fn);
    /// Leaves only the OK button.
    void InitStartRename();
    /// Brings the other button back, with that text and action.
    void OfferWayOut(const std::string& text, const Action& leave);
    /// For a caller that checks the text, and closes the dialog itself.
    void KeepOpenOnOK();
    void SetCharacterLimit(int limit);
    std::string EnteredText() const;

    void Initialize() override;
    /// The back key leaves it open.
    bool OnUndo() override { return true; }

    Ref<Button> OKBtn, CancelBtn;
    Ref<Label> Tietle, OKText, CancelText;
    Ref<TextField> InputText;

private:
    static const Type description;

    /// The field has the keyboard whenever nothing covers it.
    void update() override;

    Vec3 m_OKPlace;
};
