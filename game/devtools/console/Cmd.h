#pragma once
#include "game/foundation/Engine.h"

/// Lets a build script run one call of the console, with run-time state in reach:
///
///     dawnbrand --headless -executeMethod Cmd.Call Mathf.Max 6 -1
///
/// Unless "-logFile" is given, what is logged meanwhile also goes into the file "CmdLog" beside the data folder.
class Cmd : public Object {
public:
    /// False when the call has failed; the program then ends with a failing status.
    static bool Call();

private:
    static const Type description;
};
