#include "game/battle/session/checkpoint/StoredList.h"

#include "engine/assets/Preferences.h"

bool StoredList::Exists() const { return Preferences::has(countKey); }

int StoredList::Count() const {
    constexpr int longest = 10'000;
    return std::clamp(Preferences::integer(countKey), 0, longest);
}

List<std::string> StoredList::Read() const {
    List<std::string> texts;
    for (int i = 0, count = Count(); i < count; ++i) texts.add(Preferences::text(KeyOf(i)));
    return texts;
}

void StoredList::Write(const List<std::string>& texts) const {
    Delete();
    Preferences::setInteger(countKey, texts.size());
    for (int i = 0; i < texts.size(); ++i) Preferences::setText(KeyOf(i), texts[i]);
}

void StoredList::Delete() const {
    for (int i = 0, count = Count(); i < count; ++i) Preferences::remove(KeyOf(i));
    Preferences::remove(countKey);
}
