#include "engine/widgets/text/Translations.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/data/rows/SkillRows.h"
#include "game/foundation/logging/DebugFight.h"
#include "game/model/heroes/Hero.h"

namespace {

/// Replaces placeholders in one pass, so that no value is read again, and takes the longest that fits: "%10" is not
/// "%1" and a zero.
std::string FillPlaceholders(std::string_view text, const TableContent& values) {
    std::string filled;
    while (!text.empty()) {
        const TableContent::Entry* longest = nullptr;
        if (text[0] == '%' || text[0] == '#')
            for (const TableContent::Entry& each : values)
                if (text.starts_with(each.key) && (!longest || each.key.size() > longest->key.size())) longest = &each;
        filled += longest ? longest->value : text.substr(0, 1);
        text.remove_prefix(longest ? longest->key.size() : 1);
    }
    return filled;
}

/// Adds the values of the row's effects under `mark` and their number, up to the first effect without a value.
void AddEffectValues(CommonData& data, const TableRow& effects, char mark, int level, TableContent& values) {
    for (int k = 1; const int effectID = effects.GetOptional(concat("EffectID", k), 0); ++k) {
        const int valueID = data.mEffectTable.GetValue(effectID, "ValueID", 0);
        if (valueID == 0) break;
        int index = 0, value = 0;
        data.TryGetEffectValueIndexAndValue(valueID, level, index, value);
        values.tryAdd(concat(mark, k), concat(value));
    }
}

std::string MaxLevelText(int level) { return FillText("UI80089", {{"%level", level}}) + "[-]"; }

} // namespace

bool CommonData::TryGetPoseList(int poseID, bool shortUlt, List<std::string>& list,
                                const List<std::string>& replaceBSCTakeNames,
                                const List<std::string>& replaceBSCTakeNameShorts) {
    list.clear();
    const TableRow pose = mPoseTable.Row(poseID);
    if (!pose) {
        DebugFight::LogError("poseId : ", poseID, " is not exist .");
        return false;
    }
    const auto skillTake = [&](const List<std::string>& replacements, int skill, std::string_view label) {
        return replacements.hasIndex(skill) && !replacements[skill].empty() ? replacements[skill] : pose.Get(label, "");
    };
    for (const std::string& label : mPoseTable.GetLabelList()) {
        if (label == "Skill1") list.add(skillTake(replaceBSCTakeNames, 0, label));
        else if (label == "Skill2") list.add(skillTake(replaceBSCTakeNames, 1, label));
        else if (label == "Skill3" && shortUlt) list.add(skillTake(replaceBSCTakeNameShorts, 2, "Skill3_2"));
        else if (label == "Skill3") list.add(skillTake(replaceBSCTakeNames, 2, label));
        else if (label != "Skill3_2") list.add(pose.Get(label, ""));
    }
    return true;
}

SkillTable CommonData::GetSkill(int skillID) {
    const TableRow row = mSkillTable.Row(skillID);
    SkillTable skill{skillID};
    for (int k = 1; k <= SkillTable::effectCount; ++k) skill.EffectIDs.add(row.Get(concat("EffectID", k), 0));
    return skill;
}

bool CommonData::TryGetEffectValueIndexAndValue(int skillEffectValueID, int level, int& index, int& value) {
    index = value = 0;
    const int count = mEffectValueTable.GetIDCount(skillEffectValueID);
    if (count == 0) return false;
    if (level < 1) {
        DebugFight::LogError("EffectValueTable Input Char Level is smaller than 1");
        return false;
    }
    const auto levelAt = [&](int row) {
        return mEffectValueTable.GetValue(skillEffectValueID, row, "LevelInterval", 0);
    };
    const auto valueAt = [&](int row) { return mEffectValueTable.GetValue(skillEffectValueID, row, "Value", 0); };

    int upper = 1;
    while (upper < count && levelAt(upper) < level) ++upper;
    index = std::min(upper, count - 1);
    const int lower = upper - 1;
    value = valueAt(lower);
    if (upper < count && levelAt(upper) != levelAt(lower)) {
        const float slope = static_cast<float>(valueAt(upper) - value) / (levelAt(upper) - levelAt(lower));
        value += truncateToInt((level - levelAt(lower)) * slope);
    }
    return true;
}

List<Game::SkillSFXTable> CommonData::GetSkillSFXTable(const List<int>& ids) {
    List<Game::SkillSFXTable> rows;
    int missing = 0;
    for (const int id : ids) {
        if (id < 0) continue;
        if (mSFXTable.HasKey(id)) {
            rows.add(Game::SkillSFXTable(id));
        } else {
            DebugFight::LogError("SkillSFXTable id is not exist .");
            ++missing;
        }
    }
    rows.resize(rows.size() + missing);
    return rows;
}

std::string CommonData::GetHeroSkillTip(Hero& h, int /*slot*/, int skillID, int skillLevel) {
    return GetSkillTip(skillID, skillLevel, h.ColorString() + MaxLevelText(h.MaxSkillLevel()));
}

std::string CommonData::GetItemSkillTip(int itemSkillLevel, int skillID, int skillLevel) {
    return GetSkillTip(skillID, skillLevel, MaxLevelText(itemSkillLevel));
}

std::string CommonData::GetSkillTip(int skillID, int skillLevel, const std::string& maxLevelText) {
    const TableRow skill = mSkillTable.Row(skillID);
    const int firstEffect = skill.Get("EffectID1", 0);
    const int valueID = mEffectTable.GetValue(firstEffect, "ValueID", 0);

    TableContent values{{"%MaxSkillLevel", maxLevelText}};
    if (const TableRow firstStep = mEffectValueTable.Row(valueID >= 1 ? valueID : firstEffect, 0))
        for (const std::string& label : mEffectValueTable.GetLabelList())
            values["%" + label] = firstStep.Get(label, "");
    AddEffectValues(*this, skill, '%', skillLevel, values);
    AddEffectValues(*this, mSkillToEffectTable.Row(skillID), '#', skillLevel, values);
    return FillPlaceholders(Translations::text(skill.Get("SkillTip", "")), values);
}

std::string CommonData::GetUltraComboData(std::string_view label) const {
    return std::string(mUltraComboTable.FirstValue(label).value_or(""));
}

List<RandomEliteSkillTable> CommonData::GetEliteSkillGroup(const std::string& id) {
    return mEliteSkillTable.MakeRecords<RandomEliteSkillTable>(id);
}

bool CommonData::TryGetPassiveSkillEffectTableGroup(int id, List<PassiveSkillEffectTable>& list) {
    list = mPassiveSkillEffectTable.MakeRecords<PassiveSkillEffectTable>(id);
    return !list.empty();
}
