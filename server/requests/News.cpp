#include "server/Routes.h"

namespace server::news {

namespace {

Value loadGamePost(Call& call) { return ValueMap{{"State", "OK"}, {"Data", call.shared("news").list("posts")}}; }

const Routes routes{{"player/loadgamepost", loadGamePost}};

} // namespace

} // namespace server::news
