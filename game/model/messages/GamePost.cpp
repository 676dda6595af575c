#include "game/model/messages/GamePost.h"

#include "game/net/CJsonValue.h"
#include "game/session/ServerClock.h"

GamePost::GamePost(const CJsonValue& entry)
    : PostID(entry.Get<int>("PostID")), Name(entry.Get("Name", "")), Text_Url(entry.Get("TextureUrl", "")),
      Url(entry.Get("Url", "")), StartTime(ServerClock::ServerTimeIn(entry.Get<double>("StartTime"))),
      EndTime(ServerClock::ServerTimeIn(entry.Get<double>("EndTime"))), Order(entry.Get<int>("Order")) {}

List<Ref<GamePost>> GamePost::ReadAll(const CJsonValue& reply) {
    if (reply.Get("State", "") != "OK") return {};
    List<Ref<GamePost>> posts = reply.Records<GamePost>("Data");
    std::ranges::sort(posts, std::greater(),
                      [](const Ref<GamePost>& post) { return std::pair(post->Order, post->StartTime); });
    return posts;
}

bool GamePost::IsComplete(const CJsonValue& entry) {
    return entry.ContainsAll({"PostID", "Name", "TextureUrl", "Url", "Order", "StartTime", "EndTime"});
}

bool GamePost::IsActive() const {
    const DateTime now = ServerClock::ServerTime();
    return StartTime < now && now < EndTime;
}
