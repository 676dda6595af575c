#pragma once
#include "game/foundation/Completion.h"

class Item;

/// What a sale brings. The replies carry no prices, so the windows' previews and the booking both come from here.
struct Proceeds {
    static Proceeds Of(const Item& item, int amount);
    /// Counts in the sale of that many units. Their enhancing is refunded once, however many they are.
    void Add(const Item& item, int amount);

    std::int64_t coins = 0;
    /// What equipment leaves beside the coins, an entry for each kind.
    List<Ref<Item>> materials;
};

/// A choice among the four lowest ranks of items: white, green, blue and purple.
struct RankChoice {
    static constexpr int count = 4;

    bool Has(int rank) const { return rank >= 1 && rank <= count && isTicked[rank - 1]; }

    std::array<bool, count> isTicked{};
};

/// The sale of all pieces in the bag that are of the chosen ranks, of at most `level`, and not locked.
struct BulkSale {
    List<Ref<Item>> Stacks() const;
    Proceeds Value() const;
    /// Books the proceeds when the server agrees.
    void Send(const Completion& done) const;

    RankChoice ranks;
    int level = 0;
};

/// Books the proceeds when the server agrees. A timed unit takes its own expiry out of the bag.
void SellUnits(const Ref<Item>& item, int amount, const Completion& done);
