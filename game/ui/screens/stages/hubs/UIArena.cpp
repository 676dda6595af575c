#include "game/ui/screens/stages/hubs/UIArena.h"

#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/LobbyCharacterType.h"
#include "game/model/player/PlayerVisit.h"
#include "game/net/CUIWebService.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/routing/ScreenLinks.h"

DESCRIBE(UIArena)

ModeHub::Layout UIArena::GetLayout() const {
    static constexpr Card cards[] = {{VersionControl::ARAM, "AramRank"},
                                     {VersionControl::Arena, "PVP"},
                                     {VersionControl::GuildAram, "AramGuild", true},
                                     {VersionControl::NationalWars, "NationalWars"},
                                     {VersionControl::FormationPVP, "FormationPVP"},
                                     {VersionControl::WorldMine, "RuneRival"}};
    return {"UIArena", cards, 101, HintType::ePvpAndAram, "ePvpAndAram"};
}

std::string UIArena::GuildlessMessage() const {
    return FillText("UI20274", {{"%level", TheTables().SystemOpenLevel("AramGuild")}});
}

void UIArena::ButtonEvent(int index) {
    const auto openFormations = [this](const WebService::CWebServiceResult& reply) {
        AdvanceLesson(PVP9);
        The<PlayerVisit>().RememberPosition(LobbyCharacterType::PVP);
        onPVP9(CJsonValue::GetList(reply.jsonValue()["log"]));
    };
    switch (index) {
    case ARAMPlayer:
    case ARAMGuild:
        CUIManager::ShowWindowByType(index == ARAMGuild ? UIWindowType::AramGuild : UIWindowType::AramRank);
        return The<PlayerVisit>().RememberPosition(LobbyCharacterType::ARAM);
    case PVP:
        The<PlayerVisit>().RememberPosition(LobbyCharacterType::PVP);
        CUIManager::ShowPVP({}, true);
        break;
    case NationalWars: CUIManager::ShowWindowByType(UIWindowType::NationalWars); break;
    case PVP9: return Request("arena/initformationpvp", ValueMap(), {this, openFormations});
    case RIVAL: return OpenWorldMines();
    }
}

void UIArena::onPVP9(const ValueList& log) {
    using enum ShowWindowParam;
    ScreenLinks::FormationArena.OpenOnce(eFramedPage, log);
}

void UIArena::OpenWorldMines() {
    const auto open = [this] {
        using enum ShowWindowParam;
        AdvanceLesson(RIVAL);
        ScreenLinks::WorldMines.OpenOnce(eFramedPage);
    };
    if (ScreenLinks::WorldMines.Require()) ScreenLinks::WorldMines.Call({this, open});
}
