#pragma once
#include "game/ui/screens/menu/profile/PlayerInfoWindow.h"

/// The compact player window.
class LobbyPlayerInfoSetting : public PlayerInfoWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/PlayerInfoSetting";

    void Initialize() override;

private:
    static const Type description;

    static void ShowPosters();
    void OnChangeAccount();
    void switchAccount();
};
