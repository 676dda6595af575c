#pragma once
#include "game/data/DataTypes.h"
#include "game/ui/framework/CUIWindow.h"

class Item;

/// The bubble that describes an item or an enemy beside the icon that is held. Its caller makes it, calls `setTip`
/// once, and closes it through `OnUndo`.
class UIBattleTip : public CUIWindow {
public:
    enum class Icontype { Enemy, Item };
    static constexpr std::string_view Path = "UILocal/Prefabs/Battle/UITip";

    std::string GetPath() const override { return std::string(Path); }

    /// `tr` is the icon and `frame` its size. For an enemy, the keys "M0" and "0" stand for those of the monster table.
    void setTip(Icontype type, const std::string& id, const SceneObject& tr, Vec2 frame,
                const std::string& EnemyNameID = {}, const std::string& EnemyTipID = {});
    /// A bubble of nothing but a text, beside that widget.
    static Ref<UIBattleTip> ShowAreaTip(const std::string& text, const Widget& beside);
    /// What each number of pieces of the item's suit gives.
    static std::string getSuitDeteil(const Item& item);
    static float GetPowerByKey(int strength, int agility, int intelligence, int vitality, ItemAttribute main);

    Ref<Label> Name, Content, ContentNumber, Tip, MoneyNumber;
    Ref<Sprite> BG;
    Ref<SceneObject> icon, MoneyIconGameObject;
    /// Set it before `setTip` to show the power that the enemy has in that level.
    int levelID = 0;
    /// 0 when the bubble is centred over or under the icon. Else the icon's quarter of the screen: 1 is the upper
    /// right, and the others follow counter-clockwise.
    int Quadrant = 0;

private:
    static const Type description;

    void PlaceBeside(const SceneObject& tr, Vec2 frame, const SceneObject& uiCamera);
    void ShowItem(const std::string& id);
    void ShowEnemy(int id, const std::string& nameKey, const std::string& tipKey);
    int EnemyPower(int id) const;
};
