#include "game/battle/contents/traps/TrapController.h"

TrapController::~TrapController() = default;
