#include "game/ui/framework/UIGeneral.h"

#include "engine/widgets/Widgets.h"
#include "engine/widgets/input/PointerEvents.h"
#include "game/audio/GameSoundManager.h"
#include "game/ui/framework/controls/DoubleClickPreventer.h"
#include "game/ui/framework/controls/UIButtonSoundPlayer.h"

DESCRIBE_ENUM(UIEvent, onHoverOver, onHoverOut, onPress, onRelease, onSelect, onDeselect, onClick, onDoubleClick,
              onDragOver, onDragOut)

namespace {

template<class T> T& AddAnew(SceneObject& object) {
    if (const Ref<T> old = object.get<T>()) old->destroyNow();
    return *object.add<T>();
}

void AddOutline(const Ref<SceneObject>& labelObj, float size) {
    const Ref<Label> label = labelObj ? labelObj->get<Label>() : nullptr;
    if (!label) return;
    label->setEffect(TextEffect::outline);
    label->setEffectColor(Color::black);
    label->setEffectSize(size);
}

} // namespace

SceneObject& UIGeneral::AddUIButtonMessage(SceneObject& button, Component& target, std::string_view functionName,
                                           UIEvent e) {
    using P = PointerEvents;
    static constexpr Event<void()> P::* lists[] = {&P::onHoverOver, &P::onHoverOut, &P::onPress, &P::onRelease,
                                                   &P::onSelect,    &P::onDeselect, &P::onClick, &P::onDoubleClick,
                                                   &P::onDragOver,  &P::onDragOut};
    PointerEvents& events = *button.getOrAdd<PointerEvents>();
    logInfo("eventName : ", enumeratorName(e));
    if (static_cast<std::size_t>(e) >= std::size(lists)) return button;

    const Member* operation = target.runtimeType().operation(functionName);
    if (!operation) throw Fault(concat(target.runtimeType().name, " has no operation ", functionName, "."));
    (events.*lists[static_cast<int>(e)]).set(callbackTo(target, *operation));
    return button;
}

SceneObject& UIGeneral::AddUIButtonMessageEx(SceneObject& button, const Ref<SceneObject>& msgTarget,
                                             std::string functionName, UIButtonMessageEx::Trigger trigger) {
    UIButtonMessageEx& message = AddAnew<UIButtonMessageEx>(button);
    message.target = msgTarget;
    message.functionName = std::move(functionName);
    message.trigger = trigger;
    return button;
}

Ref<DoubleClickPreventer> UIGeneral::AddDoubleClickPreventer(SceneObject& button) {
    return &AddAnew<DoubleClickPreventer>(button);
}

SceneObject& UIGeneral::AddUIButtonSoundPlayer(SceneObject& button, std::string_view clipName) {
    AddAnew<UIButtonSoundPlayer>(button).clipName = replaceAll(clipName, GameSoundManager::UIFolderPath, "");
    return button;
}

void UIGeneral::AddNomalContentOutline(const Ref<SceneObject>& labelObj) { AddOutline(labelObj, 1); }

void UIGeneral::AddCardBtnContentOutline(const Ref<SceneObject>& labelObj) { AddOutline(labelObj, 2); }

std::string UIGeneral::FormatString(std::string_view s) {
    constexpr std::string_view marker = "<$t>";
    std::string format(s);
    int place = 0;
    for (std::size_t at = format.find(marker); at != format.npos; at = format.find(marker, at))
        format.replace(at, marker.size(), concat('{', place++, '}'));
    return replaceAll(format, "<br>", "\n");
}

std::string UIGeneral::FormatString(int i) { return FormatString(Translations::text(concat(i))); }
