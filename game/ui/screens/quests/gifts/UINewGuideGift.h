#pragma once
#include "game/ui/framework/CUIWindow.h"

class ItemSlot;
class RowPool;
namespace engine {
class ScaleTween;
class Texture;
} // namespace engine

/// The newcomer gifts of the present week: a cell for each of six days, and a large picture for the seventh.
///
/// Whoever opens it after claiming a gift leaves the crediting to the window, which can't be left until that is done.
class UINewGuideGift : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UINewGuideGift";

    /// `day` is the gift that has just been claimed, from 1; with 0 the player only looks. Without a picture the
    /// template's own stays.
    void SetingUI(int day, const Ref<Texture>& picture);
    bool OnUndo() override;
    /// Opening it claims the day's gift, so it closes once a new day has one.
    void RefreshUI() override;

    Ref<RowPool> gift;
    Ref<Picture> bigTexture;
    Ref<Label> LastDay;
    Ref<SceneObject> LastDayTaken;

private:
    static const Type description;

    void InitSign(int day);
    void InitNormal();
    /// The week in which `day` lies, with the gifts up to `taken` ticked off.
    void ShowWeek(int day, int taken);
    void ShowReward(int day);
    void Finish_Hero();

    bool m_owesGift = false;
    bool m_isOfToday = false; ///< shows the gift of this very day as taken
};

/// The cell of a day among the newcomer gifts.
class UINewGuideGiftSlot : public Component {
public:
    void GiftSetting(int day, bool isTaken);
    /// Stamps it as taken, and then runs the action.
    void SetToday(const Action& onStamped);

    Ref<ItemSlot> Cell;
    Ref<Label> _day, Name;
    Ref<ScaleTween> finish_Animation;
    Ref<SceneObject> not_Black, back_Sfx;

private:
    static const Type description;
};
