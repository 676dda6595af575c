#include "game/model/guild/GuildManager.h"

#include "engine/assets/Preferences.h"
#include "engine/widgets/text/Translations.h"
#include "game/data/CommonData.h"
#include "game/model/Feedback.h"
#include "game/model/ModelRequest.h"
#include "game/model/guild/MercenaryManager.h"
#include "game/model/items/Item.h"
#include "game/model/messages/TalkManager.h"
#include "game/model/player/MainPlayer.h"
#include "game/session/Main.h"

namespace {

std::string GuildHintKey() { return "GuildGiftHint" + Main::PlayerUniqueLabel(); }

List<int> EnabledGuildLevels() {
    auto& table = TheTables().mGuildLevelTable;
    List<int> levels = table.GetIDList();
    levels.removeIf([&table](int id) { return table.GetValue(id, "Version", 0) == 0; });
    return levels;
}

bool IsStateOK(const CJsonValue& reply) { return reply.Child(0).Get("State", "") == "OK"; }

} // namespace

Ref<Guild> Guild::Guildless(const CJsonValue& joinTimes) {
    const auto after = [&joinTimes](std::string_view key) {
        return DateTime::utcNow() + TimeSpan::fromSeconds(joinTimes.Get(key, 0));
    };
    const Ref<Guild> record = make<Guild>();
    record->guildname = Translations::text("UI20722");
    record->backoldguild = after("OldJoinTime");
    record->joinguild = after("JoinTime");
    record->weekguild = after("WeekTime");
    record->guildcount = joinTimes.Get("WeekCount", 0);
    return record;
}

void GuildManager::LoadGuild(const Completion& onLoaded) { LoadGuild(ModelRequest::LoadingText(), onLoaded); }

void GuildManager::LoadGuild(const std::string& connecttext, const Completion& onLoaded) {
    ModelRequest("guild/loadguild").WithText(connecttext).Send(this, &GuildManager::ReadGuild, onLoaded);
}

void GuildManager::GetGuildInstanceList(const Completion& onLoaded) {
    ModelRequest("guild/checkguildinstance").InBackground().Send(this, &GuildManager::ReadInstances, onLoaded);
}

const GuildMember* GuildManager::FindMember(std::int64_t account) const {
    return members.findIf([account](const GuildMember& each) { return each.account == account; });
}

int GuildManager::FindState() const {
    const GuildMember* member = FindMember(ThePlayer().AccountID());
    return member ? member->state : GuildMember::ordinaryPost;
}

int GuildManager::FindmemberLevel(std::int64_t accountID) const {
    if (accountID == ThePlayer().AccountID()) return ThePlayer().Level();
    const GuildMember* member = FindMember(accountID);
    return member ? member->level : 0;
}

std::string GuildManager::FindMemberName(std::int64_t memberID) const {
    if (!hasDownload) return "Not Found";
    if (memberID == ThePlayer().AccountID()) return ThePlayer().Username();
    const GuildMember* member = FindMember(memberID);
    return member ? member->name : Translations::text("UI20858");
}

void GuildManager::NotInGuild() {
    MainPlayer& player = ThePlayer();
    const CommonData& data = TheTables();
    const Ref<Guild> lost = GuildInfor;
    player.SetOldGuildID(lost->guildid);
    GuildInfor =
        Guild::Guildless(CJsonValue::CreateFromObject(ValueMap{{"OldJoinTime", data.GetSettingInt("GuildExitBack")},
                                                               {"JoinTime", data.GetSettingInt("GuildExitJoin")},
                                                               {"WeekCount", lost->guildcount - 1}}));
    GuildInfor->weekguild = lost->weekguild;
    members.clear();
    GuildInstancelist.clear();
    GuildInstanceschedule.clear();
    player.Mercenarys->ClearMercenary();
    player.TalkInformation->GuildTalkHint = false;
    RefreshBadges();
    for (const HintType badge : {HintType::eGuildBegging, HintType::eGuildTalk, HintType::eTalk})
        Badges::Refresh(badge);
    TellWithButton(Translations::text("UI20698"), Translations::text("UI20694"));
}

void GuildManager::RefreshBadges() {
    for (const HintType badge : {HintType::eGuildInstance, HintType::eGuild, HintType::eExplore})
        Badges::Refresh(badge);
    Badges::RefreshFoldedMenu();
}

bool GuildManager::CheckHint(int levelID) const {
    CommonData& data = TheTables();
    if (data.mGuildLevelTable.GetValue(levelID, "Version", 0) == 0) return false;
    if (!GuildInstanceschedule.contains(levelID) || GuildInstanceHint.valueOr(levelID) == 1) return false;
    return std::ranges::any_of(data.mTreasureListTable.GetDataList(levelID), [&data](const TableRow& drop) {
        const int itemID = drop.Get("Drop_ItemID", 0);
        return data.mItemTable.GetValue(itemID, "Item_Type", ItemType::None) == ItemType::NewEquip &&
               ThePlayer().isItemBatterThenHave(*make<Item>(concat(itemID, 0, drop.Get("DropMaxQuality", 0)), 1));
    });
}

void GuildManager::LoadHint() {
    GuildInstanceHint = CJsonValue::NumberedIntegers(CJsonValue(Preferences::text(GuildHintKey())).Root());
    for (const int level : EnabledGuildLevels()) GuildInstanceHint.tryAdd(level, 0);
    if (!Preferences::has(GuildHintKey())) SaveHint();
}

void GuildManager::ClearHint() {
    for (const int level : EnabledGuildLevels()) GuildInstanceHint[level] = 0;
    SaveHint();
}

Result<> GuildManager::ReadGuild(const CJsonValue& reply) {
    if (!reply.Child(0).Contains("State")) return ModelRequest::Lacks("a state");
    hasDownload = true;
    if (!IsStateOK(reply)) {
        LeaveGuild();
        return {};
    }
    GuildInfor = make<Guild>();
    GuildInfor->guildid = reply.Child(1).Get<int>("GuildID");
    GuildInfor->guildname = reply.Child(1).Get("GuildName", "");
    members.clear();
    for (const CJsonValue& member : reply.Child(2).Entries())
        members.add({member.Get<std::int64_t>("AccountID"), member.Get("State", GuildMember::ordinaryPost),
                     member.Get<int>("Level"), member.Get("Name", "")});
    for (GuildMercenary& lent : ThePlayer().Mercenarys->GuildMercenaryList) {
        lent.m_Name = FindMemberName(lent.m_iAccountID);
        lent.m_Level = FindmemberLevel(lent.m_iAccountID);
    }
    return {};
}

void GuildManager::LeaveGuild() {
    if (GuildInfor->guildid != 0) ThePlayer().SetOldGuildID(GuildInfor->guildid);
    GuildInfor = make<Guild>();
    GuildInfor->guildname = Translations::text("UI20722");
    members.clear();
}

void GuildManager::ReadInstances(const CJsonValue& reply) {
    if (!IsStateOK(reply)) return;
    GuildInstancelist = CJsonValue::NumberedIntegers(reply[1]);
    GuildInstanceschedule = CJsonValue::NumberedIntegers(reply[2]);
}

void GuildManager::SaveHint() const {
    Preferences::setText(GuildHintKey(), toJson(toValue(GuildInstanceHint)));
    Preferences::save();
}
