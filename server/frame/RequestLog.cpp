#include "server/frame/RequestLog.h"

namespace server {

namespace {

/// A guest's user name is the device's id, which is all that it takes to log in.
bool namesSecret(std::string_view key) {
    const std::string name = toLower(key);
    if (name == "code" || name == "sign" || name == "trans_id") return true; // what the stores' receipts consist of
    const auto secrets = {"password", "username", "token", "receipt", "promocode"};
    return std::ranges::any_of(secrets, [&](const char* secret) { return containsText(name, secret); });
}

void maskSecrets(const Value& value) {
    if (value.isList())
        for (const Value& item : value.list()) maskSecrets(item);
    if (!value.isMap()) return;
    for (auto& [key, member] : value.map()) {
        if (namesSecret(key)) member = "********";
        else maskSecrets(member);
    }
}

} // namespace

RequestLog::RequestLog(const std::string& file) {
    if (const Result<> emptied = writeFile(file, ""); !emptied) throw Fault(emptied.error());
    stream.open(file, std::ios::app);
}

void RequestLog::write(const ValueMap& entry) {
    const Value masked = Value(entry).deepCopy();
    maskSecrets(masked);
    if (!(stream << toJson(masked) << std::endl)) logErrorOnce("The request log can't be written.");
}

} // namespace server
