#pragma once
#include "game/ui/framework/CUIWindow.h"

/// Shows the badge of the group that a fight has just brought the player into.
class UIFormationGroupUP : public CUIWindow {
public:
    void Init(int group);

    Ref<Sprite> Badge;
    Ref<Label> GroupName;

private:
    static const Type description;
};
