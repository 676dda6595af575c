#include "game/ui/screens/pvp/formation/FormationLooks.h"

#include "engine/widgets/text/Translations.h"
#include "game/data/CommonData.h"
#include "game/foundation/time/ClockText.h"
#include "game/model/pvp/FormationPVPManager.h"
#include "game/rules/FormationRules.h"

namespace FormationLooks {

namespace {

struct GroupLook {
    std::string_view badge, nameKey, boxRankKey;
};

const GroupLook& LookOf(int group) {
    static constexpr GroupLook looks[] = {{"ID_UI_p336_h1", "UI310074", "UI310042"},
                                          {"ID_UI_p336_h2", "UI310075", "UI310043"},
                                          {"ID_UI_p336_h3", "UI310076", "UI310044"},
                                          {"ID_UI_p336_h5", "UI310077", "UI310047"},
                                          {"ID_UI_p336_h4", "UI310078", "UI310045"}};
    return looks[group >= 0 && group < std::ssize(looks) ? group : 0];
}

} // namespace

std::string TypeName(FormationType type) {
    using enum FormationType;
    return type == None ? "" : Translations::text(type == DEF ? "UI310005" : type == ATK ? "UI310004" : "UI310003");
}

std::string GroupName(int group) { return Translations::text(LookOf(group).nameKey); }
std::string_view GroupBadge(int group) { return LookOf(group).badge; }

std::string_view BoxSprite(const FormationGift& gift) {
    constexpr std::string_view sprites[] = {"ID_UI_p388", "ID_UI_p389", "ID_UI_p390", "ID_UI_p391"};
    return sprites[gift.type >= 0 && gift.type < std::ssize(sprites) ? gift.type : 0];
}

std::string BoxRank(const FormationGift& gift) { return Translations::text(LookOf(gift.level).boxRankKey); }

int BoxHours(const FormationGift& gift) { return FormationRules::UnlockSeconds(TheTables(), gift.type) / 3600; }

std::string BoxCountdown(const FormationGift& gift) { return HoursClockText(gift.TimeLeft()); }

} // namespace FormationLooks
