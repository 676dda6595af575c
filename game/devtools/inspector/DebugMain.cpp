#include "game/devtools/inspector/DebugMain.h"

#include "engine/assets/BundleCache.h"
#include "game/devtools/console/CommandLineUI.h"
#include "game/devtools/inspector/Inspector.h"

DESCRIBE_ENUM(DebugMain::Visible, False, Console, Assets, Inspector, FpsOnly)
DESCRIBE(DebugMain, visible, showLog, showWarning, showError, showStack, ("private"), messages, textCount, touchedTime,
         frameRate, view)

namespace {

constexpr int logConsoleDepth = CommandLineUI::guiDepth - 10;

} // namespace

Ref<DebugMain> DebugMain::Instance() {
    if (!mInstance) SceneObject::create("__DebugMain__")->add<DebugMain>();
    return mInstance;
}

void DebugMain::whenCreated() {
    if (mInstance) return destroy();
    mInstance = this;
    object().keepAcrossScenes();
    Log::written += {this, &DebugMain::OnLogging};
    Inspector::Create();
}

void DebugMain::whenDestroyed() {
    Log::written.removeAllOf(this);
    if (mInstance == this) mInstance = nullptr;
}

void DebugMain::OnLogging(const LogEntry& entry) {
    const auto lengthOf = [](const Message& message) { return message.condition.size() + message.stackTrace.size(); };
    textCount += lengthOf(messages.add({entry.text, entry.stack.text(), entry.kind}));
    while (textCount > textLimit) textCount -= lengthOf(messages.removeAt(0));
}

void DebugMain::update() {
    frameRate.Count();
    CheckVisibleState_Mobile();
    CheckVisibleState_Common();
}

void DebugMain::CheckVisibleState_Mobile() {
    constexpr int fingers = 4;
    constexpr float holdSeconds = 5;
    const int resting = std::ranges::count(DevGui::touches(), Touch::Phase::still, &Touch::phase);
    if (DevGui::touches().size() < fingers) touchedTime = 0;
    else if (resting >= fingers) touchedTime += Clocks::unscaled.delta();
    if (touchedTime < holdSeconds) return;
    touchedTime = 0;
    ShowNextPage();
}

void DebugMain::CheckVisibleState_Common() {
    if (!DevGui::isHeld(Key::control)) return;
    if (DevGui::wasReleased(Key::f9)) {
        ShowNextPage();
    } else if (DevGui::wasReleased(Key::f8)) {
        visible = Visible::False;
    } else if (DevGui::wasReleased(Key::f7)) {
        messages.clear();
        textCount = 0;
    }
}

void DebugMain::ShowNextPage() {
    visible = visible == Visible::FpsOnly ? Visible::False : static_cast<Visible>(static_cast<int>(visible) + 1);
}

void DebugMain::drawGui() {
    if (visible == Visible::False) return;
    if (visible == Visible::Console) DrawMessages();
    if (visible == Visible::Assets) {
        DevGui::beginWindow("Cache", {.depth = logConsoleDepth});
        if (DevGui::button("clean cache")) logInfo("clean cache: ", BundleCache::shared().clear() ? "True" : "False");
        DevGui::endWindow();
    }
    frameRate.Draw("Frame counter", logConsoleDepth - 1);
}

void DebugMain::DrawMessages() {
    DevGui::beginWindow("Log console", {.area = Rect::between({}, DevGui::screenSize()), .depth = logConsoleDepth});
    for (const auto& [label, flag] :
         {std::pair("Show logs", &showLog), {"Show warnings", &showWarning}, {"Show errors", &showError}}) {
        DevGui::toggle(label, *flag);
        DevGui::sameLine(20);
    }
    DevGui::toggle("Show stacks", showStack);
    view.Begin("Messages");
    for (const Message& message : messages) {
        const std::string text = TextOf(message);
        if (text.empty()) continue;
        const LogKind kind = message.logType;
        DevGui::wrappedLabel(concat(kind == LogKind::info      ? ""
                                    : kind == LogKind::warning ? "<color=yellow>"
                                                               : "<color=red>",
                                    text));
        DevGui::space(4);
    }
    view.End();
    DevGui::endWindow();
}

std::string DebugMain::TextOf(const Message& message) const {
    const LogKind kind = message.logType;
    const bool isListed = kind == LogKind::info ? showLog : kind == LogKind::warning ? showWarning : showError;
    const std::string text = isListed ? message.condition : "";
    if (!showStack || message.stackTrace.empty()) return text;
    return concat(text, text.empty() ? "" : "\n\n", message.stackTrace);
}
