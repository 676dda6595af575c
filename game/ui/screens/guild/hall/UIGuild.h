#pragma once
#include "game/model/guild/Guild.h"
#include "game/ui/framework/CUIWindow.h"

class CUIHint;
class EntryList;
class GuildCrest;
class GuildRespect;
class PlayerPlate;

/// A row of the hall's list of members.
class UIGuildMember : public Component {
public:
    /// Respect is paid to others who aren't below the player's level.
    void Settings(const GuildMember& member, const Action& respect);

    Ref<PlayerPlate> Plate;
    Ref<Label> Power; ///< the post
    Ref<Button> _god_Btn;

private:
    static const Type description;
};

/// The hall of the player's guild: who it is, who is in it, and the ways to all its other windows.
///
/// It opens at once with what is known. A fresher record that arrives meanwhile is put aside, so that the list doesn't
/// jump under the finger, and takes the known one's place when the hall closes, unless that has been changed since.
class UIGuild : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Guild/UIGuild";

    void Initialize() override;
    void RefreshUI() override;
    bool OnUndo() override;

    void SetMemberList();
    /// The fresher record.
    void SetNews(const CJsonValue& guild, const ValueList& members);

    void LeaveGuild();
    void onTeamFightClick();
    /// Opens the management.
    void tempset();
    void OnShopClick(int ShopNum);
    /// Fetches the requests for souls, and opens the market.
    void GetChipList();

    Ref<GuildCrest> Crest;
    Ref<Label> _guild_Id, _guild_Name, _guild_Member, _guild_Post;
    Ref<EntryList> _grid;
    Ref<GridLayout> Features;
    Ref<Button> _teamfight_Btn, _hire_Btn, _battle_market_Btn, _store_Btn, _boss_btn, _getgod_Btn, _manager_Btn,
        LeaveGuideBtn;
    Ref<CUIHint> _battle_Hint;
    Ref<GuildRespect> Respect;

private:
    static const Type description;

    void SetUpButtons();
    void OpenMercenaries();
    void TakeNews();

    // Nothing once the known ones have been changed
    Ref<Guild> m_freshRecord;
    Value m_freshMembers;
};
