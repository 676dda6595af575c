/*
 * Shows a battle's items one after another in a scrolling grid. SetItems sorts them, and Play or
 * Skip lays out the rows on first use. The routine PlayItems then runs an effect for each item,
 * raises m_iShown and has the rows refilled, so that FillRow reveals one more cell. m_iShown is
 * thus the single measure of progress: Skip stops the routine and sets it to the full count.
 */
#include "game/ui/screens/stages/result/WonItemList.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/animation/PoseTweens.h"
#include "engine/core/Sorting.h"
#include "engine/widgets/Widgets.h"
#include "game/audio/GameSoundManager.h"
#include "game/model/items/Item.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/framework/lists/UIWrapContent.h"

DESCRIBE(WonItemList, m_Scroll, m_Wrap, m_Effects, m_Empty, ("private"), m_ItemList, m_iShown, m_bLaidOut, m_ScrollPos,
         m_goPlayingItemObj)

namespace {

constexpr int visibleItemRows = 2;
constexpr float itemFlightSeconds = 0.1f;

/// How an item of some rank appears. A grand one does so in the middle of the screen, and then flies to its cell.
struct ItemEntrance {
    std::string_view colour, sound = {};
    bool isGrand = false;
};

// Rank 4 takes the fourth entry, purple and grand. Ranks outside 1 to 5 appear like rank 1.
ItemEntrance EntranceOfRank(int rank) {
    constexpr ItemEntrance byRank[] = {
        {"white"}, {"green"}, {"blue", "Drop_blue"}, {"purple", "Drop_purple", true}, {"gold", "Drop_gold", true}};
    return byRank[rank >= 1 && rank <= std::ssize(byRank) ? rank - 1 : 0];
}

Ref<SceneObject> BeginEntrance(const Ref<Item>& item, const ItemEntrance& entrance, SceneObject& parent, Vec3 cell) {
    const Ref<SceneObject> effect = instantiate(concat("UILocal/SFX/card_reword_", entrance.colour), &parent);
    for (const Ref<ItemSlot>& slot : effect->allBelow<ItemSlot>(Search::includeInactive)) slot->SetItem(item);
    // A grand effect starts at the centre but keeps the cell's depth.
    effect->setPosition(entrance.isGrand ? Vec3{0, 0, cell.z} : cell);
    GameSoundManager::Instance()->PlaySoundUI("Gacha_CardWhite");
    if (!entrance.sound.empty()) GameSoundManager::Instance()->PlaySoundSE(entrance.sound);
    effect->get<ClipPlayer>()->play(entrance.isGrand ? "UI_reword_card_02" : "UI_reword_card_01");
    return effect;
}

} // namespace

// Call this before Play or Skip: the rows are counted only once, in LayOut. Items of equal rank
// keep the order they came in.
void WonItemList::SetItems(List<Ref<Item>> items) {
    m_ItemList = std::move(items);
    sortStably(m_ItemList, [](const Ref<Item>& a, const Ref<Item>& b) { return a->iRank > b->iRank; });
}

void WonItemList::LayOut() {
    // Skip may follow Play, and a second pass would store a view that has already scrolled as the
    // list's start.
    if (std::exchange(m_bLaidOut, true)) return;
    m_Empty->setActive(m_ItemList.empty());
    m_Wrap->ShowEntries(RowCount(), {this, &WonItemList::FillRow});
    m_ScrollPos = m_Scroll->object().localPosition();
    // The player can't drag the list while items appear, as PlayItems moves it and aims at its
    // cells.
    m_Scroll->setEnabled(false);
}

void WonItemList::FillRow(SceneObject& row, int rowIndex) {
    for (int i = 0; i < column; ++i) {
        const int index = rowIndex * column + i;
        const Ref<SceneObject> cell = row.children()[i];
        // This also hides the empty end of the last row. With 10 items, row 1 covers the indices 8
        // to 15 but shows at most 8 and 9.
        cell->setActive(index < m_iShown);
        if (index < m_iShown) cell->get<ItemSlot>()->SetItem(m_ItemList[index], true);
    }
}

// Finds a row by its place, not by its order among the children. With an itemSize of 100, item 17
// is the second cell of the row at y = -200. The result is null if no row stands there.
Ref<SceneObject> WonItemList::GetItemObject(int index) const {
    for (const Ref<SceneObject>& row : m_Wrap->object().children())
        if (roundHalfAway(-row->localPosition().y / static_cast<float>(m_Wrap->itemSize)) == index / column)
            return row->children()[index % column];
    return nullptr;
}

Ref<SpringMover> WonItemList::ScrollTo(int rowIndex) {
    // Rows 0 and 1 need no scrolling, row 2 moves the view by one row. The lower bound also covers
    // an empty list, for which Skip passes -1.
    const int rowsAbove = std::max(rowIndex + 1 - visibleItemRows, 0);
    return SpringMover::send(m_Scroll->object(),
                             m_ScrollPos + Vec3{0, static_cast<float>(rowsAbove * m_Wrap->itemSize), 0});
}

void WonItemList::Play(const Action& onFinished) {
    LayOut();
    run(PlayItems(onFinished));
}

// onFinished is held by value, as the routine goes on after Play has returned. An empty list goes
// straight to the end and still calls it.
Routine WonItemList::PlayItems(Action onFinished) {
    while (m_iShown < m_ItemList.size()) {
        // A new row from the third on, first at item 16, waits for the scrolling to end; the
        // cell's position is read below and must not change any more.
        if (m_iShown % column == 0 && m_iShown / column >= visibleItemRows)
            for (const Ref<SpringMover> spring = ScrollTo(m_iShown / column); spring->isEnabled();)
                co_await nextFrame();

        const Ref<Item> item = m_ItemList[m_iShown];
        const ItemEntrance entrance = EntranceOfRank(item->iRank);
        const Ref<SceneObject> cell = GetItemObject(m_iShown);
        // Without a cell, the effect plays at the list's own position.
        const Vec3 place = (cell ? *cell : object()).position();
        m_goPlayingItemObj = BeginEntrance(item, entrance, m_Effects->object(), place);
        for (const Ref<ClipPlayer> clip = m_goPlayingItemObj->get<ClipPlayer>(); clip->isPlaying();)
            co_await nextFrame();
        if (entrance.isGrand) {
            const Ref<PositionTween> flight =
                tweenTo<PositionTween>(*m_goPlayingItemObj, m_Effects->object().toLocal(place), itemFlightSeconds);
            flight->ease = Ease::out;
            while (flight->isPlaying()) co_await nextFrame();
        }
        m_goPlayingItemObj->destroy();
        // Raised after the effect is gone, so the item isn't seen twice; ResetAll then has the
        // cell filled.
        ++m_iShown;
        m_Wrap->ResetAll();
    }
    OnPlayItemFinished();
    onFinished.callIfSet();
}

void WonItemList::Skip() {
    LayOut();
    // Ends PlayItems wherever it waits, so its onFinished won't run. The effect it was playing
    // would stay on screen and is removed here.
    stopRoutines();
    if (m_goPlayingItemObj) m_goPlayingItemObj->destroy();
    OnPlayItemFinished();
    ScrollTo(RowCount() - 1);
}

void WonItemList::OnPlayItemFinished() {
    m_iShown = m_ItemList.size();
    // Dragging is allowed from 16 items on, when both visible rows are full.
    m_Scroll->setEnabled(m_iShown >= visibleItemRows * column);
    m_Wrap->ResetAll();
}
