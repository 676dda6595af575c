#include "game/ui/screens/team/UITeamPowerLevelUp.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/heroes/Hero.h"
#include "game/ui/framework/counters/UINumberAnimation.h"

DESCRIBE(UITeamPowerLevelUp, m_PowerAnimation, m_AddPower, m_OldLevel, m_NewLevel, m_OldBonuses, m_NewBonuses, m_Button,
         PlayNumber, ("private"), m_iOldPower, m_iNewPower)

namespace {

constexpr float teamPowerCountSeconds = 0.5f;

void ShowTeamLevel(int level, Label& caption, const List<Ref<Label>>& lines, std::string_view valueColor) {
    using enum ItemAttribute;
    constexpr std::pair<ItemAttribute, const char*> shown[] = {
        {Str, "UI2001"}, {Dex, "UI2002"}, {Int, "UI2003"}, {Vit, "UI2004"}};
    const AttributeMap bonuses = Hero::GetTeamPowerAttr(level);
    caption.setText(FillText("UI80105", {{"%level", level}}));
    for (int i = 0; const auto& [attribute, key] : shown)
        lines[i++]->setText(concat("[ffff00]", Translations::text(key), valueColor, "+", bonuses.valueOr(attribute)));
}

} // namespace

void UITeamPowerLevelUp::Init(int newlevel, const Action& onFinished) {
    ShowTeamLevel(newlevel - 1, *m_OldLevel, m_OldBonuses, "[-]");
    ShowTeamLevel(newlevel, *m_NewLevel, m_NewBonuses, "[00ff00]");
    m_iOldPower = Hero::GetLevelTeamAddPower(newlevel - 1);
    m_iNewPower = Hero::GetLevelTeamAddPower(newlevel);
    m_AddPower->setText(concat(m_iOldPower));
    callAfter("PlayNumber", teamPowerCountSeconds);
    m_Button->onClick += {this, &CUIWindow::OnClose};
    if (onFinished) onClose += onFinished;
}

void UITeamPowerLevelUp::PlayNumber() { m_PowerAnimation->Play(m_iOldPower, m_iNewPower, teamPowerCountSeconds); }
