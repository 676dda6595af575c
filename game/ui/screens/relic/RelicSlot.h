#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Item;
class Relic;

/// The icon of a relic or a rune in its frame, as a button of 88 units.
class RelicSlot : public Component {
public:
    void Init(const Ref<Item>& item, bool noChangeFrame = false);
    /// 0 shows an empty socket and keeps the frame. Either way the light goes out.
    void Init(int ItemID, bool noChangeFrame = false);
    void setRank(int rank);
    /// The frame in the colour of a rune's kind; an unknown kind changes nothing.
    void setRuneKind(int kind);
    void Selected(bool on);

    Ref<Item> m_item;

    Ref<Sprite> Rank;
    Ref<Picture> texture;
    Ref<Button> Btn;
    Ref<SceneObject> SelectLight;

private:
    static const Type description;
};

/// A relic position: its icon with the relic's level and star.
class UIRelicSlot : public Component {
public:
    void Init(const Relic& relic);

    Ref<RelicSlot> slot;
    Ref<Label> Star, Rank;
    /// Level and star together, which show once there is a relic.
    Ref<SceneObject> Marks;
    /// The relic window switches these two.
    Ref<SceneObject> Select, noEquip;

private:
    static const Type description;
};
