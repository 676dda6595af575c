#pragma once
#include "game/model/guild/GuildDrops.h"
#include "game/ui/screens/guild/GuildWidgets.h"

class PlaceBadge;
class PlayerPlate;

/// A member with a place, in a queue or by points.
class UIGuildGiftAssignListItem : public Component {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Guild/Parts/QueuedMember";

    /// Only to be looked at.
    void SettingUI(std::int64_t accountID, int rank);
    /// With the member's points, and a button.
    void OfferAssigning(int points, const Action& onAssign);

    Ref<PlaceBadge> Place;
    Ref<PlayerPlate> Plate;
    Ref<Label> _point;
    Ref<Button> _main_Btn;

private:
    static const Type description;
};

/// Who is to get a drop: first those who queue for it, and then the others who have fought its level, by their points.
class UIGuildGiftAssignList : public GuildOfficeWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Guild/UIGuildGiftAssignList";

    /// `records` are the members' points by level, as the server lists them.
    void SettingUI(const ValueList& records, const GuildDrop& drop);

    /// Runs when the drop has been handed out and the window is gone.
    Action _onAssign;
    /// The same when somebody else has handed out the last of it.
    Action _onGone;

    Ref<ScrollView> _scrollview;
    Ref<SceneObject> QueueBlock, OthersBlock;

private:
    static const Type description;

    using Points = Dictionary<std::int64_t, int>;

    /// Adds the rows below a block's title, and answers its height. Former members keep their number, without a row.
    float FillBlock(SceneObject& block, const List<std::int64_t>& accounts, const Points& points);
    void Confirm(std::int64_t accountID);
    void callback();
    void OnGone();

    std::string m_itemID;
};
