/*
 * Drives a Python script that answers requests and logs them, with files in the process's folder
 * as the only channel. `answer` and `trickle` overwrite the same reply file, so the later call
 * counts. `requests` reads the log from its beginning on each call.
 */
#include "tests/support/Recorder.h"

#include "engine/assets/Folders.h"
#include "tests/support/EngineTest.h"

#include <thread>

Recorder::Recorder(Security security) {
    answer("{}");
    // An empty log lets `requests` answer an empty list before anything has been sent.
    EXPECT_TRUE(writeFile(process.folder + "/record.log", ""));
    process.start({"python3", "-B", Folders::content + "/../tests/support/recorder.py", process.folder,
                   security == Security::none ? "plain" : "tls"});
}

void Recorder::answer(std::string body, const List<HttpHeader>& headers, int status) {
    ValueList pairs;
    // A list of pairs, unlike a map, keeps the order of the headers and lets a name occur twice.
    for (const HttpHeader& header : headers) pairs.add(ValueList{header.name, header.value});
    const ValueMap reply{{"status", status}, {"headers", pairs}, {"body", std::move(body)}};
    EXPECT_TRUE(writeFile(process.folder + "/reply.json", toJson(reply)));
}

void Recorder::trickle(std::string body) {
    const ValueMap reply{{"status", 200}, {"headers", ValueList()}, {"body", std::move(body)}, {"trickles", true}};
    EXPECT_TRUE(writeFile(process.folder + "/reply.json", toJson(reply)));
}

void Recorder::letAPieceGo() const {
    const std::string trickling = process.folder + "/trickling", permit = process.folder + "/permit";
    // The permit file asks for one byte. The wait ends when the permit is gone, or when the
    // trickling file is; without a trickling file it returns at once and the permit stays in the
    // folder.
    EXPECT_TRUE(writeFile(permit, ""));
    while (fileExists(trickling) && fileExists(permit)) std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

ValueList Recorder::requests() const { return process.readJsonLines("record.log"); }
