#include "server/Routes.h"

namespace server {

namespace {

Dictionary<std::string, Route>& routesOf(Service service) {
    static Dictionary<std::string, Route> game, portal;
    return service == Service::game ? game : portal;
}

Dictionary<std::string, Order>& knownOrders() {
    static Dictionary<std::string, Order> orders;
    return orders;
}

} // namespace

Routes::Routes(std::initializer_list<Route> routes) {
    for (const Route& route : routes)
        if (!routesOf(route.service).tryAdd(route.action, route))
            throw Fault(concat(route.action, " has two handlers."));
}

const Route* Routes::find(Service service, std::string_view action) { return routesOf(service).find(action); }

Orders::Orders(std::initializer_list<Order> orders) {
    for (const Order& order : orders)
        if (!knownOrders().tryAdd(split(order.usage, " ")[0], order))
            throw Fault(concat(order.usage, " has two handlers."));
}

const Dictionary<std::string, Order>& Orders::all() { return knownOrders(); }

} // namespace server
