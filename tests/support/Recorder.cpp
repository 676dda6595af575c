#include "tests/support/Recorder.h"

#include "engine/assets/Folders.h"
#include "tests/support/EngineTest.h"

Recorder::Recorder(Security security) {
    answer("{}");
    EXPECT_TRUE(writeFile(process.folder + "/record.log", ""));
    process.start({"python3", "-B", Folders::content + "/../tests/support/recorder.py", process.folder,
                   security == Security::none ? "plain" : "tls"});
}

void Recorder::answer(std::string body, const List<HttpHeader>& headers, int status) {
    ValueList pairs;
    for (const HttpHeader& header : headers) pairs.add(ValueList{header.name, header.value});
    const ValueMap reply{{"status", status}, {"headers", pairs}, {"body", std::move(body)}};
    EXPECT_TRUE(writeFile(process.folder + "/reply.json", toJson(reply)));
}

ValueList Recorder::requests() const { return process.readJsonLines("record.log"); }
