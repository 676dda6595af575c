#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// Shows a long list with a handful of rows, its object's children: a row that leaves one end of the scroll view above
/// moves to the other end and is filled anew. Give it two rows more than the view shows.
///
///     const auto fill = [this](SceneObject& row, int i) { row.get<MailRow>()->Show(mails[i]); };
///     Rows->ShowEntries(mails.size(), {this, fill});
///
/// A row's real index is its position divided by `itemSize`: 0, 1, 2 … to the right or upward, 0, -1, -2 … downward.
class UIWrapContent : public Component {
public:
    /// The wrap index tells the row objects apart; the real index tells the entries apart.
    using OnInitializeItem = Callback<void(const Ref<SceneObject>& row, int wrapIndex, int realIndex)>;
    using FillEntry = Callback<void(SceneObject& row, int entry)>;

    /// Shows the entries 0 to `count` - 1 from the start, and hides the rows that are left over. It takes the place of
    /// the index range, of `onInitializeItem` and of the steps below.
    void ShowEntries(int count, FillEntry fill);

    /// Takes the children as its rows, in the order of their positions or names, and lays them out from the origin.
    void SortBasedOnScrollMovement();
    void SortAlphabetically();
    void ResetChildPositions();
    /// Makes the next sort lay a vertical list out upward.
    void LefttoRight(bool upward) { m_LefttoRight = upward ? -1 : 1; }

    /// Sorts, fills every row, and then runs `callback`.
    void Init(const Action& callback = {});
    /// Fills every row where it stands.
    void ResetAll();
    /// Wraps, and also fills the rows that stay; not those that the index range holds back.
    void Reset();
    void WrapContent();
    /// False unless the nearest panel above has a scroll view that moves along one axis.
    bool CacheScrollView();

    /// The real index of the row nearest to the view's centre, and the shift of the view that centres it.
    int CenterIndex() const { return centerIndex; }
    Vec3 CenterDiffPos() const { return OnAxis(-centerDiff); }

    int itemSize = 100;
    /// Switches rows off outside the view, and on again within it.
    bool cullContent = true;
    /// The real indices to which a row may wrap. When they are equal the list is endless.
    int minIndex = 0, maxIndex = 0;
    OnInitializeItem onInitializeItem;
    /// How much rows shrink with their distance from the centre; with `onlyMiddleScale`, the middle row's scale.
    float scaleRate = 0;
    bool onlyMiddleScale = false;
    float centerDiff = 0;
    int centerIndex = 1;

protected:
    void whenStarted() override;
    virtual void OnMove() { WrapContent(); }
    virtual void UpdateItem(const Ref<SceneObject>& row, int wrapIndex);

private:
    static const Type description;

    template<class Test> void Sort(Test precedes);
    float Along(Vec2 point) const { return mHorizontal ? point.x : point.y; }
    Vec3 OnAxis(float length) const { return mHorizontal ? Vec3{length, 0, 0} : Vec3{0, length, 0}; }
    float PositionOf(const SceneObject& row) const;
    int RealIndexAt(float position) const { return roundHalfToEven(position / itemSize); }
    int EntryAt(float position) const { return RealIndexAt(position) * (mHorizontal ? 1 : -m_LefttoRight); }
    bool IsInRange(float position) const;
    bool IsEndEntry(float position) const;
    /// False when the index range holds the row back.
    bool WrapRow(int wrapIndex, float center);
    void FollowCenter(SceneObject& row, float center, float span);
    void Cull(SceneObject& row, float min, float max) const;

    Ref<Panel> mPanel;
    Ref<ScrollView> mScroll;
    bool mHorizontal = false;
    bool mFirstTime = true;
    List<Ref<SceneObject>> mChildren;
    int m_LefttoRight = 1;
    FillEntry m_fillEntry; ///< set by `ShowEntries`
    int m_entryCount = 0;
};
