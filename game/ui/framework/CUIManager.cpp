#include "game/ui/framework/CUIManager.h"

#include "engine/widgets/Translations.h"
#include "game/model/heroes/Item.h"
#include "game/model/player/MainPlayer.h"

DESCRIBE(CUIManager, ("private"), onAlert, onPlayerChanged, onBadgeDue, m_PVPHintTimeStamp, setLobbyLock)

void CUIManager::update() {
    UpdateConnectTimer();
    UpdateBackKey();
    OpenWaitingDialogs();
}

void CUIManager::ShowRewardDialog(const std::string& OK, const std::string& Title, const List<Ref<Item>>& items,
                                  bool addToPlayer, Action onClose, bool) {
    List<std::string> lines;
    for (const Ref<Item>& item : items) {
        lines.add(concat(item->Name, " x", item->Amount));
        if (addToPlayer) MainPlayer::Instance()->ParseItem(*item);
    }
    ShowMessage(OK, Title, join(lines, "\n"), std::move(onClose));
}

void CUIManager::ShowRuvoCardRewardDialog(const std::string& Title, const std::string& OK, Action onClose, int money,
                                          const std::string& number, const std::string& code) {
    ShowMessage(OK, Title, concat(money, '\n', number, '\n', code), std::move(onClose));
}

void CUIManager::UpdateHint(UpdateHintType change) {
    for (const HintType badge : {HintType::eHero, HintType::eQeust, HintType::eMenu}) UpdateHintUI(badge);
    UpdateOneTypeHint(change);
}

void CUIManager::ShowMaintain(const std::string& content, const std::string& time, const std::string&) {
    const std::string usual = replaceAll(Translations::text(time.empty() ? "LS18" : "LS19"), "<$t>", time);
    ShowMessage("", "", content.empty() ? usual : content);
}
