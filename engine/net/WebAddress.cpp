#include "engine/net/WebAddress.h"

#include <curl/curl.h>

#include <charconv>

namespace engine {

namespace {

std::string urlPart(CURLU* url, CURLUPart part) {
    char* text = nullptr;
    if (curl_url_get(url, part, &text, CURLU_NO_DEFAULT_PORT) != CURLUE_OK) return {};
    const std::unique_ptr<char, void (*)(void*)> owned(text, curl_free);
    return text;
}

bool needsNoEscape(char byte) {
    return (byte >= 'a' && byte <= 'z') || (byte >= 'A' && byte <= 'Z') || (byte >= '0' && byte <= '9') ||
           std::string_view("-_.~").find(byte) != std::string_view::npos;
}

} // namespace

Result<WebAddress> WebAddress::parse(const std::string& url) {
    const std::unique_ptr<CURLU, void (*)(CURLU*)> parsed(curl_url(), curl_url_cleanup);
    if (const CURLUcode code = curl_url_set(parsed.get(), CURLUPART_URL, url.c_str(), CURLU_NON_SUPPORT_SCHEME))
        return Failure{concat("Invalid URL: ", curl_url_strerror(code))};
    return WebAddress{.scheme = toLower(urlPart(parsed.get(), CURLUPART_SCHEME)),
                      .host = toLower(urlPart(parsed.get(), CURLUPART_HOST)),
                      .port = parseInt(urlPart(parsed.get(), CURLUPART_PORT)).value_or(0),
                      .path = urlPart(parsed.get(), CURLUPART_PATH),
                      .query = urlPart(parsed.get(), CURLUPART_QUERY)};
}

std::string WebAddress::authority() const { return port == 0 ? host : concat(host, ':', port); }

bool WebAddress::isThisMachine() const { return host == "127.0.0.1" || host == "localhost" || host == "[::1]"; }

std::string escapeFormValue(std::string_view text) {
    constexpr std::string_view hexDigits = "0123456789ABCDEF";
    std::string escaped;
    for (const char byte : text) {
        const auto code = static_cast<unsigned char>(byte);
        if (needsNoEscape(byte)) escaped += byte;
        else if (byte == ' ') escaped += '+';
        else escaped += {'%', hexDigits[code / 16], hexDigits[code % 16]};
    }
    return escaped;
}

std::string unescapeFormValue(std::string_view text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char* digits = text.data() + i + 1;
        unsigned char code = 0;
        if (text[i] == '%' && i + 2 < text.size() && std::from_chars(digits, digits + 2, code, 16).ptr == digits + 2) {
            plain += static_cast<char>(code);
            i += 2;
        } else {
            plain += text[i] == '+' ? ' ' : text[i];
        }
    }
    return plain;
}

std::optional<std::int64_t> parseHttpDate(const std::string& text) {
    const time_t unixSeconds = curl_getdate(text.c_str(), nullptr);
    return unixSeconds < 0 ? std::nullopt : std::optional<std::int64_t>(unixSeconds);
}

} // namespace engine
