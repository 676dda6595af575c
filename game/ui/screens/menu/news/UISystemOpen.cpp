#include "game/ui/screens/menu/news/UISystemOpen.h"

#include "engine/render/Texture.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/ReadAssetFile.h"
#include "game/data/CommonData.h"
#include "game/platform/Option.h"
#include "game/ui/framework/routing/ScreenLinks.h"

DESCRIBE(UISystemOpen, m_Icon, m_Background, m_Hint, m_Title, m_Text, ("optional"), m_IconSFXs)

const ScreenPlug systemOpenPlug(ScreenLinks::SystemOpen,
                                [](SceneObject& window, const std::string& id, const Action& next) {
                                    window.get<UISystemOpen>()->Init(id, next);
                                });

void UISystemOpen::Initialize() {
    constexpr float continueTime = 3;
    const bool closesItself = Option::Instance()->autoRepeating();
    m_Hint->setActive(!closesItself);
    if (closesItself) callAfter("OnClose", continueTime);
    else object().get<Button>()->onClick += {this, &UISystemOpen::OnClose};
}

void UISystemOpen::Init(std::string_view id, const Action& fnFinished) {
    const TableRow row = TheTables().mSystemOpenLevelTable.Row(id);
    if (const std::string path = row.Get("IconPath", "") + row.Get("Icon", ""); path.empty()) CenterText();
    else {
        m_Icon->setTexture(ReadAssetFile::Load<Texture>(path));
        if (m_Icon->texture()) m_Icon->setSize(m_Icon->imageSize());
        m_Icon->object().setLocalScale(Vec3::one * row.Get("Scale", 0.f));
    }
    m_Icon->object().setLocalPosition({row.Get("X", 0.f), row.Get("Y", 0.f), 0});
    m_Text->setKey(row.Get("Text", ""));
    // One that goes with its scene has nobody left to hand over to.
    onDestroy += {this, [this, fnFinished] {
                      if (Closing()) fnFinished.callIfSet();
                  }};
}

void UISystemOpen::CenterText() {
    for (SceneObject* part : {&*m_Background, &m_Title->object(), &m_Text->object()})
        part->setLocalPosition({0, part->localPosition().y, part->localPosition().z});
    for (const Ref<SceneObject>& effect : m_IconSFXs) effect->setActive(false);
}
