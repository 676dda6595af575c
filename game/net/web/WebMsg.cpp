#include "game/net/web/WebMsg.h"

DESCRIBE(WebMsg, ("private"), ErrorCode, SerialNo, Callback, m_ActionURL)
