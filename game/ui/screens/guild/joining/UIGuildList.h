#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class CUIWindow;
class Guild;
class GuildCrest;

/// A guild that a player without one can ask to join.
class UIGuildList : public Component {
public:
    void SetUI(const Ref<Guild>& guild, bool hasApplied);
    /// True while the player has to wait before joining that guild, which they are then told.
    static bool CheckTime(int guildID);

    /// Set by the window: what follows an application, and what follows having joined.
    Action _changestate, _open;
    /// The result of a search sends its guild's number as a text.
    bool isSearchResult = false;

    Ref<GuildCrest> Crest;
    Ref<Label> Name, Notice, Members, LevelLimit, JoinText;
    Ref<Button> JoinBtn;

private:
    static const Type description;

    void Join();

    Ref<Guild> m_guild;
};

/// An older, plainer row of a guild, which no window uses.
class UIGuildInformation : public Component {
public:
    void setting(int id, const std::string& memberCount, const std::string& notice, const std::string& name,
                 const std::string& level, const std::string& buttonText, std::string_view iconSprite);

    /// The window that closes when the player has joined.
    Ref<CUIWindow> window;
    Ref<Sprite> Icon;
    Ref<Label> Name, Notice, Members, LevelLimit, JoinText;
    Ref<Button> JoinBtn;

private:
    static const Type description;

    void whenStarted() override;
    void CloseWindow();

    int guildid = 0;
};
