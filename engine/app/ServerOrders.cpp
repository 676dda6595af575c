/*
 * Sends orders to the practice server as the body of an HTTP POST, except for the two network
 * switches, which only set a variable here and need no address. ServerPace uses the same function
 * to stop the server's clock once and then push it on by whole seconds of Clocks::real.
 */
#include "engine/app/ServerOrders.h"

#include "engine/net/HttpTransfer.h"
#include "engine/net/Reachability.h"

namespace engine {

Result<std::string> orderServer(const std::string& address, std::string_view order) {
    if (order == "offline" || order == "online") {
        Connectivity::reachability = order == "online" ? Reachability::localNetwork : Reachability::none;
        return std::string();
    }
    if (address.empty()) return Failure{"there is no practice server"};

    constexpr int patienceMilliseconds = 120000;
    const Ref<HttpTransfer> reply = HttpTransfer::perform(
        {.url = address + "/order", .method = "POST", .body = std::string(order)}, patienceMilliseconds);
    if (!reply->error().empty()) return Failure{reply->body().empty() ? reply->error() : reply->body()};
    if (order == "release") HttpTransfer::expectHeldReplies();
    return reply->body();
}

ServerPace::ServerPace(std::string address) : address(std::move(address)), second(truncateToInt64(Clocks::real())) {
    *orderServer(this->address, "clock stop");
}

void ServerPace::keep() {
    const std::int64_t now = truncateToInt64(Clocks::real());
    // The exchange stores the new second while passed still counts from the old one, so fractions
    // aren't lost: readings of 10.4, 10.9 and 12.1 send nothing, nothing and "clock +2".
    if (const std::int64_t passed = now - std::exchange(second, now)) *orderServer(address, concat("clock +", passed));
}

} // namespace engine
