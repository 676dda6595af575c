#include "game/net/HttpExchange.h"

#include "engine/net/HttpTransfer.h"
#include "game/net/CWebCommon.h"

namespace {

enum class ByteFields { sent, skipped };

std::string EncodeForm(const ValueMap& data, ByteFields byteFields) {
    ValueMap fields;
    for (const auto& [name, value] : data) {
        if (value.isText()) fields[name] = value;
        if (value.kind() != Value::Kind::object || byteFields == ByteFields::skipped) continue;
        if (const auto* raw = dynamic_cast<const FormBytes*>(value.object())) fields[name] = raw->bytes;
    }
    return WebHelpers::BuildQueryString(fields);
}

List<HttpHeader> HeaderListOf(const HeaderMap& headers) {
    List<HttpHeader> list;
    for (const auto& [name, value] : headers) list.add({name, value});
    return list;
}

HeaderMap JoinRepeated(const List<HttpHeader>& headers, std::string (*nameOf)(std::string_view)) {
    HeaderMap joined;
    for (const HttpHeader& header : headers)
        if (!joined.tryAdd(nameOf(header.name), header.value)) joined[nameOf(header.name)] += "," + header.value;
    return joined;
}

bool IsSecretHeader(std::string_view name) {
    const std::string upper = toUpper(name);
    // The device's id is all that a guest logs in with.
    return upper == "DEVICE_UID" || upper == "GAME_TOKEN" || upper == "TOKEN" || upper == "COOKIE" ||
           upper == "SET-COOKIE";
}

std::string DumpHeaders(const HeaderMap& headers, std::string_view mask) {
    std::string lines;
    for (const auto& [name, value] : headers)
        lines += concat('\t', name, ": ", IsSecretHeader(name) ? mask : std::string_view(value), '\n');
    return lines;
}

/// The form fields of a GET travel in its address.
std::string MaskQueryValues(const std::string& url, std::string_view mask) {
    const std::size_t mark = url.find('?');
    if (mark == std::string::npos) return url;
    List<std::string> pairs = split(url.substr(mark + 1), "&");
    for (std::string& pair : pairs)
        if (const std::size_t sign = pair.find('='); sign != std::string::npos)
            pair.replace(sign + 1, pair.size(), mask);
    return url.substr(0, mark + 1) + join(pairs, "&");
}

} // namespace

const std::string* FindHeader(const HeaderMap& headers, std::string_view name) {
    for (const HeaderMap::Entry& header : headers)
        if (equalsIgnoringCase(header.key, name)) return &header.value;
    return nullptr;
}

void HttpExchange::AddHeaders(const List<HeaderMap>& collections) {
    for (const HeaderMap& collection : collections)
        for (const auto& [name, value] : collection) headers[name] = value;
}

HttpCall HttpExchange::PlainCall(const CookieJar& cookies, EmptyForm emptyForm) {
    AddCookieHeader(cookies);
    if (IsPost() && (!data.empty() || emptyForm == EmptyForm::isPosted))
        return {url, "POST", HeaderListOf(headers), EncodeForm(data, ByteFields::sent)};
    AppendQuery(WebHelpers::BuildQueryString(data));
    return {url};
}

HttpCall HttpExchange::GeneralCall(const CookieJar& cookies) {
    AddCookieHeader(cookies);
    const std::string form = EncodeForm(data, ByteFields::skipped);
    if (!IsPost()) AppendQuery(form);
    return {url, toUpper(method), HeaderListOf(headers), form};
}

void HttpExchange::Transfer(HttpCall call) {
    if (!async) {
        const Ref<HttpTransfer> transfer = HttpTransfer::perform(std::move(call), timeout);
        hasTimedOut = transfer->error() == HttpTransfer::timeoutError;
        return Respond(transfer);
    }
    const Ref<HttpTransfer> transfer = HttpTransfer::start(std::move(call));
    const auto giveUp = [this, transfer] {
        hasTimedOut = !transfer->isDone();
        transfer->abort();
    };
    StartTimer({this, giveUp});
    RunOnHost(RespondWhenDone(transfer));
}

HeaderMap HttpExchange::JoinedHeadersOf(const HttpTransfer& transfer) {
    List<HttpHeader> all = transfer.headers();
    if (!transfer.statusLine().empty()) all.insert(0, {"STATUS", transfer.statusLine()});
    return JoinRepeated(all, toUpper);
}

HeaderMap HttpExchange::NamedHeadersOf(const HttpTransfer& transfer) {
    return JoinRepeated(transfer.headers(), [](std::string_view name) { return std::string(name); });
}

Result<> HttpExchange::StoreCookies(const HttpTransfer& transfer, CookieJar& cookies) const {
    for (const HttpHeader& header : transfer.headers()) {
        if (!equalsIgnoringCase(header.name, "Set-Cookie")) continue;
        const Result<CookieCollection> parsed = CookieJar::Parse(url, header.value);
        if (!parsed) return Failure{parsed.error()};
        cookies.Merge(url, *parsed);
    }
    return {};
}

void HttpExchange::StartTimer(Action onTimer) {
    timer = CallAfterTimeout(std::move(onTimer));
    RunOnHost(timer);
}

void HttpExchange::StopTimer() { std::exchange(timer, {}).stop(); }

std::string HttpExchange::Dump(const DumpLines& lines, const HeaderMap& replyHeaders) const {
    const std::string rule = std::string(58, '-') + '\n';
    std::string text = concat("[URL] ", MaskQueryValues(url, mask), "\n[Status] ", lines.status, " \n[Post]\n");
    for (const ValueMap::Entry& field : data) text += concat('\t', field.key, ": ", mask, '\n');
    return concat(text, lines.outcome, '\n', rule,                               //
                  "[Request Headers]\n", DumpHeaders(headers, mask), rule,       //
                  "[Response Headers]\n", DumpHeaders(replyHeaders, mask), rule, //
                  lines.userDataLabel, ' ', userData.empty() ? "null" : toJson(userData), '\n', lines.mode, '\n', rule);
}

void HttpExchange::AddCookieHeader(const CookieJar& cookies) {
    if (const std::string header = cookies.HeaderFor(url); !header.empty()) headers["Cookie"] = header;
}

void HttpExchange::AppendQuery(std::string_view query) {
    if (!query.empty()) url += concat(containsText(url, "?") ? '&' : '?', query);
}

void HttpExchange::RunOnHost(const Routine& routine) const {
    if (const Ref<Component> host = Host()) host->run(routine);
}

Routine HttpExchange::RespondWhenDone(Ref<HttpTransfer> transfer) {
    co_await transfer;
    Respond(transfer);
}

Routine HttpExchange::CallAfterTimeout(Action onTimer) {
    co_await realSeconds(static_cast<float>(timeout) / 1000);
    onTimer();
}
