#pragma once
#include "engine/assets/Folders.h"
#include "engine/device/Desktop.h"
#include "tests/support/EngineTest.h"

#include <sys/stat.h>

#include <thread>

/// A desktop whose helper programs are scripts. They note their calls in the file "calls".
template<class Base> class WithFakeDesktop : public Base {
protected:
    WithFakeDesktop() {
        Desktop::isUsed = true;
        setenv("PATH", (tools + ":/usr/bin:/bin").c_str(), 1);
        for (const char* name : {"notify-send", "xdg-open"}) addTool(name, "echo \"$*\" >> calls");
    }
    ~WithFakeDesktop() override { Desktop::isUsed = false; }

    void addTool(const std::string& name, std::string_view script) {
        ASSERT_TRUE(writeFile(concat(tools, "/", name), concat("#!/bin/sh\ncd '", tools, "'\n", script, "\n")));
        chmod(concat(tools, "/", name).c_str(), 0700);
    }
    /// It keeps each secret in a file that is named after its key, the last argument.
    void addSecretStore() {
        addTool("secret-tool", R"(echo "$*" >> calls
for key; do :; done
case $1 in store) cat > "$key";; lookup) cat "$key";; clear) rm "$key";; esac 2> /dev/null)");
    }
    std::string awaitCalls() const {
        for (int waited = 0; waited < 1000; ++waited) {
            if (const auto calls = readFile(tools + "/calls"); calls && calls->ends_with('\n')) return *calls;
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        return "";
    }

    const std::string tools = Folders::data + "/tools";
};
