#pragma once
#include "game/foundation/Engine.h"

/// Put beside a sprite, it has that sprite's atlas swapped for the one of the current language.
class SpriteLocalization : public Component {
    static const Type description;

    void whenCreated() override;
};

/// Makes the atlas or font of that name show the replacement that the table "AtlasSetting" names for the language.
/// Without one it shows itself again.
void LocalizeAtlasOrFont(std::string_view name, std::string_view language);
/// The same for every row of the table.
void LocalizeAtlasesAndFonts(std::string_view language);
