#pragma once
#include "game/ui/framework/CUIWindow.h"

class Item;
class Mail;

/// One mail with its attachments, and a button that takes them.
class UIMail : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Mail/UIMail";

    void Initialize() override;
    void Init(const Ref<Mail>& shownMail);

    /// Presents what mails have brought, and adds it to the account.
    static void ShowReward(const List<Ref<Item>>& items, const Action& onClosed);
    static void RefreshBadge();

    /// The text with each colour mark ending the one before it; other brackets lead back to the colour of ink.
    static std::string pathString(std::string_view text);
    /// Whether a colour mark, such as "[FF8200]", begins at that byte.
    static bool checkColorma(std::string_view text, std::size_t position);

    Ref<Label> Title, Text;
    Ref<ScrollView> scrollView;
    /// Holds the text and the two grids, one below the other.
    Ref<TableLayout> Body;
    Ref<GridLayout> currencyWidget, itemWidget;
    Ref<Button> OKBtn;
    Ref<Label> OKText;

private:
    static const Type description;

    void AddAttachment(const Ref<Item>& item);
    void setWidget();
    void OnokBtn();

    Ref<Mail> mail;
};
