#include "game/ui/framework/screen/CUIRenderTexture.h"

#include "engine/render/Camera.h"
#include "engine/widgets/pictures/Picture.h"
#include "game/foundation/scene/Screen.h"

DESCRIBE(CUIRenderTexture, m_uiTexture, m_AutoTextureSize, m_vTextureSize, ("optional"), m_RenderCamera, ("private"),
         m_renderTexture)

void CUIRenderTexture::whenStarted() {
    m_renderTexture = m_AutoTextureSize
                          ? make<RenderTexture>(Screen::width(), Screen::height())
                          : make<RenderTexture>(truncateToInt(m_vTextureSize.x), truncateToInt(m_vTextureSize.y));
    m_uiTexture->setTexture(m_renderTexture);
}

void CUIRenderTexture::lateUpdate() {
    if (!m_RenderCamera) m_RenderCamera = object().get<Camera>();
    if (!m_RenderCamera) return;
    m_RenderCamera->target = m_renderTexture;
    m_RenderCamera->setEnabled(false);
    m_RenderCamera->drawNow();
}
