#pragma once
#include "engine/device/store/PracticeStore.h"
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// Stands for the sheet on which a phone's store asks for the payment. Like that one it lies above all of the game.
class PurchaseSheet : public Component {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Store/PurchaseSheet";

    static void Ask(const std::string& productId, const PracticeStore::Decision& decide);

    Ref<Label> Product, Price;
    Ref<Button> PayButton, CancelButton;

private:
    static const Type description;

    /// The back key cancels the purchase.
    void update() override;
    /// One that goes with its scene has been cancelled.
    void whenDestroyed() override;
    void Decide(bool pays);

    PracticeStore::Decision m_decide;
};
