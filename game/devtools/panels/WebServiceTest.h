#pragma once
#include "game/devtools/gui/GUILayoutExt.h"

class CJsonValue;

/// Posts any action to the game server and shows the reply, without the overlay and the dialogs of the game's own
/// requests. Given an account, it logs in first; without one it uses the session that the game has.
class WebServiceTest : public Component {
public:
    /// Posts the action with the fields, or with the JSON as it is typed.
    void Go();

    /// No scene ships with these: set them in the inspector, or in a scene of your own.
    std::string account, password;
    /// Logs in as this device's guest instead.
    bool m_bFastLogin = false;
    std::string webAPI = "login/test", postJSON;

private:
    struct PostField {
        std::string key, value;
    };
    static const Type description;

    void whenStarted() override;
    void drawGui() override;

    void _Login();
    void OnLoginReply(const CJsonValue& reply);
    void DrawWaiting();
    void DrawTransports();
    void DrawRequest();
    void DrawFields();

    bool postJsonFlag = false;
    List<PostField> postData;
    std::string output;
    GUILayoutExt::ScrollView resultView;
};
