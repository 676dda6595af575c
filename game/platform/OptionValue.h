#pragma once
#include "game/foundation/Engine.h"

class Option;

/// What all settings of `Option` have in common.
class AnyOptionValue {
public:
    /// A device's setting is shared by all who play on it; a player's is kept for each account on each server.
    enum class Scope { Device, Player };

    AnyOptionValue(const AnyOptionValue&) = delete;

    const std::string_view key;       ///< in the preferences; a player's label follows it
    const std::string_view eventName; ///< empty for one that `OnSettingChanged` doesn't tell of

protected:
    AnyOptionValue(Option& owner, Scope scope, std::string_view key, std::string_view eventName);
    ~AnyOptionValue() = default;

    void Announce(const Value& value) const;

private:
    friend class Option;

    virtual void Load(const std::string& fullKey) = 0;
    virtual void Save(const std::string& fullKey) const = 0;

    Option& owner;
    const Scope scope;
};

/// One setting, a flag, an integer or a number: `option->bgmVolume()` reads it, `option->bgmVolume.Set(0.3f)` writes
/// it.
template<class T> class OptionValue final : public AnyOptionValue {
public:
    OptionValue(Option& owner, Scope scope, std::string_view key, T initial, std::string_view eventName)
        : AnyOptionValue(owner, scope, key, eventName), initial(initial), value(initial) {}

    T operator()() const { return value; }
    /// A change is announced inside the call. It reaches the preferences at the next `SaveSettings`.
    void Set(T newValue) {
        if (std::exchange(value, newValue) != newValue) Announce(newValue);
    }
    /// Back to what a new installation has.
    void Reset() { Set(initial); }

private:
    void Load(const std::string& fullKey) override;
    void Save(const std::string& fullKey) const override;

    const T initial;
    T value;
};

extern template class OptionValue<bool>;
extern template class OptionValue<int>;
extern template class OptionValue<float>;
