#include "game/model/special/ChessBoardManager.h"

#include "game/data/CommonData.h"
#include "game/model/ModelRequest.h"
#include "game/model/heroes/Hero.h"
#include "game/model/player/MainPlayer.h"

void ChessBoardManager::LoadChessBoard(const Completion& onLoaded) {
    ModelRequest::Loader("chess_board/loadchessboard").Send(this, &ChessBoardManager::Read, onLoaded);
}

void ChessBoardManager::getChessBoardAttr(const Squares& squares, AttributeMap& attr) {
    CommonData& data = TheTables();
    if (!data.IsVersionEnable(VersionControl::ChessBoard)) return;
    for (const auto& [id, square] : squares) {
        const TableRow row = data.mChessBoardTable.Row(square->PosID);
        const ItemAttribute attribute = CommonData::GetAttrType(row.Get("Attribute", ""));
        if (square->HeroID == 0 || square->Level == 0 || attribute == ItemAttribute::None) continue;
        const Ref<Hero> hero = ThePlayer().GetHeroByID(square->HeroID);
        const float share = (row.Get("OriginPer", 0.f) + (square->Level - 1) * row.Get("GrowingPer", 0.f)) / 100;
        attr[attribute] += hero ? truncateToInt(share * hero->GetOneTypeHeroAttrbute(attribute, false)) : 0;
    }
}

int ChessBoardManager::getChessBoardPower(bool isMy, ItemAttribute mainattr, EMainAttr emainattr) const {
    CommonData& data = TheTables();
    if (!data.IsVersionEnable(VersionControl::ChessBoard)) return 0;
    if (!isMy) return EnemyAddPower;
    AttributeMap bonus;
    getChessBoardAttr(ChessBoardData, bonus);
    return data.GetChangePower(bonus, mainattr, emainattr);
}

bool ChessBoardManager::GetChessBoardHint() const {
    CommonData& data = TheTables();
    return std::ranges::any_of(data.mChessBoardTable.GetIDList(), [&](int id) {
        const Ref<ChessBoard> square = ChessBoardData.valueOr(id);
        const TableRow next = data.mChessBoardUpgradeTable.Row(id, square ? square->Level + 1 : 1);
        return next && ThePlayer().Level() >= next.Get("OpenLevel", 0);
    });
}

void ChessBoardManager::Read(const CJsonValue& reply) {
    ChessBoardData.clear();
    for (const CJsonValue& square : reply.Entries("record")) {
        const int id = square.Get<int>("PosID");
        ChessBoardData[id] = make<ChessBoard>(id, square.Get<int>("Level"), square.Get<int>("HeroID"));
    }
}
