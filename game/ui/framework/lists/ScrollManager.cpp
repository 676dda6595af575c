/*
 * Builds the lines of cells below a fresh wrapping content object and translates its line indices
 * into cell indices for the caller's callback. A vertical grid scrolls through lines of `Column`
 * cells, a horizontal one through lines of `Row` cells. Calling `Init` again replaces the content
 * and all its cells.
 */
#include "game/ui/framework/lists/ScrollManager.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/ReadAssetFile.h"
#include "game/ui/framework/lists/UIWrapContent.h"

DESCRIBE(ScrollManager, Vertical, Row, Column, Width, Height, IconPath, ("private"), m_Scroll, m_Wrap)

void ScrollManager::Init(std::string path, int count, const FillCell& fill) {
    IconPath = std::move(path);
    if (Row < 1 || Column < 1) return logError(object().path(), " needs at least one row and one column.");
    if (!ReadAssetFile::Load<SceneObject>(IconPath)) return logError("The cell template ", IconPath, " is missing.");
    m_Scroll = object().getOrAdd<ScrollView>();
    m_Scroll->movement = Vertical ? ScrollMovement::vertical : ScrollMovement::horizontal;
    m_Scroll->contentPivot = Vertical ? Pivot::top : Pivot::left;
    // With 3 by 4 cells, 12 entries switch scrolling on and 11 leave it off.
    m_Scroll->setEnabled(count >= Row * Column);

    if (m_Wrap) m_Wrap->object().destroyNow();
    m_Wrap = SceneObject::create("WrapContent", &object())->add<UIWrapContent>();
    // Rounds up: 10 entries at 4 per line fill (10 + 3) / 4 = 3 lines.
    const int perLine = Vertical ? Column : Row, filledLines = (count + perLine - 1) / perLine;
    m_Wrap->itemSize = Vertical ? Height : Width;
    m_Wrap->minIndex = Vertical ? -filledLines : 0;
    m_Wrap->maxIndex = Vertical ? 0 : filledLines;
    m_Wrap->onInitializeItem = {this, [fill, perLine](const Ref<SceneObject>& line, int, int realIndex) {
                                    // Vertical lines count downwards from 0, hence the absolute
                                    // value: line -2 with 4 cells holds entries 8 to 11.
                                    for (int i = 0; i < perLine; ++i)
                                        fill(i + std::abs(realIndex) * perLine, line->children()[i]);
                                }};
    // Makes one line more than is visible, so that a partly scrolled view stays covered.
    for (int line = 0; line <= (Vertical ? Row : Column); ++line) AddLine(line, perLine);
    m_Wrap->Init();
    m_Scroll->scrollToStart();
    // Fills the lines again where they stand after the scroll to the start.
    m_Wrap->Reset();
}

void ScrollManager::AddLine(int line, int cellCount) {
    const Ref<SceneObject> holder = SceneObject::create(concat(line), &m_Wrap->object());
    const Ref<GridLayout> grid = holder->add<GridLayout>();
    grid->cell = {static_cast<float>(Width), static_cast<float>(Height)};
    grid->pivot = Pivot::center;
    grid->flow = Vertical ? LayoutFlow::horizontal : LayoutFlow::vertical;
    // Cells that the caller hides keep their places, so the others don't move up.
    grid->skipsInactive = false;
    for (int i = 0; i < cellCount; ++i) {
        const Ref<SceneObject> cell = instantiate(ReadAssetFile::Load<SceneObject>(IconPath), holder);
        cell->name = concat(i);
        cell->setLocalPose();
        cell->getOrAdd<TouchArea>()->setSize(grid->cell);
    }
    grid->arrange();
}
