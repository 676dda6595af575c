#include "game/net/web/WebAPI.h"

#include "game/net/CWebService.h"

bool WebAPI::Initialize(const std::string& baseURL) {
    SetBaseURL(baseURL);
    _initialized = true;
    return true;
}

std::string WebAPI::BaseURL() const { return WebService::CWebService::m_sBaseURL; }

void WebAPI::SetBaseURL(const std::string& baseURL) { WebService::CWebService::m_sBaseURL = baseURL; }
