#include "game/model/activities/SignInCalendar.h"

#include "engine/widgets/text/Translations.h"
#include "game/data/CommonData.h"
#include "game/model/Feedback.h"
#include "game/model/ModelRequest.h"
#include "game/model/items/Item.h"
#include "game/model/player/MainPlayer.h"
#include "game/rules/SignInRules.h"
#include "game/session/ServerClock.h"

namespace {

/// Marks the day, and answers its gift.
Ref<Item> BookSign(int day) {
    MainPlayer& player = ThePlayer();
    const TableRow gift = SignInRules::GiftOf(TheTables(), player.loginyear, player.loginmonth, day);
    const bool hasVip = player.VIP() >= gift.Get("VIP", 0);
    if (player.FirstLogin() != 0) ++player.signin["Count"];
    player.SetFirstLogin(1);
    player.SetSignCount(day);
    player.signin[concat("Date", day)] = hasVip ? SignInRules::signedInFull : SignInRules::signedWithoutVip;
    return make<Item>(gift.Get("Gift", 0), gift.Get("Count", 0) * (hasVip ? SignInRules::VipRateOf(gift) : 1));
}

} // namespace

int SignInCalendar::Today() {
    return ServerClock::GameDayOf(ServerClock::ServerTime(), TheTables().GetSettingInt("DailyResetHour")).day();
}

std::optional<int> SignInCalendar::NextDay() {
    const MainPlayer& player = ThePlayer();
    if (player.loginmonth == 0 || player.SignCount() >= DateTime::daysInMonth(player.loginyear, player.loginmonth))
        return std::nullopt;
    return player.SignCount() + 1;
}

int SignInCalendar::NextPrice() {
    const MainPlayer& player = ThePlayer();
    return SignInRules::PriceOfSign(TheTables(), player.signin.valueOr("Count"), player.SignCount() >= Today());
}

void SignInCalendar::Sign(const Callback<void(const Ref<Item>&)>& onSigned, const Action& onFailed) {
    const MainPlayer& player = ThePlayer();
    const int day = NextDay().value();
    const auto read = [day, onSigned](const CJsonValue& reply) -> Result<> {
        // The second is what a server says that has done this very sign already.
        if (const std::string state = reply.Get("State", ""); state != "OK" && state != "Already Request") {
            TellWithButton(Translations::text("UI110022"), Translations::text("UI110036"));
            return ModelRequest::Refused();
        }
        ThePlayer().ReadGems(reply);
        const Ref<Item> gift = BookSign(day);
        ThePlayer().fnUpdateUI();
        Badges::Refresh(HintType::eDailyLoginGift);
        onSigned(gift);
        return {};
    };
    const char* kind = player.FirstLogin() == 0 ? "Normal" : day <= Today() ? "OldSign" : "PreSign";
    ModelRequest("player/givedailygift", ValueMap{{"state", kind},
                                                  {"daymonth", player.loginmonth},
                                                  {"dayyear", player.loginyear},
                                                  {"time", truncateToInt64(Clocks::device())}})
        .UndoOnFailure(onFailed)
        .Send(read, {});
}

void SignInCalendar::Reissue(const Callback<void(const List<Ref<Item>>&)>& then) {
    const auto read = [then](const CJsonValue& reply) {
        List<Ref<Item>> gifts;
        for (const CJsonValue& day : reply.Entries()) {
            ThePlayer().signin[concat("Date", day.Get<int>("Date"))] = day.Get<int>("State");
            if (day.Get<int>("Count") > 0) gifts.add(make<Item>(day.Get("Item", ""), day.Get<int>("Count")));
        }
        then(gifts);
    };
    ModelRequest("player/getreissuegift", ValueMap{{"time", truncateToInt64(Clocks::device())}})
        .Send(read, {Action(), {nullptr, [then](const std::string&) { then({}); }}});
}
