#include "game/lobby/screen/UILobby.h"
#include "game/lobby/town/LobbyMain.h"
#include "game/model/quests/NewGuide.h"
#include "game/ui/screens/tutorial/NewGuideButton.h"

namespace {

constexpr std::string_view fingerPath = "UILocal/SFX/UI_finger02_sfx";

/// The finger's template points down.
float FingerDegrees(std::string_view direction) {
    const std::string name = toLower(direction);
    return name == "up" ? 180 : name == "left" ? -90 : name == "right" ? 90 : 0;
}

void AddLiving(List<Ref<NewGuideButton>>& to, const List<Ref<NewGuideButton>>& buttons) {
    for (const Ref<NewGuideButton>& button : buttons)
        if (button) to.add(button);
}

void HoldTheTown() {
    if (const Ref<LobbyMain> town = LobbyMain::Instance()) town->EnableJoystick(false);
}

void ReleaseTheTown() {
    const Ref<UILobby> lobby = UILobby::Instance();
    const Ref<LobbyMain> town = LobbyMain::Instance();
    if (lobby) lobby->RefreshLobbyButton();
    // A window that covers the lobby keeps the joystick off.
    if (town && (!lobby || lobby->joystick)) town->EnableJoystick(true);
}

} // namespace

std::string NewGuide::KeyOf(std::string_view type, std::string_view param, std::string_view value) {
    return concat(type, '_', param, '_', value);
}

void NewGuide::AddButton(std::string_view type, std::string_view param, std::string_view value,
                         NewGuideButton& element) {
    List<Ref<NewGuideButton>>& buttons = m_dictButtonList[KeyOf(type, param, value)];
    // A button that was destroyed before it had ever been active couldn't take itself out.
    buttons.removeIf([](const Ref<NewGuideButton>& button) { return !button; });
    if (!buttons.contains(Ref(&element))) buttons.add(&element);

    if (IsCurTargetButton(type, param, value)) element.TargetButton();
    else if (m_CurStep ? m_CurStep->m_bLockAll && !m_isStranded : m_bOtherLock) element.LockButton("");
    else element.UnlockButton(false);
}

void NewGuide::RemoveButton(std::string_view type, std::string_view param, std::string_view value,
                            NewGuideButton& element) {
    if (List<Ref<NewGuideButton>>* buttons = m_dictButtonList.find(KeyOf(type, param, value)))
        buttons->remove(Ref(&element));
}

Ref<SceneObject> NewGuide::AddArrow(SceneObject& button) {
    if (!m_CurStep || m_CurStep->m_sRotation.empty()) return nullptr;
    const Ref<SceneObject> arrow = instantiate(fingerPath, &button);
    arrow->setLayerOfTree(button.layer());
    arrow->setLocalEuler({0, 0, FingerDegrees(m_CurStep->m_sRotation)});
    arrow->setLocalScale(Vec3::one * m_CurStep->m_fScale);
    if (const std::optional<int> tip = parseInt(m_CurStep->m_Tip)) ShowAvg(*tip);
    return arrow;
}

// These two answer copies, since a button that is locked or shown may make others register.
List<Ref<NewGuideButton>> NewGuide::Targets() const {
    List<Ref<NewGuideButton>> targets;
    if (m_CurStep) AddLiving(targets, m_dictButtonList.valueOr(m_CurStep->Target()));
    return targets;
}

List<Ref<NewGuideButton>> NewGuide::OtherButtons() const {
    const std::string target = m_CurStep ? m_CurStep->Target() : "";
    List<Ref<NewGuideButton>> others;
    for (const auto& [key, buttons] : m_dictButtonList)
        if (key != target) AddLiving(others, buttons);
    return others;
}

void NewGuide::LockOthers() {
    if (!m_CurStep || m_CurStep->m_bLockAll)
        for (const Ref<NewGuideButton>& button : OtherButtons())
            button->LockButton(m_CurStep ? m_CurStep->m_NextStep : "");
    HoldTheTown();
}

void NewGuide::UnlockOthers() {
    for (const Ref<NewGuideButton>& button : OtherButtons()) button->UnlockButton(false);
    ReleaseTheTown();
}

void NewGuide::LockAll() {
    if (m_CurStep) return;
    m_bOtherLock = !m_dictButtonList.empty();
    LockOthers();
}

void NewGuide::UnlockAll() {
    m_bOtherLock = false;
    if (!m_CurStep) UnlockOthers();
}
