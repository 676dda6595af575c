#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// The head of a hero or a monster, 88 units square.
class HeadIcon : public Component {
public:
    enum class IconType { Hero, Enemy };
    static constexpr std::string_view Path = "UILocal/Prefabs/HeadIcon";

    /// By the picture's name; one that is missing leaves it empty.
    void Init(std::string_view iconName);
    /// By the id of a hero, a skin or a monster.
    void Init(IconType type, int id);

    Ref<Picture> TextureCtrl;
    /// These two are for the screens.
    Ref<Sprite> BossSprite;
    Ref<Button> button;
    std::string resoursepath = "Texture/Icon/";
    int IconID = 0;
    int HeroID = 0; ///< a skin's hero

private:
    static const Type description;
};
