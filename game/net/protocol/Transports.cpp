#include "game/net/protocol/Transports.h"

#include "engine/net/HttpTransfer.h"
#include "game/net/CWebCommon.h"

namespace WebProtocol {

void CHttpImp_WWW::DoRequest() { Transfer(PlainCall(CWebCommon::m_mapCookies, EmptyForm::becomesGet)); }

void CHttpImp_WWW::DoRespond(const Value& outcome) {
    const auto& transfer = dynamic_cast<const HttpTransfer&>(*outcome.object());
    if (hasTimedOut) {
        error = "Timeout";
    } else {
        respHeaders = JoinedHeadersOf(transfer);
        statusCode = transfer.statusLine();
        error = transfer.error();
        if (error.empty()) respText = respBytes = transfer.body();
        if (const Result<> stored = StoreCookies(transfer, CWebCommon::m_mapCookies); !stored) error = stored.error();
    }
    OnComplete();
}

void CHttpImp_HttpWebRequest::DoRequest() { Transfer(GeneralCall(CWebCommon::m_mapCookies)); }

void CHttpImp_HttpWebRequest::DoRespond(const Value& outcome) {
    const auto& transfer = dynamic_cast<const HttpTransfer&>(*outcome.object());
    error = transfer.error();
    if (!hasTimedOut) {
        statusCode = replaceAll(transfer.statusName(), " ", "");
        respHeaders = NamedHeadersOf(transfer);
        respText = transfer.body();
        if (const Result<> stored = StoreCookies(transfer, CWebCommon::m_mapCookies); !stored)
            logWarning(stored.error());
    }
    OnComplete();
}

void CHttpImp_Browser::DoRequest() { requestList.Send(*this); }

void CHttpImp_Browser::DoRespond(const Value& outcome) {
    if (outcome.isText()) {
        error = outcome.text();
    } else {
        const PageAnswer answer(outcome);
        statusCode = concat(answer.status);
        respText = answer.text;
        respHeaders = answer.headers;
    }
    OnComplete();
}

} // namespace WebProtocol
