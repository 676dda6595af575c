#pragma once
#include "game/ui/screens/stages/hubs/ModeHub.h"

/// The menu of the modes against other players.
class UIArena : public ModeHub {
public:
    enum ButtonIndex { ARAMPlayer, PVP, ARAMGuild, NationalWars, PVP9, RIVAL };
    static constexpr std::string_view Path = "UILocal/Prefabs/Battle/UIArena";

    void SpringWindow(ButtonIndex eIndex) { SpringToCard(eIndex); }
    /// Opens formation PvP with the log of its last fights.
    void onPVP9(const ValueList& log);

    void ButtonEvent(int index) override;
    bool IsNewGuideButton(int index) override { return index != PVP9 && index != RIVAL; }

private:
    static const Type description;

    Layout GetLayout() const override;
    std::string GuildlessMessage() const override;

    void OpenWorldMines();
};
