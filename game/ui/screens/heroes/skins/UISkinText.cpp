#include "game/ui/screens/heroes/skins/UISkinText.h"

#include "engine/widgets/Widgets.h"

DESCRIBE(UISkinText, check_Icon, text_Content)
DESCRIBE(HeroSkinTextPrefab, _mygrid, _title_Text, add)

void UISkinText::SettingUI(bool checked, bool lit, std::string_view text, bool colored) {
    text_Content->setText(colored ? concat(checked || lit ? "[00ff00]" : "[777777]", text, "[-]") : std::string(text));
    SetCheck(checked);
}

void UISkinText::SetCheck(bool checked) { check_Icon->setActive(checked); }

int HeroSkinTextPrefab::SettingUI(bool singleLine, bool useTitle, std::string_view title,
                                  const List<std::string>& lines, bool owned, int top, bool selected) {
    constexpr int titleHeight = 29, lineHeight = 24;
    const bool hasTitle = useTitle && !singleLine;
    object().setLocalPosition({0, static_cast<float>(top), 0});
    _title_Text->object().setActive(hasTitle);
    _title_Text->setText(concat(owned || selected ? "[00bbff]" : "[777777]", title, "[-]"));

    _mygrid->object().setLocalPosition({0, hasTitle ? -static_cast<float>(titleHeight) : 0, 0});
    for (const std::string& line : singleLine ? List<std::string>{std::string(title)} : lines)
        instantiate(UISkinText::Path, &_mygrid->object())
            ->get<UISkinText>()
            ->SettingUI(owned && !singleLine, selected, line, false);
    _mygrid->arrange();
    return singleLine ? top : top - (hasTitle ? titleHeight : 0) - lineHeight * lines.size() - add;
}
