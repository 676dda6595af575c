#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// The window manager's help with texts.
class RichText {
public:
    /// Colour tags to put before a number that is good or bad.
    static constexpr const char *greenlb = "[5DFF00]", *redlb = "[FF0000]";

    /// Empties the label, and lays its text out beside it as copies of it, with an icon in place of each currency's
    /// name. Lines wrap at any character. The icons are copies of `sprite`, which is then destroyed, or else pictures.
    /// Answers all that it has made.
    static List<Ref<SceneObject>> ParseContent(Label& label, const Ref<Sprite>& sprite = nullptr);

    /// Expands the tags in a text from the server. `<$key>` becomes that key's text; `<~…>`, `<#…>`, `<@…>`, `<^…>` and
    /// `<*…>` vanish and fill "%rank", "%playername", "%guildname", "%level" and "%string".
    static std::string ParseUIContentTag(std::string sText);

    static void SetEliteStageColor(Label& label);
};
