#pragma once
#include "game/net/CWebService.h"

/// Where screens and the player model send their requests. It adds what the player sees: the "connecting" overlay, the
/// reconnect prompt and the dialogs for a server's refusal.
///
///     CUIWebService::Send("player/rename", {{"name", name}}, {this, &MainPlayer::OnRename});
///
/// `fnCallback` runs only for a reply that is no refusal. `fnError` gets a refusal's "error_id" once the player has
/// confirmed its message. Neither runs for a request that is dropped because its action is still in flight, that
/// fails with `NoReconnect`, or that ends the session: set no flag before a request that only its handlers clear.
class CUIWebService : public WebService::CWebService {
public:
    using PostJson = WebService::PostJson;
    using Options = WebService::Options;
    using ResultHandler = WebService::ResultHandler;
    using ErrorHandler = Callback<void(int errorId)>;
    using DownloadErrorHandler = Callback<void(const std::string& error)>;

    /// The usual form: with the overlay at once, and the reconnect prompt.
    static void Send(std::string action, PostJson params, ResultHandler onReply = {}, ErrorHandler onRefused = {},
                     Options options = {});
    /// Without either: a request that is lost is simply gone.
    static void SendInBackground(std::string action, PostJson params, ResultHandler onReply = {});

    /// The long forms. `bConnect` shows the overlay at once, and `bReconnect` means `ReconnectWithUI`.
    static void RequestWithConnectUI(std::string sAction, PostJson postJson, bool bConnect, bool bReconnect,
                                     ResultHandler fnCallback = {}, ErrorHandler fnError = {}, Options userData = {});
    static void RequestWithConnectUI(std::string sAction, PostJson postJson, bool bConnect, std::string connectText,
                                     bool bReconnect, ResultHandler fnCallback, ErrorHandler fnError = {},
                                     Options userData = {});
    /// The overlay appears after `fConnectDelay` seconds. With -1 there is none; below -1 the reply closes one that the
    /// caller opened under the action's path.
    static void RequestWithConnectUI(std::string sAction, PostJson postJson, float fConnectDelay, bool bReconnect,
                                     ResultHandler fnCallback = {}, ErrorHandler fnError = {}, Options userData = {});
    /// `fnTimeOut` takes the place of the reconnect mode when the server can't be reached.
    static void RequestWithConnectUI(std::string sAction, PostJson postJson, float fConnectDelay,
                                     ReconnectType reconnect, ResultHandler fnCallback = {}, ErrorHandler fnError = {},
                                     Action fnTimeOut = {}, Options userData = {});
    static void RequestWithConnectUI(std::string sAction, PostJson postJson, float fConnectDelay,
                                     ReconnectType reconnect, ResultHandler fnCallback, ErrorHandler fnError,
                                     Action fnTimeOut, std::string connectText, Options userData);
    /// Goes out even while the same action is in flight.
    static void NoCheckRequestWithConnectUI(std::string sAction, PostJson postJson, float fConnectDelay,
                                            bool bReconnect, ResultHandler fnCallback = {}, ErrorHandler fnError = {},
                                            Options userData = {});

    // Downloads from any address. Without `fnError` a failure shows the reconnect prompt and is tried again.

    static void RequestText(const std::string& url, bool connect, Callback<void(const std::string&)> fnCallback,
                            DownloadErrorHandler fnError = {});
    /// For a file in UTF-16 little-endian; its byte-order mark stays in the text.
    static void RequestTextUnicode(const std::string& url, bool connect, Callback<void(const std::string&)> fnCallback,
                                   DownloadErrorHandler fnError = {}, const std::string& connectText = {});
    /// `fnCallback` gets nothing when the file is no picture.
    static void RequestTexture(const std::string& url, bool connect, Callback<void(const Ref<Texture>&)> fnCallback,
                               DownloadErrorHandler fnError = {});
    static void RequestUrl(const std::string& url, bool connect, WebProtocol::CHttpImp::Handler fnCallback,
                           DownloadErrorHandler fnError = {}, const std::string& connectText = {});

    /// Runs `fn` once the device is online, with the reconnect prompt for as long as it isn't.
    static void CheckConnect(Action fn);
    /// The forced-update dialog, which can't be left.
    static void ShowVersionDialog(const std::string& url);

    /// Lets the end of a session and a demanded update show their dialogs. Call it once.
    static void InitEvent();
    /// Forgets the requests in flight, for a new session. Those to the game server aren't sent again if they fail.
    static void InitSendList();
    /// The actions in flight, once for each attempt.
    static const List<std::string>& SendList() { return m_listSendUrl; }
    /// The player waits for a reply, or is being asked whether to try again, which may take a night.
    static bool IsReplyAwaited() { return !m_listAwaited.empty(); }

private:
    class Attempt;

    static void OnServiceEvent(eEvent e, const std::string& url, const std::string& o);

    static inline List<std::string> m_listSendUrl;
    static inline List<const Attempt*> m_listAwaited;
    static inline int sessionNumber = 0;
};
