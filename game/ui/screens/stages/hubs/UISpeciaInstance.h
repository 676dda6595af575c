#pragma once
#include "game/ui/framework/CUIWindow.h"

/// A list of special stages, each a `SpecialInstanceSlot`, in the simple form that leaves the red dots alone.
class UICaveInstance : public CUIWindow {
    static const Type description;
};

/// The list of the caves, or of the trials.
class UISpeciaInstance : public UICaveInstance {
public:
    void Initialize() override;

private:
    static const Type description;
};

/// A special stage in its list. It is grey unless an activity has opened it when the list is shown.
class SpecialInstanceSlot : public Component {
public:
    void Init(bool isOpen);

    int stageID = 0;
    Ref<Label> m_ActivityName;
    Ref<Picture> m_Texture;
    Ref<SceneObject> notopen;

private:
    static const Type description;

    void whenStarted() override;
    void OpenStage();
};
