#include "server/Ledger.h"
#include "server/Routes.h"

namespace server::mail {

namespace {

Value inbox(Call& call) { return ValueMap{{"inbox", partOf(call, "mail").entries().values()}}; }

const Routes routes{{"mail/inbox", inbox}};

} // namespace

} // namespace server::mail
