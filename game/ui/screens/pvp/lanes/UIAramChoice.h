#pragma once
#include "game/ui/framework/CUIWindow.h"

/// The way into the lanes: the story, the ranked battles and the guilds'.
class UIAramChoice : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/PVP/UIAramChoice";

    /// The reply to "arena/allAramInit", or none while the ranked lanes are closed to the player.
    void SettingUI(const Value& status);

    Ref<Button> _stroy_Game_Btn, _rank_Game_Btn, _guild_Game_Btn;
    /// Covers that take the touches of their cards.
    Ref<Button> _rank_Lock, _guild_Lock;
    Ref<Label> _rank_Rank_Text, _guild_Rank_Text;

private:
    static const Type description;

    static void clearTeam();
};
