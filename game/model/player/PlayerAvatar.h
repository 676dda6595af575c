#pragma once
#include "game/model/player/PlayerTopic.h"

/// The hero whose picture stands for the player, and who walks in the lobby for them.
class PlayerAvatar : public PlayerTopic<PlayerAvatar> {
public:
    /// The hero whose picture stands in for a missing avatar.
    static constexpr int defaultIconHero = 10101;

    /// The avatar's hero or skin id in decimal; empty when there is none.
    const std::string& IconHero() const { return iconhero; }
    void SetIconHero(std::string heroID) { iconhero = std::move(heroID); }
    int IcontoInt() const;
    /// The name of the avatar's picture.
    std::string GetIcon() const;
    static std::string GetIconByHeroID(int heroID);
    /// Sends `IconHero` to the server; the lobby's character follows. `undo` runs when the server doesn't take it.
    void SaveIcon(const Action& undo = {});

    std::string icon;
    std::string iconhero;

private:
    void ShowAvatarInLobby();
};
