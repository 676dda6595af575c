#pragma once
#include "game/model/player/PlayerTopic.h"

class RankBlock;

/// The leaderboards, as they were last fetched.
class PlayerRankings : public PlayerTopic<PlayerRankings> {
public:
    /// Rows by their place in the list, from 0.
    using RankRows = Dictionary<int, Ref<RankBlock>>;

    /// Replaces the boards that the reply names.
    void GetRanking(int tab, bool showOverlay, bool reconnect, const Completion& done,
                    const std::string& overlayText = "");
    /// Also starts the boards of the first tab, without waiting for them.
    void GetRankMenu(const Completion& done);
    void LoadHeroRanking(const Completion& done);
    /// Adds a title with one of its names to `OneRank` for each board.
    void LoadAllOneRanking(const Completion& done);

    Dictionary<int, Dictionary<std::string, std::string>> Rankcontent; ///< the menu
    Dictionary<std::string, RankRows> RankList;                        ///< the top rows, by board
    Dictionary<std::string, RankRows> RankListFrontal;                 ///< the rows just ahead of the player
    Dictionary<std::string, Ref<RankBlock>> RankSelf;
    Dictionary<int, int> HeroRanking; ///< places by hero
    List<std::string> OneRank;

private:
    void ReadBoards(const CJsonValue& reply);
    void ReadBoard(const std::string& board, const ValueList& rows);
    void ReadRankMenu(const CJsonValue& reply);
    void ReadOneRanking(const CJsonValue& reply);
};
