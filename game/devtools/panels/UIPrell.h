#pragma once
#include "game/ui/framework/CUIWindow.h"

/// A test window whose ten buttons each enter one of the trial levels, with the trial team and without the formation
/// screen. Nothing in the game opens it.
class UIPrell : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Battle/UIPrell";
    static constexpr int firstLevelID = 700001, trialTeam = 100;

    void Initialize() override;

    /// In the order of their levels.
    List<Ref<Button>> Levels;

private:
    static const Type description;

    static void Enter(int levelID);
};
