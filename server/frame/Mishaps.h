#pragma once
#include "server/Sheet.h"

#include <atomic>

namespace server {

/// Something that goes wrong with a request because a tester has ordered it.
struct Mishap {
    enum class Kind {
        none,
        answer, ///< `status` and `body` take the place of the request's work
        delay,  ///< the work is done, and the reply comes `seconds` late
        stall,  ///< the work is done, and the reply is held until `Mishaps::release`
        cut,    ///< the work is done, and the connection breaks half-way through the reply
    };

    Kind kind = Kind::none;
    std::string name; ///< for the request log
    int status = 200;
    std::string body;
    double seconds = 0;
    /// It speaks for the server itself, which never denies work that it has done.
    bool yieldsToKeptReply = false;
};

/// The mishaps that wait for their requests.
class Mishaps {
public:
    static constexpr int always = -1;

    /// `pattern` is a path such as "player/rename", "portal/login/login" or "assets/map.txt", or a beginning and "*".
    void add(std::string pattern, Mishap mishap);
    int count() const { return waiting.size(); }
    /// Lets the mishap added last strike that many times instead of once.
    void repeatLast(int times);
    void clear() { waiting.clear(); }

    /// The oldest one for the request, if any.
    Mishap take(std::string_view path, std::string_view action);

    /// A stalled reply goes out once this has changed. Unlike all else it is read outside the lock.
    std::atomic<int> releases = 0;
    void release() { ++releases; }

private:
    struct Entry {
        std::string pattern;
        Mishap mishap;
        int timesLeft = 1;
    };

    List<Entry> waiting;
};

} // namespace server
