#pragma once
#include "game/foundation/Completion.h"
#include "game/model/messages/TalkData.h"

/// The world's and the guild's chat. The server pushes nothing: the lobby asks it again and again for the latest lines,
/// and each reply replaces the lists, which is also what keeps them short.
///
/// Whatever becomes of a poll, it ends with `onFinished`, and from there `LobbyChat` times the next one. What the
/// player has read is marked in the local settings, by the time of reading.
class TalkManager : public Record {
public:
    using Lines = List<Ref<TalkData>>;
    enum class Channel { world, guild };

    // Polling

    /// Polls for the chat button, which opens the window, or else for the open window.
    void GetTalk(bool isLobbyOpen, bool isGuildTalk);
    void SyncTalkNow() { _GetTalk(false); }
    /// Waits `waitToSyncSeconds`, and polls.
    Routine SyncTalkUseTimer();
    /// Changes the channel of the merged list without a poll.
    void TooFastClickTop(bool isGuildTalk);
    /// Opens the chat window, or else only refreshes an open one.
    static void OpenTalk(bool isLobbyOpen, bool updateNow);
    void doOnFinish() { onFinished(); }

    /// Takes the gems for a line that isn't free, and puts the line into the lists.
    void Say(Channel channel, const std::string& text, int wingID, const Completion& done);
    /// Of today's lines in the world's chat; 0 when they are used up.
    static int FreeLinesLeft();
    /// Lists the player's request for a soul as those open requests have it, without waiting for a poll.
    void SetOwnRequest(const ValueList& requests);
    /// For a player who has lost their guild.
    void ForgetGuild();

    /// The newest first.
    static void SortTalk(Lines& lines);
    /// The world's chat shows the guild's lines too.
    Lines GetWorldShowTalk() const;
    Lines GetGuildShowTalk() const;

    // What is unread

    /// Asks the server for the times of the newest lines, and sets the two hints.
    void CheckTalkHint(const Completion& onLoaded);
    static void SetWorldRecord();
    static void SetGuildRecord();
    /// Renews the channel's mark, and clears its hint.
    void MarkRead(Channel channel);
    static void RefreshBadges();

    /// Each is sorted. The third is the guild's list with the world's, unless only the guild's was asked for.
    Lines TalkList, GuildTalkList, TempTalkList;
    /// Lines that the player hasn't read.
    bool WorldTalkHint = false, GuildTalkHint = false;
    float waitToSyncSeconds = 10;
    Event<void()> onFinished;

private:
    void _GetTalk(bool isLobbyOpen);
    void ReadWorld(const CJsonValue& reply);
    void ReadGuild(const CJsonValue& reply);
    void CreatePostList(const CJsonValue& posts);
    void ReadSaid(Channel channel, const CJsonValue& reply);
    Value TimeOfLastReading(Channel channel) const;
    void Merge();

    bool _isGuildTalk = false;
};
