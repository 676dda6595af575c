#include "game/startup/windows/UIPortalPost.h"

#include "engine/device/Device.h"
#include "engine/render/Texture.h"
#include "engine/widgets/Widgets.h"
#include "game/model/messages/GamePost.h"
#include "game/net/CUIWebService.h"
#include "game/ui/framework/CUIManager.h"

DESCRIBE(UIPortalPost, Heading, NextText, Poster, Next, OpenLink, ("private"), m_posts)

Ref<UIPortalPost> UIPortalPost::ShowActive(List<Ref<GamePost>> posts) {
    posts.removeIf([](const Ref<GamePost>& post) { return !post->IsActive(); });
    const auto window = posts.empty() ? nullptr : TheWindows().ShowWindow<UIPortalPost>(ShowWindowParam::eMask);
    if (!window) return nullptr;
    window->m_posts = std::move(posts);
    window->ShowFirst();
    return window;
}

void UIPortalPost::ShowFirst() {
    const Ref<GamePost> post = m_posts.front();
    Heading->setText(post->Name);
    NextText->setKey(m_posts.size() > 1 ? "LSNext" : "LSContinue");
    Poster->setTexture(nullptr);
    if (post->Text_Url.empty()) return;

    const auto show = [this, post](const Ref<Texture>& picture) {
        if (!isDestroyed() && m_posts.front() == post) Poster->setTexture(picture);
    };
    CUIWebService::RequestTexture(post->Text_Url, false, {this, show},
                                  [](const std::string& error) { logWarning("A post's picture is missing: ", error); });
}

void UIPortalPost::Next() {
    if (m_posts.size() == 1) return OnClose();
    m_posts.removeAt(0);
    ShowFirst();
}

void UIPortalPost::OpenLink() {
    if (!m_posts.front()->Url.empty()) Device::openUrl(m_posts.front()->Url);
}
