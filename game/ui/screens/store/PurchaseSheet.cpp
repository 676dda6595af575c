#include "game/ui/screens/store/PurchaseSheet.h"

#include "engine/input/Input.h"
#include "engine/widgets/Widgets.h"
#include "game/foundation/CDaemon.h"
#include "game/ui/framework/routing/ScreenLink.h"

DESCRIBE(PurchaseSheet, Product, Price, PayButton, CancelButton, ("private"), m_decide)

namespace {

const bool sheetIsInstalled = (PracticeStore::askPlayer = PurchaseSheet::Ask);

} // namespace

void PurchaseSheet::Ask(const std::string& productId, const PracticeStore::Decision& decide) {
    const Ref<SceneObject> shown = ScreenLink(Path).Float();
    if (!shown) return decide(false);
    PurchaseSheet* sheet = shown->get<PurchaseSheet>().get();
    sheet->m_decide = decide;
    sheet->Product->setText(productId);
    sheet->Price->setText(PracticeStore::priceOf(productId));
    sheet->PayButton->onClick += {sheet, [sheet] { sheet->Decide(true); }};
    sheet->CancelButton->onClick += {sheet, [sheet] { sheet->Decide(false); }};
}

void PurchaseSheet::update() {
    if (Input::wasPressed(Key::escape)) object().destroy();
}

void PurchaseSheet::whenDestroyed() {
    if (m_decide && !CDaemon::isQuitting())
        CDaemon::CallAfterOneFrame({nullptr, [decide = m_decide] { decide(false); }});
}

void PurchaseSheet::Decide(bool pays) {
    object().destroy();
    std::exchange(m_decide, {}).callIfSet(pays);
}
