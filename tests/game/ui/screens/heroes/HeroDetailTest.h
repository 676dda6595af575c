#pragma once
#include "game/model/heroes/HeroAlbum.h"
#include "game/model/player/growth/PlayerHeroes.h"
#include "game/ui/framework/counters/UIForce.h"
#include "game/ui/screens/heroes/detail/UIHeroData.h"
#include "tests/game/ui/screens/heroes/HeroScreenTest.h"

/// Stands in the detail window of the first hero.
class HeroDetailTest : public HeroScreenTest {
protected:
    /// The arrows lead to Lyra when the player has her.
    void openDetails(const List<std::string>& orders = {}) {
        begin(orders);
        The<PlayerHeroes>().HeroShowList = player.Heros->GetActiveHeroLists();
        details = windows.ShowWindow<UIHeroData>(ShowWindowParam::eMask);
        details->Init(hero(), noting("finished"), true, false, false);
        rest();
    }
    /// Taps, and waits for the animation and the reply that follow.
    void tapAndWait(std::string_view name) {
        tap(name);
        runFor(1);
        rest();
    }
    int requests(std::string_view action) { return server.requests(action).size(); }
    void expectCardToShowThePower() {
        EXPECT_THAT(textOf("HeroValueText"), HasSubstr(concat(']', details->m_Hero->Power(), '[')));
    }

    /// From what to what the newest power banner rolls.
    static std::pair<int, int> announcedPower() {
        UIForce& banner = *World::all<UIForce>().back();
        return {banner.OldPower, banner.NewPower};
    }

    Ref<UIHeroData> details;
};
