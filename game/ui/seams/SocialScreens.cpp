#include "game/model/guild/SocialScreens.h"

#include "game/lobby/screen/LobbyChat.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/chat/TalkWindow.h"
#include "game/ui/screens/menu/news/UIMarquee.h"

namespace SocialScreens {

bool OpenChat() { return TheWindows().ShowWindow(LobbyChat::UITalkPath(), true, false, false) != nullptr; }

void RefreshChat(bool atOnce) {
    if (const auto chat = TheWindows().GetWindow(LobbyChat::UITalkPath()).as<TalkWindow>())
        chat->Create_TalkList(atOnce);
}

std::string NoticeText(int index) {
    const Ref<SceneObject> marquee = TheWindows().getMarquee();
    return marquee ? marquee->get<UIMarquee>()->findindex(index) : "";
}

bool IsGuildWindowOpen() {
    const auto isOpen = [](const ScreenLink& link) { return TheWindows().GetWindow(link.path) != nullptr; };
    return isOpen(ScreenLinks::GuildHall) || isOpen(ScreenLinks::GuildInstances) || isOpen(ScreenLinks::AramGuild);
}

void CloseAllWindows() {
    const Ref<CUIWindow> top = TheWindows().LastWindow();
    if (!top) return;
    top->onClose += CloseAllWindows;
    // A waiting window goes when its request has ended, and the chain goes on from there.
    if (!top->GetPath().starts_with("UILocal/Prefabs/UILoading")) top->OnClose();
}

} // namespace SocialScreens
