#pragma once
#include "game/ui/framework/CUIWindow.h"

/// A test window whose buttons each enter one of a row of levels, with a fixed team and without the formation
/// screen. Nothing in the game opens it.
class UIPrell : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Battle/UIPrell";

    void Initialize() override;

    /// In the order of their levels.
    List<Ref<Button>> Levels;
    int firstLevelID = 700001, trialTeam = 100;

private:
    static const Type description;

    void Enter(int levelID) const;
};
