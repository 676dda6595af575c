#include "game/platform/OptionValue.h"

#include "engine/assets/Preferences.h"
#include "game/platform/Option.h"

AnyOptionValue::AnyOptionValue(Option& owner, Scope scope, std::string_view key, std::string_view eventName)
    : key(key), eventName(eventName), owner(owner), scope(scope) {
    owner.m_values.add(this);
}

void AnyOptionValue::Announce(const Value& value) const {
    if (!eventName.empty()) owner.OnSettingChanged(eventName, value);
}

template<class T> void OptionValue<T>::Load(const std::string& fullKey) {
    if constexpr (std::floating_point<T>) value = Preferences::number(fullKey, initial);
    else value = static_cast<T>(Preferences::integer(fullKey, initial));
}

template<class T> void OptionValue<T>::Save(const std::string& fullKey) const {
    if constexpr (std::floating_point<T>) Preferences::setNumber(fullKey, value);
    else Preferences::setInteger(fullKey, value);
}

template class OptionValue<bool>;
template class OptionValue<int>;
template class OptionValue<float>;
