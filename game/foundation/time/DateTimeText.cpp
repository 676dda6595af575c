#include "game/foundation/time/DateTime.h"

namespace {

/// Takes the fields of a date off the front of a text. One that is missing or out of range spoils the whole.
class DateScanner {
public:
    explicit DateScanner(std::string_view text) : rest(trim(text)) {}

    bool AtEnd() const { return rest.empty(); }
    bool ReadAll() const { return sound && AtEnd(); }

    /// Takes one of the `marks` when it comes next.
    bool Take(std::string_view marks) {
        const bool found = !AtEnd() && marks.find(rest[0]) != marks.npos;
        rest.remove_prefix(found);
        return found;
    }
    void Expect(std::string_view marks) { sound &= Take(marks); }

    int Number(int least, int most) {
        const int number = parseInt(Digits()).value_or(-1);
        sound &= number >= least && number <= most;
        return std::clamp(number, least, most);
    }

    DateTime Date() {
        const std::size_t before = rest.size();
        const int year = Number(1, 9999);
        sound &= before - rest.size() == 4;
        Expect("-/");
        const int month = Number(1, 12);
        Expect("-/");
        return DateTime(year, month, Number(1, DateTime::daysInMonth(year, month)));
    }

    TimeSpan Time() {
        TimeSpan time = TimeSpan::fromHours(Number(0, 23));
        Expect(":");
        time += TimeSpan::fromMinutes(Number(0, 59));
        if (Take(":")) time += TimeSpan::fromSeconds(Number(0, 59));
        if (Take(".")) time.ticks += *parseInt(concat(Digits(), "0000000").substr(0, 7));
        return time;
    }

    std::optional<TimeSpan> Offset() {
        if (Take("Z")) return TimeSpan();
        if (Take("+")) return Time();
        if (Take("-")) return -Time();
        return std::nullopt;
    }

private:
    std::string_view Digits() {
        const std::string_view digits = rest.substr(0, rest.find_first_not_of("0123456789"));
        rest.remove_prefix(digits.size());
        return digits;
    }

    std::string_view rest;
    bool sound = true;
};

std::optional<int> DateFieldOf(const DateTime& date, char letter, std::size_t width) {
    switch (letter) {
    case 'y': return width > 2 ? date.year() : date.year() % 100;
    case 'M': return date.month();
    case 'd': return date.day();
    case 'H': return date.hour();
    case 'h': return (date.hour() + 11) % 12 + 1;
    case 'm': return date.minute();
    case 's': return date.second();
    case 'f': return date.timeOfDay().milliseconds() / (width == 1 ? 100 : width == 2 ? 10 : 1);
    default: return std::nullopt;
    }
}

Value ReadDateField(const void* place, const ValueType&) { return static_cast<const DateTime*>(place)->format(); }

void WriteDateField(void* place, const Value& value, const ValueType&) {
    const std::optional<DateTime> date = DateTime::parse(value.text());
    if (!date) throw Fault(concat("\"", value.text(), "\" is not a date."));
    *static_cast<DateTime*>(place) = *date;
}

Value ReadOffsetDateField(const void* place, const ValueType&) {
    const auto& [clock, offset] = *static_cast<const OffsetDateTime*>(place);
    return formatText("{0}{1}{2:D2}:{3:D2}", clock.format(), offset < TimeSpan() ? "-" : "+", std::abs(offset.hours()),
                      std::abs(offset.minutes()));
}

} // namespace

constinit const ValueType engine::TypeOf<DateTime>::value{ValueType::Form::text, "DateTime", sizeof(DateTime),
                                                          ReadDateField, WriteDateField};
constinit const ValueType engine::TypeOf<OffsetDateTime>::value{ValueType::Form::text, "OffsetDateTime",
                                                                sizeof(OffsetDateTime), ReadOffsetDateField};

std::optional<DateTime> DateTime::parse(std::string_view text) {
    DateScanner scanner(text);
    DateTime date = scanner.Date();
    if (scanner.Take(" T")) date += scanner.Time();
    const std::optional<TimeSpan> offset = scanner.Offset();
    if (!scanner.ReadAll()) return std::nullopt;
    if (!offset) return date;

    const std::int64_t utcTicks = date.ticks() - offset->ticks;
    if (utcTicks < 0 || utcTicks > latest().ticks()) return std::nullopt;
    return fromTicks(utcTicks, Kind::utc).toLocal();
}

std::string DateTime::format(std::string_view pattern) const {
    std::string text;
    while (!pattern.empty()) {
        const std::string_view run = pattern.substr(0, pattern.find_first_not_of(pattern[0]));
        if (const std::optional<int> field = DateFieldOf(*this, run[0], run.size()))
            TextArgument(*field).appendTo(text, concat("D", run.size()));
        else text += run;
        pattern.remove_prefix(run.size());
    }
    return text;
}
