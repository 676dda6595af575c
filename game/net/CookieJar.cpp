#include "game/net/CookieJar.h"

#include "engine/net/WebAddress.h"

namespace {

/// What a host may have us send back. Servers turn requests away whose headers are longer than about 8 KB.
constexpr std::size_t mostBytes = 3072;

/// A comma begins another cookie only where a name and "=" follow; the one inside an expiry date does not.
List<std::string> SplitJoinedCookies(std::string_view header) {
    List<std::string> cookies;
    for (const std::string& piece : split(header, ",")) {
        const bool beginsCookie = piece.find('=') < piece.find(';');
        if (beginsCookie || cookies.empty()) cookies.add(piece);
        else cookies.back() += "," + piece;
    }
    return cookies;
}

std::pair<std::string, std::string> NameAndValueOf(std::string_view pair) {
    const std::size_t sign = std::min(pair.find('='), pair.size());
    return {std::string(trim(pair.substr(0, sign))), std::string(trim(pair.substr(std::min(sign + 1, pair.size()))))};
}

std::optional<Cookie> ParseCookie(const WebAddress& address, std::string_view text) {
    List<std::string> pairs = split(text, ";");
    const std::string first = pairs.removeAt(0);
    const auto [name, value] = NameAndValueOf(first);
    if (name.empty() || !containsText(first, "=")) return std::nullopt;

    const std::string folder = address.path.substr(0, address.path.rfind('/'));
    Cookie cookie{name, value, address.host, folder.empty() ? "/" : folder};
    for (const std::string& pair : pairs) {
        const auto [attribute, setting] = NameAndValueOf(pair);
        if (equalsIgnoringCase(attribute, "Domain")) cookie.domain = setting.substr(setting.starts_with('.') ? 1 : 0);
        else if (equalsIgnoringCase(attribute, "Path")) cookie.path = setting;
        else if (equalsIgnoringCase(attribute, "Expires")) cookie.expires = setting;
        else if (equalsIgnoringCase(attribute, "Secure")) cookie.secure = true;
    }
    return cookie;
}

bool CookieAppliesTo(const Cookie& cookie, const WebAddress& address) {
    return ("." + address.host).ends_with("." + toLower(cookie.domain)) && address.path.starts_with(cookie.path);
}

std::string HeaderOf(const CookieCollection& cookies) {
    List<std::string> pairs;
    for (const Cookie& cookie : cookies) pairs.add(concat(cookie.name, '=', cookie.value));
    return join(pairs, "; ");
}

} // namespace

Result<CookieCollection> CookieJar::Parse(const std::string& url, std::string_view header) {
    const Result<WebAddress> address = WebAddress::parse(url);
    if (!address) return Failure{address.error()};
    CookieCollection cookies;
    for (const std::string& text : SplitJoinedCookies(header)) {
        const std::optional<Cookie> cookie = ParseCookie(*address, text);
        if (!cookie) return Failure{"The Set-Cookie header can't be read."};
        if (CookieAppliesTo(*cookie, *address)) cookies.add(*cookie);
    }
    return cookies;
}

std::string CookieJar::HeaderFor(const std::string& url) const {
    const CookieCollection* cookies = Find(url);
    return cookies ? HeaderOf(*cookies) : "";
}

void CookieJar::Merge(const std::string& url, const CookieCollection& cookies) {
    const std::string key = KeyOf(url);
    if (key.empty() || cookies.empty()) return;
    CookieCollection& stored = collections[key];
    for (const Cookie& cookie : cookies) {
        if (HeaderOf({cookie}).size() > mostBytes) {
            logWarning("The cookie ", cookie.name, " is too long.");
            continue;
        }
        Cookie* same = stored.findIf([&](const Cookie& other) {
            return equalsIgnoringCase(other.name, cookie.name) && equalsIgnoringCase(other.domain, cookie.domain) &&
                   other.path == cookie.path;
        });
        if (same) *same = cookie;
        else stored.add(cookie);
    }
    while (HeaderOf(stored).size() > mostBytes) stored.removeAt(0);
}

std::string CookieJar::KeyOf(const std::string& url) const {
    const Result<WebAddress> address = WebAddress::parse(url);
    if (!address) return {};
    return ports == Ports::apart ? address->authority() : address->host;
}
