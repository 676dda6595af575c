/*
 * Turns events of the fight into scores, bars and notices, with one timer behind all notices. As a
 * rule a notice fills in its faces and names and then goes through SetCurrentInfo, which picks the
 * line, the headline and its colours from a table and starts noticeSeconds. While that holds a
 * value, update lets the line stand, fades it and at last empties the timer. Initialize has to
 * come before the first notice, because it records places and colours of the template that notices
 * later overwrite.
 */
#include "game/battle/hud/aram/HUDARAMInfo.h"

#include "engine/render/Texture.h"
#include "engine/widgets/Widgets.h"
#include "engine/widgets/layout/Anchor.h"

DESCRIBE(HUDARAMInfo, killingInfoBarShowingTime, TimePos, ("optional"), infoLabelObject, infoAnchor, leftScoreLabel,
         rightScoreLabel, blueScoreAddSFX, redScoreAddSFX, blueFullSFX, redFullSFX, blueBar, redBar, light, arrow,
         killLabelPanel, killLabel, playerRedName, playerBlueName, playerLeftTex, playerRightTex, secondKillLabelPanel,
         secondKillLabel, thirdKillLabel, secondPlayerLeftTex, resumPanel, resumeLabel, resumeRedName, resumeBlueName,
         resumeTex, ("private"), currentPanel, currentLabel, headlineTop, headlineBottom, namePosLeft, namePosRight,
         finishY, noticeSeconds, needThirdInfo, tempCampIndex)

namespace {

// How one kind of notice is shown. With inUse it takes over the panel and label of the notice
// before it, and needThirdInfo stays as it was. Only isStreak lets a quick kill slide in below.
struct NoticeKind {
    enum Line { inUse, first, second, revival };

    const char* key;
    Line line;
    bool isStreak = false, namesCamp = false;
};

// Indexed by the value of ARAMInfos, so the rows must keep the order of that enum. A row forgotten
// at the end would still compile, but with a null key.
constexpr NoticeKind noticeKinds[static_cast<int>(ARAMInfos::COUNT)] = {
    {"UI20317", NoticeKind::first},
    {"UI20319", NoticeKind::inUse},
    {"UI20321", NoticeKind::second, true},
    {"UI20322", NoticeKind::second, true},
    {"UI20323", NoticeKind::second, true},
    {"UI20324", NoticeKind::first, false, true},
    {"UI20320", NoticeKind::second, false, true},
    {"UI20345", NoticeKind::revival},
    {"UI20319", NoticeKind::second},
    {"UI20352", NoticeKind::second},
    {"UI320035", NoticeKind::second, false, true},
};

std::string ColoredCampName(CampType camp) {
    if (camp == CampType::PcCamp) return concat("[4444FF]", Translations::text("UI20326"), "[-]");
    if (camp == CampType::EnemyCamp) return concat("[FF4444]", Translations::text("UI20325"), "[-]");
    return "[FFFFFF]None[-]";
}

// Switching off first matters when the effect is still on from the last time, since switching on
// alone would then change nothing.
void RestartEffect(SceneObject& effect) {
    effect.setActive(false);
    effect.setActive(true);
}

} // namespace

void HUDARAMInfo::Initialize(Vec3 screenCenter) {
    object().setPosition(screenCenter);
    for (const Ref<Panel>& line : {killLabelPanel, secondKillLabelPanel}) {
        if (!line) continue;
        // The panel is disabled but its object is on, so that SetCurrentInfo can show the line
        // with setEnabled alone.
        line->setEnabled(false);
        line->object().setActive(true);
    }
    if (thirdKillLabel) {
        thirdKillLabel->object().setActive(false);
        // Read before MoveThirdLine first moves the label, as this is where each slide ends.
        finishY = thirdKillLabel->object().localPosition().y;
    }
    if (infoLabelObject) {
        SetScoreLeft(0);
        SetScoreRight(0);
        infoLabelObject->setActive(true);
        infoAnchor->apply();
    }
    if (playerRedName && playerBlueName) {
        namePosLeft = playerRedName->object().localPosition();
        namePosRight = playerBlueName->object().localPosition();
    }
    // Gives a notice of the kind inUse a line even if it is the first of the battle.
    currentPanel = secondKillLabelPanel;
    currentLabel = secondKillLabel;
    if (currentLabel) {
        // Has to be read before a notice that names a side paints this label white. The same two
        // colours then serve the headlines of all three lines.
        headlineTop = currentLabel->gradientTop();
        headlineBottom = currentLabel->gradientBottom();
    }
}

// Scores

void HUDARAMInfo::SetScoreLeft(int score) { leftScoreLabel->setText(concat(score)); }

void HUDARAMInfo::SetScoreRight(int score) { rightScoreLabel->setText(concat(score)); }

void HUDARAMInfo::SetBar(float displayRate) {
    blueBar->setFill(displayRate);
    redBar->setFill(1 - displayRate);
    // The seam between the shares, counted from the middle of the blue bar. With a width of 200
    // and a rate of 0.75 it lies 200 * 0.25 = 50 to the right of the middle; at 0.5 it is the
    // middle itself.
    const float x = blueBar->object().localPosition().x + blueBar->width() * (displayRate - 0.5f);
    for (const Ref<Sprite>& marker : {light, arrow}) {
        const Vec3 place = marker->object().localPosition();
        marker->object().setLocalPosition({x, place.y, place.z});
    }
}

void HUDARAMInfo::ShowBlueFullSFX() { RestartEffect(*blueFullSFX); }

void HUDARAMInfo::ShowRedFullSFX() { RestartEffect(*redFullSFX); }

// Notices

void HUDARAMInfo::SetKillInfo(const Ref<Texture>& murdererTex, std::string_view murdererName, CampType murdererCamp,
                              const Ref<Texture>& injuredTex, std::string_view injuredName) {
    playerLeftTex->setTexture(murdererTex);
    SetBothCampName(murdererName, murdererCamp, injuredName);
    playerRightTex->object().setActive(true);
    playerRightTex->setTexture(injuredTex);
    SetCurrentInfo(KILL_ONE);
}

void HUDARAMInfo::SetKillInfo(int infos, const Ref<Texture>& playerTex) {
    // The number comes in as a plain int and becomes an index into the table, so it is checked
    // before anything on screen changes.
    if (infos < 0 || infos >= std::ssize(noticeKinds)) throw Fault(concat("There is no notice ", infos, "."));
    ShowSecondFace(playerTex);
    SetCurrentInfo(static_cast<ARAMInfos>(infos));
}

// During the hold of a streak this only fills the third line and leaves the timer alone, so both
// lines go together. Once the streak has begun to fade, needThirdInfo is false and the quick kill
// becomes a notice of its own.
void HUDARAMInfo::SetQuickKill(ARAMInfos kind, const Ref<Texture>& playerTex) {
    ShowSecondFace(playerTex);
    if (!needThirdInfo) return SetCurrentInfo(kind);
    thirdKillLabel->setKey(noticeKinds[static_cast<int>(kind)].key);
    thirdKillLabel->object().setActive(true);
    MoveThirdLine(0);
}

void HUDARAMInfo::SetDestroyTowerInfo(const Ref<Texture>& playerTex, std::string_view playerName, CampType playerCamp) {
    playerLeftTex->setTexture(playerTex);
    SetCampName(playerName, playerCamp);
    // There is no second face here. SetKillInfo switches the picture on again for the next kill.
    playerRightTex->object().setActive(false);
    // The headline names the side opposite to the one that acted, while the name beside the face
    // is that of the one who acted.
    SetCurrentInfo(DESTROY_TOWER, playerCamp == CampType::PcCamp ? CampType::EnemyCamp : CampType::PcCamp);
}

// The side is stored first, and if a notice is on show that is all; UpdateNotice calls again after
// the hold. Only one side can wait, so a second call in the meantime replaces the first.
void HUDARAMInfo::SetAllOurPlayerDeaded(CampType playerCamp) {
    tempCampIndex = playerCamp;
    if (noticeSeconds) return;
    tempCampIndex.reset();
    ShowSecondFace(nullptr);
    SetCurrentInfo(ALL_MPLAYER_DEAD, playerCamp);
}

void HUDARAMInfo::SetRuneFullInfo(CampType camp) {
    ShowSecondFace(nullptr);
    SetCurrentInfo(ON_RUNE_FULL, camp);
}

void HUDARAMInfo::SetResumeInfo(const Ref<Texture>& playerTex, CampType playerCamp, std::string_view playerName) {
    // Initialize leaves this panel's object alone, so it is switched on here.
    resumPanel->object().setActive(true);
    resumeRedName->setText(playerCamp == CampType::EnemyCamp ? playerName : "");
    resumeBlueName->setText(playerCamp == CampType::PcCamp ? playerName : "");
    resumeTex->setTexture(playerTex);
    SetCurrentInfo(QUICK_RESUME, playerCamp);
}

// Each label keeps its colour and changes its place: if the enemy acted, the red label goes left
// and the blue one right, otherwise the reverse. For any other camp the earlier names stay.
void HUDARAMInfo::SetBothCampName(std::string_view leftName, CampType leftCamp, std::string_view rightName) {
    if (leftCamp != CampType::PcCamp && leftCamp != CampType::EnemyCamp) return;
    Label& left = leftCamp == CampType::EnemyCamp ? *playerRedName : *playerBlueName;
    Label& right = leftCamp == CampType::EnemyCamp ? *playerBlueName : *playerRedName;
    left.setText(leftName);
    left.object().setLocalPosition(namePosLeft);
    right.setText(rightName);
    right.object().setLocalPosition(namePosRight);
}

void HUDARAMInfo::ShowSecondFace(const Ref<Texture>& face) {
    secondPlayerLeftTex->object().setActive(static_cast<bool>(face));
    secondPlayerLeftTex->setTexture(face);
}

void HUDARAMInfo::SetCurrentInfo(ARAMInfos kind, CampType camp) {
    const NoticeKind& notice = noticeKinds[static_cast<int>(kind)];
    // Must happen before currentPanel changes, or the line of the previous notice would stay on
    // the screen.
    if (currentPanel) currentPanel->setEnabled(false);
    if (thirdKillLabel) thirdKillLabel->object().setActive(false);
    if (notice.line != NoticeKind::inUse) {
        const bool isFirst = notice.line == NoticeKind::first, isSecond = notice.line == NoticeKind::second;
        currentPanel = isFirst ? killLabelPanel : isSecond ? secondKillLabelPanel : resumPanel;
        currentLabel = isFirst ? killLabel : isSecond ? secondKillLabel : resumeLabel;
        needThirdInfo = notice.isStreak;
    }

    // A gradient would tint the colour of a side's name.
    const std::string text = Translations::text(notice.key);
    currentLabel->setText(notice.namesCamp ? formatText(text, ColoredCampName(camp)) : text);
    if (notice.namesCamp) currentLabel->setGradient(Color::white, Color::white);
    else currentLabel->setGradient(headlineTop, headlineBottom);
    currentPanel->setEnabled(true);
    // The previous notice may have left this panel partly or wholly faded.
    currentPanel->setAlpha(1);
    // A value of 0 already counts as a notice on show, as the tests ask whether there is a value
    // and not how large it is.
    noticeSeconds = 0;
}

void HUDARAMInfo::update() {
    if (!noticeSeconds) return;
    SlideThirdLine();
    UpdateNotice();
}

void HUDARAMInfo::UpdateNotice() {
    // With the default of 1.5 this is 0.5625 seconds, so a notice is gone after 1.125.
    const float phaseSeconds = killingInfoBarShowingTime * killingInfoBarShowingTime / 4;
    *noticeSeconds += Clocks::scaled.delta();
    if (*noticeSeconds < phaseSeconds) return;

    needThirdInfo = false;
    if (tempCampIndex) {
        // Emptied before the call, since SetAllOurPlayerDeaded would otherwise take the old notice
        // as still showing and merely store the side again. The waiting notice thus replaces the
        // fade of the old one.
        noticeSeconds.reset();
        return SetAllOurPlayerDeaded(*tempCampIndex);
    }
    // Falls from 1 at the end of the hold to 0 after a second phase of the same length.
    currentPanel->setAlpha(2 - *noticeSeconds / phaseSeconds);
    if (*noticeSeconds < 2 * phaseSeconds) return;
    currentPanel->setEnabled(false);
    if (thirdKillLabel) thirdKillLabel->object().setActive(false);
    noticeSeconds.reset();
}

// The speed grows with the distance, so the way from 0 to finishY takes a third of a second
// whatever its length: for a finishY of -60 it is 180 units a second.
void HUDARAMInfo::SlideThirdLine() {
    constexpr float slidesPerSecond = 3;
    if (!thirdKillLabel || !thirdKillLabel->object().isSwitchedOn()) return;
    const float step = slidesPerSecond * std::abs(finishY) * Clocks::scaled.delta();
    MoveThirdLine(moveToward(thirdKillLabel->object().localPosition().y, finishY, step));
}

void HUDARAMInfo::MoveThirdLine(float y) {
    const Vec3 place = thirdKillLabel->object().localPosition();
    thirdKillLabel->object().setLocalPosition({place.x, y, place.z});
}
