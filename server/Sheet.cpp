#include "server/Sheet.h"

namespace server {

std::int64_t Sheet::add(std::string_view key, std::int64_t amount) const {
    std::int64_t sum = 0;
    if (__builtin_add_overflow(number(key), amount, &sum)) throw Fault(concat(key, " would overflow."));
    (*this)[key] = sum;
    return sum;
}

Sheet Sheet::section(std::string_view key) const {
    if (!has(key)) (*this)[key] = ValueMap();
    return Sheet(get(key));
}

ValueList& Sheet::list(std::string_view key) const {
    if (!has(key)) (*this)[key] = ValueList();
    return get(key).list();
}

} // namespace server
