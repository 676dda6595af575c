#pragma once
#include "game/net/WebTypes.h"

class CJsonValue;
namespace GLib {
class GUtJsSerializer;
}

enum class ErrorCode : std::int32_t { OK, Session, Version, Logical, Unknown, Network };

/// A request that knows its action path and writes its own parameters.
class IWebMsg {
public:
    virtual ~IWebMsg() = default;

    virtual std::string MsgName() const = 0;
    virtual std::string ActionUrl() const = 0;
    virtual bool Serialize(GLib::GUtJsSerializer& serial) = 0;
};

/// Base of messages: one without parameters, which reads nothing of its reply.
class WebMsg : public Object, public IWebMsg {
public:
    explicit WebMsg(std::string actionUrl) : m_ActionURL(std::move(actionUrl)) {}

    /// The name of the message's described type.
    std::string MsgName() const override { return std::string(runtimeType().name); }
    std::string ActionUrl() const override { return m_ActionURL; }
    void SetActionUrl(std::string actionUrl) { m_ActionURL = std::move(actionUrl); }
    bool Serialize(GLib::GUtJsSerializer&) override { return true; }
    virtual bool Read(const CJsonValue& /*val*/) { return true; }
    virtual bool UseJsonValue() const { return false; }

    ::ErrorCode ErrorCode = ::ErrorCode::OK;
    std::int64_t SerialNo = 0;
    WebService::ResultHandler Callback;

private:
    static const Type description;

    std::string m_ActionURL;
};
