#include "game/battle/hud/team/HUDCharacterPIC.h"

#include "engine/animation/PoseTweens.h"
#include "engine/render/Texture.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/ReadAssetFile.h"

DESCRIBE(HUDCharacterPIC, mainTexture, mainTextureMirror, frameTexture, ("private"), tpMove, tpAlpha, startPos, endPos)

void HUDCharacterPIC::Initialize(float screenHeight) {
    tpMove = object().get<PositionTween>();
    tpAlpha = object().get<AlphaTween>();
    tpAlpha->from = 1;
    tpAlpha->to = 0;
    tpMove->finished.set({tpAlpha, &Tween::restart});
    tpAlpha->finished.set({this, &HUDCharacterPIC::InitProcess});
    resizeWithScreenHeight(screenHeight);
}

void HUDCharacterPIC::resizeWithScreenHeight(float screenHeight) {
    for (const Ref<Picture>& picture : {mainTexture, mainTextureMirror, frameTexture})
        picture->setHeight(std::trunc(screenHeight));
    const float halfWidth = std::trunc(mainTexture->width() / 2);
    tpMove->from = startPos = {-halfWidth, -screenHeight / 2, 0};
    tpMove->to = endPos = {halfWidth, -screenHeight / 2, 0};
    InitProcess();
}

void HUDCharacterPIC::RunProcess(std::string_view picture, bool flip) {
    InitProcess();
    mainTexture->object().setActive(!flip);
    mainTextureMirror->object().setActive(flip);
    (flip ? mainTextureMirror : mainTexture)
        ->setTexture(ReadAssetFile::Load<Texture>(concat("Texture/Figure/", picture)));
    tpMove->restart();
}

void HUDCharacterPIC::InitProcess() {
    tpMove->stop();
    tpAlpha->stop();
    tpAlpha->rewind();
    object().setLocalPosition(startPos);
}
