#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// One entry of the endless dungeon's list: a floor, or one of the list's two ends.
struct EndlessFloor {
    enum class State { current, locked, cleared };
    static constexpr int endOfList = -1, rewardFloor = 0;

    int LevelID = endOfList;
    int Number = 0;
    bool Record = false; ///< passing it makes it the record
    State Clear = State::locked;
};

/// A row of that list. The player's head stands on the current floor, and a tap there fights or opens the chests.
class EndlessInstanceSlot : public Component {
public:
    void SettingUI(const EndlessFloor& floor, Callback<void(int levelID)> fight, Action reward);
    /// While the list moves by itself its rows take no taps, and the player stands on none of them.
    void setAction(bool state);

    Ref<Button> main_Btn;
    Ref<Label> level_Text;
    Ref<Picture> HeroIcon;
    Ref<SceneObject> rewardItem, bossItem, clearText, heroGo, enterFight, getReward, _now_Sfx, _data_UI, _set_UI,
        _check_UI, Hint;

private:
    static const Type description;

    void whenCreated() override;
    void Draw();
    void onMainButton();

    EndlessFloor m_floor;
    bool actionlock = false;
    Callback<void(int)> onFight;
    Action openReward;
};
