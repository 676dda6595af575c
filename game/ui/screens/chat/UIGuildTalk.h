#pragma once
#include "game/ui/screens/chat/TalkWindow.h"

/// The lobby's chat: a line of text for each entry, with the newest at the bottom.
class UIGuildTalk_2 : public TalkWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Guild/UITalk_2";

    void Initialize() override;

private:
    static const Type description;
};

/// The older chat, for a lobby without `bNewTalk`: speech bubbles with the newest on top, the guild's notice over its
/// channel, and a question before every line to the world.
class UIGuildTalk : public TalkWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Guild/UITalk";

    void Initialize() override;

    Ref<SceneObject> _top_Post;
    Ref<Label> _Top_Talk;

private:
    static const Type description;

    void SendFreeLine(const std::string& text) override;
    void FollowChannel() override;
    void SetPost();
    void refreshMarketTime();
    Routine PauseBetweenPolls();

    bool tooFastClickTop = false; ///< a change of channel has polled a moment ago
};
