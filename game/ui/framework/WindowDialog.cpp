#include "game/ui/framework/WindowDialog.h"

#include "engine/widgets/Widgets.h"
#include "engine/widgets/input/DefaultButton.h"
#include "engine/widgets/input/Pointers.h"
#include "game/ui/framework/manager/RichText.h"

DESCRIBE(WindowDialog, OKBtn, CancelBtn, Title, Text, OKText, CancelText, Ribbon, Background, CoinIcon, ("private"),
         ExitDialog, IgnoresBack, IsMessage, m_fTextTop, m_iGrowth)

namespace {

/// A question grows by what its text is higher than this.
constexpr int titledTextHeight = 102, untitledTextHeight = 143;
/// From the top of the text to just above the buttons.
constexpr float dialogTextRoom = 136;

void Nudge(SceneObject& object, Vec2 shift) { object.setLocalPosition(object.localPosition() + withZ(shift)); }

void SetLocalY(SceneObject& object, float y) { Nudge(object, {0, y - object.localPosition().y}); }

} // namespace

void WindowDialog::Initialize() {
    m_fTextTop = Text->object().localPosition().y;
    OKBtn->onClick += {this, &CUIWindow::OnClose};
    CancelBtn->onClick += {this, &CUIWindow::OnClose};
}

void WindowDialog::InitMessage(const std::string& ok, const std::string& title, const std::string& content, Action fn) {
    IsMessage = true;
    SetTitle(title);
    Text->setText(content);
    if (Text->height() > dialogTextRoom) Text->setHeight(dialogTextRoom);
    CenterText();

    CancelBtn->object().setActive(false);
    OKBtn->object().setLocalPosition({0, OKBtn->object().localPosition().y, 0});
    OKText->setText(ok.empty() ? Translations::text("LS7") : ok);
    if (fn) OKBtn->onClick += fn;
}

void WindowDialog::InitDialog(const std::string& ok, const std::string& cancel, const std::string& title,
                              const std::string& content, Action fnOK, Action fnCancel, const DialogSetting& setting) {
    SetTitle(title);
    if (setting.ContentFontSize) Text->setFontSize(*setting.ContentFontSize);
    SetText(content);

    OKText->setText(ok.empty() ? Translations::text("LS7") : ok);
    CancelText->setText(cancel.empty() ? Translations::text("LS8") : cancel);
    if (fnOK) OKBtn->onClick += fnOK;
    if (fnCancel) CancelBtn->onClick += fnCancel;
}

void WindowDialog::WantOwnAnswer() {
    constexpr float aboveTheFinger = 70;
    Nudge(object(), {0, aboveTheFinger});
    OKBtn->object().get<DefaultButton>()->setEnabled(false);
}

void WindowDialog::SetText(const std::string& text, bool noTitle) {
    Text->setText(text);
    CenterText();
    Grow(std::max(ceilToInt(Text->height()) - (noTitle ? untitledTextHeight : titledTextHeight), 0) - m_iGrowth);
}

void WindowDialog::ParseContent() { RichText::ParseContent(*Text); }

void WindowDialog::ShowCoinIcon(int IconType, int amount) {
    constexpr float halfDigitWidth = 8;
    const Ref<Sprite> icon = ShowAmount(IconType, amount);
    if (icon && amount >= 1) Nudge(icon->object(), {-halfDigitWidth * concat(amount).size(), 0});
}

void WindowDialog::ShowCost(const Dictionary<CurrencyType, int>& cost) {
    constexpr float gapBelowText = 20;
    SetLocalY(Text->object(), m_fTextTop);
    float y = m_fTextTop - Text->height() - gapBelowText;
    for (const auto& [currency, amount] : cost) {
        const Ref<Sprite> icon = ShowAmount(static_cast<int>(currency), amount);
        if (!icon) continue;
        SetLocalY(icon->object(), y);
        y -= icon->height() * icon->object().localScale().y;
    }
    Grow(std::max(ceilToInt(m_fTextTop - y - dialogTextRoom - gapBelowText) - m_iGrowth, 0));
}

bool WindowDialog::OnUndo() {
    if (!IgnoresBack) Pointers::sendClick(*(IsMessage ? OKBtn : CancelBtn)->touchArea());
    return true;
}

void WindowDialog::SetTitle(const std::string& title) {
    Title->setText(title);
    Ribbon->setActive(!title.empty());
}

void WindowDialog::CenterText() {
    SetLocalY(Text->object(), m_fTextTop - std::floor(std::max(dialogTextRoom - Text->height(), 0.f) / 2));
}

void WindowDialog::Grow(int extraHeight) {
    m_iGrowth += extraHeight;
    Background->setHeight(Background->height() + extraHeight);
    Nudge(object(), {0, static_cast<float>(extraHeight / 2)});
    const Vec2 down{0, static_cast<float>(-extraHeight)};
    Nudge(OKBtn->object(), down);
    Nudge(CancelBtn->object(), down);
    for (const Ref<Sprite>& icon : CoinIcon)
        if (!icon->object().isSwitchedOn()) Nudge(icon->object(), down);
}

Ref<Sprite> WindowDialog::ShowAmount(int currency, int amount) {
    if (!CoinIcon.hasIndex(currency - 1)) return nullptr;
    const Ref<Sprite> icon = CoinIcon[currency - 1];
    icon->object().setActive(true);
    icon->object().find("Label")->get<Label>()->setText(amount >= 1 ? concat(amount) : "");
    return icon;
}
