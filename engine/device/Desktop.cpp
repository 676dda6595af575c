#include "engine/device/Desktop.h"

#include "engine/scene/FrameLoop.h"

#include <fcntl.h>
#include <poll.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstring>

namespace engine {

namespace {

struct LaunchedProgram {
    pid_t id;
    Action onFailed;
};

/// Those whose end hasn't been collected yet.
List<LaunchedProgram> launchedPrograms;

void collectEndedPrograms() {
    for (int i = launchedPrograms.size() - 1; i >= 0; --i) {
        int status = 0;
        if (waitpid(launchedPrograms[i].id, &status, WNOHANG) == 0) continue;
        const Action onFailed = launchedPrograms[i].onFailed;
        launchedPrograms.removeAt(i);
        if (WIFEXITED(status) && WEXITSTATUS(status) != 0) guarded("A failed program", [&] { onFailed.callIfSet(); });
    }
}

const FrameHook endedProgramsHook(FramePhase::input, collectEndedPrograms);

/// Its input and output are `channel`, or nothing for -1. It gets none of the game's files and connections.
Result<pid_t> startProgram(const List<std::string>& command, int channel) {
    List<char*> arguments;
    for (const std::string& word : command) arguments.add(const_cast<char*>(word.c_str()));
    arguments.add(nullptr);

    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    for (const int stream : {STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO}) {
        if (channel >= 0 && stream != STDERR_FILENO) posix_spawn_file_actions_adddup2(&files, channel, stream);
        else posix_spawn_file_actions_addopen(&files, stream, "/dev/null", O_RDWR, 0);
    }
    posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);

    pid_t program = 0;
    const int error = posix_spawnp(&program, arguments[0], &files, &attributes, arguments.begin(), environ);
    posix_spawnattr_destroy(&attributes);
    posix_spawn_file_actions_destroy(&files);
    if (error != 0) return Failure{concat(command[0], ": ", std::strerror(error))};
    return program;
}

/// Nothing when the time ran out first.
std::optional<std::string> readToEnd(int channel, float limitSeconds) {
    using Clock = std::chrono::steady_clock;
    const auto deadline = Clock::now() + std::chrono::duration<double>(limitSeconds);
    std::string text;
    for (char piece[512]; Clock::now() < deadline;) {
        pollfd waiting{channel, POLLIN, 0};
        if (poll(&waiting, 1, 50) <= 0) continue;
        const ssize_t size = read(channel, piece, sizeof piece);
        if (size <= 0) return text;
        text.append(piece, size);
    }
    return std::nullopt;
}

} // namespace

Result<> Desktop::launch(const List<std::string>& command, Action onFailed) {
    const Result<pid_t> program = startProgram(command, -1);
    if (!program) return Failure{program.error()};
    launchedPrograms.add({*program, std::move(onFailed)});
    return {};
}

// A socket in place of pipes: writing to a program that has ended then raises no signal.
Result<std::string> Desktop::ask(const List<std::string>& command, std::string_view input, float limitSeconds) {
    int ends[2];
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0) return Failure{std::strerror(errno)};
    const Result<pid_t> program = startProgram(command, ends[1]);
    close(ends[1]);
    send(ends[0], input.data(), input.size(), MSG_NOSIGNAL | MSG_DONTWAIT);
    shutdown(ends[0], SHUT_WR);
    const std::optional<std::string> output = readToEnd(ends[0], limitSeconds);
    close(ends[0]);
    if (!program) return Failure{program.error()};

    if (!output) kill(*program, SIGKILL);
    int status = -1;
    while (waitpid(*program, &status, 0) < 0 && errno == EINTR) {}
    if (!output) return Failure{concat(command[0], " didn't answer")};
    if (status != 0) return Failure{concat(command[0], " failed")};
    return *output;
}

} // namespace engine
