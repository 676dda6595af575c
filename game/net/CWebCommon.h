#pragma once
#include "game/net/CookieJar.h"

/// The helpers of both web layers that need no cookie jar.
class WebHelpers {
public:
    static bool IsConnectedToInternet();

    /// "a=1&b=two+words": the values escaped, the keys as they are.
    static std::string BuildQueryString(const ValueMap& data);
    /// The pieces of the form "key=value", not unescaped. A URL that doesn't parse is logged and gives none.
    static Dictionary<std::string, std::string> ParseUrlQueryString(const std::string& url);
    /// Empty when the query has no such key.
    static std::string GetUrlQueryValue(const std::string& url, std::string_view key);

    /// A JSON object from the cookies' names to their unescaped values.
    static std::string CookesToJson(const CookieCollection& cookies);
};

/// The helpers together with a process-wide cookie jar; `CookieJar` explains the operations.
template<CookieJar::Ports ports> class WebHelpersWithCookies : public WebHelpers {
public:
    static const CookieCollection* GetCookies(const std::string& url) { return m_mapCookies.Find(url); }
    static void SetCookies(const std::string& url, const CookieCollection& cookies) {
        m_mapCookies.Merge(url, cookies);
    }
    static std::string GetCookieHeader(const std::string& url) { return m_mapCookies.HeaderFor(url); }
    static void DelCookies(const std::string& url) { m_mapCookies.Remove(url); }
    static void ClearCookies() { m_mapCookies.Clear(); }

    static inline CookieJar m_mapCookies{ports};
};

/// The cookies and helpers of the game's web service.
class CWebCommon : public WebHelpersWithCookies<CookieJar::Ports::apart> {};
