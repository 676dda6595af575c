#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/data/TeamTypes.h"
#include "game/foundation/Engine.h"
#include "game/foundation/time/DateTime.h"

class UIHeroIcon;
struct GuildMercenary;

/// A guild member's hero in the formation screen's list: who lends it, what it costs, and why it can't be hired.
class UITeamMercenary : public Component {
public:
    /// `limit`: it is above the player's level. `onChoice` is the tap on one that can be hired.
    void Setting(const GuildMercenary& mercenary, bool limit, TeamPurpose purpose, const Action& onChoice);
    /// Covers it until then, with the time that is left now.
    void SetTimer(DateTime delTime);
    void Select();
    void CancelSelect();
    void SetSelectText(std::string text);

    Ref<UIHeroIcon> _icon;
    /// The covers of one that has been hired today or rests, and of one that is too high.
    Ref<SceneObject> _use, _limit;
    Ref<Label> _name, _coin, _use_text;
    Ref<SceneObject> powerObject, coinObject;
    std::int64_t _thisaccount = 0;
    int _thishero = 0;

private:
    static const Type description;

    void HeroClick();

    Action _choice;
};
