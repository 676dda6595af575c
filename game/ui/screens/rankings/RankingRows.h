#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class PlaceBadge;
class PlayerPlate;
class RankBlock;

/// Where a board takes its captions from: a row of the table "ranktitle", or else the text "UI" + `textKey` for a
/// score's prefix and the two that follow it for the titles of the score and the rank.
struct RankTitles {
    std::string ScorePrefix() const { return Caption("Score1", 0); }
    std::string ScoreTitle() const { return Caption("ScoreTitle", 1); }
    std::string RankTitle() const { return Caption("RankTitle", 2); }

    int tableKey = 0, textKey = 0;

private:
    std::string Caption(std::string_view column, int textOffset) const;
};

/// A tab of a leaderboard window.
class Rank_Menu : public Component {
public:
    void IsClick(bool isSelected) { S_ButtonLight->setActive(isSelected); }
    void SetName(const std::string& caption);
    void Show() { object().setActive(true); }
    void Hide() { object().setActive(false); }

    Ref<Label> L_ButtonName;
    Ref<SceneObject> S_ButtonLight;
    Ref<Button> Btn;

private:
    static const Type description;
};

/// A row of a leaderboard, or the player's own above it.
class UIBlock_Ranking : public Component {
public:
    enum class Subject { player, guild };

    void SetPlayer(const RankBlock& row, RankTitles titles, Subject subject);
    /// `listsTop` says which of the two lists is on show, for the caption of the button that changes between them.
    void SetSelf(const RankBlock& row, RankTitles titles, Subject subject, bool listsTop);
    void SetRank(int rank);
    void SetScore(const RankBlock& row, RankTitles titles, Subject subject);

    Ref<PlaceBadge> Place;
    Ref<PlayerPlate> Plate;
    Ref<Label> L_PlayerScore, L_Score2;
    Ref<Button> Btn_Show;
    Ref<Label> L_VIP; ///< not in the own row
    // Only in the own row: the change since yesterday
    Ref<Label> L_compare;
    Ref<SceneObject> S_Up, S_Down;

private:
    static const Type description;

    void ShowRow(const RankBlock& row, RankTitles titles, Subject subject);
};

/// One hero, and the player who has raised it best.
class UIBlock_BestHero : public Component {
public:
    /// On this board a row's icon is the owner's guild, and its level the hero's star. Nothing: nobody has the hero.
    void SetPlayer(int heroID, const Ref<RankBlock>& row);
    void SetHero(int heroID, const std::string& playerName, const std::string& guildName, int star);

    Ref<Sprite> S_Hero_Type, S_Hero_Frame;
    Ref<Label> L_Hero_Best_Name, L_PlayerName, L_GuildName;
    Ref<SceneObject> O_Icon;

private:
    static const Type description;

    Ref<SceneObject> card;
};

/// Empty for the names that stand for no guild.
std::string ShownGuildName(const std::string& name);
