#include "engine/widgets/text/Translations.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/heroes/Hero.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/store/StoreIAP.h"
#include "game/rules/QuestTypes.h"

namespace {

/// Text keys are given here by the number behind "UI"; 0 stands for no text.
/// The key of `value` when the values from `first` to `last` have the keys from `firstKey` on.
int KeyInRun(int value, int first, int last, int firstKey) {
    return value >= first && value <= last ? firstKey + value - first : 0;
}

std::string TextFor(int value, const Dictionary<int, int>& keys) { return NumberedText(keys.valueOr(value)); }

std::string SystemNameText(int system) {
    return NumberedText(system <= 17 ? KeyInRun(system, 1, 17, 190035) : KeyInRun(system, 18, 26, 190118));
}

/// These systems count an amount that is spent, not the times they are used.
bool IsSpending(int system) { return system == 13 || (system >= 18 && system <= 25); }

std::string StageTypeText(int type) {
    return TextFor(
        type, {{10, 190053}, {11, 190054}, {1011, 190055}, {20, 190056}, {30, 190057}, {40, 190058}, {50, 190059}});
}

/// From white, which is 1, to gold.
std::string GradeColorText(int grade) {
    return TextFor(grade, {{1, 190068}, {2, 190069}, {3, 190071}, {4, 190074}, {5, 190078}});
}

std::string RelicRankText(int rank) { return rank == 6 ? NumberedText(190148) : GradeColorText(rank); }

/// A text with what goes into its placeholders, in this order.
struct ConditionLine {
    int key = 0;
    List<std::pair<const char*, std::string>> values;
    bool showsCount = true; ///< "%min" and "%max" are filled in too
};

/// Words the conditions of quests.
class ConditionWriter {
public:
    ConditionWriter(CommonData& data, const QuestCondition& condition)
        : data(data), type(static_cast<QuestType>(condition.m_iType)), param(condition.m_iParam),
          value(condition.m_iValue) {}

    ConditionLine Line() const;

private:
    /// Most lines show the target as "%number".
    ConditionLine Counted(int key, List<std::pair<const char*, std::string>> values = {}) const {
        values.add({"%number", concat(value)});
        return {key, std::move(values)};
    }
    ConditionLine StageLine() const;
    ConditionLine RelicLine(int oneRelicKey, int everyRelicKey) const;

    std::string LevelName() const { return Translations::text(data.mLevelTable.GetValue(param, "LevelNameID", "")); }
    std::string NameOfItem() const { return make<Item>(param, 1)->Name; }
    std::string HeroText(const char* label) const {
        return Translations::text(data.mHeroTable.GetValue(param, label, ""));
    }
    std::string HeroName() const;
    std::string RelicName() const;
    std::string ProductMoney() const;

    static constexpr int relicCount = 8;

    CommonData& data;
    const QuestType type;
    const int param;
    const int value;
};

ConditionLine ConditionWriter::Line() const {
    const std::string target = concat(value);
    switch (type) {
    case QuestType::PlayerLevel: return {190017, {{"%level", target}}};
    case QuestType::ChargeMoney: return {190096, {{"%money", target}}};
    case QuestType::PlayedDays: return {190095, {{"%day", target}}};
    case QuestType::VIPLevel: return {190016, {{"%vip", target}}};
    case QuestType::UseSystem: return Counted(IsSpending(param) ? 190127 : 190014, {{"%type", SystemNameText(param)}});
    case QuestType::StaticUseSystem:
        return Counted(IsSpending(param) ? 190128 : 190089, {{"%type", SystemNameText(param)}});
    case QuestType::StageRecord: return Counted(190013, {{"%levelname", LevelName()}});
    case QuestType::Stage: return StageLine();
    case QuestType::StageTypeRecord:
    case QuestType::StageType: return Counted(190052, {{"%type", StageTypeText(param)}});
    case QuestType::FullStarStageCount:
        return Counted(190060, {{"%type", NumberedText(KeyInRun(param, 1, 2, 190053))}});
    case QuestType::DamageRecord: return Counted(190061);
    case QuestType::CharacterMainAttrCount:
        return Counted(190062, {{"%type", NumberedText(KeyInRun(param, 0, 4, 190063))}});
    case QuestType::CharacterRankCount: return Counted(190100, {{"%rank", concat(param)}});
    case QuestType::CharacterLevel: return {190027, {{"%hero", HeroName()}, {"%level", target}}};
    case QuestType::ARAMCount: return Counted(190029, {{"%type", NumberedText(KeyInRun(param, 0, 1, 190079))}});
    case QuestType::HadStarHero:
        return Counted(190012, {{"%color", GradeColorText(param / 5 + 1)}, {"%star", concat(param % 5)}});
    case QuestType::HadHero:
        return {190015, {{"%heroname", HeroText("HeroTitleID") + HeroText("HeroNameID")}, {"%max", "1"}}};
    case QuestType::AramBestRank: return {190030, {{"%type", NumberedText(KeyInRun(value, 1, 4, 190081))}}, false};
    case QuestType::GetItem: return Counted(190031, {{"%item", NameOfItem()}});
    case QuestType::UseItem: return Counted(190087, {{"%item", NameOfItem()}});
    case QuestType::StaticGetItem: return Counted(190090, {{"%item", NameOfItem()}});
    case QuestType::HadEnchanceItem: return Counted(190085, {{"%rank", concat(param)}});
    case QuestType::HeroPower:
        if (param == 0) return {190022, {{"%power", target}}};
        return {190086, {{"%hero", HeroName()}, {"%power", target}}};
    case QuestType::ArenaBestRank: return {190024, {{"%rank", target}}};
    case QuestType::ExpeditionLevel: return {190026, {{"%level", target}}};
    case QuestType::AramBreak: return Counted(190088);
    case QuestType::ChargeMoneyCount: return Counted(190028, {{"%money", ProductMoney()}});
    case QuestType::ExpeditionBestLevel: return Counted(190091);
    case QuestType::GainGuildPoint: return Counted(param == 0 ? 190112 : 190113);
    case QuestType::ResetCaveTimes:
        return Counted(190136, {{"%type", NumberedText(param == 0 ? 190137 : KeyInRun(param, 2001, 2003, 190138))}});
    case QuestType::TeamPowerLevel: return Counted(190141);
    case QuestType::getRelicDust: return Counted(190142);
    case QuestType::relicLevel: return RelicLine(190143, 190144);
    case QuestType::relicStar: return RelicLine(190145, 190146);
    case QuestType::relicRank:
        if (param > relicCount) return {190148, {{"%color", RelicRankText(param - relicCount)}}};
        return {190147, {{"%type", RelicName()}, {"%color", RelicRankText(value)}}, false};
    case QuestType::mineWar: return Counted(KeyInRun(param, 0, 3, 190149));
    case QuestType::formationPvP: return Counted(KeyInRun(param, 0, 3, 190153));
    case QuestType::endlessDungeon: return Counted(KeyInRun(param, 0, 5, 190157));
    default: return {};
    }
}

ConditionLine ConditionWriter::StageLine() const {
    const auto line = [this](int key, int typeKey) {
        return Counted(key, {{"%type", NumberedText(typeKey)}, {"%levelname", LevelName()}});
    };
    switch (BattleInfo::getLevelBattleType(param)) {
    case Game::BattleType::ARAMStory: return line(190134, 190130);
    case Game::BattleType::Elite: return line(190013, 190116);
    default: return line(190013, 190115);
    }
}

ConditionLine ConditionWriter::RelicLine(int oneRelicKey, int everyRelicKey) const {
    return param == relicCount + 1 ? Counted(everyRelicKey) : Counted(oneRelicKey, {{"%type", RelicName()}});
}

std::string ConditionWriter::HeroName() const {
    const Ref<Hero> owned = ThePlayer().GetHeroByID(param);
    return owned ? owned->Name() : HeroText("HeroNameID");
}

std::string ConditionWriter::RelicName() const {
    const List<int> relics = data.GetSettingList("RelicApproach");
    if (param < 1 || param > relics.size()) return "";
    return Translations::text(data.mItemTable.GetValue(relics[param - 1], "Item_Name", ""));
}

std::string ConditionWriter::ProductMoney() const {
    const Dictionary<std::string, int> money{{"id10001", 30},  {"id10002", 1},   {"id10003", 50}, {"id10004", 80},
                                             {"id10005", 100}, {"id10006", 200}, {"id10007", 300}};
    const Ref<StoreIAP> product = data.mStoreTable.valueOr(value);
    return concat(product ? money.valueOr(product->ProductID) : 0);
}

} // namespace

std::string CommonData::GetSkinCondition(const QuestCondition& c, int pro, bool& progress) {
    const bool isRank = c.m_iType == static_cast<int>(QuestType::ArenaBestRank);
    progress = isRank ? pro != 0 && pro <= c.m_iValue : pro >= c.m_iValue;

    ConditionLine line = ConditionWriter(*this, c).Line();
    if (line.showsCount) {
        line.values.add({"%min", concat(pro)});
        line.values.add({"%max", concat(c.m_iValue)});
    }
    std::string text = NumberedText(line.key);
    for (const auto& [placeholder, value] : line.values) text = replaceAll(text, placeholder, value);
    return text;
}
