#include "game/data/CommonData.h"
#include "game/model/heroes/HeroAlbum.h"
#include "game/model/items/Item.h"
#include "game/model/player/MainPlayer.h"
#include "game/rules/WingOwner.h"

PlayerBag::ParsedItem PlayerBag::ParseItem(const Item& item) {
    if (item.Amount < 1) return {};
    switch (item.Type) {
    case ItemType::HeroCard: return ReceiveHeroCards(item, item.Amount);
    case ItemType::Skin: return ReceiveSkins(item);
    case ItemType::Wing: return ReceiveWings(item);
    default:
        Owner().AddItem(item.ID, item.Amount, true);
        if (ItemIds::ToMoney(item.tableID) != EMoney::eCount || item.tableID == ItemIds::stamina ||
            item.tableID == ItemIds::playerExp)
            Owner().fnUpdateUI();
        return {};
    }
}

PlayerBag::ParsedItem PlayerBag::ReceiveHeroCards(const Item& card, int amount) {
    ParsedItem parsed{.heroID = card.ToHeroID()};
    HeroAlbum& album = *Owner().Heros;
    if (!album.GetHero(parsed.heroID))
        parsed.toHero = album.AddHero(make<Hero>(parsed.heroID, 1, 1, HeroData(parsed.heroID).m_iStartStar));
    const int spareCards = amount - parsed.toHero;
    parsed.toChip = spareCards > 0;
    if (parsed.toChip) {
        int soulItemID = 0, soulsPerCard = 0;
        card.ToChip(soulItemID, soulsPerCard);
        Owner().AddItem(soulItemID, truncateToInt(std::int64_t{soulsPerCard} * spareCards), true);
    }
    return parsed;
}

PlayerBag::ParsedItem PlayerBag::ReceiveSkins(const Item& skin) {
    const int heroID = HeroData(skin.Item_SubType).m_iDataMainID;
    const bool hasHero = Owner().GetHeroByID(heroID) != nullptr;
    const int spareCopies = skin.Amount - AddSkin(skin.Item_SubType);
    if (skin.Amount > 1) Owner().AddMoney(EMoney::eGemfree, std::int64_t{skin.ExtentionValue} * spareCopies);
    return {.heroID = hasHero ? heroID : 0, .toHero = true, .toSkin = hasHero};
}

bool PlayerBag::AddSkin(int skinID) {
    MainPlayer& player = Owner();
    const Ref<Hero> skin = make<Hero>(skinID, 1, 1, 1);
    if (!player.Heros->AddHero(skin)) return false;
    if (const Ref<Hero> hero = player.GetHeroByID(skin->m_HeroData.m_iDataMainID)) {
        hero->RefreshPower();
        player.QuestHeroPower(*hero);
    }
    return true;
}

PlayerBag::ParsedItem PlayerBag::ReceiveWings(const Item& wing) {
    const int heroID = HeroOfWing(TheTables(), wing.Item_SubType);
    const Ref<Hero> hero = Owner().GetHeroByID(heroID);
    if (!hero) {
        Owner().AddItem(wing.ID, wing.Amount, true);
        return {.heroID = heroID};
    }
    const bool isNew = !hero->m_iWing.contains(wing.Item_SubType);
    if (isNew) {
        hero->m_iWing.add(wing.Item_SubType);
        hero->RefreshPower();
    }
    const int spareCopies = wing.Amount - isNew;
    Owner().AddMoney(EMoney::eGemfree, std::int64_t{wing.ExtentionValue} * spareCopies);
    return {.toWings = spareCopies > 0};
}
