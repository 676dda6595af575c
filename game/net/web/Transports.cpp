#include "game/net/web/Transports.h"

#include "engine/net/HttpTransfer.h"

namespace Web {

namespace {

constexpr std::string_view timedOutMessage = "Web request timed out";

} // namespace

void WWWHttp::Request() { Transfer(PlainCall(Utils::m_mapCookies, EmptyForm::isPosted)); }

void WWWHttp::OnResponse(const Value& outcome) {
    const auto& transfer = dynamic_cast<const HttpTransfer&>(*outcome.object());
    if (hasTimedOut) {
        Fail(timedOutMessage);
    } else {
        responseHeaders = JoinedHeadersOf(transfer);
        statusCode = transfer.status();
        if (!transfer.error().empty()) Fail(transfer.error());
        else if (statusCode == 0) Fail("Bad Status Code, server probably dropped the connection.");
        else responseBytes = transfer.body();
        if (const Result<> stored = StoreCookies(transfer, Utils::m_mapCookies); !stored) Fail(stored.error());
    }
    OnCompleted();
}

void WebRequestHttp::Request() { Transfer(GeneralCall(Utils::m_mapCookies)); }

void WebRequestHttp::OnResponse(const Value& outcome) {
    const auto& transfer = dynamic_cast<const HttpTransfer&>(*outcome.object());
    if (hasTimedOut) {
        Fail(timedOutMessage);
    } else if (transfer.status() == 0) {
        Fail(transfer.error());
    } else {
        message = transfer.error();
        statusCode = transfer.status();
        responseHeaders = NamedHeadersOf(transfer);
        responseBytes = transfer.body();
        if (const Result<> stored = StoreCookies(transfer, Utils::m_mapCookies); !stored) logWarning(stored.error());
    }
    OnCompleted();
}

void BrowserHttp::Request() { requestList.Send(*this); }

void BrowserHttp::OnResponse(const Value& outcome) {
    if (outcome.isText()) {
        responseBytes = outcome.text();
    } else {
        const PageAnswer answer(outcome);
        statusCode = answer.status;
        responseBytes = answer.text;
        responseHeaders = answer.headers;
    }
    OnCompleted();
}

} // namespace Web
