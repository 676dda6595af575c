#pragma once
#include "server/Call.h"

namespace server {

/// Answers the reply's JSON.
using Handler = Value (*)(Call& call);

enum class Service { game, portal };
enum class Access { loggedIn, anyone };

struct Route {
    const char* action;
    Handler handler;
    Service service = Service::game;
    Access access = Access::loggedIn;
};

/// Makes the requests of one family known. Define it as a constant below their handlers:
///
///     const Routes routes{{"mail/inbox", inbox}, {"mail/read", read}};
struct Routes {
    Routes(std::initializer_list<Route> routes);

    /// Nullptr when nobody handles the action.
    static const Route* find(Service service, std::string_view action);
};

/// What a tester can tell the server to do. The handler's parameters are the order's words, under the names of `usage`.
/// What it answers is printed.
struct Order {
    /// The name and the parameters, optional ones in brackets: "give item [amount]". The last takes the rest of the
    /// line.
    const char* usage;
    Handler handler;
};

/// Makes orders known, as `Routes` does requests.
struct Orders {
    Orders(std::initializer_list<Order> orders);

    /// By name.
    static const Dictionary<std::string, Order>& all();
};

} // namespace server
