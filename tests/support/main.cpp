#include <gmock/gmock.h>

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <string>
#include <vector>

namespace {

/// The game's single instances live as long as the process, so a test that shares one with another would meet what that
/// left behind. ctest starts each test by itself; when an editor or a person asks for several, this does.
class OneProcessForEach : public testing::EmptyTestEventListener {
public:
    explicit OneProcessForEach(std::vector<std::string> command) : command(std::move(command)) {}

    void OnTestProgramStart(const testing::UnitTest& tests) override {
        if (tests.test_to_run_count() < 2) return;
        unsetenv("GTEST_TOTAL_SHARDS"); // this process has its share already
        std::vector<std::string> failed;
        for (int i = 0; i < tests.total_test_suite_count(); ++i) {
            const testing::TestSuite& suite = *tests.GetTestSuite(i);
            for (int k = 0; k < suite.total_test_count(); ++k) {
                const std::string name = std::string(suite.name()) + '.' + suite.GetTestInfo(k)->name();
                if (suite.GetTestInfo(k)->should_run() && !passes(name)) failed.push_back(name);
            }
        }
        std::printf("%d tests ran, each in a process of its own; %zu failed\n", tests.test_to_run_count(),
                    failed.size());
        for (const std::string& name : failed) std::printf("  %s\n", name.c_str());
        std::fflush(stdout);
        std::_Exit(failed.empty() ? 0 : 1);
    }

private:
    bool passes(const std::string& name) const {
        std::vector<std::string> words = command;
        words.push_back("--gtest_filter=" + name);
        std::vector<char*> arguments;
        for (std::string& word : words) arguments.push_back(word.data());
        arguments.push_back(nullptr);
        pid_t child = 0;
        int status = 0;
        return posix_spawn(&child, "/proc/self/exe", nullptr, nullptr, arguments.data(), environ) == 0 &&
               waitpid(child, &status, 0) == child && WIFEXITED(status) && WEXITSTATUS(status) == 0;
    }

    const std::vector<std::string> command;
};

} // namespace

int main(int argumentCount, char** arguments) {
    std::vector<std::string> command(arguments, arguments + argumentCount); // gtest takes its own words out
    testing::InitGoogleMock(&argumentCount, arguments);
    testing::UnitTest::GetInstance()->listeners().Append(new OneProcessForEach(std::move(command)));
    return RUN_ALL_TESTS();
}
