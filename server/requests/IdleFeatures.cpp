#include "server/Routes.h"
#include "server/Tables.h"

// The loaders of the features that this server keeps nothing for: every player stands at their beginning, and no
// offer or event runs. A feature that gets a file of its own takes its lines from here.
namespace server::idle {

namespace {

Value nothing(Call&) { return ValueMap(); }

const Routes routes{{"mine/getmineperson", nothing}};

} // namespace

} // namespace server::idle
