#include "game/ui/screens/relic/notes/UIRelicLink.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/relics/RelicRecord.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/inventory/ItemLooks.h"
#include "game/ui/screens/relic/RelicLooks.h"

DESCRIBE(UIRelicLink, Title, NowLevel, NowAttr, NewLevel, NewAttr, nextLevel, Next, AtTop)

namespace {

struct ResonanceState {
    const char *titleKey, *goalKey;
    int groupID;
    int step;
    int threshold, nextThreshold;
};

ResonanceState resonanceBy(UIRelicLink::Kind kind) {
    const RelicRecord& relics = TheRelics();
    if (kind == UIRelicLink::Kind::level)
        return {"UI290027",
                "UI290030",
                RelicRecord::LevelResonanceID(),
                relics.getLevelResonanc(),
                relics.LevelResonanc,
                relics.getNextLevelResonanc()};
    return {"UI290026",
            "UI290031",
            RelicRecord::StarResonanceID(),
            relics.getStarResonanc(),
            relics.StarResonanc,
            relics.getNextStarResonanc()};
}

std::string resonanceBonus(int groupID, int threshold) {
    AttributeMap attributes;
    RelicRecord::updateResonanceAttr(attributes, threshold, groupID);
    return join(ItemLooks::BonusLines(attributes), "\n");
}

} // namespace

void UIRelicLink::Open(Kind kind) {
    if (const auto window = TheWindows().ShowWindow<UIRelicLink>(ShowWindowParam::eMask)) window->Init(kind);
}

void UIRelicLink::Init(Kind kind) {
    const ResonanceState state = resonanceBy(kind);
    const bool isAtTop = state.threshold == state.nextThreshold;
    Title->setKey(state.titleKey);
    NowLevel->setText(isAtTop ? Translations::text("UI290012") : FillText("UI290028", {{"{0}", state.step}}));
    if (state.step > 0) NowAttr->setText(resonanceBonus(state.groupID, state.threshold));

    Next->setActive(!isAtTop);
    AtTop->setActive(isAtTop);
    NewLevel->setText(FillText("UI290029", {{"{0}", state.step + 1}}));
    NewAttr->setText(resonanceBonus(state.groupID, state.nextThreshold));
    nextLevel->setText(FillText(state.goalKey, {{"{0}", state.nextThreshold}}));
}
