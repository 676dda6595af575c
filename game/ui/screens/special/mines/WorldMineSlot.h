#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

namespace engine {
class ClipPlayer;
}

class MineWorld;
class PlayerPlate;
class UIHeroIcon;

/// One of the three mines of the world on offer.
class WorldMineSlot : public Component {
public:
    enum class MineState { eOther = 1, eEnd, eEmpty, eMy, eRobed };

    /// `index` is the place in the offer, from 1. A place without a mine counts as an empty mine.
    static MineState StateOf(int index);
    /// Draws what the model has there, and hides when that is nothing.
    void Show(int index);

    MineState state = MineState::eEmpty; ///< as last drawn

    /// What is shown for another player's mine, a finished or robbed one, a free one, and the player's at work.
    Ref<SceneObject> State1, State2, State3, State4;
    Ref<SceneObject> state2TopLabel, state2RobLabel;
    Ref<Button> mineButton;
    Ref<Label> mineButtonLabel, kindLabel, mineNum, timeLabel, guildNameLabel;
    Ref<Picture> mineStoneTexture;
    Ref<ClipPlayer> stoneMotion;
    Ref<PlayerPlate> Owner;
    List<Ref<UIHeroIcon>> teamGrid;

private:
    static const Type description;

    void update() override;
    void ShowStone();
    void ShowButton();
    void ShowOwner();

    int m_index = 0;
    Ref<MineWorld> m_mine;
};
