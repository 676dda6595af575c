#pragma once
#include "game/session/SavedLogin.h"

namespace WebService {
class CWebServiceResult;
}

/// One attempt to bind the account to Google Play Games or Facebook: signing in there, asking the portal, and telling
/// the player what went wrong. It lives for as long as it waits for an answer.
class AccountBinding : public Object {
public:
    /// Either `Google_Server` or `Facebook`.
    explicit AccountBinding(LoginKind kind) : m_kind(kind) {}

    void Start();

    /// The message that an account is bound.
    static void ShowBound();
    static bool IsAccepted(const WebService::CWebServiceResult& result);

    Action onBound;
    /// The player has answered a failed Facebook login by giving up.
    Action onGivenUp;
    /// When the outside account has a player of its own, the player may go over to that one.
    bool offersRelogin = false;

private:
    void OnFacebookLogin(const std::string& error);
    void Bind(const Credentials& login);
    void OnReply(const WebService::CWebServiceResult& result);
    void OfferRelogin();
    void SignOut() const;

    const LoginKind m_kind;
};
