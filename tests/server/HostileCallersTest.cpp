/*
 * Sends the server requests that the game itself would not make and checks that they are turned
 * down without a trace. send builds a raw request with headers and method of the test's choosing,
 * while count and the logins go through the usual calls. A refusal is mostly checked twice, by its
 * status and by what the ledger holds afterwards.
 */
#include "game/net/CWebService.h"
#include "tests/support/ServerTest.h"

namespace {

class HostileCallers : public ServerTest {
protected:
    HostileCallers() { server.logIn(); }

    Ref<HttpTransfer> send(std::string path, std::string body, List<HttpHeader> headers = {},
                           std::string method = "POST") {
        return HttpTransfer::perform({concat(server.url(), '/', path), method, headers, body}, 20000);
    }
    // The action counts its calls, so the same number for a repeated qid means that the earlier
    // reply was given again.
    std::int64_t count(std::string_view qid) { return server.ask("login/test", {}, qid)["count"].integer(); }
    static std::string repeated(std::string_view piece, int times) {
        return join(List<std::string>(times, std::string(piece)), "");
    }
};

TEST_F(HostileCallers, AWebPageCanNeitherOrderNorRead) {
    // Sent one at a time, as each mark must be enough for a refusal by itself.
    const HttpHeader marksOfAPage[] = {{"Origin", "https://example.org"},
                                       {"Origin", "null"},
                                       {"Host", "example.org"},
                                       {"Sec-Fetch-Site", "cross-site"}};
    for (const HttpHeader& mark : marksOfAPage) {
        EXPECT_EQ(send("order", "set note stolen", {mark})->status(), 403) << mark.value;
        EXPECT_EQ(send("portal/status/publicInfo", "", {mark}, "GET")->status(), 403) << mark.value;
    }
    EXPECT_TRUE(server.ledger()["note"].isNone());
    // The same order without a mark goes through, so the refusals above were due to the headers.
    EXPECT_EQ(send("order", "set note mine")->status(), 200);
}

TEST_F(HostileCallers, OrdersWithoutEndAreRefusedAndLeaveTheLedgerReadable) {
    server.order("set note kept");
    // The last order splits its depth: 151 names and 150 brackets make 301 levels, as many as the
    // second has in names alone. A limit on either part by itself would miss it.
    const std::string orders[] = {repeated("2x ", 200000) + "refuse *", "set " + repeated("a.", 300) + "b 1",
                                  "set " + repeated("a.", 400000) + "b 1",
                                  concat("set ", repeated("a.", 150), "b ", repeated("[", 150), repeated("]", 150))};
    for (const std::string& order : orders) EXPECT_EQ(send("order", order)->status(), 400) << order.substr(0, 20);

    // After a restart the ledger has to be read back from what was stored.
    server.kill();
    server.restart();
    EXPECT_EQ(server.ledger()["note"], "kept");
    EXPECT_TRUE(server.ledger()["a"].isNone());
}

TEST_F(HostileCallers, ABodyOfMegabytesIsNotTaken) {
    const std::string order = "set note " + std::string(3 << 20, 'x');
    EXPECT_EQ(send("order", order)->status(), 413);
    EXPECT_EQ(send("game/login/test", order)->status(), 413);
    // A chunked body doesn't announce its length, so here the transfer only has to fail, with no
    // particular status.
    EXPECT_NE(send("order", order, {{"Transfer-Encoding", "chunked"}})->error(), "");
    EXPECT_EQ(send("order", "", {}, "PUT")->status(), 405);
    EXPECT_TRUE(server.ledger()["note"].isNone());
}

TEST_F(HostileCallers, OtherAccountsCannotCrowdAReplyOut) {
    const std::string token = WebService::CWebService::m_sToken;
    EXPECT_EQ(count("mine"), 1);
    server.logIn("busy neighbour");
    for (int i = 0; i < 130; ++i) count(concat(i));
    // Back to the first account, whose reply must have outlasted the neighbour's 130.
    WebService::CWebService::m_sToken = token;
    EXPECT_EQ(count("mine"), 1);
}

TEST_F(HostileCallers, RepeatingALoginsIdDoesNotReplaceItsPassword) {
    const auto logIn = [&](const char* password) {
        return server.askPortal("login/login", {{"type", 10}, {"username", "aurora"}, {"password", password}}, "7");
    };
    const Value owners = logIn("right one");
    EXPECT_GT(owners["account_id"].integer(), 0);
    // The repeated id must not bring back the owner's reply, and the next line shows that the
    // guess hasn't become the password.
    EXPECT_EQ(logIn("a guess")["account_id"], -1);
    EXPECT_EQ(logIn("right one"), owners);
}

TEST_F(HostileCallers, NoAmountIsTooLargeToBeRefused) {
    server.ask("player/createplayer");
    // Adding anything to the largest 32-bit number would overflow, so the amount has to be refused
    // before it is added.
    EXPECT_EQ(server.ask("player/freestamina", {{"amount", INT32_MAX}})["error_id"], 1012);
}

} // namespace
