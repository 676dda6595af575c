#include "engine/widgets/text/Translations.h"
#include "game/data/CommonData.h"
#include "game/model/activities/ActivityList.h"
#include "game/model/activities/ChargeActivity.h"
#include "game/session/ServerClock.h"

namespace {

using ContentType = ActivityList::contentType;

/// Among the rows for its kind and second parameter: the one for its first parameter, or else the last that is for any.
TableRow InfoRowOf(const Activity& activity) {
    TableRow general;
    for (const TableRow& row : TheTables().mActivityInfo.GetDataList(activity.m_iType)) {
        if (row.Get("Param2", "") != concat(activity.m_iParam2)) continue;
        if (row.Get("Param", 0) == activity.m_iParam) return row;
        if (row.Get("Param", 0) == 0) general = row;
    }
    return general;
}

/// What the activity's value is; nothing for one that has no description with a value.
std::optional<ContentType> MeaningOfValue(const Activity& activity) {
    const auto is = [&activity](int least, int most) {
        return activity.m_iParam2 >= least && activity.m_iParam2 <= most;
    };
    switch (activity.m_iType) {
    case ActivityList::Gacha:
        if (is(1, 6)) return is(1, 1) ? ContentType::Quality_UP : ContentType::Increase;
        break;
    case ActivityList::BattleNormal:
    case ActivityList::BattleElite:
    case ActivityList::BattleCave:
    case ActivityList::BattleExpedition:
        if (is(1, 11)) return is(1, 2) ? ContentType::Quality_UP : ContentType::Increase;
        break;
    case ActivityList::Store:
        if (is(1, 3)) return is(1, 2) ? ContentType::Quality_UP : ContentType::Discount;
        break;
    case ActivityList::Enchance:
        if (is(0, 2)) return is(1, 2) ? ContentType::Discount : ContentType::Increase;
        break;
    case ActivityList::PVP:
    case ActivityList::Guild:
    case ActivityList::Stamina: return ContentType::Increase;
    }
    return std::nullopt;
}

DateTime InDeviceZone(DateTime serverTime) {
    return serverTime == DateTime() ? serverTime : ServerClock::ToDeviceTime(serverTime);
}

/// For looking thousands of them up.
Dictionary<int, bool> SetOf(const List<int>& numbers) {
    Dictionary<int, bool> set;
    for (const int number : numbers) set[number] = true;
    return set;
}

} // namespace

void ActivityList::setActivityInfo() {
    const Dictionary<int, bool> groupedOffers = SetOf(m_listChargeIndex), grouped = SetOf(m_listActivityIndex);
    m_ActivityInfoList.clear();
    for (const Ref<ChargeActivity>& offer : m_listChargeActivity)
        if (offer->m_iType == FirstCharge && offer->m_iCount < offer->m_iMaxCount &&
            !groupedOffers.contains(offer->m_iIndex))
            AddEntry(offer);
    for (const Ref<Activity>& activity : m_listDBActivity)
        if (activity->m_iType != ActivityShop && activity->m_iType != ChangeScene && activity->m_iType != BondStage &&
            !grouped.contains(activity->m_iIndex))
            AddEntry(activity);
    for (const Ref<ActivityGroup>& group : m_listActivityGroup)
        if (const Ref<ActivityInfo> entry = AddEntry(group->m_tStartTime, group->m_tEndTime)) {
            entry->Title = group->m_sTitle;
            entry->Icon = group->m_sIcon;
            entry->Content = group->m_sContent;
            entry->IsGroup = true;
        }
}

std::string ActivityList::getContent(const Activity& activity, const std::string& text) {
    switch (activity.m_iType) {
    case LevelUP: return replaceAll(text, "%Value", concat(activity.m_iParam2));
    case PassStage: return replaceAll(text, "%Value", TheTables().getSimpleLevelName(activity.m_iParam2, true));
    case Festival: return text;
    default:
        const std::optional<contentType> meaning = MeaningOfValue(activity);
        return meaning ? pathContent(*meaning, text, activity.m_iValue) : "";
    }
}

std::string ActivityList::pathContent(contentType type, const std::string& text, int value) {
    constexpr int beforeQualityTexts = 172000, bestQuality = 5;
    if (type != contentType::Quality_UP)
        return replaceAll(text, "%Value", concat(type == contentType::Discount ? 100 - value : value));
    return replaceAll(text, "%Value",
                      Translations::text(concat("UI", beforeQualityTexts + std::clamp(value, 1, bestQuality))));
}

Ref<ActivityInfo> ActivityList::AddEntry(DateTime start, DateTime end) {
    if (end != DateTime() && end <= ServerClock::ServerTime()) return nullptr;
    const Ref<ActivityInfo> entry = m_ActivityInfoList.add(make<ActivityInfo>());
    entry->StartTime = InDeviceZone(start);
    entry->EndTime = InDeviceZone(end);
    return entry;
}

void ActivityList::AddEntry(const Ref<ChargeActivity>& offer) {
    const Ref<ActivityInfo> entry = AddEntry(offer->m_tStartTime, offer->m_tEndTime);
    if (!entry) return;
    entry->chargeActivity = offer;
    if (const TableRow row = TheTables().mActivityInfo.Row(FirstCharge, 0)) {
        entry->Title = Translations::text(row.Get("Title", ""));
        entry->Icon = row.Get("Icon", "");
    }
}

void ActivityList::AddEntry(const Ref<Activity>& activity) {
    const bool neverRuns = !activity->m_bAlways && activity->m_tEndTime == DateTime();
    const Ref<ActivityInfo> entry = neverRuns ? nullptr : AddEntry(activity->m_tStartTime, activity->m_tEndTime);
    if (!entry) return;
    entry->activity = activity;
    if (const TableRow row = InfoRowOf(*activity)) {
        entry->Title = Translations::text(row.Get("Title", ""));
        entry->Icon = row.Get("Icon", "");
        entry->Content = getContent(*activity, Translations::text(row.Get("Content", "")));
    }
}
