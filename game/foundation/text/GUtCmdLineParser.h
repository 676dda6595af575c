#pragma once
#include "game/foundation/Engine.h"

namespace GLib {

/// Splits a command line into loose arguments and commands: `save.dat -size 960,640 -title "Two words"`.
class GUtCmdLineParser {
public:
    /// A name and what follows it up to the next command mark.
    struct CCommand {
        std::string m_sCommand;
        List<std::string> m_arArgs;

        std::string ToLine() const;
        /// Ignores letter case. `pIdx` is set only when the argument is there.
        bool FindArgument(std::string_view arg, int& pIdx) const;
        bool FindArgument(std::string_view arg) const;
    };

    /// Adds to what has been parsed before. Quotes don't hide a command mark inside a command.
    void Parse(std::string_view sLine, char cCmdsp = '-');
    /// The first `iArgc` elements, as a program receives them.
    void Parse(int iArgc, const List<std::string>& cArgv, char cCmdsp = '-');

    /// The loose arguments and then the commands, without quotes, a blank after each.
    std::string ToLine() const;
    /// The first command of exactly that name, or nullptr.
    const CCommand* FindCommand(std::string_view sCmd) const;

    List<std::string> m_sArgs;
    List<CCommand> m_sCmds;

private:
    void ParseCommand_(std::string_view text);

    char m_cSpChar = '-';
};

} // namespace GLib
