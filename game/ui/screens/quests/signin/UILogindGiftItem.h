#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/model/player/PlayerSignIn.h"

class ItemSlot;
namespace engine {
class ScaleTween;
}

/// A day of the sign-in calendar.
class UILogindGiftItem : public Component {
public:
    enum class loginstate {
        NotIn,    ///< still to come
        NotLogin, ///< missed, or today's
        Signin,
        TodaySignin ///< signed, and still owed its VIP share
    };

    /// `dayState` is the day's value in the player's `signin`.
    void Setting(const PlayerSignIn::DailyGift& gift, int dayState, int today, const Action& onTapped);
    /// Brings the tick down on it, and then runs the action.
    void Stamp(const Action& then);

    Ref<ItemSlot> _itemslot;
    Ref<Button> _main_Btn;
    Ref<Label> Day, _vip_rate1;
    Ref<SceneObject> _vip, _today_Icon, _lostday_Icon, _finish;
    Ref<ScaleTween> _finish_item;

private:
    static const Type description;
};
