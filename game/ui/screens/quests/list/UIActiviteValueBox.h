#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Quest;
class UIQuest;

/// A chest on the bar of activity points. A tap shows what it holds, and offers to open it once its points are reached.
class UIActiviteValueBox : public Component {
public:
    enum class BoxType { normal, finish, close };

    void Init(const Ref<UIQuest>& mainUI, const Ref<Quest>& q);
    void SetType(BoxType type);

    Ref<Sprite> opened, normal;
    Ref<Label> activiteValue;
    Ref<SceneObject> notify;
    /// The closed chest, unless the quest names an icon. The open one has an "a" more.
    std::string BoxSpriteName = "ID_UI_p471";

private:
    static const Type description;

    static void onClick(const Ref<UIQuest>& mainUI, const Ref<Quest>& q, BoxType type);
};
