/*
 * Opens and raises the squares of a board and puts heroes on them. A square that isn't in the
 * ledger counts as level 0, so upgrading doubles as opening, and a hero can be placed only after
 * setLevel has made the entry. Placing goes through one function, which keeps a hero on at most
 * one square. The boards of veterans and inhabitants are prepared with the same helpers that serve
 * the requests.
 */
#include "game/rules/ChessRules.h"
#include "server/HeroWorth.h"
#include "server/Inhabitants.h"
#include "server/Leaderboards.h"
#include "server/Ledger.h"
#include "server/Locks.h"
#include "server/Routes.h"
#include "server/Tables.h"
#include "server/Veteran.h"

// The chess board. The ledger's part "chess" holds the open squares by their ids, as the loader sends them.
namespace server::chess {

namespace {

Sheet boardOf(Call& call) { return partOf(call, "chess"); }

Sheet openSquare(Call& call, int posId) {
    if (!boardOf(call).has(concat(posId))) refuseAs("Open Error");
    return boardOf(call).section(concat(posId));
}

int levelOf(Call& call, int posId) {
    return static_cast<int>(boardOf(call).get(concat(posId))["Level"].toInteger().value_or(0));
}

void setLevel(Call& call, int posId, int level) {
    const Sheet square = boardOf(call).section(concat(posId));
    square["PosID"] = posId;
    square["Level"] = level;
    // A new square gets 0 here, so that its entry has all three fields; a raised one keeps its
    // hero.
    square["HeroID"] = square.number("HeroID");
}

/// The id 0 empties the square.
void place(Call& call, int posId, int heroId) {
    const Sheet square = openSquare(call, posId);
    if (heroId != 0 && !ownsHero(call, heroId)) refuseAs("No Hero");
    if (mainHeroOf(heroId) != heroId) refuseAs("Hero Error");
    // The hero leaves his old square before he takes the new one, so he doesn't stand on two. With
    // 0 this only rewrites squares that are empty already.
    for (const auto& [id, other] : boardOf(call).entries())
        if (other["HeroID"] == heroId) Sheet{other}["HeroID"] = 0;
    square["HeroID"] = heroId;
}

Value load(Call& call) { return ValueMap{{"record", boardOf(call).value()}}; }

Value setHero(Call& call) {
    place(call, call.integer("PosID"), call.integer("HeroID"));
    return ok();
}

Value equipAll(Call& call) {
    // Done one by one, so a hero named for two squares ends up on the later one.
    for (const auto& [posId, heroId] : call.body().map()) place(call, valueAs<int>(posId), valueAs<int>(heroId));
    return ok();
}

Value releaseAll(Call& call) {
    for (const auto& [id, square] : boardOf(call).entries()) Sheet{square}["HeroID"] = 0;
    return ok();
}

Value upgrade(Call& call) {
    const int posId = call.integer("PosID"), level = levelOf(call, posId);
    // The client names the level it has seen. Once an upgrade is through, the same request no
    // longer matches and isn't paid again; the refusal tells the true level.
    if (call.integer("OriLevel") != level) refuseAs(level == 0 ? "Open Error" : "Level Error", {{"Level", level}});
    // Opening leads to level 1, whatever NewLevel says.
    const int reached = level == 0 ? 1 : call.integer("NewLevel");
    if (reached <= level) refuse(notAllowed);
    const TableRow square = tables().mChessBoardTable.Row(posId);
    if (!square || !ChessRules::MayReach(tables(), posId, reached, playerLevel(call)) ||
        !isFeatureOpen(call, ChessRules::FeatureOf(posId)))
        refuseAs("Player Level Error");

    const ChessRules::Price price =
        level == 0 ? ChessRules::OpeningPrice(square) : ChessRules::RaisingPrice(square, level, reached);
    if (amountOf(call, price.currency) < price.amount) refuseAs("Money Error");
    take(call, price.currency, price.amount);
    setLevel(call, posId, reached);
    return withGems(call, ok({{"Money", balance(call, ItemIds::ToMoney(price.currency))}}));
}

/// The first squares are open and wait for heroes.
void openVeteransSquares(Call& call) {
    constexpr int openSquares = 4, level = 2;
    // A higher level is kept: 5 stays 5, while a closed square becomes 2.
    for (int posId = 1; posId <= openSquares; ++posId) setLevel(call, posId, std::max(levelOf(call, posId), level));
}

/// Every square that its level allows, raised halfway, with its heroes from the strongest down.
void fillInhabitantsBoard(Call& inhabitant) {
    const ValueList heroes = PlayerView(inhabitant, inhabitant.accountId()).heroes();
    for (const int posId : tables().mChessBoardTable.GetIDList()) {
        const int level = playerLevel(inhabitant);
        // Climbs until the next level is refused; 0 means that not even opening is allowed.
        int highest = 0;
        while (highest < level && ChessRules::MayReach(tables(), posId, highest + 1, level)) ++highest;
        if (highest == 0) continue;
        // Rounded up, so that an allowed square is at least open: 1 gives 1, and 7 gives 4. The
        // level comes first, since place refuses a closed square.
        setLevel(inhabitant, posId, (highest + 1) / 2);
        // Square 1 takes the first hero and square 2 the second; squares beyond the last hero get
        // none.
        if (heroes.hasIndex(posId - 1)) place(inhabitant, posId, valueAs<int>(heroes[posId - 1]["heroID"]));
    }
}

const VeteranShare veteranShare{openVeteransSquares};
const InhabitantShare inhabitantShare{fillInhabitantsBoard};
const BoardScore boardScore{"chessboard", [](const Call& call, const PlayerView& player) -> std::int64_t {
                                return chessPowerOf(call, player.ledger);
                            }};

const Routes routes{{"chess_board/loadchessboard", load},
                    {"chess_board/setherochessboard", setHero},
                    {"chess_board/upgradechessboard", upgrade},
                    {"chess_board/releaseallhero", releaseAll},
                    {"chess_board/equipallhero", equipAll}};

} // namespace

} // namespace server::chess
