#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Completion.h"

class Item;
class ItemSlot;
class Relic;
class UIRelic;
class UIRelicSlot;

/// Base of the three tabs that make a relic grow. Each shows the relic as it is beside what it would become, and
/// answers a request with a short show. From the tap to the end of the show it takes no other tap, and doesn't follow
/// the player's data.
class RelicGrowthPanel : public Component {
public:
    void Init(const Ref<Relic>& relic);
    /// Entries that are a currency go into the price; the others get a cell.
    void setMat(const List<Ref<Item>>& list);

    Ref<UIRelicSlot> Nowslot;
    Ref<Label> RelicName, Favour, NowTitle, NewTitle, nowattr, newattr, Outcome;
    /// All that tells of the next step, and the note that takes its place at the top.
    Ref<SceneObject> Next, AtTop;
    Ref<SceneObject> Materials, Effects;
    List<Ref<ItemSlot>> slotList;
    Ref<Label> MaterialCost;

protected:
    struct Show {
        std::string clip;
        /// What the clip announces.
        std::string text;
        /// When the panel is drawn anew.
        float redrawSeconds;
    };

    void whenCreated() override;
    void whenDisabled() override;

    virtual void Draw() = 0;
    /// A copy of the relic, to be changed for a preview.
    Ref<Relic> Preview() const;
    /// Without `next` the relic is at the top.
    void Compare(const Ref<Relic>& next, const std::string& nowTitle, const std::string& newTitle);

    /// A request or its show is under way.
    bool IsBusy() const;
    static void TellTooFewCoins();
    /// Has `send` make the request. If the server agrees, plays what `outcome` answers then, and runs `after`.
    Routine Perform(Callback<void(const Completion&)> send, Callback<Show()> outcome, Action after = {});

    Ref<UIRelic> m_UIRelic;
    Ref<Relic> m_relic;
    /// As of the last `setMat`.
    bool HasBreakMat = true, HasBreakCost = true;

private:
    static const Type description;

    void refresh();

    bool isAni = false, isAccepted = false;
};
