#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class UIHeroDataTalent;
namespace engine {
class Atlas;
}

/// One slot of the talent page, with its two talents. It only draws; the page has the rules. A value is 0 while neither
/// is learned, 1 for the left and 2 for the right.
class UITalentData : public Component {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Hero/UITalentData";

    /// What each of the two talents has.
    struct Side : FieldGroup {
        Ref<Button> talentTipBtn, checkBtn;
        Ref<Sprite> talentSprite, frame, light, marker;
        Ref<SceneObject> learnSFX;

        static const Type description;
    };

    void Init(const Ref<UIHeroDataTalent>& page, int slot, const Ref<Atlas>& atlas, std::string_view leftSprite,
              std::string_view rightSprite, bool demo);
    /// Draws it as locked.
    void SetEmpty();
    void Set(int value);
    /// Plays that side's effect from its start.
    void ShowSFX(int value);

    Ref<Label> title;
    Ref<Sprite> titileSprite, background;
    Ref<Side> Left, Right;

private:
    static const Type description;

    Side& SideOf(int value) { return value == 1 ? *Left : *Right; }
    void ShowOpen(bool isOpen);

    bool bDemo = false;
};
