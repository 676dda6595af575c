#include "tests/plays/ButtonRoutes.h"

namespace {

/// A veteran who taps twice where one tap was meant.
class ImpatientHands : public ButtonRoutes {
protected:
    struct Haste {
        Route way;
        std::string button;
        std::string deed = {}; ///< the request that costs or pays; nothing for a button that only leads on
    };

    ImpatientHands() {
        addFile("Scenes/FightingScene.scene", "Battle");
        prepare({"veteran"});
        enterLobby();
    }

    /// What the server has been asked to do since then, of these deeds.
    List<std::string> deedsSince(int requestCount, const List<std::string>& deeds) {
        List<std::string> done;
        const ValueList sent = server.requests();
        for (int i = requestCount; i < sent.size(); ++i)
            if (const std::string action = sent[i]["action"].text(); deeds.contains(action)) done.add(action);
        return done;
    }
};

TEST_F(ImpatientHands, DoOneDeedWithTheButtonThatTheyMeant) {
    const Route bulkSale{"InventoryBtn", "Btn_All", "Btn_FastSell"}, hero{"HeroesBtn", "Hero10101"},
        pieces{"FurnaceBtn",  "Cell0",       "Row0/Piece0", "Row0/Piece1",
               "Row0/Piece2", "Row0/Piece3", "Row0/Piece4", "Row0/Piece5"};
    const auto after = [](Route way, const Route& further) {
        way.append(further);
        return way;
    };
    const List<Haste> hastes{
        {{"Summonbtn"}, "gem_UI/CheckDown_Btn"},
        {{"Summonbtn", "gem_UI/CheckDown_Btn"}, "_newone_Btn", "gacha/usegemgacha"},
        {{"Summonbtn"}, "vip_UI/CheckDown_Btn"},
        {{"Summonbtn", "vip_UI/CheckDown_Btn"}, "_new_Ticket_Btn", "gacha/usevipgacha"},
        {{"ShopBtn"}, "Btn_Sell", "shop/sellallonsell"},
        {{"ShopBtn", "Column0/UIBlock_Shop(Clone)"}, "Btn_Buy", "shop/buyitem"},
        {{"BlackShopBtn"}, "btnStart", "blackshop/checkitem"},
        {{"Coins/Add"}, "buy_Btn", "player/goldhands"},
        {{"Energy/Add"}, "UIBuyStaminaDialog/OKBtn", "player/buystamina"},
        {{"MailBtn", "Mail0"}, "UIMail/OKBtn", "mail/attach"},
        {bulkSale, "UIItemOnFastSell/Btn_OK"},
        {after(bulkSale, {"UIItemOnFastSell/Btn_OK"}), "UIItemOnFastSell2/Btn_OK", "player/sellitems"},
        {pieces, "UIMeltingSelect/ConfirmButton"},
        {after(pieces, {"UIMeltingSelect/ConfirmButton"}), "UIMelting/ConfirmButton", "item/meltingitem"},
        {after(hero, {"ShowEquipmentButton", "Skin1"}), "Btn_RightDown", "hero/buyheroskin"},
        {hero, "StarUpButton", "hero/starup"},
        {after(hero, {"EquipButton"}), "RankUpButton", "hero/rankup"},
        {{"ChessBoardBtn"}, "ChessBtn"},
        {{"ChessBoardBtn", "ChessBtn", "Square5/Face/_unlock_UI/_open_Btn"}, "OKBtn", "chess_board/upgradechessboard"},
        {{"DungeonBtn", "Level1"}, "RaidsBtn", "fighting/getraids"},
        {{"DungeonBtn", "Level1"}, "ReadyBtn"},
        {{"DungeonBtn", "Level1", "ReadyBtn"}, "RepeatStartBtn", "fighting/enterinstance"},
    };
    List<std::string> deeds;
    for (const Haste& haste : hastes)
        if (!haste.deed.empty()) deeds.add(haste.deed);

    for (const Haste& haste : hastes) {
        SCOPED_TRACE(haste.button);
        returnToLobby();
        for (const std::string& button : haste.way) tap(button);
        const int before = server.requests().size();
        tapTwice(haste.button);
        const List<std::string> meant = haste.deed.empty() ? List<std::string>() : List{haste.deed};
        EXPECT_EQ(deedsSince(before, deeds), meant);
    }
}

TEST_F(ImpatientHands, SetOutForTheWorldBossWithTheTeamThatTheyChoose) {
    tap("OtherOpenBtn");
    play("drag 900 300 60 300 0.3\nwait 0.5\ndrag 900 300 60 300 0.3\nwait 1");
    tap("WORLDBOSS");
    tapTwice("fightButton");
    EXPECT_THAT(server.requests("fighting/enterWorldBoss"), IsEmpty());
    tapTwice("StartBtn");
    EXPECT_EQ(server.requests("fighting/enterWorldBoss").size(), 1);
}

TEST_F(ImpatientHands, CloseOneWindow) {
    for (const char* button : {"PlayerPanel", "OptionBtn"}) tap(button);
    tapTwice("UIOption/CloseButton");
    EXPECT_EQ(windows.getWindowCount(), 1);
}

} // namespace
