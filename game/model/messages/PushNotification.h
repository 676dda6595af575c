#pragma once
#include "game/foundation/Singleton.h"

/// Plans the notifications that call the player back while the app is away. Planning one replaces the earlier one of
/// its kind, so every operation may be called at any time: it brings its notifications in line with the player's state,
/// the switches of `Option` and the night rule.
class PushNotification : public Singleton<PushNotification> {
public:
    void checkFullStaminaNotify();
    void checkFullSkillNotify();
    /// One for each pack that is still to come.
    void checkFreeStaminaNotify();
    /// For the shop's next daily refresh.
    void pushShopNotify();
    /// Reminds a guild's leader after two days.
    void addGuildNotify();

    /// For the first hero to be rested. These three run whenever the app goes to the background or quits.
    void setAramRankHeroNotify();
    void setAramGuildHeroNotify();
    void setExpeditionHeroNotify();

private:
    static const Type description;

    void whenCreated() override;
    void whenPaused(bool paused) override;
    void whenQuitting() override { whenPaused(true); }

    void OnSettingChanged(std::string_view name, const Value& value);
};
