#include "game/ui/screens/relic/runes/UIRuneOnClick.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/items/Item.h"
#include "game/model/relics/Runes.h"
#include "game/session/Prompts.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/screens/relic/RelicSlot.h"

DESCRIBE(UIRuneOnClick, m_MainSlot, ItemName, data, Amount, Lb_Hint, Lb_OnClick, Btn_OnClick)

void UIRuneOnClick::SetItem(const Ref<Item>& item, RuneType mode, int position, int slot) {
    m_MainSlot->Init(item);
    ItemName->setText(item ? item->Name : Translations::text("UI290044"));
    data->setText(item ? AttributesOf(*item) : "");
    SetShown(Btn_OnClick, item != nullptr);
    if (mode == RuneType::Combine) return OfferCombine(item);

    SetSlot(position, slot);
    Lb_OnClick->setKey("UI300006");
    Btn_OnClick->onClick.set({this, &UIRuneOnClick::Unequip});
}

void UIRuneOnClick::OfferCombine(const Ref<Item>& rune) {
    const RuneRules::Recipe recipe = RuneRules::Recipe::For(TheTables(), rune->tableID);
    Lb_Hint->setText(recipe.targetID == 0 ? Translations::text("UI300004")
                                          : FillText("UI300003", {{"%amount", recipe.copies}}));
    Amount->setText(concat("x", rune->Amount));
    Lb_OnClick->setKey("UI80024");

    const auto combine = [this, rune, recipe] {
        if (recipe.targetID == 0) Tell(Translations::text("UI300009"));
        else if (rune->Amount < recipe.copies) Tell(Translations::text("UI300007"));
        else Runes::Combine(rune->tableID, ThenLeave([] { Alert(Translations::text("UI50014")); }));
    };
    Btn_OnClick->onClick.set({this, combine});
}
