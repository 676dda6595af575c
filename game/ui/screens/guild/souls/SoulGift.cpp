#include "game/ui/screens/guild/souls/SoulGift.h"

#include "engine/widgets/text/Translations.h"
#include "game/assets/localization/FillText.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerGuildCounters.h"
#include "game/model/player/bag/PlayerBag.h"
#include "game/session/Prompts.h"
#include "game/ui/framework/CUIManager.h"

namespace SoulGift {

namespace {

int GiftsADay() { return ThePlayer().GetVIPService("GuildContributionCount"); }

} // namespace

void Offer(const SoulRequest& request, const Action& onGone, const Action& onGiven) {
    if (request.HasExpired()) return Tell(Translations::text("UI20835"), onGone);
    if (ThePlayer().GetItemAmountByID(request.itemID) < 1) return Tell(Translations::text("UI20836"));
    const auto showRewards = [onGiven](const List<Ref<Item>>& rewards) {
        if (!onGiven.isOrphaned()) onGiven();
        TheWindows().ShowRewardDialog("", "", rewards, true);
    };
    const auto give = [request, onGone, showRewards] {
        GuildFavours::GiveSoul(request, {nullptr, showRewards}, onGone, {});
    };
    Ask(concat(GiftsTodayText(), '\n', Translations::text("UI20834")), {nullptr, give});
}

bool HasGiftsLeft() { return The<PlayerGuildCounters>().guildChipGiveCount < GiftsADay(); }

std::string GiftsTodayText() {
    return FillText("UI20825", {{"%min", The<PlayerGuildCounters>().guildChipGiveCount}, {"%max", GiftsADay()}});
}

std::string OwnedText(const Item& soul) {
    return FillText("UI20828", {{"%amount", The<PlayerBag>().GetItemAmountByTableID(soul)}});
}

} // namespace SoulGift
