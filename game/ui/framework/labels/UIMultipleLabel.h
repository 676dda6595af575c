#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// Sets texts side by side, each in a label of its own. A label's scale is its font size.
class UIMultipleLabel : public Component {
public:
    /// On a new child of `parent`.
    static Ref<UIMultipleLabel> SetupMultiLabel(const Ref<SceneObject>& parent, Vec3 position, Vec3 scale, bool toRight,
                                                List<std::string> texts);
    void Show(Vec3 position, Vec3 scale, bool toRight, List<std::string> texts);
    /// Lays the labels out again.
    void Initialize();

    const List<std::string>& Contents() const { return contents; }
    void SetContents(List<std::string> texts);
    Vec3 LabelScale() const { return labelScale; }
    const List<Ref<Label>>& Labels() const { return labels; }

private:
    static const Type description;

    void whenDestroyed() override;
    void GenerateLabels();

    Vec3 labelScale{20, 20, 1};
    Vec3 basicPos{0, 0, -1};
    List<std::string> contents;
    List<Ref<Label>> labels;
    bool growsRight = true;
};
