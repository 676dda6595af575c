#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// A line of the wardrobe's lists, with a check mark before it.
class UISkinText : public Component {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Hero/SkinText";

    /// When it is `colored`, a line that is checked or `lit` is green, and any other grey.
    void SettingUI(bool checked, bool lit, std::string_view text, bool colored);
    void SetCheck(bool checked);

    Ref<SceneObject> check_Icon;
    Ref<Label> text_Content;

private:
    static const Type description;
};

/// A title with lines below it. Blocks are stacked by hand: each tells where the next one begins.
class HeroSkinTextPrefab : public Component {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Hero/SkinBlock";

    /// Fills it, once, at the height `top`, and answers the height for the next. A `singleLine` is only the title, as a
    /// line, and takes no room.
    int SettingUI(bool singleLine, bool useTitle, std::string_view title, const List<std::string>& lines, bool owned,
                  int top, bool selected);

    Ref<GridLayout> _mygrid;
    Ref<Label> _title_Text;
    int add = 10; ///< the gap below it

private:
    static const Type description;
};
