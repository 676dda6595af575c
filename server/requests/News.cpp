#include "game/data/DataTypes.h"
#include "game/rules/ItemId.h"
#include "server/Inhabitants.h"
#include "server/Ledger.h"
#include "server/Notices.h"
#include "server/Players.h"
#include "server/Routes.h"
#include "server/Tables.h"
#include "server/requests/guild/GuildRequests.h"

namespace server::news {

namespace {

/// One of the lists that all players read: "bulletins", "posters", "marquees" or "notices". It begins as the sample.
ValueList& board(const Call& call, std::string_view kind) {
    const Sheet news = call.shared("news");
    const Value& sample = samples()["news"][kind];
    if (!news.has(kind) && sample.isList()) news[kind] = sample.list();
    return news.list(kind);
}

/// A copy in which one member has become its translation, and another a full address.
ValueMap forReader(Call& call, const Value& entry, std::string_view language, std::string_view textMember,
                   std::string_view pictureMember = {}) {
    ValueMap shown = entry.map();
    if (entry[textMember].isMap()) shown[textMember] = translated(entry[textMember], language);
    if (const std::string picture = entry[pictureMember].text(); !picture.empty())
        shown[pictureMember] = call.serverUrl() + picture;
    return shown;
}

Value bulletins(Call& call) {
    ValueList pages;
    for (const Value& entry : board(call, "bulletins"))
        pages.add(forReader(call, entry, call.text("language"), "Content", "Texture"));
    return pages;
}

/// The posters here never end: each has just begun and has a week to go.
Value posters(Call& call) {
    ValueList posts;
    for (const Value& entry : board(call, "posters")) {
        ValueMap post = forReader(call, entry, call.text("Language"), "Name", "TextureUrl");
        post["PostID"] = posts.size() + 1;
        post["StartTime"] = -60;
        post["EndTime"] = secondsPerWeek;
        posts.add(post);
    }
    return ok({{"Data", posts}});
}

/// One of the inhabitants has been lucky too, when somebody looks and the last time is a while ago.
void bringLuckToInhabitants(Call& call) {
    constexpr int secondsBetween = 15 * 60;
    const Sheet news = call.shared("news");
    List<std::int64_t> players = inhabitantIds(call);
    if (players.empty() || call.now() < news.number("nextLuck")) return;
    news["nextLuck"] = call.now() + secondsBetween;
    const ValueList& samples = inhabitantSamples()["luck"].list();
    const Sheet luck(Random::shared().pick(samples));
    players.removeIf([&](std::int64_t id) { return PlayerView(call, id).level() < luck.number("fromLevel"); });
    announce(callAs(call, Random::shared().pick(players)), {.kind = static_cast<NoticeKind>(luck.number("kind")),
                                                            .heroId = static_cast<int>(luck.number("hero")),
                                                            .itemId = luck.text("item"),
                                                            .number = luck.number("number")});
}

Value marquees(Call& call) {
    bringLuckToInhabitants(call);
    ValueList system;
    for (const Value& entry : board(call, "marquees"))
        system.add(forReader(call, entry, call.text("language"), "Content"));
    const ValueList notices = board(call, "notices");
    const std::int64_t firstNew = partOf(call, "news").number("noticesSent") + 1;
    partOf(call, "news")["noticesSent"] = call.shared("news").number("lastNotice");
    return ValueMap{{"marqueeIndex", firstNew}, {"system", system}, {"player", notices}};
}

Value post(Call& call, std::string_view kind, const ValueMap& entry) {
    board(call, kind).add(entry);
    return {};
}

/// "-" stands for no picture.
std::string pictureOf(Call& call) { return call.text("picture") == "-" ? "" : call.text("picture"); }

Value orderBulletin(Call& call) {
    return post(call, "bulletins",
                {{"Priority", call.integer("priority")},
                 {"Texture", pictureOf(call)},
                 {"Content", call.text("text")},
                 {"Link", settingText("URLHome")}});
}

Value orderPoster(Call& call) {
    return post(call, "posters",
                {{"Order", call.integer("order")},
                 {"TextureUrl", pictureOf(call)},
                 {"Url", call.text("link")},
                 {"Name", call.text("name")}});
}

Value orderMarquee(Call& call) {
    return post(call, "marquees", {{"Priority", call.integer("priority")}, {"Content", call.text("text")}});
}

Value orderNotice(Call& call) {
    announce(call, {.kind = static_cast<NoticeKind>(call.integer("kind")),
                    .name = call.text("name"),
                    .itemId = call.body()["item"].text(),
                    .number = call.has("number") ? call.integer("number") : 0});
    return {};
}

Value orderNoNews(Call& call) {
    for (const char* kind : {"bulletins", "posters", "marquees", "notices"}) board(call, kind).clear();
    return {};
}

const Routes routes{
    {"bulletin/bulletin", bulletins},
    {"bulletin/allmarquee", marquees},
    {"player/loadgamepost", posters},
};
const Orders orders{
    {"bulletin priority picture text", orderBulletin},
    {"poster order picture link name", orderPoster},
    {"marquee priority text", orderMarquee},
    {"notice kind name [item] [number]", orderNotice},
    {"nonews", orderNoNews},
};

} // namespace

} // namespace server::news

void server::announce(const Call& call, const Notice& notice) {
    constexpr int keptNotices = 50;
    const std::string name = notice.name.empty() ? PlayerView(call, call.accountId()).name() : notice.name;
    // A newcomer may not have chosen one yet.
    if (name.empty()) return;
    const int index = static_cast<int>(call.shared("news").add("lastNotice", 1));
    ValueList& notices = news::board(call, "notices");
    notices.add(ValueMap{{"Index", index},
                         {"SystemID", static_cast<int>(notice.kind)},
                         {"Name", name},
                         {"HeroID", notice.heroId},
                         {"ItemID", notice.itemId},
                         {"TypeID", notice.number}});
    if (notices.size() > keptNotices) notices.removeAt(0);
    guild::repeatNotice(call, index);
}

void server::announceFinds(Call& call, NoticeKind kind, const ValueMap& items) {
    constexpr int purple = 4, mostInADay = 3;
    for (const auto& [itemId, amount] : items) {
        const bool isGear = itemRow(itemId).Get("Item_Type", ItemType::None) == ItemType::NewEquip;
        if (isGear && ItemId::Of(itemId).PieceRank() >= purple && todayOf(call, "news").add("finds", 1) <= mostInADay)
            announce(call, {.kind = kind, .itemId = itemId});
    }
}
