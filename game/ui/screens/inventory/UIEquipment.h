#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Item;

/// The cell of 88 units that shows a piece in a fixed slot: a hero's, the anvil's, the furnace's. Give it a piece, then
/// a type, then a count if it has one. A template may leave out all widgets but `Icon` and `Frame`.
class UIEquipment : public Component {
public:
    enum class EType {
        eNormal,
        eNoItem,  ///< covered, as are the three below `eHasItem`
        eHasItem, ///< without the enhance tag
        eLevelLimit,
        eCombineLevelLimit,
        eCombine,
        eEmpty,  ///< only a plain frame
        eHide,   ///< nothing is seen
        eSelect, ///< covered and ticked
    };
    static constexpr std::string_view Path = "UILocal/Common/Equipment";

    /// `onClick` takes the place of the one given before; what others have bound to the button stays.
    void SetEquipment(const Ref<Item>& item, int level, const Action& onClick = {});
    /// Has the piece read its id again, and keeps the type and the click.
    void RefreshEquipment(const Ref<Item>& item);
    const Ref<Item>& Equipment() const { return _Equipment; }
    void SetType(EType type);
    void SetCount(int have, int need);
    void ShowPlus();
    void HidePlus();

    /// Also removes what others have bound.
    void ClearClickEvent();
    void EnableSound() { SwitchSound(true); }
    void DisableSound() { SwitchSound(false); }

    EType m_eType = EType::eNormal;
    int TargetLevel = 0;

    Ref<Picture> Icon;
    Ref<Sprite> Frame, Background, enchantingSprite;
    Ref<Label> Plus, MAX, Count;
    Ref<SceneObject> Black, Select;

private:
    static const Type description;

    void SwitchSound(bool on);

    Ref<Item> _Equipment;
    Action ClickEvent;
};
