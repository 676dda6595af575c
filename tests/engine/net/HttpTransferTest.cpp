#include "engine/net/Reachability.h"
#include "engine/net/WebAddress.h"
#include "tests/support/Recorder.h"
#include "tests/support/ServerTest.h"

namespace {

class Transfers : public ServerTest {
protected:
    Transfers() { server.addFile("file", content); }

    Ref<HttpTransfer> download() { return HttpTransfer::start({server.url() + "/file"}); }

    const std::string content = std::string(300000, 'x') + '\0' + "end";
};

} // namespace

TEST_F(Transfers, ArriveInTheNextHandDrivenFrame) {
    List<Ref<HttpTransfer>> transfers;
    for (int i = 0; i < 20; ++i) transfers.add(download());
    EXPECT_FALSE(transfers[0]->isDone());
    frame();
    for (const Ref<HttpTransfer>& transfer : transfers) {
        EXPECT_EQ(transfer->error(), "");
        EXPECT_EQ(transfer->progress(), 1);
        EXPECT_TRUE(transfer->body() == content);
    }
}

TEST_F(Transfers, GoOnBetweenFrames) {
    const Ref<HttpTransfer> transfer = download();
    for (int i = 0; i < 100 && transfer->progress() < 1; ++i) HttpTransfer::sleepFor(0.05);
    EXPECT_TRUE(transfer->body() == content);
    EXPECT_FALSE(transfer->isDone());
    frame();
    EXPECT_TRUE(transfer->isDone());
}

TEST_F(Transfers, StalledOnesHoldUpNoFrameUntilReleasedOrAborted) {
    server.order("2x stall file");
    const Ref<HttpTransfer> released = download(), aborted = download();
    runFor(60);
    EXPECT_EQ(HttpTransfer::runningCount(), 2);
    EXPECT_EQ(released->progress(), 0);

    aborted->abort();
    EXPECT_EQ(aborted->error(), HttpTransfer::abortedError);
    server.order("release");
    frame();
    EXPECT_TRUE(released->body() == content);
    EXPECT_EQ(aborted->receivedBytes(), 0);
}

TEST_F(Transfers, DelayedOneIsThereOnceItsTimeHasPassed) {
    server.order("delay file 0.2");
    const Ref<HttpTransfer> transfer = download();
    frame();
    EXPECT_FALSE(transfer->isDone());
    frame(0.21f);
    EXPECT_TRUE(transfer->body() == content);
}

TEST_F(Transfers, PostsAreAnsweredBeforeAPauseUnlessTheyAreHeld) {
    Recorder host;
    host.answer("paid");
    server.order("stall file");
    const Ref<HttpTransfer> held = HttpTransfer::start({server.url() + "/file", "POST"}),
                            report = HttpTransfer::start({host.url(), "POST"});
    FrameLoop::setPaused(true);
    EXPECT_EQ(report->body(), "paid");
    EXPECT_FALSE(held->isDone());
    FrameLoop::setPaused(false);
    held->abort();
}

TEST_F(Transfers, SayWhatWentWrong) {
    const auto errorOf = [&](const Ref<HttpTransfer>& transfer) { return frame(), transfer->error(); };
    server.order("cut file");
    const Ref<HttpTransfer> cut = download();
    EXPECT_NE(errorOf(cut), "");
    EXPECT_NEAR(cut->progress(), 0.5, 0.01);

    server.order("fail file 503");
    EXPECT_EQ(errorOf(download()), "503 Service Unavailable");
    EXPECT_NE(errorOf(HttpTransfer::start({"file://" + server.dataFolder() + "/files/file"})), "");
    EXPECT_NE(errorOf(HttpTransfer::start({"no address"})), "");

    Connectivity::reachability = Reachability::none;
    EXPECT_THAT(errorOf(download()), HasSubstr("ENETUNREACH"));
    Connectivity::reachability = Reachability::carrier;
    server.kill();
    EXPECT_EQ(errorOf(download()), "couldn't connect to host");
}

TEST_F(Transfers, RefuseACertificateThatNobodySigned) {
    const Recorder impostor(Recorder::Security::unsignedCertificate);
    const Ref<HttpTransfer> transfer = HttpTransfer::start({concat("https://127.0.0.1:", impostor.port())});
    frame();
    EXPECT_THAT(transfer->error(), HasSubstr("certificate"));
    EXPECT_THAT(impostor.requests(), IsEmpty());
}

TEST_F(Transfers, FollowRedirectsButTakeNoHeadersElsewhere) {
    Recorder signpost;
    signpost.answer("", {{"Location", server.url() + "/file"}}, 302);
    const Ref<HttpTransfer> plain = HttpTransfer::start({signpost.url()});
    frame();
    const Ref<HttpTransfer> personal =
        HttpTransfer::start({.url = signpost.url(), .headers = {{"Key", "a\r\nSmuggled: 1"}}});
    frame();
    EXPECT_TRUE(plain->body() == content);
    EXPECT_EQ(personal->error(), "302 Found");
    EXPECT_EQ(server.requests().size(), 1);
    EXPECT_TRUE(signpost.last()["headers"]["Smuggled"].isNone());
}

TEST_F(Transfers, StaySecureOnceTheyAre) {
    Recorder secure(Recorder::Security::unsignedCertificate), signpost;
    const std::string secureUrl = concat("https://127.0.0.1:", secure.port());
    const auto errorFrom = [&](const std::string& url) {
        return HttpTransfer::perform({.url = url, .trustedCertificates = secure.certificateFile()}, 20000)->error();
    };
    signpost.answer("", {{"Location", secureUrl}}, 302);
    EXPECT_EQ(errorFrom(signpost.url()), "");

    secure.answer("", {{"location", replaceAll(server.url(), "http", "HTTP") + "/file"}}, 302);
    EXPECT_EQ(errorFrom(secureUrl), HttpTransfer::insecureRedirectError);
    EXPECT_EQ(errorFrom(signpost.url()), HttpTransfer::insecureRedirectError);
    EXPECT_THAT(server.requests(), IsEmpty());
}

TEST_F(Transfers, EndWhenTheReplyOutgrowsItsLimit) {
    const Ref<HttpTransfer> announced =
        HttpTransfer::perform({.url = server.url() + "/file", .mostBytes = 1000}, 20000);
    EXPECT_EQ(announced->error(), HttpTransfer::tooLongError);
    EXPECT_EQ(announced->receivedBytes(), 0);

    Recorder host;
    host.answer("", List<HttpHeader>(100, {"Padding", "without any end"}));
    EXPECT_EQ(HttpTransfer::perform({.url = host.url(), .mostBytes = 1000}, 20000)->error(),
              HttpTransfer::tooLongError);

    host.trickle(std::string(200, 'x'));
    const Ref<HttpTransfer> unannounced = HttpTransfer::start({.url = host.url(), .mostBytes = 60});
    for (; !unannounced->isDone(); frame()) host.letAPieceGo();
    EXPECT_EQ(unannounced->error(), HttpTransfer::tooLongError);
    EXPECT_THAT(unannounced->body().size(), testing::AllOf(testing::Gt(0), testing::Lt(60)));
}

TEST(WebAddress, TakesUrlsApartAndEscapesFormValues) {
    EXPECT_EQ(WebAddress::parse("HTTP://Example.org:80/a/b?x=1")->authority(), "example.org");
    EXPECT_EQ(WebAddress::parse("https://example.org:80")->authority(), "example.org:80");
    EXPECT_FALSE(WebAddress::parse("example"));

    EXPECT_EQ(escapeFormValue("a b&c=+é"), "a+b%26c%3D%2B%C3%A9");
    EXPECT_EQ(unescapeFormValue("a+b%26c%3D%2B%C3%A9"), "a b&c=+é");
    EXPECT_EQ(unescapeFormValue("%zz 100% %4"), "%zz 100% %4");
}
