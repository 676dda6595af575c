#pragma once
#include "game/foundation/Engine.h"

struct Cookie {
    std::string name, value, domain, path;
    std::string expires = {}; ///< kept, like `secure`, but never consulted
    bool secure = false;
};

using CookieCollection = List<Cookie>;

/// The cookies that replies have set, for the life of the process. A host gets all of its cookies back on every path.
class CookieJar {
public:
    /// Whether the ports of one host have their own cookies.
    enum class Ports { apart, together };

    explicit CookieJar(Ports ports) : ports(ports) {}

    /// The cookies of a "Set-Cookie" header that apply to `url`. Several headers may have been joined by ",".
    static Result<CookieCollection> Parse(const std::string& url, std::string_view header);

    /// Nullptr when the URL's host has none.
    const CookieCollection* Find(const std::string& url) const { return collections.find(KeyOf(url)); }
    /// The value of a "Cookie" header; empty when there is nothing to send.
    std::string HeaderFor(const std::string& url) const;
    /// A cookie replaces the one of the same name, domain and path.
    void Merge(const std::string& url, const CookieCollection& cookies);
    void Remove(const std::string& url) { collections.erase(KeyOf(url)); }
    void Clear() { collections.clear(); }

private:
    std::string KeyOf(const std::string& url) const;

    const Ports ports;
    Dictionary<std::string, CookieCollection> collections;
};
