#pragma once
#include "game/ui/screens/guild/GuildWidgets.h"

class Guild;

/// The guild's icon and frame, who may join, and how many drops a member may get. It edits a copy of the guild's
/// record, which is sent when the player confirms.
class UIGuildSetting : public GuildOfficeWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Guild/UIGuildSetting";

    void Initialize() override;
    void RefreshUI() override;
    /// Closes an open panel, or else the window, without the edits.
    bool OnUndo() override;

    /// The way of joining changes only while nobody's application waits.
    void SettingJoin(int mode);

    Ref<GuildCrest> Crest;
    Ref<Button> _icon_Btn, _rank_Btn, _type_Btn, _level_Btn, _gift_Btn, _confirm_Btn;
    Ref<Label> _type_Text, _level_Text2, _gift_Text4;
    Ref<SceneObject> _setting_UI, _level_UI, _gift_UI;
    List<Ref<Button>> JoinModes;
    Ref<TextField> _level_Input, _gift_Input2;
    Ref<Button> _level_Confirm_Btn, _gift_UI_Btn;

private:
    static const Type description;

    bool HidePanels();
    /// Takes what has been typed, at `most` that.
    void TakeNumber(const TextField& input, int most, int& setting);
    void Confirm();
    void ChooseIcon();
    void ChooseFrame();
    /// For a window that hands back a name: it goes into that setting.
    Callback<void(const std::string&)> Editor(std::string Guild::* setting);

    Ref<Guild> _newdata, m_before;
};
