#include "game/net/CWebCommon.h"

#include "engine/net/Reachability.h"
#include "engine/net/WebAddress.h"
#include "game/net/CJsonValue.h"

bool WebHelpers::IsConnectedToInternet() { return Connectivity::reachability != Reachability::none; }

std::string WebHelpers::BuildQueryString(const ValueMap& data) {
    List<std::string> pairs;
    for (const auto& [key, value] : data)
        pairs.add(concat(key, '=', escapeFormValue(CJsonValue::Cast<std::string>(value))));
    return join(pairs, "&");
}

Dictionary<std::string, std::string> WebHelpers::ParseUrlQueryString(const std::string& url) {
    Dictionary<std::string, std::string> entries;
    const Result<WebAddress> address = WebAddress::parse(url);
    if (!address) {
        logWarning(address.error());
        return entries;
    }
    std::string_view query = address->query;
    while (query.starts_with('?')) query.remove_prefix(1);
    for (const std::string& piece : split(query, "&"))
        if (const List<std::string> halves = split(piece, "="); halves.size() == 2) entries[halves[0]] = halves[1];
    return entries;
}

std::string WebHelpers::GetUrlQueryValue(const std::string& url, std::string_view key) {
    return ParseUrlQueryString(url).valueOr(key);
}

std::string WebHelpers::CookesToJson(const CookieCollection& cookies) {
    ValueMap values;
    for (const Cookie& cookie : cookies) values[cookie.name] = unescapeFormValue(cookie.value);
    return toJson(values);
}
