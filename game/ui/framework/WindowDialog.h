#pragma once
#include "game/data/DataTypes.h"
#include "game/ui/framework/CUIWindow.h"

/// A message with one button, or a question with two. The manager's `ShowMessage` and `ShowDialog` open and fill it.
class WindowDialog : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/WindowDialog";
    static constexpr std::string_view NoTitlePath = "UILocal/Prefabs/WindowDialog2";

    /// How a question departs from the usual layout.
    struct DialogSetting {
        std::optional<int> ContentFontSize;
    };

    /// It keeps its size; a long text is set smaller.
    void InitMessage(const std::string& ok, const std::string& title, const std::string& content, Action fn);
    void InitDialog(const std::string& ok, const std::string& cancel, const std::string& title,
                    const std::string& content, Action fnOK, Action fnCancel, const DialogSetting& setting = {});
    /// For a question that follows another: a second tap or Enter on that one's OK must not answer this one.
    void WantOwnAnswer();
    /// Grows the dialog about its centre to fit the text.
    void SetText(const std::string& text, bool noTitle = false);
    void SetExit() { ExitDialog = true; }

    /// Shows icons in place of the currencies' names in the text.
    void ParseContent();
    /// Shows a price below the text. Currency codes other than 1 to 7 show nothing.
    void ShowCoinIcon(int IconType, int amount);
    /// The same for several currencies, a line for each.
    void ShowCost(const Dictionary<CurrencyType, int>& cost);

    void Initialize() override;
    /// Both templates answer the same.
    std::string GetPath() const override { return std::string(Path); }
    /// Acts as the only button, or as the cancel button, unless it `IgnoresBack`.
    bool OnUndo() override;

    Ref<Button> OKBtn, CancelBtn;
    Ref<Label> Title, Text, OKText, CancelText;
    /// Behind the title, and shown only with one.
    Ref<SceneObject> Ribbon;
    /// Its pivot, like the text's, is its top.
    Ref<Sprite> Background;
    /// By currency code less 1; each has a child "Label".
    List<Ref<Sprite>> CoinIcon;

    /// It asks whether to quit.
    bool ExitDialog = false;
    /// Its cancel button gives up too much for a stray key.
    bool IgnoresBack = false;
    bool IsMessage = false;

private:
    static const Type description;

    void SetTitle(const std::string& title);
    void CenterText();
    /// Makes room for that much more above the buttons.
    void Grow(int extraHeight);
    /// Nothing for an unknown code.
    Ref<Sprite> ShowAmount(int currency, int amount);

    float m_fTextTop = 0;
    int m_iGrowth = 0;
};
