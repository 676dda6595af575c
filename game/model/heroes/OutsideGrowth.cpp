#include "game/model/heroes/OutsideGrowth.h"

#include "game/data/CommonData.h"
#include "game/model/heroes/Hero.h"
#include "game/model/player/Player.h"
#include "game/model/player/growth/FetterManager.h"
#include "game/model/player/growth/PlayerHeroes.h"
#include "game/model/relics/RelicRecord.h"
#include "game/model/special/ChessBoardManager.h"

OutsideGrowth OutsideGrowth::OfPlayer() {
    Player& player = ThePlayer();
    OutsideGrowth growth{.teamPowerLevel = The<PlayerHeroes>().teamPowerLevel,
                         .relics = player.relicRecord->record,
                         .bonds = &player.fetterManager->FetterRecord,
                         .bondRatePercent = FetterManager::RatePercent(),
                         .dragonSoulPower = Hero::GetDragonSoulPower()};
    ChessBoardManager::getChessBoardAttr(player.ChessBoardList->ChessBoardData, growth.chessAttributes);
    AttributeMap valued = growth.chessAttributes;
    growth.chessPower = TheTables().GetChangePower(valued, ItemAttribute::None, EMainAttr::None);
    return growth;
}

AttributeMap OutsideGrowth::AttributesOf(int heroID, EMainAttr mainAttr) const {
    AttributeMap attributes = Hero::GetTeamPowerAttr(teamPowerLevel);
    for (auto& [attribute, value] : attributes) value *= 100;
    AddAttributes(chessAttributes, attributes);
    RelicRecord::getAllAttr(attributes, mainAttr, relics);
    if (bonds) FetterManager::getFetterAttribute(heroID, *bonds, bondRatePercent, attributes);
    AddAttributes(formationAttributes, attributes);
    return attributes;
}

int OutsideGrowth::Power() const {
    return Hero::GetLevelTeamAddPower(teamPowerLevel) + chessPower + RelicRecord::getAllPower(relics) + dragonSoulPower;
}
