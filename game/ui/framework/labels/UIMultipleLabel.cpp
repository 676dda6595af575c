#include "game/ui/framework/labels/UIMultipleLabel.h"

#include "engine/widgets/text/Label.h"

DESCRIBE(UIMultipleLabel, labelScale, basicPos, contents, growsRight, ("private"), labels)

Ref<UIMultipleLabel> UIMultipleLabel::SetupMultiLabel(const Ref<SceneObject>& parent, Vec3 position, Vec3 scale,
                                                      bool toRight, List<std::string> texts) {
    const Ref<UIMultipleLabel> made = SceneObject::create("MultiLabel", parent)->add<UIMultipleLabel>();
    made->Show(position, scale, toRight, std::move(texts));
    return made;
}

void UIMultipleLabel::Show(Vec3 position, Vec3 scale, bool toRight, List<std::string> texts) {
    basicPos = position;
    labelScale = scale;
    growsRight = toRight;
    SetContents(std::move(texts));
}

void UIMultipleLabel::SetContents(List<std::string> texts) {
    contents = std::move(texts);
    Initialize();
}

void UIMultipleLabel::GenerateLabels() {
    while (labels.size() > contents.size()) labels.removeLast()->object().parent()->destroy();
    while (labels.size() < contents.size())
        labels.add(instantiate("UILocal/Prefabs/SimpleLabel", &object())->getBelow<Label>());
}

void UIMultipleLabel::Initialize() {
    GenerateLabels();
    Vec3 position = basicPos;
    for (int i = 0; i < labels.size(); ++i) {
        labels[i]->setText(contents[i]);
        labels[i]->setPivot(growsRight ? Pivot::left : Pivot::right);
        labels[i]->object().parent()->setLocalPose(position, {}, labelScale);
        position.x += labels[i]->rectIn(object()).width * (growsRight ? 1 : -1);
    }
}

void UIMultipleLabel::whenDestroyed() {
    for (const Ref<Label>& label : labels)
        if (label) label->object().parent()->destroy();
}
