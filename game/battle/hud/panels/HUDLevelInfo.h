#pragma once
#include "engine/core/Format.h"
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

namespace engine {
class Texture;
}

/// The battle's timer, the score, and the notices of the lane mode.
// Unfinished: all but what the hub and the rounds ask.
class HUDLevelInfo : public Component {
public:
    enum class ETimeType { None, Countdown, Timing };

    void ToggleHUDTimer(bool yes, int countDown, float delayCountDown, const Action& onTimesUp, ETimeType eTimeType);
    void TurnOnTimeBarTimer(bool counts);
    int GetCurrentTime() const;
    void InitScore(int score);
    void SetScore(int score);

    void PushARAMTempPrefabs(std::string_view path);
    void ARAM_SetKillInfo(int infos, const Ref<Texture>& playerTex);
    void ARAM_SetKillInfo(const Ref<Texture>& murdererTex, std::string_view murdererName, int murdererCamp,
                          const Ref<Texture>& injuredTex, std::string_view injuredName);
    void ARAM_SetDoubleKillInfo(const Ref<Texture>& playerTex);
    void ARAM_SetTripleKillInfo(const Ref<Texture>& playerTex);
    void ARAM_SetDestroyTowerInfo(const Ref<Texture>& playerTex, std::string_view playerName, int playerCamp);
    void ARAM_SetAllOurPlayerDeaded(int playerCamp);
    void ARAM_SetRuneFullInfo(int camp);
    void ARAM_SetResumeInfo(const Ref<Texture>& playerTex, int playerCamp, std::string_view playerName);
    void ARAM_SetScoreLeft(int score);
    void ARAM_SetScoreRight(int score);
    void ARAM_SetBar(float displayRate);
    void ARAM_ShowBlueFullSFX();
    void ARAM_ShowRedFullSFX();
    void ARAM_BlueScoreAddSFXActive(bool shown);
    void ARAM_RedScoreAddSFXActive(bool shown);

    /// The voice that speaks that many seconds, from 1 to 10.
    static std::string CountdownVoice(int seconds) { return formatText("Voice_Count_{0:00}", seconds); }

    Ref<engine::Panel> Panel;
    Ref<Label> labKill;
    /// A `HUDARAMInfo`.
    Ref<Component> HUD_ARAM;
    List<Ref<engine::Panel>> HUD_ARAMPanels;
    bool haveTiming = false, freezeTimer = false, isChangeRoom = false, isUseCutsceneObject = false;
};
