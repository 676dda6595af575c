#include "game/ui/screens/heroes/guide/UIHelper.h"

#include "engine/assets/Preferences.h"
#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/player/Player.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/store/StorePrompts.h"
#include "game/ui/screens/store/UIIAP.h"

DESCRIBE(UIHelper, btn_GradeUp, btn_StarUp, btn_SkillUp, btn_EquipUp, btn_VIPUp, Btn_Go, Btn_Check, Sp_Check, Lb_Go,
         Lb_NotEnough, ("private"), nextAction, backAction, ShowCheck)

namespace {

constexpr std::string_view silencedOnKey = "ShowTip";

} // namespace

bool UIHelper::IsSilencedToday() {
    const std::optional<DateTime> ticked = DateTime::parse(Preferences::text(silencedOnKey));
    return ticked && ticked->date() == DateTime::now().date();
}

std::string UIHelper::getAlertString(std::string_view feature) { return CUIManager::GetSystemLockMessage(feature); }

void UIHelper::Initialize() {
    const Action toHeroes{this, &UIHelper::OnHeroeBtn};
    btn_GradeUp->onClick += toHeroes;
    btn_StarUp->onClick += toHeroes;
    BindTip(*btn_SkillUp, "Skill", toHeroes);
    BindTip(*btn_EquipUp, "Enchance", [] { ScreenLinks::Enhance.OpenOnce(ShowWindowParam::ePage); });
    btn_VIPUp->onClick += [] { StorePrompts::OpenTab(UIIAP::gems); };
    btn_VIPUp->object().setActive(!TheTables().IsVersionEnable(VersionControl::ReviewIgnore));

    Btn_Go->onClick += {this, [this] { nextAction.callIfSet(); }};
    Btn_Check->onClick += {this, &UIHelper::ToggleCheck};
    Sp_Check->object().setActive(ShowCheck);
    onShow += {this, [this] {
                   if (m_Parent && m_Parent->IsHidden()) m_Parent->Show();
               }};
}

void UIHelper::BindTip(Button& tip, std::string_view feature, const Action& go) {
    if (ThePlayer().HasUnlocked(feature)) return tip.onClick += go;
    tip.onClick += {nullptr, [feature] { Alert(getAlertString(feature)); }};
    for (const Ref<Sprite>& sprite : tip.object().allBelow<Sprite>()) sprite->setSprite(sprite->sprite() + "_a");
}

void UIHelper::SetType(HelpType type) {
    if (type != HelpType::Lose) return;
    Lb_Go->setKey("UI200010");
    Btn_Go->object().setActive(false);
    Btn_Check->object().setLocalPosition({101, -177.8f, 0});
    Lb_NotEnough->object().setActive(false);
}

bool UIHelper::OnUndo() {
    OnClose();
    backAction.callIfSet();
    return true;
}

// The list has no frame, and the team would show between its cards.
void UIHelper::OnHeroeBtn() {
    if (m_Parent) m_Parent->Hide();
    TheWindows().HideLastWindow(ScreenLinks::Heroes.path);
    ScreenLinks::Heroes.Open(ShowWindowParam::ePage);
}

void UIHelper::ToggleCheck() {
    ShowCheck = !ShowCheck;
    Sp_Check->object().setActive(ShowCheck);
    Preferences::setText(silencedOnKey, (ShowCheck ? DateTime::now() : DateTime()).format());
    Preferences::save();
}
