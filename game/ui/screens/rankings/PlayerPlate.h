#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class HeadIcon;

/// A player as lists show one: the head with the level on it, and the name beside it.
class PlayerPlate : public Component {
public:
    /// `icon` is a hero's id. Without one there is no head, and a level of 0 isn't shown.
    void Show(const std::string& name, int level, std::string_view icon);
    /// For a row that is a guild.
    void ShowWithPicture(const std::string& name, int level, std::string_view picture);
    /// As the player's guild knows that account.
    void ShowMember(std::int64_t accountID);

    Ref<HeadIcon> Head;
    Ref<Label> Name, Level;

private:
    static const Type description;
};
