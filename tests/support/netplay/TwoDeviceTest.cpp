/*
 * Runs one test in two processes that keep step through a socket pair. An environment variable
 * tells pair() which of them it is in; the first enters the lobby and then starts the second. From
 * then on each frame exchanges one message, and meet() sends its values along with these. While
 * partner is -1, frames run without waiting for anybody.
 */
#include "tests/support/netplay/TwoDeviceTest.h"

#include "engine/core/types/Json.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>

namespace {

/// Tells the second process the socket to the first, and the practice server's port.
constexpr const char* partnerVariable = "DAWNBRAND_TEST_PARTNER";

} // namespace

TwoDeviceTest::~TwoDeviceTest() {
    // Neither leaves before the other has seen all that it wants to.
    if (partner >= 0 && !HasFailure()) meet();
    if (partner >= 0) close(partner);
    if (secondProcess == 0) return;
    int status = 0;
    waitpid(secondProcess, &status, 0);
    // An end through die() shows as SIGKILL and is accepted like exit status 0; a failed test
    // exits with 1 and is reported here.
    EXPECT_TRUE(status == 0 || (WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL)) << "The other side has failed.";
}

void TwoDeviceTest::pair(Side first, std::string_view team) {
    if (const char* told = std::getenv(partnerVariable)) {
        const List<std::string> numbers = split(told, " ");
        side = first == Side::host ? Side::guest : Side::host;
        partner = *parseInt(numbers[0]);
        server.giveWayTo(*parseInt(numbers[1]));
        logIn("second-device");
    } else {
        side = first;
    }
    prepare({"veteran", "give 700011", concat("set teams.4 [", team, ']')});
    // Set aside so that the second process's lobby frames do not wait for the first. The first
    // waits in its own next frame until the second has arrived.
    const int link = std::exchange(partner, -1);
    enterLobby();
    partner = link;
    if (side == first) startSecondProcess();
}

void TwoDeviceTest::startSecondProcess() {
    int ends[2];
    // This socket type keeps message boundaries, so one recv takes exactly one message.
    ASSERT_EQ(socketpair(AF_UNIX, SOCK_SEQPACKET, 0, ends), 0);
    // Closed on exec; otherwise the second process would hold a copy of this end and never notice
    // that the first has gone.
    fcntl(partner = ends[0], F_SETFD, FD_CLOEXEC);
    setenv(partnerVariable, concat(ends[1], ' ', server.port()).c_str(), 1);
    const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
    std::string program = "/proc/self/exe",
                filter = concat("--gtest_filter=", test.test_suite_name(), '.', test.name());
    char* const arguments[] = {program.data(), filter.data(), nullptr};
    ASSERT_EQ(posix_spawn(&secondProcess, program.c_str(), nullptr, nullptr, arguments, environ), 0);
    unsetenv(partnerVariable);
    // With its copy of the other end closed, this process gets 0 from recv when the second one
    // ends, instead of blocking.
    close(ends[1]);
}

void TwoDeviceTest::die() {
    if (!HasFailure()) raise(SIGKILL);
    std::_Exit(1);
}

void TwoDeviceTest::frame(float seconds, Drawing drawing) {
    BattleTest::frame(seconds, drawing);
    // Comes before keepStep(), which blocks until the other side has reached the same frame.
    if (badLine) runBadLine();
    if (partner >= 0) keepStep();
}

// In every frame each sends one message and waits for the other's: a dot, and perhaps what it brings to a meeting.
void TwoDeviceTest::keepStep() {
    const std::string message = '.' + std::exchange(outgoing, "");
    send(partner, message.data(), message.size(), MSG_NOSIGNAL);
    static char bytes[1 << 16];
    const ssize_t size = recv(partner, bytes, sizeof bytes, 0);
    if (size <= 0) close(std::exchange(partner, -1));
    // A size of 1 is the bare dot. Anything longer carries a list of one element, which meet() has
    // wrapped around its value.
    if (size > 1) incoming.push_back(parseJson({bytes + 1, bytes + size})->list()[0]);
}

Value TwoDeviceTest::meet(const Value& brought) {
    outgoing = toJson(ValueList{brought});
    // At least one frame must run to send the value, even if the other's already waits. If one
    // side meets in frame 10 and the other in frame 20, both go on after frame 20.
    do frame();
    while (incoming.empty() && partner >= 0);
    if (incoming.empty()) return {};
    const Value theirs = incoming.front();
    incoming.pop_front();
    return theirs;
}

int TwoDeviceTest::openBadLine(int hostsPort) {
    hostsEnd = Endpoint::loopback(hostsPort);
    badLine = std::move(*UdpSocket::open(Endpoint::loopback(0)));
    return badLine->port();
}

void TwoDeviceTest::runBadLine() {
    while (const std::optional<Datagram> datagram = badLine->receive()) {
        const bool isFromHost = datagram->source == hostsEnd;
        if (!isFromHost) guestsEnd = datagram->source;
        if (lineLuck.range(0, 10) == 0) continue;
        // Unequal delays also change the order: a datagram held for 120 ms arrives after one that
        // came 20 ms later and was held for 40 ms.
        delayed.add(
            {Clocks::real() + lineLuck.range(0.03f, 0.15f), isFromHost ? guestsEnd : hostsEnd, datagram->bytes});
    }
    delayed.removeIf([this](const Delayed& each) {
        const bool isDue = each.dueTime <= Clocks::real();
        if (isDue) badLine->send(each.receiver, each.bytes);
        return isDue;
    });
}
