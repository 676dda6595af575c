#include "game/ui/framework/CUIManager.h"

#include "engine/widgets/Translations.h"
#include "game/model/heroes/Item.h"
#include "game/model/player/MainPlayer.h"
#include "game/ui/framework/InputDialog.h"
#include "game/ui/framework/WindowDialog.h"

DESCRIBE(CUIManager, ("private"), onAlert, onPlayerChanged, onBadgeDue, m_PVPHintTimeStamp, setLobbyLock, m_dictConnect,
         m_uiReconnect)

Ref<SceneObject> CUIManager::ShowMessage(const std::string& OK, const std::string& Title, const std::string& Text,
                                         Action fn) {
    const Ref<SceneObject> window = ShowDialog(OK, "", Title, Text, std::move(fn));
    window->get<WindowDialog>()->IsMessage = true;
    return window;
}

Ref<SceneObject> CUIManager::ShowDialog(const std::string&, const std::string&, const std::string&,
                                        const std::string& Text, Action fnOK, Action fnCancel) {
    const Ref<SceneObject> window = SceneObject::create("WindowDialog");
    const Ref<WindowDialog> dialog = window->add<WindowDialog>();
    dialog->text = Text;
    dialog->fnOK = std::move(fnOK);
    dialog->fnCancel = std::move(fnCancel);
    return window;
}

Ref<SceneObject> CUIManager::ShowStartRenameInputDialog(const std::string&, const std::string&, const std::string&,
                                                        const std::string& InputText, Action fn) {
    const Ref<SceneObject> window = SceneObject::create("InputDialog");
    const Ref<InputDialog> dialog = window->add<InputDialog>();
    dialog->text = InputText;
    dialog->fnOK = std::move(fn);
    return window;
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

void CUIManager::UIConnect(const std::string& path, float, const std::string&) { ++m_dictConnect[path]; }

void CUIManager::CloseConnect(const std::string& path) {
    if (m_dictConnect.valueOr(path) > 0) --m_dictConnect[path];
}

bool CUIManager::IsAnyConnectCount() const {
    return std::ranges::any_of(m_dictConnect, [](const auto& key) { return key.value > 0; });
}

void CUIManager::UIReconnect(Action fn) {
    if (!m_uiReconnect) m_uiReconnect = ShowMessage("", "", Translations::text("LS12"))->get<WindowDialog>();
    m_uiReconnect->onClose += fn;
}
