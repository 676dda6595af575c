#pragma once
#include "game/ui/framework/CUIWindow.h"

class UIInfiniteScrollBar;
class UIWrapContent;

/// A screen-wide row of hero cards that scrolls sideways, with buttons that narrow it to one main attribute. Before it
/// is built anew, it glides back to its start.
class HeroRowWindow : public CUIWindow {
public:
    /// Beside `eAll`, the values of `EMainAttr`.
    enum class HeroType { eAll, eStr, eAgi, eInt, eVit };

    void Initialize() override;
    /// Glides back and then builds the row. Does nothing while it is gliding.
    void Reset(HeroType type);
    /// Builds the row at once.
    void ResetHeroList(HeroType type);
    /// Fills the cards from what has been gathered.
    void ShowHeroList();
    void SetClassificationButton(const Ref<Button>& button, HeroType type);
    void ResetClassificationButtons();

    Ref<ScrollView> m_Scroll;
    Ref<UIWrapContent> m_Wrap;
    Ref<UIInfiniteScrollBar> m_ScrollBar;
    /// In the order of `HeroType`.
    List<Ref<Button>> m_Classification;
    Ref<SceneObject> m_EmptyNote;

protected:
    /// Collects the heroes that pass the filter, in their order.
    virtual void GatherHeroes() = 0;
    virtual int CardCount() const = 0;
    virtual void FillCard(SceneObject& cell, int position) = 0;

    bool PassesFilter(int heroID) const;

    HeroType m_ShowType = HeroType::eAll;

private:
    static const Type description;

    Routine GlideBack(HeroType type);

    Ref<Button> m_SelectClassification;
    Vec3 m_ScrollPos;
    bool m_isGliding = false;
};
