#pragma once
#include "game/devtools/gui/GUILayoutExt.h"

/// Shows the log on a device that has no other way to: filtered, with stacks if they are wanted. Four fingers that rest
/// on the screen for five seconds step through its pages; at a keyboard, Ctrl-F9 does, Ctrl-F8 hides it, and Ctrl-F7
/// empties it. One exists, across all scenes.
class DebugMain : public Component {
public:
    /// The frame counter shows in all but the first.
    enum class Visible { False, Console, Assets, Inspector, FpsOnly };

    /// The most characters that are kept; the oldest messages go first.
    static constexpr std::size_t textLimit = 51200;

    /// Made when there is none.
    static Ref<DebugMain> Instance();
    static bool isActive() { return static_cast<bool>(mInstance); }

    Visible visible = Visible::False;
    bool showLog = false, showWarning = true, showError = true, showStack = false;

private:
    struct Message {
        std::string condition, stackTrace;
        LogKind logType;
    };
    static const Type description;

    void whenCreated() override;
    void whenDestroyed() override;
    void update() override;
    void drawGui() override;

    void OnLogging(const LogEntry& entry);
    void CheckVisibleState_Mobile();
    void CheckVisibleState_Common();
    void ShowNextPage();
    void DrawMessages();
    std::string TextOf(const Message& message) const;

    static inline Ref<DebugMain> mInstance;
    List<Message> messages;
    std::size_t textCount = 0;
    float touchedTime = 0;
    GUILayoutExt::FrameRate frameRate;
    GUILayoutExt::ScrollView view;
};
