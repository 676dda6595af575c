#include "game/foundation/text/AnonymousObject.h"

ValueMap AnonymousObject::ToDict(Object& data) {
    ValueMap values;
    for (const Member& member : data.runtimeType().members())
        if (member.role != MemberRole::internal && (member.isProperty() || member.isInstanceField()))
            values[member.name] = member.get(&data);
    return values;
}

Dictionary<std::string, std::string> AnonymousObject::ToWWWForm(Object& data) {
    Dictionary<std::string, std::string> fields;
    for (const auto& [name, value] : ToDict(data)) {
        if (value.isNone()) throw Fault(concat("The form's field ", name, " has no value."));
        fields[name] = value.text();
    }
    return fields;
}
