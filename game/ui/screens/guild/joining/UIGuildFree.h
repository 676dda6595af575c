#pragma once
#include "game/ui/framework/CUIWindow.h"

class CJsonValue;
class EntryList;
class Guild;
class GuildCrest;
class UIGuildList;

/// The guild window of a player who has none: a list of guilds, founding one, and the search by number.
class UIGuildFree : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Guild/UIGuildFree";

    void Initialize() override;
    /// The guilds as "guild/getguildlist" lists them.
    void GetGuildList(const ValueList& guilds);
    /// Shows the page of one tab.
    void UIControll(const Ref<SceneObject>& page);
    /// Makes way for the hall of the guild that the player has just got.
    void OpenGuild();

    Ref<Toggle> _choice_Btn, _create_Btn, _search_Btn;
    Ref<SceneObject> _choice_UI, _create_UI, _search_UI;
    Ref<EntryList> _grid;
    Ref<GuildCrest> create_guild_Icon;
    Ref<TextField> NameInput, SearchInput;
    Ref<Label> Cost;
    Ref<Button> IconBtn, FoundBtn, FindBtn;
    Ref<UIGuildList> _search_Result;

private:
    static const Type description;

    void update() override;
    void ShowGuilds();
    void FillRow(UIGuildList& row, const Ref<Guild>& guild);
    void NoteApplication(int guildID);
    void Search();
    void ShowFound(const CJsonValue& guild);
    void ChooseIcon();
    void SetIcon(const std::string& icon);
    void ConfirmFounding();
    void Found();

    List<Ref<Guild>> _guildlist;
    List<int> m_appliedTo;
    Ref<Guild> m_found;
    std::string m_icon;
};
