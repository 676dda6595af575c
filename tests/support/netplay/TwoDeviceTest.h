#pragma once
#include "engine/udp/UdpSocket.h"
#include "tests/support/BattleTest.h"

#include <deque>

/// A test that runs twice at once, as the host and as the guest: it starts its own program again for the other side.
/// Both use one practice server, with an account each. They keep step frame by frame, so their clocks agree; all else
/// that the game shares goes over real sockets.
///
///     pair(Side::host);
///     startBattle();
///     if (isHost()) strike(…);
///     const Value theirs = meet(mine);
class TwoDeviceTest : public BattleTest {
protected:
    enum class Side { host, guest };

    /// Fails when the other side has.
    ~TwoDeviceTest() override;

    /// The first step of a test. It names the side of the first process; only the second can `die`. Both sides have the
    /// same team.
    void pair(Side first, std::string_view team = "10101,10201,10301");
    bool isHost() const { return side == Side::host; }
    /// Runs frames until the other side has come to its next `meet` too, and answers with what that has brought.
    Value meet(const Value& brought = {});
    /// The process ends without a word to anybody.
    [[noreturn]] static void die();

    /// From now on what is sent to the port that this answers with goes on to the host's, and back. Of that, a tenth is
    /// lost, and the rest is held up for different times.
    int openBadLine(int hostsPort);

    void frame(float seconds = frameSeconds, Drawing drawing = Drawing::skip) override;

private:
    struct Delayed {
        double dueTime;
        Endpoint receiver;
        std::string bytes;
    };

    void startSecondProcess();
    void keepStep();
    void runBadLine();

    Side side = Side::host;
    pid_t secondProcess = 0;
    /// A socket to the other process; -1 once that has ended.
    int partner = -1;
    std::string outgoing;
    std::deque<Value> incoming;

    std::optional<UdpSocket> badLine;
    Endpoint hostsEnd, guestsEnd;
    List<Delayed> delayed;
    Random lineLuck{1};
};
