#include "game/lobby/overlay/LobbyHUDName.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/lobby/overlay/LobbyNameLabels.h"
#include "game/ui/framework/labels/ChainUISpriteLabel.h"

DESCRIBE(LobbyHUDName, NameLabel, VIPLabel, Plate, playerFontSize, playerColor, buildingColor, ("private"), labels,
         targetTransform, _enableUpdate, heightOffset, screenPos)

void LobbyHUDName::Initialize(const Ref<LobbyNameLabels>& owner) {
    labels = owner;
    object().setActive(true);
    SetTarget(nullptr, false);
    SetHeightOffset(0);
    SetFontSize(playerFontSize);
    SetName("", false);
    SetVIP(0);
    MoveTo(LobbyNameLabels::OutScreenLocalPosition);
}

void LobbyHUDName::SetName(const std::string& Name, bool npc) {
    constexpr int buildingDepth = 100;
    NameLabel->setText(Name);
    NameLabel->setColor(npc ? buildingColor : playerColor);
    NameLabel->setDepth(npc ? buildingDepth : 0);
    Plate->object().setActive(npc && !Name.empty());
    FitToName();
}

void LobbyHUDName::SetVIP(int vip) {
    const bool isShown = vip > 0 && TheTables().IsVersionEnable(VersionControl::ShowVIPLabel);
    VIPLabel->object().setActive(isShown);
    if (isShown) VIPLabel->SetText({GetVIP(vip)});
    FitToName();
}

char LobbyHUDName::GetVIP(int vip) {
    constexpr std::string_view marks = "0123456789/-+*.\\";
    return vip > 0 && vip < std::ssize(marks) ? marks[vip] : '0';
}

void LobbyHUDName::SetFontSize(int fontSize) { NameLabel->setFontSize(fontSize); }

void LobbyHUDName::FitToName() {
    constexpr float plateMargins = 28;
    Plate->setWidth(NameLabel->width() + plateMargins);
    VIPLabel->object().setLocalPosition({-(NameLabel->width() + VIPLabel->width()) / 2, 2, 0});
}

void LobbyHUDName::SetTarget(const Ref<SceneObject>& target, bool Enable) {
    targetTransform = target;
    SetEnable(Enable);
}

void LobbyHUDName::UpdatePosition(bool MainCharacter) {
    constexpr float steadyDistance = 15;
    if (!labels || !targetTransform) return;
    if (!_enableUpdate) return MoveTo(LobbyNameLabels::OutScreenLocalPosition);

    screenPos = labels->Get2DLocalPosition(targetTransform->position() + Vec3::up * heightOffset);
    if (!MainCharacter) MoveTo(IsInView() ? screenPos : LobbyNameLabels::OutScreenLocalPosition);
    else if (distance(object().localPosition(), screenPos) > steadyDistance) MoveTo(screenPos);
}

bool LobbyHUDName::IsInView() const {
    if (!LobbyNameLabels::InLargeScreen(screenPos.x, screenPos.y)) return false;
    return !Plate->object().isActive() || !labels->IsBelowMenu(screenPos, Plate->width());
}

// A move has the panel draw itself anew.
void LobbyHUDName::MoveTo(Vec3 place) {
    if (object().localPosition() != place) object().setLocalPosition(place);
}

bool LobbyHUDName::Intersect(Vec3 Target) const {
    return std::abs(Target.x - screenPos.x) < 100 && std::abs(Target.y - screenPos.y) < 200;
}
