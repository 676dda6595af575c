#pragma once

struct Configuration;

/// The developer tools; docs/devtools.md tells how to use them.
///
///     console/     `CommandLine` runs commands and evaluates members by path; `CommandLineUI` is its window.
///                  `MProfile` shows the frame rate and the memory, `Cmd` runs one call for a build script.
///     inspector/   `Inspector` browses and edits the live scene; `DebugMain` shows the log on a device.
///     gui/         gestures, and what makes `DevGui` usable by touch
///     panels/      components that a developer puts into a scene by hand
namespace DevTools {

/// In a development build, sets up the console and the log console, both closed. Otherwise nothing of them exists.
void Start(const Configuration& build);

} // namespace DevTools
