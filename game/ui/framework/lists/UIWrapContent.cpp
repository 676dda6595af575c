/*
 * Shows a long list with a few rows by moving those that fall too far behind the view's centre to
 * the other end and filling them again. `ShowEntries` sets up a counted list; otherwise
 * `onInitializeItem` gets real indices between `minIndex` and `maxIndex`. Both ways sort the rows
 * and place them from 0 on, after which movements of the panel's clip drive `WrapContent`. That
 * pass also tracks the row nearest the centre, scales rows and switches off those out of view.
 */
#include "game/ui/framework/lists/UIWrapContent.h"

#include "engine/core/Sorting.h"
#include "engine/widgets/Widgets.h"
#include "engine/widgets/input/Pointers.h"

DESCRIBE(UIWrapContent, itemSize, cullContent, minIndex, maxIndex, scaleRate, onlyMiddleScale, ("private"),
         onInitializeItem, centerDiff, centerIndex, mPanel, mScroll, mHorizontal, mFirstTime, mChildren, m_LefttoRight,
         m_fillEntry, m_entryCount)

void UIWrapContent::ShowEntries(int count, FillEntry fill) {
    if (!CacheScrollView()) return logError(object().path(), " is in no scroll view that moves along one axis.");
    m_fillEntry = std::move(fill);
    m_entryCount = count;
    // The entry one row length along the axis tells which way indices run: if it is -1, ten
    // entries give the range -9 to 0; if it is 1, they give 0 to 9.
    const int last = EntryAt(static_cast<float>(itemSize)) * std::max(count - 1, 0);
    minIndex = std::min(last, 0);
    maxIndex = std::max(last, 0);
    mFirstTime = false;

    // The view measures its start by the rows, so they must not wrap on its way there.
    mPanel->onClipMoved.removeAllOf(this);
    SortBasedOnScrollMovement();
    // `UpdateItem` skips rows without an entry, so these would otherwise show what they held
    // before.
    for (const Ref<SceneObject>& row : mChildren) row->setActive(IsInRange(PositionOf(*row)));
    ResetAll();
    mScroll->scrollToStart();
    mPanel->onClipMoved += {this, &UIWrapContent::OnMove};
    // Movements on the way to the start were not heard, so one pass is made by hand.
    WrapContent();
}

void UIWrapContent::whenStarted() {
    // If entries were shown before the start, the rows are already placed and filled.
    if (!m_fillEntry) SortBasedOnScrollMovement();
    WrapContent();
    if (mScroll) mPanel->onClipMoved.addOnce({this, &UIWrapContent::OnMove});
    mFirstTime = false;
}

bool UIWrapContent::CacheScrollView() {
    mPanel = object().getAbove<Panel>();
    // The scroll view has to be on the same object as the nearest panel above.
    mScroll = mPanel ? mPanel->object().get<ScrollView>() : nullptr;
    if (!mScroll || mScroll->movement == ScrollMovement::free) return false;
    mHorizontal = mScroll->movement == ScrollMovement::horizontal;
    return true;
}

template<class Test> void UIWrapContent::Sort(Test precedes) {
    if (!CacheScrollView()) return;
    mChildren = object().children();
    sortStably(mChildren, [&](const Ref<SceneObject>& a, const Ref<SceneObject>& b) { return precedes(*a, *b); });
    ResetChildPositions();
}

void UIWrapContent::SortBasedOnScrollMovement() {
    Sort([this](const SceneObject& a, const SceneObject& b) {
        // Horizontal lists begin at the smallest x, vertical ones at the largest y.
        return mHorizontal ? PositionOf(a) < PositionOf(b) : PositionOf(a) > PositionOf(b);
    });
}

void UIWrapContent::SortAlphabetically() {
    Sort([](const SceneObject& a, const SceneObject& b) { return toLower(a.name) < toLower(b.name); });
}

void UIWrapContent::ResetChildPositions() {
    const int step = mHorizontal ? itemSize : -itemSize * m_LefttoRight;
    for (int i = 0; i < mChildren.size(); ++i) mChildren[i]->setLocalPosition(OnAxis(static_cast<float>(i * step)));
}

void UIWrapContent::Init(const Action& callback) {
    SortBasedOnScrollMovement();
    ResetAll();
    callback.callIfSet();
}

void UIWrapContent::ResetAll() {
    for (int i = 0; i < mChildren.size(); ++i) UpdateItem(mChildren[i], i);
}

void UIWrapContent::Reset() {
    // While the flag is set, `WrapContent` also fills rows that stay where they are; normally it
    // fills only those that it moves.
    const bool wasFirstTime = std::exchange(mFirstTime, true);
    CacheScrollView();
    WrapContent();
    mFirstTime = wasFirstTime;
}

void UIWrapContent::UpdateItem(const Ref<SceneObject>& row, int wrapIndex) {
    const float position = PositionOf(*row);
    // Without entries the callback runs for any index, also one outside the range.
    if (!m_fillEntry) onInitializeItem.callIfSet(row, wrapIndex, RealIndexAt(position));
    else if (IsInRange(position)) m_fillEntry(*row, EntryAt(position));
}

float UIWrapContent::PositionOf(const SceneObject& row) const {
    return Along({row.localPosition().x, row.localPosition().y});
}

bool UIWrapContent::IsInRange(float position) const {
    if (m_fillEntry) return EntryAt(position) >= 0 && EntryAt(position) < m_entryCount;
    // Equal limits mean an endless list here; a counted list never gets this far.
    return minIndex == maxIndex || (RealIndexAt(position) >= minIndex && RealIndexAt(position) <= maxIndex);
}

bool UIWrapContent::IsEndEntry(float position) const {
    return m_fillEntry && (EntryAt(position) == 0 || EntryAt(position) == m_entryCount - 1);
}

void UIWrapContent::WrapContent() {
    if (!mScroll || itemSize <= 0) return;
    const Rect view = mPanel->rectIn(object());
    // The limits lie one row beyond the view at both ends, so rows are on before they come into
    // sight.
    const float center = Along(view.center()), min = Along(view.min()) - itemSize, max = Along(view.max()) + itemSize;
    // Half the length of all rows: with 6 rows of 100, a row may be up to 300 from the centre
    // before it has to wrap.
    const float extents = itemSize * mChildren.size() * 0.5f;
    centerDiff = extents;
    bool isNearAnEnd = false;
    for (int i = 0; i < mChildren.size(); ++i) {
        const Ref<SceneObject> row = mChildren[i];
        const bool stays = std::abs(PositionOf(*row) - center) <= extents;
        if (stays && mFirstTime) UpdateItem(row, i);
        if (stays || WrapRow(i, center)) FollowCenter(*row, center, max - min);
        else isNearAnEnd = true;
        isNearAnEnd |= IsEndEntry(PositionOf(*row));
        Cull(*row, min, max);
    }
    // Away from the ends the bounds of the existing rows must not stop the view, since more rows
    // follow by wrapping.
    mScroll->staysInBounds = isNearAnEnd;
}

// After a jump of the view, a row goes round as often as it takes.
bool UIWrapContent::WrapRow(int wrapIndex, float center) {
    const Ref<SceneObject> row = mChildren[wrapIndex];
    const float from = PositionOf(*row), lap = static_cast<float>(itemSize * mChildren.size());
    const float step = from < center ? lap : -lap;
    // With a lap of 600 and the centre at 1500, a row at 0 goes to 600 and 1200, and is filled
    // only once. The loop also ends where the range does, or when a step is too small to change
    // the float.
    float to = from;
    while (std::abs(to - center) > lap / 2 && to + step != to && IsInRange(to + step)) to += step;
    if (to != from) {
        row->setLocalPosition(row->localPosition() + OnAxis(to - from));
        row->name = concat(RealIndexAt(to));
        UpdateItem(row, wrapIndex);
    }
    return std::abs(to - center) <= lap / 2;
}

void UIWrapContent::FollowCenter(SceneObject& row, float center, float span) {
    const float offset = PositionOf(row) - center, distance = std::abs(offset);
    // `centerDiff` starts each pass at half the rows' length and keeps its sign, so the smallest
    // distance wins whatever the side.
    if (distance < std::abs(centerDiff)) {
        centerDiff = offset;
        centerIndex = RealIndexAt(PositionOf(row));
    }
    if (scaleRate == 0) return;
    const float middleScale = distance < itemSize * 0.5f ? scaleRate : 1;
    // Shrinks evenly with distance: a rate of 0.5 gives 1 at the centre and 0.75 at half the span.
    row.setLocalScale(Vec3::one * (onlyMiddleScale ? middleScale : 1 - scaleRate * distance / span));
}

// The end entries stay on, since the view springs back to them.
void UIWrapContent::Cull(SceneObject& row, float min, float max) const {
    // A pressed row keeps its state wherever it is.
    if (!cullContent || Pointers::isPressed(row)) return;
    const float position = PositionOf(row);
    const bool isSpare = m_fillEntry && !IsInRange(position);
    row.setActive(!isSpare && (IsEndEntry(position) || (position > min && position < max)));
}
