#pragma once
#include "game/ui/framework/CUIWindow.h"

/// The resonance of all eight relics by their lowest level or star: the step reached, and the next.
class UIRelicLink : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Relic/UIRelicLink";
    enum class Kind { level, star };

    static void Open(Kind kind);
    void Init(Kind kind);

    Ref<Label> Title, NowLevel, NowAttr, NewLevel, NewAttr, nextLevel;
    /// The last step has a trophy in the next one's place.
    Ref<SceneObject> Next, AtTop;

private:
    static const Type description;
};
