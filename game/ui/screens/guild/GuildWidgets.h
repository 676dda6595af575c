#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/ui/framework/CUIWindow.h"

class ItemSlot;

// What several of the guild's windows show.

/// A guild's icon in its frame.
class GuildCrest : public Component {
public:
    /// A plain frame stands in for none.
    void Show(std::string_view icon, std::string_view frame);

    Ref<Picture> Icon;
    Ref<Sprite> Border;

private:
    static const Type description;
};

/// The guild's stamina, always up to date. While it is held, a tip tells what the player has added today.
class GuildStaminaButton : public Component {
public:
    Ref<Button> _active_Btn;
    Ref<Label> _active_Text;

private:
    static const Type description;

    void whenCreated() override;
    void Refresh();
    void ShowTip();
    void CloseTip();

    Ref<CUIWindow> m_tip;
};

/// That tip.
class UIGuildStaminaInfo : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Guild/UIGuildStaminaInfo";

    void Initialize() override;
    /// Puts it below the button.
    void SetUI(const SceneObject& button);
    bool OnUndo() override { return true; }

    Ref<SceneObject> _wi;
    Ref<Label> _text;

private:
    static const Type description;
};

/// A window for the leader and the officers, which closes when the player turns out to be neither.
class GuildOfficeWindow : public CUIWindow {
protected:
    void update() override;

private:
    static const Type description;
};

namespace GuildTexts {

std::string Post(int post);
std::string JoinMode(int mode);
/// The members against the most that a guild can have.
std::string MemberCount();
std::string LevelName(int levelID);

} // namespace GuildTexts

/// Shows an item of which no amount is told, with its tip, and answers its name in the colour of its grade.
std::string ShowDrop(ItemSlot& cell, const std::string& itemID);
