/*
 * Pages through data with two page objects: the shown one stands at 0 and its neighbour one page
 * distance to the left or right. Each frame reads the first touch, which becomes a press, then a
 * drag, and on release either a turn or a slide back. A turn slides both pages and, when the slide
 * has finished, exchanges their items and puts the page objects back, so the first one again
 * carries the shown page. `Initialize` must come before any other call that needs the pages, and
 * `SetPage` does the first filling.
 */
#include "game/ui/framework/lists/TouchScrollPanel.h"

#include "engine/animation/PoseTweens.h"
#include "engine/core/Sorting.h"
#include "engine/input/Input.h"
#include "engine/widgets/Widgets.h"

DESCRIBE(TouchScrollPanel, dragSensibility, dragReactionTime, shiftSpeed, OnBtnClicked, NextPage, PrevPage, SwitchPage,
         ("private"), prop, sortFunction, itemGroupFirst, itemGroupNext, pageFirst, pageNext, idxNext, idxFirst,
         pageIdxLabel, page, lastPageIdx, isEnableDrag, pressed, onDragging, timeBegin, posBegin, lastPos)

namespace {

constexpr float pageSlideSeconds = 0.5f, pageNumberFadeSeconds = 0.75f;

Ref<PositionTween> slidePage(SceneObject& page, float x) {
    const Ref<PositionTween> slide = tweenTo<PositionTween>(page, {x, 0, 0}, pageSlideSeconds);
    slide->ease = Ease::steepOut;
    return slide;
}

bool isPageSliding(const SceneObject& page) {
    const Ref<PositionTween> slide = page.get<PositionTween>();
    return slide && slide->isPlaying();
}

void putPageAt(SceneObject& page, float x) {
    if (const Ref<PositionTween> slide = page.get<PositionTween>()) slide->stop();
    page.setLocalPosition({x, 0, 0});
}

} // namespace

Ref<TouchScrollPanel> TouchScrollPanel::CreatePanel(const Ref<SceneObject>& parent,
                                                    const Ref<SceneObject>& panelTemplate, Properties properties) {
    const Ref<TouchScrollPanel> created = instantiate(panelTemplate, parent)->add<TouchScrollPanel>();
    created->Initialize(std::move(properties));
    return created;
}

void TouchScrollPanel::Initialize(Properties properties) {
    prop = std::move(properties);
    // `SetData` divides by this number.
    if (prop.itemsPerPage < 1) throw Fault("A page needs room for at least one item.");
    SetData(prop.Data);
    pageFirst = SceneObject::create("PageFirst", &object());
    pageNext = SceneObject::create("PageNext", &object());
    putPageAt(*pageNext, prop.pageDistance);
    itemGroupFirst = MakeHolders(pageFirst, "");
    itemGroupNext = MakeHolders(pageNext, "n");
    object().getOrAdd<TouchArea>();
    if (prop.pageIdxLabelTemplate) MakePageLabel();
}

TouchScrollPanel::Holders TouchScrollPanel::MakeHolders(const Ref<SceneObject>& parent, std::string_view suffix) {
    Holders holders;
    for (int i = 0; i < prop.itemsPerPage; ++i) {
        // An item sits in a holder of its own, so the layout moves holders while items can change
        // pages without losing their place.
        holders.add(SceneObject::create(concat("Ani_Item_", i, suffix), parent));
        instantiate(prop.itemTemplate, holders.back())->setActive(false);
    }
    prop.layoutCallback.callIfSet(holders);
    return holders;
}

void TouchScrollPanel::MakePageLabel() {
    const Ref<SceneObject> label = instantiate(prop.pageIdxLabelTemplate, &object());
    label->setLocalPosition(prop.pageIdxPosition);
    pageIdxLabel = label->get<Label>();
    pageIdxLabel->setAlpha(0);
    tweenTo<AlphaTween>(*label, 1, pageNumberFadeSeconds);
    ShowPageNumber(page);
}

Ref<Panel> TouchScrollPanel::Main() const { return object().get<Panel>(); }

void TouchScrollPanel::SetData(ValueList data) {
    prop.Data = std::move(data);
    if (sortFunction) sortStably(prop.Data, sortFunction);
    // Seven entries at 3 per page give (7 + 2) / 3 - 1 = 2 as the last page; no entries give -1,
    // for which `HasPage` accepts nothing.
    lastPageIdx = (prop.Data.size() + prop.itemsPerPage - 1) / prop.itemsPerPage - 1;
    // Forgets what both pages carry, so that the neighbour is filled anew even if its page number
    // stays the same.
    idxFirst = idxNext = -1;
}

void TouchScrollPanel::SetSortFunction(Precedes precedes) {
    sortFunction = std::move(precedes);
    SetData(prop.Data);
}

void TouchScrollPanel::ShowPageNumber(int shown) {
    page = shown;
    if (!pageIdxLabel) return;
    pageIdxLabel->object().setActive(lastPageIdx >= 0);
    pageIdxLabel->setText(concat(page + 1, "/", lastPageIdx + 1));
}

void TouchScrollPanel::SetPage(int wanted) {
    // Without data this is page 0 too, and `Fill` then switches every item off.
    ShowPageNumber(HasPage(wanted) ? wanted : 0);
    putPageAt(*pageFirst, 0);
    Fill(itemGroupFirst, idxFirst = page);
    // Prepares the following page, or the preceding one when the last page is shown. A single page
    // leaves the neighbour unfilled on the right.
    const int side = HasPage(page + 1) || page == 0 ? 1 : -1;
    if (HasPage(page + side)) FillNeighbour(side);
    putPageAt(*pageNext, side * prop.pageDistance);
    prop.scrollPageChanged.callIfSet(*this);
}

void TouchScrollPanel::Fill(const Holders& holders, int index) {
    for (int i = 0; i < holders.size(); ++i) {
        const Ref<SceneObject> item = holders[i]->children().front();
        // With 3 items per page, page 2 starts at entry 6; if there are only seven entries, its
        // other two items are switched off.
        const int entry = index * prop.itemsPerPage + i;
        item->setActive(prop.Data.hasIndex(entry));
        if (prop.Data.hasIndex(entry)) prop.makeItemCallback.callIfSet(item, prop.Data[entry], "OnBtnClicked");
    }
}

void TouchScrollPanel::FillNeighbour(int side) {
    // Skips the work if the neighbour already carries that page, as it does in each frame of a
    // drag and when turning back.
    if (idxNext != page + side) Fill(itemGroupNext, idxNext = page + side);
}

void TouchScrollPanel::OnBtnClicked(const Ref<SceneObject>& clicked) {
    if (!onDragging && !isPageSliding(*pageFirst)) prop.btnClickedCallback.callIfSet(clicked);
}

void TouchScrollPanel::Turn(int side) {
    // A turn that is still under way ends first.
    if (idxNext == page && isPageSliding(*pageNext)) SwitchPage();
    if (!HasPage(page + side)) return ResetPage();
    CompactItems();
    // Moves the neighbour only if it waits on the wrong side. After a drag it is already beside
    // the shown page, and the slide goes on from there.
    if (pageNext->localPosition().x * side < 0) putPageAt(*pageNext, side * prop.pageDistance);
    FillNeighbour(side);
    slidePage(*pageFirst, -side * prop.pageDistance);
    slidePage(*pageNext, 0)->finished += {this, &TouchScrollPanel::SwitchPage};
    // The number changes when the slide starts; the items are exchanged when it ends.
    ShowPageNumber(page + side);
    prop.scrollPageChanged.callIfSet(*this);
}

void TouchScrollPanel::ResetPage() {
    CompactItems();
    slidePage(*pageFirst, 0);
    // The neighbour leaves on the side where it stands, whichever way the page was pulled.
    slidePage(*pageNext, pageNext->localPosition().x > 0 ? prop.pageDistance : -prop.pageDistance);
}

// Swaps the items between the holders of both pages and moves the pages back in the same call, so
// the picture stays the same while the roles change.
void TouchScrollPanel::SwitchPage() {
    for (int i = 0; i < itemGroupFirst.size(); ++i) {
        const Ref<SceneObject> leaving = itemGroupFirst[i]->children().front();
        const Ref<SceneObject> arriving = itemGroupNext[i]->children().front();
        leaving->setParent(itemGroupNext[i], Keep::localPose);
        arriving->setParent(itemGroupFirst[i], Keep::localPose);
    }
    // The neighbour now carries the page just left, so turning back needs no filling.
    std::swap(idxFirst, idxNext);
    // After a turn forward the old page stands on the left, and the neighbour has to wait there
    // with its items.
    const bool wentLeft = pageFirst->localPosition().x < pageNext->localPosition().x;
    putPageAt(*pageFirst, 0);
    putPageAt(*pageNext, wentLeft ? -prop.pageDistance : prop.pageDistance);
}

void TouchScrollPanel::update() {
    // Touches are not read while a page slides, so a drag can't pull against the tween.
    if (!pageFirst || !isEnableDrag || isPageSliding(*pageFirst) || isPageSliding(*pageNext)) return;
    // Runs in every frame without a touch; `DragEnd` does nothing more than clear the press unless
    // a drag was under way.
    if (Input::touches().empty()) return DragEnd();
    const Vec2 position = Input::touches().front().position;
    // Noted before the test of the panel's area, so time and distance count from the first touch
    // even if that was outside.
    if (!pressed) Pressed(position);
    if (!Main()->screenRect().contains(position)) return;
    // Holders that were taken out would not follow the page when it is dragged.
    CompactItems();
    if (onDragging) OnDragging(position);
    else if (GoingToDrag(position)) DragBegin(position);
}

void TouchScrollPanel::Pressed(Vec2 position) {
    pressed = true;
    posBegin = position;
    timeBegin = Clocks::unscaled.now();
}

bool TouchScrollPanel::GoingToDrag(Vec2 position) const {
    // Either is enough: by default holding for more than 0.5 seconds, or moving more than 20
    // pixels sideways.
    return Clocks::unscaled.now() - timeBegin > dragReactionTime || std::abs(position.x - posBegin.x) > dragSensibility;
}

void TouchScrollPanel::DragBegin(Vec2) {
    onDragging = true;
    // If the touch ends before the next frame of dragging, the shift is 0 and the page slides
    // back.
    lastPos = posBegin;
}

void TouchScrollPanel::OnDragging(Vec2 position) {
    const float shift = position.x - posBegin.x;
    // Pulling to the right uncovers the page before, pulling to the left the one after.
    const int side = shift > 0 ? -1 : 1;
    putPageAt(*pageFirst, shift);
    // At either end of the data the shown page still follows the finger, but no neighbour comes
    // with it.
    if (shift != 0 && HasPage(page + side)) {
        FillNeighbour(side);
        putPageAt(*pageNext, shift + side * prop.pageDistance);
    }
    lastPos = position;
}

void TouchScrollPanel::DragEnd() {
    pressed = false;
    if (!std::exchange(onDragging, false)) return;
    // No touch is left on release, so the last position seen during the drag counts.
    const float shift = lastPos.x - posBegin.x;
    // Compares with the average speed since the press. At 500 pixels a second, 150 pixels in 0.2
    // seconds pass the limit of 100; in 0.4 seconds they don't, and a third of the panel's width
    // is needed.
    const bool isQuick = std::abs(shift) > shiftSpeed * (Clocks::unscaled.now() - timeBegin);
    if (isQuick || std::abs(shift) > Main()->width() / 3) Turn(shift > 0 ? -1 : 1);
    else ResetPage();
}

void TouchScrollPanel::ExtractItems() {
    for (const Ref<SceneObject>& holder : itemGroupFirst) holder->setParent(object().parent());
}

void TouchScrollPanel::CompactItems() {
    // An empty page means that its holders were taken out; otherwise they are already in place.
    if (!pageFirst->children().empty()) return;
    for (const Ref<SceneObject>& holder : itemGroupFirst) holder->setParent(pageFirst);
}
