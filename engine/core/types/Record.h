#pragma once
#include "engine/core/Object.h"

namespace engine {

/// Base of model data that is shared by reference: heroes, items, teams.
/// Records may refer to each other in circles, which counting alone would never free.
class Record : public Object {
public:
    Record() noexcept { link(); }
    Record(const Record& other) noexcept : Object(other) { link(); }
    Record& operator=(const Record&) noexcept { return *this; }
    ~Record() override;

    /// Frees the records that only records refer to and that nothing in use leads to; answers how many. Every scene
    /// load calls it. A reference outside the described fields counts as a use, so a forgotten field frees nothing.
    static int collect();

private:
    static const Type description;

    void link() noexcept;

    Record* previousRecord = nullptr;
    Record* nextRecord = nullptr;
    std::uint32_t outsideUses = 0; ///< while collecting
};

} // namespace engine
