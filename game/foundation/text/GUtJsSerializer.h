#pragma once
#include "game/foundation/Engine.h"

namespace GLib {

/// Reads or writes the members of one JSON object through the same calls, so that one function describes a record for
/// loading and for saving.
class GUtJsSerializer : public Object {
public:
    /// Shares `jso` with the caller; without one it starts from an empty object.
    explicit GUtJsSerializer(Value jso = {}) : JasonData(jso.isNone() ? ValueMap() : std::move(jso)) {}
    static Ref<GUtJsSerializer> Make(Value jso, bool bWrite);

    virtual bool WriteMode() const = 0;
    /// A reader answers false, and leaves the slot alone, when the member is missing or of another kind. One of another
    /// kind, unless it is null, is named in a warning.
    virtual bool Serialize(std::string_view name, bool& slot) = 0;
    virtual bool Serialize(std::string_view name, std::string& slot) = 0;
    virtual bool Serialize(std::string_view name, float& slot) = 0;
    /// A fraction is cut off; a number that doesn't fit counts as another kind.
    virtual bool Serialize(std::string_view name, int& slot) = 0;
    virtual bool Serialize(std::string_view name, std::int64_t& slot) = 0;
    /// An object or an array.
    virtual bool Serialize(std::string_view name, Value& slot) = 0;

    /// Two upper-case digits for each byte.
    static std::string ByteToHexString(std::string_view bdata);
    static std::string UTF8HexEncode(std::string_view s) { return ByteToHexString(s); }
    /// An odd last digit is dropped. Bytes that aren't UTF-8 are reported and give an empty text; a pair that isn't
    /// hexadecimal raises a `Fault`.
    static std::string HexUTF8Decode(std::string_view s);

    Value JasonData;
};

/// The reading side, with reads that fall back on a default.
class GUtJsSerializeRead : public GUtJsSerializer {
public:
    using GUtJsSerializer::GUtJsSerializer;

    int ReadInteger(std::string_view name, int def) { return ReadOr(name, def); }
    std::int64_t ReadLong(std::string_view name, std::int64_t def) { return ReadOr(name, def); }
    std::string ReadString(std::string_view name, std::string def) { return ReadOr(name, std::move(def)); }
    float ReadFloat(std::string_view name, float def) { return ReadOr(name, def); }
    /// An empty object when there is none.
    Value ReadObject(std::string_view name) { return ReadOr(name, Value(ValueMap())); }

    bool WriteMode() const override { return false; }
    bool Serialize(std::string_view name, bool& slot) override;
    bool Serialize(std::string_view name, std::string& slot) override;
    bool Serialize(std::string_view name, float& slot) override;
    bool Serialize(std::string_view name, int& slot) override;
    bool Serialize(std::string_view name, std::int64_t& slot) override;
    bool Serialize(std::string_view name, Value& slot) override;

private:
    template<class T> T ReadOr(std::string_view name, T slot) {
        Serialize(name, slot);
        return slot;
    }
};

/// The writing side. A member written twice keeps its place and takes the later value.
class GUtJsSerializeWrite : public GUtJsSerializer {
public:
    using GUtJsSerializer::GUtJsSerializer;

    bool WriteMode() const override { return true; }
    bool Serialize(std::string_view name, bool& slot) override { return Write(name, slot); }
    bool Serialize(std::string_view name, std::string& slot) override { return Write(name, slot); }
    bool Serialize(std::string_view name, float& slot) override { return Write(name, slot); }
    bool Serialize(std::string_view name, int& slot) override { return Write(name, slot); }
    bool Serialize(std::string_view name, std::int64_t& slot) override { return Write(name, slot); }
    bool Serialize(std::string_view name, Value& slot) override { return Write(name, slot); }

private:
    bool Write(std::string_view name, Value value);
};

} // namespace GLib
