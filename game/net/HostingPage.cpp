#include "game/net/HostingPage.h"

#include "engine/net/Uuid.h"
#include "game/net/CJsonValue.h"

namespace {

// Everything enters these scripts as JSON, so that no text can become code.

std::string LibraryScript(const std::string& url, const std::string& digest) {
    const ValueMap attributes{{"src", url}, {"integrity", digest}, {"crossOrigin", "anonymous"}};
    return concat("if (!window.jQuery) document.head.appendChild(Object.assign(document.createElement('script'), ",
                  toJson(attributes), "));");
}

std::string RequestScript(const HttpExchange& exchange, const std::string& requestID) {
    const ValueMap settings{{"url", exchange.url},   {"type", exchange.method}, {"headers", toValue(exchange.headers)},
                            {"data", exchange.data}, {"async", exchange.async}, {"timeout", exchange.timeout}};
    return concat("jQuery.ajax(Object.assign(", toJson(settings), ", {complete: function (reply) { ",
                  "sendToApp('#Daemon', 'OnRecvBrowserMsg', JSON.stringify({requestID: ", toJson(requestID),
                  ", status: reply.status, header: reply.getAllResponseHeaders(), text: reply.responseText})); }}));");
}

} // namespace

void HostingPage::LoadScriptLibrary() {
    if (Exists() && !libraryDigest.empty()) evaluate(LibraryScript(libraryUrl, libraryDigest));
}

PageAnswer::PageAnswer(const Value& message)
    : status(CJsonValue::Cast<int>(message["status"])), text(CJsonValue::Cast<std::string>(message["text"])) {
    for (const std::string& line : split(message["header"].text(), "\r\n")) {
        const std::size_t colon = line.find(':');
        if (colon != std::string::npos) headers[trim(line.substr(0, colon))] = trim(line.substr(colon + 1));
    }
}

void PageRequests::Send(HttpExchange& exchange) {
    if (!HostingPage::Exists()) return exchange.Respond("Request failed. CHttpImp_Browser only works in browser.");
    const std::string requestID = newUuid();
    waiting[requestID] = &exchange;
    exchange.StartTimer({&exchange, [this, requestID] { Finish(requestID, "Timeout"); }});
    HostingPage::evaluate(RequestScript(exchange, requestID));
}

void PageRequests::Answer(const std::string& msg) {
    const CJsonValue message(msg);
    Finish(message.Get<std::string>("requestID"), message.Root());
}

void PageRequests::Finish(const std::string& requestID, const Value& outcome) {
    const Ref<HttpExchange> exchange = waiting.valueOr(requestID);
    if (waiting.erase(requestID)) exchange->Respond(outcome);
}
