#include "engine/widgets/text/Translations.h"
#include "game/data/CommonData.h"
#include "game/worth/Gear.h"

namespace {

/// An attribute as the texts of items know it.
struct ItemAttributeNames {
    ItemAttribute attribute;
    const char* textKey;
};

constexpr ItemAttributeNames itemAttributes[] = {
    {ItemAttribute::Str, "IT_STR_Attr"},
    {ItemAttribute::Dex, "IT_DEX_Attr"},
    {ItemAttribute::Int, "IT_INT_Attr"},
    {ItemAttribute::Vit, "IT_VIT_Attr"},
    {ItemAttribute::AD, "IT_AD_Attr"},
    {ItemAttribute::AD_Penetrate, "IT_ArP_Attr"},
    {ItemAttribute::AD_Crit_Damage, "IT_ADCri_Attr"},
    {ItemAttribute::AD_Life_Steal, "IT_ADLife_Attr"},
    {ItemAttribute::AP, "IT_AP_Attr"},
    {ItemAttribute::AP_Penetrate, "IT_MP_Attr"},
    {ItemAttribute::AP_Life_Steal, "IT_APLife_Attr"},
    {ItemAttribute::AP_Crit_Damage, "IT_APCri_Attr"},
    {ItemAttribute::Crit, "IT_Cri_Attr"},
    {ItemAttribute::AS, "IT_AS_Attr"},
    {ItemAttribute::AR, "IT_AR_Attr"},
    {ItemAttribute::MR, "IT_MR_Attr"},
    {ItemAttribute::RR, "IT_RR_Attr"},
    {ItemAttribute::HP, "IT_HP_Attr"},
    {ItemAttribute::MP, "IT_Mana_Attr"},
    {ItemAttribute::HP_Restore, "IT_HPR_Attr"},
    {ItemAttribute::MP_Restore, "IT_ManaR_Attr"},
    {ItemAttribute::CD_Reduce, "IT_CDR_Attr"},
    {ItemAttribute::R_HP_Per_Kill, "IT_KillHPR_Attr"},
    {ItemAttribute::R_MP_Per_Kill, "IT_KillManaR_Attr"},
    {ItemAttribute::Buff_Heal, "IT_BH_Attr"},
    {ItemAttribute::Cost_Reduce, "IT_CostDown_Attr"},
    {ItemAttribute::CR, "IT_CR_Attr"},
};

/// An attribute as the other tables and the hero screens know it.
struct AttributeCode {
    const char* code;
    ItemAttribute attribute;
    const char* shortKey;
    const char* longKey;
};

constexpr AttributeCode attributeCodes[] = {
    {"HP", ItemAttribute::HP, "UI262015", "UI80058"},
    {"AP", ItemAttribute::AP, "UI262016", "UI80049"},
    {"MR", ItemAttribute::MR, "UI262018", "UI80056"},
    {"Cri", ItemAttribute::Crit, "UI262019", "UI80053"},
    {"AD", ItemAttribute::AD, "UI262017", "UI80045"},
    {"MP", ItemAttribute::AP_Penetrate, "UI262020", "UI80050"},
    {"CR", ItemAttribute::CR, "UI262021", "UI80085"},
    {"ArP", ItemAttribute::AD_Penetrate, "UI262022", "UI80046"},
    {"AR", ItemAttribute::AR, "UI262023", "UI80055"},
    {"STR", ItemAttribute::Str, "UI262024", "UI80037"},
    {"DEX", ItemAttribute::Dex, "UI262025", "UI80038"},
    {"INT", ItemAttribute::Int, "UI262026", "UI80039"},
    {"VIT", ItemAttribute::Vit, "UI262027", "UI80040"},
    {"Mana", ItemAttribute::MP, "UI262028", "UI80059"},
    {"ADCriD", ItemAttribute::AD_Crit_Damage, "UI262029", "UI80047"},
    {"APCriD", ItemAttribute::AP_Crit_Damage, "UI262030", "UI80051"},
    {"HPR", ItemAttribute::HP_Restore, "UI262031", "UI80060"},
    {"ManaR", ItemAttribute::MP_Restore, "UI262032", "UI80061"},
    {"BH", ItemAttribute::Buff_Heal, "UI262033", "UI80057"},
    {"ADDPower", ItemAttribute::None, "UI262034", ""},
};
constexpr AttributeCode noAttributeCode{"", ItemAttribute::None, "", ""};

const AttributeCode& FindCode(std::string_view code) {
    for (const AttributeCode& each : attributeCodes)
        if (each.code == code) return each;
    return noAttributeCode;
}

const AttributeCode& FindCode(ItemAttribute attribute) {
    for (const AttributeCode& each : attributeCodes)
        if (each.attribute == attribute && attribute != ItemAttribute::None) return each;
    return noAttributeCode;
}

std::string ShortName(std::string_view key) { return key.empty() ? "" : std::string(Translations::text(key)); }

/// The long names are also captions, and end in a colon and a space there.
std::string LongName(std::string_view key) {
    return std::string(trim(replaceAll(replaceAll(ShortName(key), ":", ""), "：", "")));
}

} // namespace

AttributeMap CommonData::GetItemAttr(int itemID, int level) {
    AttributeMap values;
    Gear::OfLevel(*this, itemID, level).AddPositiveTo(values);
    return values;
}

std::string CommonData::ItemAttrToString(ItemAttribute attr) {
    for (const ItemAttributeNames& each : itemAttributes)
        if (each.attribute == attr) return ShortName(each.textKey);
    return "????";
}

ItemAttribute CommonData::GetAttrType(std::string_view attrtype) { return FindCode(attrtype).attribute; }

std::string CommonData::ChangeAttributetoShortText(std::string_view type) { return ShortName(FindCode(type).shortKey); }

std::string CommonData::ChangeAttributetoText(std::string_view type) { return LongName(FindCode(type).longKey); }

std::string CommonData::ChangeItemAttributetoShortText(ItemAttribute type) {
    return ShortName(FindCode(type).shortKey);
}

std::string CommonData::ChangeItemAttributetoText(ItemAttribute type) {
    return LongName(type == ItemAttribute::Buff_Heal ? "UI80064" : FindCode(type).longKey);
}
