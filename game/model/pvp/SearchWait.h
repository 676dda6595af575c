#pragma once

/// How many seconds a search for an opponent is said to take: drawn from the wait table's row for this hour of the
/// device's week.
int SearchWaitTime();
