#include "game/ui/screens/stages/map/UISelectLevel.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"

DESCRIBE(SelectBtn, button, label, Region, ("private"), StageID)
DESCRIBE(UISelectLevel, Chose, scrollPanel)

void UISelectLevel::AddChapter(int stageID, const std::string& caption, const Action& onChosen) {
    const Ref<SelectBtn> entry = instantiate(SelectBtn::Path, &Chose->object())->get<SelectBtn>();
    entry->StageID = stageID;
    entry->label->setText(caption);
    if (const TableRow stage = TheTables().mLevelGroupTable.Row(stageID))
        entry->Region->setText(Translations::text(stage.Get("NameID", "")));
    entry->button->onClick += onChosen;
    entry->button->onClick += {this, &CUIWindow::OnClose};
    Chose->arrange();
    scrollPanel->scrollToStart();
}
