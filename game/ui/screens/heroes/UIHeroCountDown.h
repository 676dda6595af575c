#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/data/TeamTypes.h"
#include "game/foundation/Completion.h"

class UIHeroIcon;

/// Lies over the icon of a hero who is resting, and counts the rest down. After an expedition or an ARAM battle, a tap
/// on the icon meanwhile offers to end the rest for gems.
class UIHeroCountDown : public Component {
public:
    static constexpr std::string_view Path = "UILocal/Common/HeroCountDown";

    /// Without any seconds left it hides, and gives the icon its own tap back.
    void Init(const Ref<UIHeroIcon>& icon, std::int64_t secondsLeft, std::int64_t fullSeconds, TeamPurpose purpose);
    /// A label beside the icon, which tells of the offer for as long as the rest lasts.
    void SetResetLabel(const Ref<Label>& label);
    void ShowSeconds(std::int64_t secondsLeft);
    void ShowReset(std::int64_t secondsLeft);

    void SendClearCD(std::int64_t cost, const Completion& done);
    /// `state` is 0 for the ranked battles and 1 for the guild's.
    void SendAramClearCD(std::int64_t cost, int state, const Completion& done);

    Ref<Sprite> m_Circle;
    Ref<Label> m_TimerText;

private:
    static const Type description;

    void update() override;

    std::int64_t SecondsLeft() const;
    bool IsExpedition() const { return uiType == TeamPurpose::Expedition || uiType == TeamPurpose::RaidsExpedition; }
    bool IsAram() const { return uiType == TeamPurpose::ARAMSetGroup || uiType == TeamPurpose::ARAMGuild; }
    /// A gem for each unit of rest that has begun.
    std::int64_t Cost() const;
    int HeroID() const;
    void OfferToClear();
    void Clear(int heroID);

    Ref<UIHeroIcon> m_Icon;
    Ref<Label> m_ResetLabel;
    TeamPurpose uiType = TeamPurpose::Expedition;
    std::int64_t m_Max = 1;
    double m_endSeconds = 0; ///< by the server's clock, which runs on while the app is in the background
};
