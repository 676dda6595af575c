/*
 * Plays random growth moves on a player through the same calls the game uses. riches() lists the
 * orders that stock the account, and draw() picks a kind of move and asks it for an Offer until
 * one holds a Move. A kind looks at the player's present state, gives an empty Offer if the move
 * can't be made, and otherwise returns the request's path with a closure that carries it out. The
 * closure keeps the choices already made, so it should run before anything else changes the
 * player. Enchanting spans two moves, linked by rolledPiece.
 */
#include "tests/game/model/player/RandomGrowth.h"

#include "game/data/CommonData.h"
#include "game/model/ModelRequest.h"
#include "game/model/heroes/HeroAlbum.h"
#include "game/model/heroes/HeroGroupList.h"
#include "game/model/items/ItemRankUpManager.h"
#include "game/model/items/ItemSale.h"
#include "game/model/player/bag/EnchantingManager.h"
#include "game/model/player/bag/PlayerItemActions.h"
#include "game/model/player/growth/FetterManager.h"
#include "game/model/player/growth/GrowingStampRecord.h"
#include "game/model/player/growth/PlayerGrowth.h"
#include "game/model/relics/RelicRecord.h"
#include "game/rules/ItemId.h"

namespace {

constexpr int expPotion = 1, staminaPotion = 2;
constexpr int dustItem = RuleOf(EMoney::eDust).itemID;

CommonData& gameData() { return *CommonData::Instance(); }

// An Action pairs an object with a function, as in {hero, &Hero::RefreshPower}. The object is left
// null here because the step captures whatever it needs.
template<class F> Action whenAccepted(F step) { return {nullptr, std::move(step)}; }

/// How many of an item a rich player has, by its row.
int stockOf(const TableRow& item) {
    switch (item.Get("Item_Type", ItemType::None)) {
    case ItemType::NewEquip: return 5;
    case ItemType::Relic: return 4;
    case ItemType::Orb: return 45; // used up by the second star, so that universal souls are needed
    case ItemType::Equip: return item.Get("Item_Rank", 1) == 1 ? 200 : 8;
    // Consumables without a subtype are left out, while those of subtype expPotion and
    // staminaPotion get 60 each.
    case ItemType::Consumables: return item.Get("Item_SubType", 0) != 0 ? 60 : 0;
    case ItemType::None:
    case ItemType::HeroCard:
    case ItemType::Skin:
    case ItemType::Wing:
    case ItemType::Rune: return 0;
    // Types not named above, such as both kinds of treasure box, are stocked here, which lets the
    // moves that open boxes find some.
    default: return 900;
    }
}

} // namespace

List<std::string> RandomGrowth::riches() {
    List<std::string> orders{"set profile.level 36", "give 1 9000000", "give 2 3000",  "set money.gem 30000",
                             "give 11 90000",        "give 12 90000",  "give 13 50000"};
    for (const int id : {700002, 700004, 700007, 700010, 700011, 710001}) orders.add(concat("give ", id));
    for (const int id : {610001, 610002, 522001, 522002}) orders.add(concat("give ", id, " 900"));
    for (const int id : gameData().mItemTable.GetIDList()) {
        const TableRow row = gameData().mItemTable.Row(id);
        const bool isPiece = row.Get("Item_Type", ItemType::None) == ItemType::NewEquip;
        // The remainder spreads pieces over enhance levels 0 to 2; an ID of 100 would give level
        // 1.
        const ItemId piece{.tableID = id, .rank = row.Get("Item_Rank", 1), .enhanceLevel = id % 3};
        // A stock of 0 fails the test, so no order is written for that item. Pieces are ordered by
        // their full text ID, since a bare table ID would lose the rank and enhance level.
        if (const int stock = stockOf(row))
            orders.add(concat("give ", isPiece ? piece.ToText() : concat(id), ' ', stock));
    }
    return orders;
}

// Draws a kind with equal chance per entry, so one listed twice comes up in 2 of 36 draws. The
// player must have active heroes, since many kinds use one without a check. Given that, setTeam
// refuses nothing, so the loop ends at the latest when it is drawn.
RandomGrowth::Move RandomGrowth::draw() {
    using G = RandomGrowth;
    // A kind is listed again where it takes many moves to open the next one.
    const List<Offer (G::*)()> kinds{
        &G::feedHero,         &G::shareExp,         &G::raiseSkill,     &G::raiseSkill,    &G::buySkillPoints,
        &G::raiseStar,        &G::raiseRank,        &G::fillRankSlot,   &G::chooseTalent,  &G::buyWings,
        &G::setTeam,          &G::drinkStamina,     &G::combine,        &G::combineByPlan, &G::sell,
        &G::openBox,          &G::pickFromBox,      &G::wearPiece,      &G::wearPiece,     &G::lockPiece,
        &G::rollEnchantments, &G::takeEnchantments, &G::rankUpPiece,    &G::rankUpBond,    &G::levelUpBond,
        &G::equipBond,        &G::raiseStamp,       &G::putRelicIn,     &G::putRelicsIn,   &G::raiseRelicLevel,
        &G::raiseRelicLevel,  &G::raiseRelicStar,   &G::raiseRelicStar, &G::rankUpRelic,   &G::grindRelic,
        &G::grindRelics};
    // Each try draws new heroes and items, so one refusal says little about the kind. Without
    // several tries, kinds that fit few items, such as combine, would seldom come up.
    constexpr int triesForKind = 20;
    while (true) {
        const auto kind = oneOf(kinds);
        for (int i = 0; i < triesForKind; ++i)
            if (const Offer offer = (this->*kind)()) return *offer;
    }
}

Ref<Hero> RandomGrowth::anyHero() { return oneOf(player.Heros->GetActiveHeroLists()); }

// Stacks with an amount below 1 are dropped, because the bag's list can hold them. Without a
// subType every subtype passes. The result may be empty.
List<Ref<Item>> RandomGrowth::stacksOf(ItemType type, std::optional<int> subType) const {
    List<Ref<Item>> stacks = player.GetItemLists();
    stacks.removeIf([=](const Ref<Item>& stack) {
        return stack->Amount < 1 || stack->Type != type || (subType && stack->Item_SubType != *subType);
    });
    return stacks;
}

// range() leaves out its upper bound, so this is an even choice between a piece in the bag and one
// worn by a hero. Callers must test the result for null.
Ref<Item> RandomGrowth::anyPiece() {
    return oneOf(random.range(0, 2) ? stacksOf(ItemType::NewEquip) : player.AllHeroEquipItem());
}

Ref<Relic> RandomGrowth::anyRelic() { return oneOf(player.relicRecord->record.values()); }

// Gives the hero first and the partner second, and the bond calls expect that order. The partner
// comes from the hero's table entry and need not be owned, which is why rankUpBond looks it up.
std::pair<int, int> RandomGrowth::anyCouple() {
    const int heroID = anyHero()->m_iHeroID;
    return {heroID, oneOf(gameData().mMainFetter.GetValueList<int>(heroID, "FetterHero"))};
}

// The cap depends on the player's level, not the hero's. If the table has no value it is 0, and
// feedHero then refuses every hero.
int RandomGrowth::heroLevelCap() const {
    return gameData().mUserLevelTable.GetValue(player.Level(), "HeroMaxLevel", 0);
}

// A worn piece is looked for in its hero's slot and any other in the bag, both by full ID. A piece
// that has since been sold, moved or renamed therefore counts as gone.
bool RandomGrowth::isStillThere(const Item& piece) const {
    return piece.belongHero ? piece.belongHero->m_listParts[piece.PartType]->ID() == piece.ID
                            : player.GetItemAmountByID(piece.ID) > 0;
}

// A piece's lock and enchantments are part of its ID, so changing them means giving it a new one.
// In the bag the old entry is replaced. A worn piece is changed in place, and RefreshItem must
// come before RefreshPower so that the hero's power is worked out from the new ID.
void RandomGrowth::renamePiece(const Ref<Item>& piece, const std::string& newID) {
    if (!piece->belongHero) return player.AddItemToItemBagAndDeleteOldItem(newID, piece->ID);
    piece->ID = newID;
    piece->RefreshItem();
    piece->belongHero->RefreshPower();
}

RandomGrowth::Offer RandomGrowth::feedHero() {
    const Ref<Hero> hero = anyHero();
    if (hero->m_iLevel >= heroLevelCap()) return {};
    // The number of taps and the potions are drawn when the move runs, not when it is offered, so
    // running a Move also advances the random sequence.
    const auto make = [=, this] {
        PlayerItemUse::ItemCounts used;
        for (int taps = random.range(1, 5); taps > 0; --taps) {
            const Ref<Item> potion = oneOf(stacksOf(ItemType::Consumables, expPotion));
            // Nothing leaves the bag during the taps, so the count in used has to hold them to the
            // stack: with 2 potions, a third tap is refused before AddExp can raise the hero. A
            // tap that AddExp turns down isn't counted either.
            if (used.valueOr(potion->ID) < potion->Amount && hero->AddExp(potion->ExtentionValue, heroLevelCap()))
                ++used[potion->ID];
        }
        player.UseEXPItemDict(hero->m_iHeroID, used);
    };
    return Move{"player/useitemdict", make, true};
}

// Spends one kind of potion on several heroes, where feedHero spends several kinds on one. The
// counts are therefore keyed by hero ID, and the potion's ID is passed beside them.
RandomGrowth::Offer RandomGrowth::shareExp() {
    const Ref<Item> potion = oneOf(stacksOf(ItemType::Consumables, expPotion));
    const auto make = [=, this] {
        Dictionary<int, int> used;
        // Each accepted tap takes its potion from the bag at once, so the loop tests the amount
        // again every time. A hero that can't take the experience still uses up a tap, and the
        // dictionary may end up empty.
        for (int taps = random.range(0, 4); taps > 0 && potion->Amount > 0; --taps) {
            const Ref<Hero> hero = anyHero();
            if (!hero->AddExp(potion->ExtentionValue, heroLevelCap())) continue;
            ++used[hero->m_iHeroID];
            player.DeleteItem(potion->ID, 1, true);
        }
        player.UseEXPItemDictbyHero(potion->ID, used);
    };
    return Move{"player/useexpitem", make, true};
}

RandomGrowth::Offer RandomGrowth::raiseSkill() {
    const Ref<Hero> hero = anyHero();
    const int slot = random.range(0, HeroData::SKILL_COUNT);
    // The gain is the least of a draw from 1 to 5, the points in hand and the levels left. A draw
    // of 4 with 3 points and 2 levels left gives 2; at the maximum level or without points it
    // falls below 1 and no move is offered.
    const int gain =
        std::min({random.range(1, 6), player.SkillPoint(), hero->MaxSkillLevel() - hero->m_iSkillLevel[slot]});
    if (gain < 1) return {};
    return Move{"hero/skilllevelup",
                [=, this] {
                    player.QuestUseSystem(QuestSystem::SkillLevelUp, gain);
                    // The call takes slots counted from 1 and the level to reach, not the gain:
                    // slot 0 at level 7 with a gain of 2 is passed as {1, 9}.
                    player.HeroSkillUp(hero->m_iHeroID, {{slot + 1, hero->m_iSkillLevel[slot] + gain}});
                },
                true};
}

RandomGrowth::Offer RandomGrowth::buySkillPoints() {
    if (player.IsSkillPointFull() || player.skill_point_count >= player.GetVIPService("BuySkillPoint")) return {};
    return Move{"player/buyskillpoint", [this] { player.BuySkillPoint(); }};
}

RandomGrowth::Offer RandomGrowth::raiseStar() {
    const Ref<Hero> hero = anyHero();
    // Universal souls have to cover just the shortfall: a cost of 50 with 45 own souls leaves 5.
    // The number is negative when the hero's own souls are more than enough.
    const int missingSouls = hero->StarUpCost() - player.GetSoulItemAmount(hero->m_iHeroID);
    // A table row for the next star is the test that the hero isn't at the top yet. The universal
    // soul to use depends on the present star.
    if (!gameData().mHeroStarGrowTable.HasKey(hero->m_iHeroID, hero->m_iStar + 1) ||
        !canPay(PlayerGrowth::UniversalSoulID(hero->m_iStar), missingSouls))
        return {};
    return Move{"hero/starup",
                [=, this] { player.HeroStarUp(hero->m_iHeroID, hero->m_iStar + 1, {hero, &Hero::RefreshPower}); }};
}

// Prices a rank as the items of all equipment slots together. The list is checked as a whole
// because two slots may ask for the same item, and checkItemList adds such entries up.
RandomGrowth::Offer RandomGrowth::raiseRank() {
    const Ref<Hero> hero = anyHero();
    List<Ref<Item>> price;
    for (int slot = 0; slot < HeroEquipment::EQUIPMENT_COUNT; ++slot)
        price.add(make<Item>(hero->m_HeroEquipment.m_iItemID[slot], hero->m_HeroEquipment.m_iItemCost[slot]));
    if (hero->m_iRank >= hero->MaxRank() || !player.checkItemList(price)) return {};
    return Move{"hero/rankup", [=, this] {
                    player.Heros->HeroRankUp(hero->m_iHeroID, hero->m_iRank + 1, {hero, &Hero::RefreshPower});
                }};
}

RandomGrowth::Offer RandomGrowth::fillRankSlot() {
    const Ref<Hero> hero = anyHero();
    const int slot = random.range(0, HeroEquipment::EQUIPMENT_COUNT);
    if (hero->m_listEquipment[slot].m_bEquip ||
        player.GetHeroEquipmentType(*hero, slot, false) != EquipmentSlotType::eHasItem)
        return {};
    return Move{"hero/equipitem", [=, this] { player.EquipItem(hero->m_iHeroID, slot, {hero, &Hero::RefreshPower}); }};
}

RandomGrowth::Offer RandomGrowth::chooseTalent() {
    const Ref<Hero> hero = anyHero();
    // The choice is 1 or 2. The slot also indexes TalentRankLimit, so that setting needs an entry
    // for each of the TALENT_COUNT slots.
    const int slot = random.range(0, Hero::TALENT_COUNT), choice = random.range(1, 3);
    if (hero->m_iRank < gameData().GetSettingList("TalentRankLimit")[slot]) return {};
    return Move{"hero/talent", [=, this] { player.Talent({{hero->m_iHeroID, {{slot, {choice}}}}}); }, true};
}

RandomGrowth::Offer RandomGrowth::buyWings() {
    const Ref<Hero> hero = anyHero();
    // Wing IDs are the hero's ID followed by a digit from 1 to 3, so hero 100 would have 1001 to
    // 1003.
    const int wingID = hero->m_iHeroID * 10 + random.range(1, 4);
    // The default of -1 marks a wing the table doesn't know, which keeps a price of 0 valid.
    const int price = gameData().mHeroWingAttribute.GetValue(wingID, "Cost", -1);
    if (price < 0 || hero->m_iWing.contains(wingID)) return {};
    // Payment, ownership and power change together in this callback, and power comes last because
    // it has to see the new wing.
    const Action wear = whenAccepted([=, this] {
        player.SpendGems(price);
        hero->m_iNowWing = hero->m_iWing.add(wingID);
        hero->RefreshPower();
    });
    return Move{"hero/buyherowings", [=, this] { player.Heros->BuyHeroWings(hero->m_iHeroID, wingID, wear); }};
}

RandomGrowth::Offer RandomGrowth::setTeam() {
    const int team = random.range(11, 14), slot = random.range(0, 3), heroID = anyHero()->m_iHeroID;
    return Move{"hero/setherogroup", [=, this] { player.HeroTeam->SetHeroGroup(team, {{slot, heroID}}); }};
}

RandomGrowth::Offer RandomGrowth::drinkStamina() {
    const Ref<Item> potion = oneOf(stacksOf(ItemType::Consumables, staminaPotion));
    if (!potion || !player.CheckStamina(potion->ExtentionValue, false)) return {};
    const auto make = [=, this] {
        player.DeleteItem(potion->ID, 1, true);
        player.UseItemByIDToServer({{potion->ID, 1}});
    };
    return Move{"player/useitemdict", make, true};
}

RandomGrowth::Offer RandomGrowth::combine() {
    const Item target(oneOf(gameData().mItemTable.GetIDList()));
    const auto isHeld = [this](const auto& material) { return canPay(material.key, material.value); };
    if (target.Type != ItemType::Equip || !target.IsNeedCombine() ||
        !std::ranges::all_of(target.CombineMaterial, isHeld))
        return {};
    // Keeps the table ID alone, since target is a local that is gone by the time the closure runs.
    return Move{"player/combineitem", [this, id = target.tableID] { player.CombineItem(id); }};
}

RandomGrowth::Offer RandomGrowth::combineByPlan() {
    const Item target(oneOf(gameData().mItemTable.GetIDList()));
    PlayerBag::CombinePlan plan;
    int cost = 0;
    if (target.Type != ItemType::Equip ||
        !player.IsItemCombineDictCost(target.ID, random.range(1, 7), false, plan, cost))
        return {};
    return Move{"player/combineitemdict", [=, this] { player.CombineItemDict(plan); }};
}

// Locked items and those without a price are refused. The amount is 1 to 3, cut down to what the
// stack holds.
RandomGrowth::Offer RandomGrowth::sell() {
    const Ref<Item> stack = oneOf(player.GetItemLists());
    if (stack->Amount < 1 || stack->Price < 1 || stack->iLock != 0) return {};
    const int amount = std::min(stack->Amount, random.range(1, 4));
    return Move{"player/sellitem", [=] { SellUnits(stack, amount, {}); }};
}

RandomGrowth::Offer RandomGrowth::openBox() {
    const Ref<Item> box = oneOf(stacksOf(ItemType::TreasureBox));
    const int amount = random.range(1, 4);
    // What the boxes held is known only from the reply, so both the boxes and the drops are booked
    // there. The droplist maps item IDs to counts.
    const auto read = [=, this](const CJsonValue& reply) {
        player.DeleteItem(box->ID, amount, true);
        for (const auto& [id, count] : CJsonValue::NamedIntegers(reply["droplist"])) player.ParseItem(Item(id, count));
    };
    const ValueMap body{{"item_id", box->ID}, {"item_amount", concat(amount)}};
    return Move{"player/useitem", [=] { ModelRequest("player/useitem", body).Send(read, {}); }};
}

RandomGrowth::Offer RandomGrowth::pickFromBox() {
    const Ref<Item> box = oneOf(stacksOf(ItemType::SelfChooseTreasureBox));
    const Ref<Item> picked = oneOf(PlayerItemActions::GetSelfChooseTreasureBox(box->tableID).values());
    // Unlike in openBox, the item is chosen before sending, so it can be booked without reading
    // the reply.
    const Action book = whenAccepted([=, this] {
        player.DeleteItem(box->ID, 1, true);
        player.ParseItem(*picked);
    });
    const ValueMap body{{"item_id", box->ID}, {"item_amount", "1"}, {"ChooseItemID", concat(picked->tableID)}};
    return Move{"player/useitem", [=] { ModelRequest("player/useitem", body).Send(book); }};
}

/// On two heroes only, so that their slots fill up and pieces are exchanged.
RandomGrowth::Offer RandomGrowth::wearPiece() {
    // The index is 0 or 1, so the player needs at least two active heroes.
    const Ref<Hero> hero = player.Heros->GetActiveHeroLists()[random.range(0, 2)];
    const int slot = random.range(0, Hero::PartType::Count);
    const Ref<Item> worn = hero->m_listParts[slot]->GetItem();
    const Ref<Item> piece = oneOf(player.GetPartEquipList(hero->m_iHeroID, slot));
    // If something is worn, one draw in three takes it off.
    const bool takesOff = worn && random.range(0, 3) == 0;
    // Taking off needs no candidate, so piece may be null in that case, and the closure reads its
    // ID only when putting one on. Otherwise the hero must have reached the piece's level.
    if (!takesOff && (!piece || piece->UseLevel > hero->m_iLevel)) return {};
    return Move{"hero/equippart", [=, this] {
                    player.HeroEquipPart(worn, hero->m_iHeroID, slot, takesOff ? "" : piece->ID, {}, hero->Power(),
                                         hero->m_iStar, hero->Power());
                }};
}

RandomGrowth::Offer RandomGrowth::lockPiece() {
    const Ref<Item> piece = anyPiece();
    if (!piece) return {};
    // The new ID is the first fullLength characters followed by the lock digit, and 1 - iLock
    // turns 0 into 1 and 1 into 0.
    const std::string newID = concat(piece->ID.substr(0, ItemId::fullLength), 1 - piece->iLock);
    const Action book = whenAccepted([=, this] { renamePiece(piece, newID); });
    // Worn pieces and pieces in the bag go through different requests, but both can share one
    // callback, because renamePiece tells the two cases apart.
    if (const Ref<Hero> wearer = piece->belongHero)
        return Move{"hero/changepart",
                    [=, this] { player.LockItemHero(wearer->m_iHeroID, piece->PartType, newID, book); }};
    return Move{"item/lockItem", [=, this] { player.LockItem(piece->ID, newID, book); }};
}

RandomGrowth::Offer RandomGrowth::rollEnchantments() {
    const Ref<Item> piece = anyPiece();
    if (!piece) return {};
    const TableRow row = gameData().mEnchantingCostTable.Row(piece->iRank);
    List<Ref<Item>> price;
    for (const char column : {'A', 'B', 'C'})
        price.add(make<Item>(row.Get(concat("Material", column), 0), row.Get(concat("Amount", column), 0)));
    if (!player.checkItemList(price)) return {};
    const Action pay = whenAccepted([=, this] {
        player.DeleteItems(price);
        // Remembers the piece as a separate Item made from its ID at this moment. Later changes to
        // the original don't reach it, so isStillThere can notice them. The wearer is set by hand
        // because the ID alone doesn't give it.
        rolledPiece = make<Item>(piece->ID);
        rolledPiece->belongHero = piece->belongHero;
    });
    return Move{"hero/useenchanting", [=, this] {
                    player.enchantingManager->UseEnchanting(piece->ID, piece->belongHero, piece->PartType, pay);
                }};
}

// Second half of enchanting: it needs a roll accepted earlier and a piece that has kept its ID
// since. Otherwise there is nothing to put the new enchantments on.
RandomGrowth::Offer RandomGrowth::takeEnchantments() {
    if (!rolledPiece || !isStillThere(*rolledPiece)) return {};
    const Action book = whenAccepted([this] {
        // Both values are cleared as they are read, so one roll can't be taken twice: the next
        // offer finds rolledPiece null and refuses until another roll is accepted.
        renamePiece(std::exchange(rolledPiece, nullptr), std::exchange(player.enchantingManager->enchantingString, ""));
        player.enchantingManager->isEnchanting = false;
    });
    return Move{"hero/confirmenchanting", [=, this] {
                    player.enchantingManager->ConfirmEnchanting(rolledPiece->ID, rolledPiece->belongHero,
                                                                concat(rolledPiece->PartType), book);
                }};
}

RandomGrowth::Offer RandomGrowth::rankUpPiece() {
    const Ref<Item> piece = anyPiece();
    if (!piece || piece->item_RankUpItemID == 0) return {};
    List<Ref<Item>> materials;
    // Materials are listed one entry per unit. If the piece itself comes from a stack, one unit is
    // held back so that it isn't spent on its own rank: a stack of 5 gives 4 entries.
    for (const Ref<Item>& stack : stacksOf(ItemType::NewEquip))
        if (stack->item_RankUpItemID == piece->tableID && stack->iLock == 0)
            materials.append(List<Ref<Item>>(stack->Amount - (stack == piece), stack));
    if (materials.size() < piece->item_RankUpItemAmount) return {};
    // Cuts the list to the exact number asked for, as the manager is handed all of it.
    materials.resize(piece->item_RankUpItemAmount);

    const auto make = [=, this] {
        // UseItemRankUp takes no arguments and works from these fields, so they must all be set
        // before the call.
        ItemRankUpManager& manager = *player.itemRankUpManager;
        manager.mainItem = piece;
        manager.itemID = piece->ID;
        manager.hero = piece->belongHero;
        manager.index = piece->PartType;
        manager.itemRankUpChooseList = materials;
        manager.UseItemRankUp();
    };
    return Move{"hero/useitemrankup", make};
}

RandomGrowth::Offer RandomGrowth::rankUpBond() {
    const auto [heroID, partnerID] = anyCouple();
    const Ref<Hero> partner = player.GetHeroByID(partnerID);
    const Ref<Fetter> bond = player.fetterManager->FindBond(heroID, partnerID);
    if (!partner) return {};
    // A missing bond passes, since the first RankUP creates it, and the material list is then
    // empty. An existing one must be below its highest rank, and the partner needs enough stars.
    if (bond && (bond->Rank >= gameData().mMainFetter.GetValue(heroID, 0, "FetterMaxColor", 0) ||
                 !FetterManager::CanRankUp(heroID, partnerID, bond->Rank, partner->m_iStar)))
        return {};
    const auto materials = bond ? FetterManager::getMatList(heroID, partnerID, bond->Rank) : List<Ref<Item>>();
    return Move{"hero/fetterherorankup", [=, this] { player.fetterManager->RankUP(heroID, partnerID, materials); }};
}

RandomGrowth::Offer RandomGrowth::levelUpBond() {
    const auto [heroID, partnerID] = anyCouple();
    const Ref<Fetter> bond = player.fetterManager->FindBond(heroID, partnerID);
    const int gain = random.range(1, 4);
    // Tests the last step of the gain: from level 4 with a gain of 3, that is the step at level 6.
    if (!bond || !FetterManager::CanLevelUp(bond->Level + gain - 1)) return {};
    const auto make = [=, this] {
        FetterManager& bonds = *player.fetterManager;
        // The cost is read again on each pass, because LevelUP raises the bond and the next level
        // has its own price.
        for (int i = 0; i < gain; ++i) bonds.LevelUP(heroID, partnerID, FetterManager::getLevelCost(bond->Level));
        // The three lists run in parallel, one entry each per bond, and must be filled before
        // SendLevelUp.
        bonds.heroIDList.add(heroID);
        bonds.FetterIDList.add(partnerID);
        bonds.LevelsList.add(gain);
        bonds.isNeedSend = true;
        bonds.SendLevelUp();
    };
    return Move{"hero/fetterherolevelup", make};
}

RandomGrowth::Offer RandomGrowth::equipBond() {
    const auto [heroID, partnerID] = anyCouple();
    const Ref<Fetter> bond = player.fetterManager->FindBond(heroID, partnerID);
    // Taking a bond off is open at any time; putting one on needs the manager's consent.
    if (!bond || (!bond->Equip && !player.fetterManager->checkCanEquip(heroID))) return {};
    const auto make = [=, this] {
        FetterManager& bonds = *player.fetterManager;
        // The pair must be read before the change, because SendEquip is given what was equipped
        // earlier.
        const auto [first, second] = bonds.EquippedPair(heroID);
        if (bond->Equip) bonds.UnEquip(heroID, partnerID);
        else bonds.Equip(heroID, partnerID);
        bonds.SendEquip(heroID, first, second);
    };
    return Move{"hero/fetterheroequip", make};
}

// The materials are listed when the move is offered, and the callback deducts that same list, so
// the price paid is the one that was checked.
RandomGrowth::Offer RandomGrowth::raiseStamp() {
    const int id = random.range(0, GrowingStampRecord::BuildID::count);
    const List<Ref<Item>> materials = player.growingStampRecord->GetMaterialList(id);
    if (!player.checkItemList(materials)) return {};
    const Action pay = whenAccepted([=, this] { player.DeleteItems(materials); });
    return Move{"stamp/upgradeStamp", [=, this] { player.growingStampRecord->upgrade(id, pay); }};
}

RandomGrowth::Offer RandomGrowth::putRelicIn() {
    const Ref<Item> relic = oneOf(stacksOf(ItemType::Relic));
    if (!relic) return {};
    const Action book = whenAccepted([=, this] { player.DeleteItem(relic->ID, 1, true); });
    return Move{"relic/changeRelic",
                [=, this] { player.relicRecord->ChangeRelic(relic->iNewEquipType, relic->tableID, book); }};
}

// Draws three times but keeps one relic per type. A later draw of the same type replaces the
// earlier one, so the request carries one to three relics.
RandomGrowth::Offer RandomGrowth::putRelicsIn() {
    Dictionary<int, int> equips;
    for (int i = 0; i < 3; ++i)
        if (const Ref<Item> relic = oneOf(stacksOf(ItemType::Relic))) equips[relic->iNewEquipType] = relic->tableID;
    if (equips.empty()) return {};
    return Move{"relic/equipAllRelic", [=, this] { player.relicRecord->EquipAllRelic(equips); }};
}

RandomGrowth::Offer RandomGrowth::raiseRelicLevel() {
    const Ref<Relic> relic = anyRelic();
    if (!relic || relic->level >= relic->getMaxLevel() || !canPay(dustItem, relic->getLevelCost())) return {};
    // A relic that has reached a break can't gain levels until it is broken through, so the same
    // kind offers one request or the other. A break needs its own materials besides the dust
    // tested above.
    if (!relic->IsNeedLvBreak())
        return Move{"relic/upgradeRelicLevel",
                    [=, this] { player.relicRecord->UpgradeRelicLevel(relic->id, oneOf<int>({1, 10})); }};
    if (!player.checkItemList(RelicRecord::getBreakMatList(relic->getLevelBreakMid()))) return {};
    return Move{"relic/relicLvBreak", [=, this] { player.relicRecord->RelicLevelBreak(relic->id); }};
}

// Follows raiseRelicLevel with star limits, costs and materials, except that it asks for 10 steps
// each time.
RandomGrowth::Offer RandomGrowth::raiseRelicStar() {
    const Ref<Relic> relic = anyRelic();
    if (!relic || relic->star >= relic->getMaxStar() || !canPay(dustItem, relic->getStarCost())) return {};
    if (!relic->IsNeedStarBreak())
        return Move{"relic/upgradeRelicStar", [=, this] { player.relicRecord->UpgradeRelicStar(relic->id, 10); }};
    if (!player.checkItemList(RelicRecord::getBreakMatList(relic->getStarBreakMid()))) return {};
    return Move{"relic/relicStarBreak", [=, this] { player.relicRecord->RelicStarBreak(relic->id); }};
}

RandomGrowth::Offer RandomGrowth::rankUpRelic() {
    const Ref<Relic> relic = anyRelic();
    // The Item is built just to read the subtype of the relic's table row; subtype 0 can't be
    // ranked up.
    if (!relic || Item(relic->itemID).Item_SubType == 0 ||
        !player.checkItemList(player.relicRecord->getRankUPMat(relic->id)))
        return {};
    return Move{"relic/upgradeRelicRank", [=, this] { player.relicRecord->UpgradeRelicRank(relic->id); }};
}

RandomGrowth::Offer RandomGrowth::grindRelic() {
    const Ref<Item> relic = oneOf(stacksOf(ItemType::Relic));
    if (!relic) return {};
    const Action book = whenAccepted([=, this] { player.DeleteItem(relic->ID, 1, true); });
    return Move{"relic/breakRelic", [=, this] { player.relicRecord->BreakRelic(relic->tableID, book); }};
}

/// Never the lowest rank, so that some are left for the other moves.
RandomGrowth::Offer RandomGrowth::grindRelics() {
    // This relic only supplies the rank to grind. The stacks are listed again when the move runs,
    // so the call gets the bag as it is then.
    const Ref<Item> relic = oneOf(stacksOf(ItemType::Relic));
    if (!relic || relic->iRank == 1) return {};
    return Move{"relic/breakAllRelic",
                [=, this] { player.relicRecord->BreakAllRelic({relic->iRank}, stacksOf(ItemType::Relic)); }};
}
