#pragma once
#include "game/model/messages/TalkManager.h"
#include "game/ui/framework/CUIWindow.h"

class EntryList;
class SoulAskButton;

/// What the two chat windows share: a drawer at the left edge with a tab and a text field for each channel. It shows
/// what `TalkManager` holds, and is told by it when that has changed.
class TalkWindow : public CUIWindow {
public:
    void Initialize() override;
    /// Slides out before it closes.
    bool OnUndo() override;
    /// A new day has brought back the free lines and the gifts.
    void RefreshUI() override { ChangeInputText(); }

    /// The lines have changed. Unless `bUpdateNow`, a reader who has scrolled back is left alone until they return.
    void Create_TalkList(bool bUpdateNow);
    void _Create_TalkList(bool bEenforced);
    /// The panel that counts today's gifts.
    void SetTip(bool state);

    Ref<SceneObject> Drawer;
    Ref<Button> worldBtn, guildBtn, _Talk_Btn, _Guild_Talk_Btn, _tip_Close_Btn;
    Ref<SceneObject> _WorldTop, _GuildTop, _Tip_UI;
    Ref<TextField> _input, _guildinput;
    Ref<Label> _TalkText, _gem_Cost, _chip_Count, _chip_Count_Mid;
    Ref<SoulAskButton> _request;
    Ref<EntryList> _grid;

protected:
    using Channel = TalkManager::Channel;

    static TalkManager& Talk();
    /// A world line that is still free.
    virtual void SendFreeLine(const std::string& text) { UseTalking(text); }
    /// Has the lines follow a tap on a tab.
    virtual void FollowChannel() { Talk().TooFastClickTop(channel == Channel::guild); }
    /// Cancelling ends the pause between two lines.
    void ConfirmLine(const std::string& question, const std::string& text);

    Channel channel = Channel::world;

private:
    static const Type description;

    void ChangeGuildWorldBtn_OnClick(Channel wanted);
    void ShowChannel();
    void ChangeInputText();
    bool IsInBottom() const;
    void GiveSoul(const Ref<TalkData>& request);
    void OnAsked(const ValueList& requests);

    void Talk_OnClick();
    void UseTalking(const std::string& text);
    void OnSaid();
    Routine WorldTalkTime();

    bool tooFast = false; ///< the pause after a line isn't over
    bool needUpdate = true;
    bool m_isSlidingOut = false;
    float m_restHeight = 0; ///< of the list's view, when it shows the newest line
};
