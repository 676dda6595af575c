#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/battle/characters/actors/ActorTypes.h"
#include "game/battle/hud/aram/ARAMInfos.h"

namespace engine {
class Anchor;
class Texture;
} // namespace engine

/// The top of the HUD in the lane mode and the rune mine: both sides' scores, their shares as a bar, and notices of
/// what has happened. `HUDLevelInfo` makes it and hands all calls on.
///
/// One notice shows at a time, holds and fades, and a new one takes its place. There are two exceptions: a quick double
/// or triple kill slides in under the notice of a streak, and the notice that a side has been wiped out waits its turn.
///
/// Beside it in this folder: the mode's pause dialog and the choice of a buff.
class HUDARAMInfo : public Component {
public:
    using enum ARAMInfos;

    /// The middle of the screen, in the world.
    void Initialize(Vec3 screenCenter);

    void SetScoreLeft(int score);
    void SetScoreRight(int score);
    /// The share of the player's side, from 0 to 1.
    void SetBar(float displayRate);
    void ShowBlueFullSFX();
    void ShowRedFullSFX();

    // Notices. The textures are the heroes' faces.

    void SetKillInfo(const Ref<Texture>& murdererTex, std::string_view murdererName, CampType murdererCamp,
                     const Ref<Texture>& injuredTex, std::string_view injuredName);
    /// A streak: one of `ARAMInfos`.
    void SetKillInfo(int infos, const Ref<Texture>& playerTex);
    void SetDoubleKillInfo(const Ref<Texture>& playerTex) { SetQuickKill(ON_TIME_DOUBLE_KILL, playerTex); }
    void SetTripleKillInfo(const Ref<Texture>& playerTex) { SetQuickKill(ON_TIME_TRIPLE_KILL, playerTex); }
    void SetDestroyTowerInfo(const Ref<Texture>& playerTex, std::string_view playerName, CampType playerCamp);
    void SetAllOurPlayerDeaded(CampType playerCamp);
    void SetRuneFullInfo(CampType camp);
    void SetResumeInfo(const Ref<Texture>& playerTex, CampType playerCamp, std::string_view playerName);
    /// Each name gets its side's colour, and who has acted stands on the left.
    void SetCampName(std::string_view playerName, CampType playerCamp) { SetBothCampName(playerName, playerCamp, ""); }
    void SetBothCampName(std::string_view leftName, CampType leftCamp, std::string_view rightName);

    /// The scores, with the place of the battle's timer between them.
    Ref<SceneObject> infoLabelObject, TimePos;
    Ref<Anchor> infoAnchor;
    Ref<Label> leftScoreLabel, rightScoreLabel;
    Ref<SceneObject> blueScoreAddSFX, redScoreAddSFX, blueFullSFX, redFullSFX;
    /// The two shares, and the markers where they meet.
    Ref<Sprite> blueBar, redBar, light, arrow;

    /// The first line: who did what to whom. The names stand left (red) and right (blue) in the template.
    Ref<Panel> killLabelPanel;
    Ref<Label> killLabel, playerRedName, playerBlueName;
    Ref<Picture> playerLeftTex, playerRightTex;
    /// The second: a headline with one face; and the third, which slides out below it.
    Ref<Panel> secondKillLabelPanel;
    Ref<Label> secondKillLabel, thirdKillLabel;
    Ref<Picture> secondPlayerLeftTex;
    /// The line of a revival.
    Ref<Panel> resumPanel;
    Ref<Label> resumeLabel, resumeRedName, resumeBlueName;
    Ref<Picture> resumeTex;
    /// A notice holds for a quarter of the square of this, in seconds, and fades for as long.
    float killingInfoBarShowingTime = 1.5f;

private:
    static const Type description;

    void update() override;

    void SetQuickKill(ARAMInfos kind, const Ref<Texture>& playerTex);
    void SetCurrentInfo(ARAMInfos kind, CampType camp = CampType::None);
    void ShowSecondFace(const Ref<Texture>& face);
    void UpdateNotice();
    void SlideThirdLine();
    void MoveThirdLine(float y);

    Ref<Panel> currentPanel;
    Ref<Label> currentLabel;
    Color headlineTop, headlineBottom;
    Vec3 namePosLeft, namePosRight;
    float finishY = 0;
    /// For how long the notice has been on show; nothing without one.
    std::optional<float> noticeSeconds;
    /// A streak is being announced.
    bool needThirdInfo = false;
    /// The side whose wiping out waits to be told.
    std::optional<CampType> tempCampIndex;
};
