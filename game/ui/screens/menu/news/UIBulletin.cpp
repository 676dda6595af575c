#include "game/ui/screens/menu/news/UIBulletin.h"

#include "engine/core/Sorting.h"
#include "engine/device/Device.h"
#include "engine/scene/Instantiate.h"
#include "engine/widgets/Widgets.h"
#include "game/net/CUIWebService.h"
#include "game/ui/framework/routing/ScreenLinks.h"

DESCRIBE(UIBulletin, m_goLabel, m_goTexture, m_Scroll, m_Content, m_NextButton, PageNumber, ("private"), m_iIndex,
         m_listBulletin, m_dictTexture)

const ScreenPlug bulletinPlug(ScreenLinks::Bulletin, [](SceneObject& window, const ValueList& entries) {
    window.get<UIBulletin>()->Init(CJsonValue::CreateFromObject(entries));
});

void UIBulletin::Initialize() { m_NextButton->onClick += {this, &UIBulletin::NextPage}; }

bool UIBulletin::OnUndo() {
    NextPage();
    return true;
}

void UIBulletin::Init(const CJsonValue& entries) {
    for (const CJsonValue& entry : entries.Entries())
        if (entry.ContainsAll({"Priority", "Texture", "Content", "Link"}))
            m_listBulletin.add({entry.Get<int>("Priority"), entry.Get("Texture", ""), entry.Get("Content", ""),
                                entry.Get("Link", "")});
    sortStably(m_listBulletin, [](const Bulletin& a, const Bulletin& b) { return a.m_iPriority > b.m_iPriority; });
    for (const Bulletin& page : m_listBulletin) LoadTexture(page.m_sTexture);
    ShowPage(0);
}

void UIBulletin::LoadTexture(const std::string& url) {
    if (url.empty() || m_dictTexture.contains(url)) return;
    m_dictTexture[url] = nullptr;
    const auto keep = [this, url](const Ref<Texture>& texture) {
        if (isDestroyed() || !texture) return;
        m_dictTexture[url] = texture;
        if (m_listBulletin[m_iIndex].m_sTexture == url) ShowPage(m_iIndex);
    };
    CUIWebService::RequestTexture(url, false, {this, keep},
                                  [](const std::string& error) { logWarning("A news picture is missing: ", error); });
}

void UIBulletin::NextPage() {
    if (m_listBulletin.hasIndex(m_iIndex + 1)) ShowPage(m_iIndex + 1);
    else OnClose();
}

void UIBulletin::ShowPage(int index) {
    m_Content->destroyChildren();
    m_iIndex = index;
    m_NextButton->object().getBelow<Label>()->setKey(m_listBulletin.hasIndex(index + 1) ? "BulletinNext"
                                                                                        : "BulletinDone");
    if (!m_listBulletin.hasIndex(index)) return;

    constexpr float gap = 14;
    const Bulletin& page = m_listBulletin[index];
    const Ref<Texture> picture = m_dictTexture.valueOr(page.m_sTexture);
    const float pictureHeight = picture ? AddTexture(picture, page.m_sLink, 0) : 0;
    AddLabel(page.m_sContent, page.m_sLink, -pictureHeight - gap);
    PageNumber->setText(concat(index + 1, " / ", m_listBulletin.size()));
    m_Scroll->scrollToStart();
}

float UIBulletin::AddTexture(const Ref<Texture>& texture, const std::string& link, float y) {
    const Ref<Picture> picture = AddLinked(m_goTexture, link, y)->get<Picture>();
    picture->setTexture(texture);
    picture->setHeight(picture->width() * picture->imageSize().y / picture->imageSize().x);
    return picture->height();
}

float UIBulletin::AddLabel(std::string_view text, const std::string& link, float y) {
    const Ref<Label> label = AddLinked(m_goLabel, link, y)->get<Label>();
    label->setText(text);
    return label->height();
}

Ref<SceneObject> UIBulletin::AddLinked(const Ref<SceneObject>& original, const std::string& link, float y) {
    const Ref<SceneObject> copy = instantiate(original, m_Content);
    copy->setLocalPosition({original->localPosition().x, y, 0});
    copy->setActive(true);
    if (!link.empty()) copy->get<Button>()->onClick += {this, [link] { Device::openUrl(link); }};
    return copy;
}
