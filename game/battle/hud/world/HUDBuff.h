#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Influence;

/// The row of icons over a bar that shows which debuffs the actor suffers.
class HUDBuff : public Component {
public:
    void Init(const Ref<Panel>& directParent);
    /// Takes on another actor, or none.
    void Reset(const Ref<Influence>& newInfluence);
    void SetVisible(bool value);
    void Refresh();
    void Disable();

    /// The places for icons, from the first to the last.
    List<Ref<Sprite>> buffs;

private:
    static const Type description;

    Ref<Influence> influence;
    bool bVisible = false;
};
