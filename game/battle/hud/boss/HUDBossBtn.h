#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class BossViewHandler;
class HUDFightingButton;
class NPCController;

/// One boss's picture in the row of bosses; a tap makes it the target.
class HUDBossBtn : public Component {
public:
    void Init(const Ref<SceneObject>& mark, const Ref<BossViewHandler>& handler);

    Ref<Picture> userIcon;
    Ref<Sprite> circle;
    Ref<HUDFightingButton> button;
    Ref<NPCController> owner;
    Ref<SceneObject> selectMark;
    Ref<BossViewHandler> viewHandler;

private:
    static const Type description;

    void whenCreated() override;
    void ChooseOwner();
};
