#include "game/ui/screens/stages/hubs/UIAdventure.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/LobbyCharacterType.h"
#include "game/model/player/PlayerVisit.h"
#include "game/net/CUIWebService.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/guild/instances/UIGuildnewInstance.h"
#include "game/ui/screens/stages/hubs/UISelectDifficult.h"

DESCRIBE(UIAdventure)

ModeHub::Layout UIAdventure::GetLayout() const {
    using enum VersionControl;
    static constexpr Card cards[] = {{ARAM, "ARAM"},
                                     {Cave, "Cave"},
                                     {Cave, "Cave"},
                                     {Cave, "Cave"},
                                     {Expedition, "Expedition"},
                                     {Guild, "Guild", true},
                                     {WorldBoss, "WorldBoss"},
                                     {Mine, "RuneGather"},
                                     {Dungeon, "Dungeon"},
                                     {FetterStage, "FetterStage"}};
    return {"UIAdventure", cards, 201, HintType::eExplore, "eExplore"};
}

std::string UIAdventure::GuildlessMessage() const { return Translations::text("UI30010"); }

void UIAdventure::ButtonEvent(int index) {
    using enum ShowWindowParam;
    using Reply = WebService::CWebServiceResult;
    constexpr int expCave = 2002, moneyCave = 2003, gemCave = 2001;
    switch (index) {
    case ARAMStory:
        if (ScreenLinks::AramStory.OpenOnce(eFramedPage)) The<PlayerVisit>().RememberPosition(LobbyCharacterType::ARAM);
        break;
    case EXP: return ShowCave(expCave);
    case MONEY: return ShowCave(moneyCave);
    case GEM: return ShowCave(gemCave);
    case CRUSADE:
        Hide();
        The<PlayerVisit>().RememberPosition(LobbyCharacterType::Expedition);
        ScreenLinks::Expedition.OpenOnce(ePage | eHas3DObject);
        break;
    case RAID:
        return UIGuildnewInstance::Open(
            WhileConnecting([] { The<PlayerVisit>().RememberPosition(LobbyCharacterType::Guild); }));
    case WORLDBOSS: CUIManager::ShowWindowByType(UIWindowType::WorldBoss, {this, &CUIWindow::Hide}); break;
    case RUNE: ScreenLinks::OwnMine.OpenOnce(ePage); break;
    case ENDLESS:
        return Request("fighting/endlessinstanceinit", ValueMap(),
                       {this, [this](const Reply& reply) { OpenEndless(reply.jsonValue()); }});
    case FETTER: CUIManager::ShowWindowByType(UIWindowType::FetterStage, {this, &CUIWindow::Hide}); break;
    }
}

void UIAdventure::ShowCave(int stageID) {
    constexpr float musicVolume = 0.2f;
    The<PlayerVisit>().RememberPosition(LobbyCharacterType::Cave);
    Hide();
    if (const Ref<UISelectDifficult> window = UISelectDifficult::Open(stageID, CommonData::getCaveMaxCount(stageID)))
        window->PlayUISound("", "UI_CaveInstanceLevel_EXP_IN", "", musicVolume);
}

void UIAdventure::OpenEndless(const CJsonValue& reply) {
    using enum ShowWindowParam;
    const std::string state = reply.Get("State", "");
    if (state != "OK") return Alert(Translations::text(state == "Error" ? "HubRankingError" : "HubError"));
    AdvanceLesson(ENDLESS);
    Hide();
    ScreenLinks::Endless.OpenOnce(eFramedPage, 0);
}
