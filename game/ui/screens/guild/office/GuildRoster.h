#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/model/guild/Guild.h"

class Completion;
class CUIWindow;
class EntryList;
class PlayerPlate;

/// A row of the management's list of members.
class UIGuildMangerList : public Component {
public:
    /// With `showsBattles` the battles in instances take the activity's place.
    void Setting(const GuildMember& member, bool showsBattles, const Action& setmember);

    Ref<Button> _main_Btn;
    Ref<PlayerPlate> Plate;
    Ref<Label> _state, _yesterday_Active, _last_Online;

private:
    static const Type description;
};

/// The management's list of members, which can be sorted by three columns, and the overlay from which one of them is
/// promoted, demoted, made the leader or thrown out.
class GuildRoster : public Component {
public:
    enum class Column { lastOnline, activity, battles, none };

    void ShowMembers();
    /// The highest first, or the other way round when it is sorted so already.
    void SortBy(Column column);
    /// Shows the overlay.
    void SettingManager(const GuildMember& member);
    /// False when it wasn't on show.
    bool HideOverlay();

    Ref<CUIWindow> window;
    Ref<EntryList> _manager_grid;
    Ref<Label> _manager_Member_Text;
    List<Ref<Button>> SortButtons; ///< by column
    Ref<SceneObject> _manager_Manager_UI;
    Ref<PlayerPlate> Chosen;
    Ref<Label> ChosenPost;
    Ref<Button> _manager_Creater_Btn, _manager_Cadre_Btn, _manager_Cancel_Btn, _manager_Kick_Btn,
        _manager_Manager_Close_Btn;

private:
    static const Type description;

    void whenCreated() override;
    void SetTitleButton();
    /// Has the button ask that question, and then send the request.
    void Offer(Button& button, std::string_view questionKey, Callback<void(const Completion&)> send);

    Column m_column = Column::none;
    bool m_isAscending = false;
};
