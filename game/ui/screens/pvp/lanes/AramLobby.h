#pragma once
#include "game/foundation/time/DateTime.h"
#include "game/model/pvp/AramMatch.h"
#include "game/ui/framework/CUIWindow.h"

class ChainUISpriteLabel;
class GuildCrest;
class OpponentSearch;
class PlayerPlate;
class UIAramChoiceHero;
namespace ScreenLinks {
struct AramLobbyData;
}

/// One of the three best players or guilds.
class AramPodiumRow : public Component {
public:
    /// As the server sent it; an empty map for a place that nobody holds.
    void Show(const Value& entry, bool isGuild);

    Ref<SceneObject> Taken, Vacant;
    Ref<PlayerPlate> Plate;
    Ref<GuildCrest> Crest;
    Ref<Label> Points;

private:
    static const Type description;
};

/// What the ranked lanes' window and the guilds' share: the season, the standing, the heroes' slots and the search.
class AramLobby : public CUIWindow {
public:
    void Initialize() override;
    virtual void SettingUI(const ScreenLinks::AramLobbyData& data);
    /// Also ends a search. Once the server has been asked, it only silences that.
    bool OnUndo() override;
    /// The countdowns. At the season's end it asks for the next, once no match is being made.
    void RefreshUI() override;

    Ref<Button> _reward_Btn, _rule_Btn, _rank_Btn, _log_Btn, _store_Btn, _Enter_Fight_Btn;
    Ref<Label> _time_Label, _my_Point, _my_Rank;
    Ref<ChainUISpriteLabel> _chainlabel;
    List<Ref<AramPodiumRow>> Podium;
    List<Ref<UIAramChoiceHero>> Choices;
    Ref<OpponentSearch> _onSearchUI;

protected:
    AramMatch match;

private:
    static const Type description;

    void BindMenu(const ScreenLinks::AramLobbyData& data);
    void OpenTeamUI();
    void RefreshChoice();
    void EnterFight();

    DateTime endTime; ///< UTC
    bool m_awaitsEnd = false;
};

/// The ranked lanes: two heroes against another player's, for points that lead through four groups.
class UIAramRank : public AramLobby {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/PVP/UIAramRank";

    void SettingUI(const ScreenLinks::AramLobbyData& data) override;

    /// Copper first.
    List<Ref<SceneObject>> Badges;

private:
    static const Type description;
};

/// The guilds' lanes: one own hero and two that the guild lends, for the guild's points.
class UIAramGuild : public AramLobby {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/PVP/UIAramGuild";

    UIAramGuild() { match.ofGuild = true; }
    void SettingUI(const ScreenLinks::AramLobbyData& data) override;
    void RefreshUI() override;

    Ref<Label> _cheer_Time;

private:
    static const Type description;

    DateTime cheerTime; ///< UTC
};
