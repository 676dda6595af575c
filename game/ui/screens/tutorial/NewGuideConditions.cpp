#include "game/data/CommonData.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/heroes/Hero.h"
#include "game/model/heroes/HeroAlbum.h"
#include "game/model/heroes/HeroGroupList.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerCounters.h"
#include "game/model/player/PlayerSignIn.h"
#include "game/model/player/growth/FetterManager.h"
#include "game/model/player/growth/PlayerHeroHints.h"
#include "game/model/player/growth/PlayerHeroes.h"
#include "game/model/pvp/FormationPVPManager.h"
#include "game/model/quests/NewGuide.h"
#include "game/model/quests/QuestRecord.h"
#include "game/model/relics/RelicRecord.h"
#include "game/model/store/GiftsManager.h"
#include "game/ui/framework/CUIManager.h"

namespace LessonTests {
namespace {

using Row = const NewGuide::NewGuideCondition&;
using Test = bool (*)(Row);

template<Test test> bool Not(Row row) { return !test(row); }
/// A question about the row's hero, with the answer for a hero that the player doesn't own.
template<bool (*test)(const Hero&, int value), bool withoutHero = false> bool OfHero(Row row) {
    const Ref<Hero> hero = row.GetHero();
    return hero ? test(*hero, row.m_iValue) : withoutHero;
}

bool HasHadLesson(Row row) { return NewGuide::Instance()->IsInFinishList(row.m_iValue); }
bool HasLevel(Row row) { return ThePlayer().Level() >= row.m_iValue; }
bool OwnsHero(Row row) { return ThePlayer().GetHeroByID(row.m_iValue) != nullptr; }
bool HasClearRecord(Row row) { return ThePlayer().GetStageRecordData(row.m_iValue, "Clear") != 0; }

bool HasCleared(Row row) {
    const BattleInfo& lastBattle = *BattleInfo::Instance();
    return (!lastBattle.ClearInfo.empty() && lastBattle.levelID == row.m_iValue) || HasClearRecord(row);
}

bool HasClearedQuest(Row row) { return ThePlayer().questrecord->IsQuestClear(row.m_iValue); }

template<bool worn> bool PartIs(const Hero& hero, int index) {
    return hero.m_listParts.hasIndex(index) && hero.m_listParts[index]->IsEquiped() == worn;
}

template<bool filled> bool SlotIs(const Hero& hero, int slot) {
    return hero.m_listEquipment.hasIndex(slot) && hero.m_listEquipment[slot].m_bEquip == filled;
}

bool CanFillSlot(const Hero& hero, int slot) {
    const List<int>& items = hero.m_HeroEquipment.m_iItemID;
    return SlotIs<false>(hero, slot) && items.hasIndex(slot) && ThePlayer().GetItemAmountByID(items[slot]) > 0;
}

bool HasItemForSlot(const Hero& hero, int slot) { return SlotIs<true>(hero, slot) || CanFillSlot(hero, slot); }

bool CanFillAnySlot(const Hero& hero, int) {
    for (int slot = 0; slot < hero.m_listEquipment.size(); ++slot)
        if (CanFillSlot(hero, slot)) return true;
    return false;
}

bool SlotHasNoLevel(const Hero& hero, int slot) {
    return hero.m_listEquipment.hasIndex(slot) && hero.m_listEquipment[slot].m_iLevel < 1;
}

bool SkillIsUntrained(const Hero& hero, int skill) {
    return hero.m_iSkillLevel.hasIndex(skill) && hero.m_iSkillLevel[skill] == 1;
}

bool HasPieceFor(const Hero& hero, int slot) { return The<PlayerHeroHints>().IsHeroEquipHint(hero.m_iHeroID, slot); }

bool LevelIs(const Hero& hero, int level) { return hero.m_iLevel == level; }
bool RankIsAtMost(const Hero& hero, int rank) { return hero.m_iRank <= rank; }
bool StarIsAtMost(const Hero& hero, int star) { return hero.m_iStar <= star; }
bool SkinsAreOpen(const Hero& hero, int) { return The<PlayerHeroes>().IsHeroSkinOpen(hero); }
bool WingsAreOpen(const Hero& hero, int) { return The<PlayerHeroes>().IsHeroWingOpen(hero); }

bool IsInTeam(Row row) {
    const Ref<HeroGroup> team = ThePlayer().HeroTeam->m_GroupList.valueOr(row.m_iValue);
    return team && team->m_Group.values().findIf([&row](GroupInfo member) { return member.m_iID == row.m_iParam; });
}

bool TeamHasRoom(Row row) { return The<PlayerHeroes>().GetTeamCount(row.m_iValue) != HeroGroup::GROUP_SIZE; }

bool TeamCouldGrow(Row row) {
    return TeamHasRoom(row) && The<PlayerHeroes>().GetTeamCount(row.m_iValue) != ThePlayer().Heros->GetHeroAmount();
}

bool RelicPlaceIsEmpty(Row row) {
    const Ref<Relic> relic = ThePlayer().relicRecord->record.valueOr(row.m_iValue);
    return !relic || relic->itemID == 0;
}

template<int Relic::* growth> bool RelicIsAtMost(Row row) {
    const Ref<Relic> relic = ThePlayer().relicRecord->record.valueOr(row.m_iParam);
    return relic && (*relic).*growth <= row.m_iValue;
}

bool HasBonded(Row row) {
    return std::ranges::any_of(
        ThePlayer().fetterManager->FetterRecord.valueOr(row.m_iParam),
        [&row](const Ref<Fetter>& bond) { return bond->HeroID == row.m_iValue || bond->Level >= 2; });
}

bool FormationFits(Row row) { return (row.m_iValue == 0) == ThePlayer().FormationPVPInfor->HeroInforList.empty(); }

bool WindowIsOnTop(Row row) {
    // What that window teaches needs room for one more piece.
    if (row.m_sParam == "UIBackpackEquip(Clone)" && !ThePlayer().IsNewEquipItemBagNotFull()) return false;
    return TheWindows().GetUIName() == row.m_sParam;
}

constexpr std::pair<std::string_view, Test> kinds[] = {
    {"NewGuide", HasHadLesson},
    {"NoNewGuide", Not<HasHadLesson>},
    {"Hero", OwnsHero},
    {"NoHero", Not<OwnsHero>},
    {"NoWing", [](Row row) { return !The<PlayerHeroes>().HasHeroWing(row.m_iValue); }},
    {"Item", [](Row row) { return ThePlayer().GetItemAmountByID(row.m_sParam) >= row.m_iValue; }},
    {"NoItem", [](Row row) { return ThePlayer().GetItemAmountByID(row.m_sParam) <= row.m_iValue; }},
    {"Stage", HasCleared},
    {"NoStage", Not<HasClearRecord>},
    {"Quest", HasClearedQuest},
    {"NoQuest", Not<HasClearedQuest>},
    {"Level", HasLevel},
    {"HeroPart", OfHero<PartIs<true>>},
    {"NoHeroPart", OfHero<PartIs<false>>},
    {"Stamina", [](Row row) { return std::cmp_greater_equal(ThePlayer().Stamina(), row.m_iValue); }},
    {"Coin", [](Row row) { return std::cmp_greater_equal(ThePlayer().Coin(), row.m_iValue); }},
    {"Gem", OfHero<SlotIs<true>>},
    {"NoGem", OfHero<SlotIs<false>>},
    {"GemOrItem", OfHero<HasItemForSlot>},
    {"PieceFor", OfHero<HasPieceFor>},
    {"AnyGemNoEquip", OfHero<CanFillAnySlot>},
    {"EquipmentLevel0", OfHero<SlotHasNoLevel>},
    {"NoTeamMember", Not<IsInTeam>},
    {"NoTeamFull", TeamHasRoom},
    {"NoTeamFullOrNoAllInTeam", TeamCouldGrow},
    {"HeroLevel", OfHero<LevelIs, true>},
    {"HeroRank", OfHero<RankIsAtMost>},
    {"HeroStar", OfHero<StarIsAtMost>},
    {"SkillLevel1", OfHero<SkillIsUntrained>},
    {"LoginGift", [](Row) { return The<PlayerSignIn>().FirstLogin() == 0; }},
    {"NewGuideGift", [](Row) { return The<PlayerSignIn>().guidegiftstate == 0; }},
    {"FirstCharge", [](Row) { return NewGuide::HasFirstCharge(); }},
    {"LevelGift", [](Row) { return NewGuide::HasLevelGift(); }},
    {"GiftPack", [](Row) { return ThePlayer().giftManager->SellsNewcomerPack(); }},
    {"NoGemWish", [](Row) { return The<PlayerCounters>().gachaone == 0; }},
    {"TeamPowerLevel", [](Row row) { return The<PlayerHeroes>().teamPowerLevel <= row.m_iValue; }},
    {"AnySkinOrLevel", [](Row row) { return HasLevel(row) || The<PlayerHeroes>().IsAnyHeroSkinOpen(); }},
    {"AnyHeroSkinOrLevel", [](Row row) { return HasLevel(row) || OfHero<SkinsAreOpen, true>(row); }},
    {"AnyHeroWingOrLevel", [](Row row) { return HasLevel(row) || OfHero<WingsAreOpen, true>(row); }},
    {"NoRelicUsed", [](Row) { return ThePlayer().relicRecord->record.empty(); }},
    {"NoRelicEquip", RelicPlaceIsEmpty},
    {"NoRelicLevel", RelicIsAtMost<&Relic::level>},
    {"NoRelicStar", RelicIsAtMost<&Relic::star>},
    {"NoFetter", Not<HasBonded>},
    {"FormationTeam", FormationFits},
    {"OpenUI", WindowIsOnTop},
    {"HasButton", [](Row row) { return NewGuide::Instance()->m_dictButtonList.contains(row.m_sParam); }},
    {"InLobby", [](Row) { return TheWindows().getWindowCount() == 0; }},
};

} // namespace
} // namespace LessonTests

NewGuide::NewGuideCondition::NewGuideCondition(int conditionID, int index) {
    const TableRow row = TheTables().mNewGuideConditionTable.Row(conditionID, index);
    m_sType = row.Get("Type", "");
    m_sParam = row.Get("Param", "");
    m_iParam = parseInt(m_sParam).value_or(0);
    m_iValue = row.Get("Value", 0);
    for (const auto& [kind, test] : LessonTests::kinds)
        if (kind == m_sType) m_test = test;
}

Ref<Hero> NewGuide::NewGuideCondition::GetHero() const { return ThePlayer().GetHeroByID(m_iParam); }

NewGuide::Conditions::Conditions(int conditionID)
    : m_iCondition(conditionID),
      m_rows(TheTables().mNewGuideConditionTable.MakeRecords<NewGuideCondition>(conditionID)) {}

bool NewGuide::Conditions::IsCondition() const { return std::ranges::all_of(m_rows, &NewGuideCondition::IsCondition); }
