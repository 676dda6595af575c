#pragma once
#include "game/model/guild/GuildOffice.h"
#include "game/ui/screens/guild/GuildWidgets.h"

class EntryList;
class PlayerPlate;

/// A player who has applied to the guild.
class UIGuildJoinMember : public Component {
public:
    void Setting(const GuildMember& applicant, const Action& onAccept, const Action& onRefuse);

    Ref<PlayerPlate> Plate;
    Ref<Button> _sure_Btn, _canel_Btn;

private:
    static const Type description;
};

/// The applications, to be accepted or refused.
class UIGuildJoin : public GuildOfficeWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Guild/UIGuildJoin";

    static void Open(const List<GuildMember>& applicants);
    void Initialize() override;
    void SetUI(const List<GuildMember>& applicants);

    Ref<EntryList> _grid;
    Ref<Label> _join_Member_Text;
    Ref<Button> _join_Allcancel_Btn;
    Ref<SceneObject> _peopleMax; ///< covers the list of a full guild

private:
    static const Type description;
};
