#pragma once
#include "game/ui/framework/ShowWindowParam.h"
#include "game/ui/screens/inventory/ItemPopUp.h"

class Item;
class Relic;

/// Base of the pop-ups that do one thing with a rune. When the server agrees they show the change of power and close.
class RunePopUp : public ItemPopUp {
public:
    static constexpr ShowWindowParam Flags = ShowWindowParam::eFramedPage;

protected:
    /// The slot that `Fit` and `Unequip` are about.
    void SetSlot(int position, int slot);
    /// Tells the player when the rune isn't of the slot's kind.
    void Fit(const Item& rune);
    void Unequip();
    /// For a request that is about to be sent.
    Completion ThenLeave(const Action& first = {});

    /// A line for each of its attributes.
    static std::string AttributesOf(const Item& rune);

private:
    static const Type description;

    Ref<Relic> m_Relic;
    int m_iSlotID = -1;
};
