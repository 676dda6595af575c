#pragma once
#include "tests/road/Curiosity.h"
#include "tests/road/WayHome.h"

/// Makes up what happens next, from a seed and from what the screen shows. Every move is steps of the scripted player.
class RandomPlayer {
public:
    explicit RandomPlayer(std::uint64_t seed, engine::List<std::string> favourites = {}) : random(seed) {
        curiosity.favourites = std::move(favourites);
    }

    /// A tap, several in a hurry, a drag, some typing or a key.
    std::string gesture();
    /// A tap on what is still worth seeing, or the drag that brings it into view.
    std::string explore();
    /// Something that goes wrong with the server or the phone, or happens to the account behind the player's back.
    std::string mishap();
    /// A mail with experience and any items of the table.
    std::string parcel();
    /// What somebody does who only wants an empty lobby.
    std::string stepTowardLobby();
    /// The middle of any touch area that a finger can reach, but rather of one that has been touched less often.
    engine::Vec2 aim();

    bool chance(int percent) { return random.range(0, 100) < percent; }
    int between(int least, int most) { return random.range(least, most + 1); }
    template<class T> T oneOf(std::initializer_list<T> choices) {
        return choices.begin()[between(0, choices.size() - 1)];
    }

private:
    engine::Vec2 anywhere();
    std::string hurry();
    std::string typing();
    std::string brokenRequest();

    engine::Random random;
    Curiosity curiosity;
    WayHome wayHome;
};
