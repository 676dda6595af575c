#pragma once
#include "game/net/web/WebMsg.h"

/// A client that sends messages.
class IWebAPI {
public:
    virtual ~IWebAPI() = default;

    virtual bool IsInitialized() const = 0;
    virtual bool Initialize(const std::string& baseURL) = 0;
    virtual bool Request(IWebMsg& msg, WebService::ResultHandler callback, const ValueList& paramList) = 0;
    virtual std::string BaseURL() const = 0;
    virtual void SetBaseURL(const std::string& baseURL) = 0;
};

/// The message client of the game server, whose address it shares with `CWebService`.
/// It accepts every message and sends none: neither the callback nor the two hooks are ever called.
class WebAPI : public IWebAPI {
public:
    using ConnectionAction = Callback<void(const std::string& identify)>;

    bool IsInitialized() const override { return _initialized; }
    bool Initialize(const std::string& baseURL) override;
    bool Request(IWebMsg&, WebService::ResultHandler, const ValueList&) override { return true; }
    bool RequestWithUI(IWebMsg&, WebService::ResultHandler, const ValueList&) { return true; }
    std::string BaseURL() const override;
    void SetBaseURL(const std::string& baseURL) override;

    ConnectionAction ShowConnectingDialog = DummyConnectionAction_;
    ConnectionAction HideConnectingDialog = DummyConnectionAction_;

private:
    static void DummyConnectionAction_(const std::string&) {}

    bool _initialized = false;
};
