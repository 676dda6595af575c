#pragma once
#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/items/Item.h"
#include "game/ui/framework/CUIManager.h"
#include "tests/support/Dialogs.h"
#include "tests/support/FeatureTest.h"

/// A player of level 30 with coins to spare, who has cleared the first stages.
class HeroScreenTest : public FeatureTest {
protected:
    static constexpr int aldric = 10101, lyra = 10201, seraphine = 10301, borin = 10401;

    /// These orders follow the usual ones.
    void begin(const List<std::string>& orders = {}) {
        List<std::string> all{"set profile.level 30", "set money.coin 100000"};
        for (int level = 100101; level <= 100104; ++level)
            all.add(concat("set stages.", level, R"( {"Clear":1,"Rank":3})"));
        all.append(orders);
        prepare(all);
    }

    Ref<Hero> hero(int id = aldric) { return player.GetHeroByID(id); }
    template<class T> static Ref<T> shown(std::string_view name) { return shownObject(name)->get<T>(); }
};
