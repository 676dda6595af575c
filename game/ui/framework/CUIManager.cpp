#include "game/ui/framework/CUIManager.h"

#include "engine/widgets/Translations.h"
#include "game/ui/framework/WindowDialog.h"

DESCRIBE(CUIManager, ("private"), m_dictConnect, m_uiReconnect)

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
