#include "game/ui/screens/pvp/arena/UIPVPRanking.h"

#include "engine/widgets/Widgets.h"
#include "game/ui/framework/items/HeadIcon.h"
#include "game/ui/framework/lists/UIWrapContent.h"

DESCRIBE(PVPRankPart, Icon, Name, PVPRank, Rank)
DESCRIBE(UIPVPRanking, WrapContent, ("private"), member)

void PVPRankPart::Init(const std::string& IconName, const std::string& name, const std::string& pvpRank,
                       const std::string& rank) {
    struct Look {
        const char* place;
        Color top, bottom;
    };
    const auto rgb = [](float red, float green, float blue) { return Color{red / 255, green / 255, blue / 255}; };
    const Look podium[] = {{"ArenaFirst", rgb(255, 111, 0), rgb(255, 238, 182)},
                           {"ArenaSecond", rgb(255, 56, 56), rgb(255, 216, 216)},
                           {"ArenaThird", rgb(56, 148, 255), rgb(216, 255, 255)}};
    const int place = parseInt(pvpRank).value_or(0);
    const Look look =
        place >= 1 && place <= std::ssize(podium) ? podium[place - 1] : Look{"", rgb(57, 108, 230), rgb(57, 108, 230)};
    PVPRank->setGradient(look.top, look.bottom);
    PVPRank->setText(*look.place ? Translations::text(look.place) : pvpRank);
    Icon->Init(IconName);
    Name->setText(name);
    Rank->setText(rank);
}

void UIPVPRanking::Init() {
    constexpr int rowsInView = 4;
    const auto fill = [this](SceneObject& row, int i) {
        const auto& player = member[i];
        row.get<PVPRankPart>()->Init(player.valueOr("IconName"), player.valueOr("name"), concat(i + 1),
                                     player.valueOr("rank"));
    };
    WrapContent->ShowEntries(member.size(), {this, fill});
    WrapContent->object().getAbove<ScrollView>()->setEnabled(member.size() > rowsInView);
}
