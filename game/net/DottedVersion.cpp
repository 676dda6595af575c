#include "game/net/DottedVersion.h"

Result<DottedVersion> DottedVersion::Parse(std::string_view text) {
    const Failure failure{concat('"', text, "\" is not a version of two to four numbers.")};
    const List<std::string> pieces = split(text, ".");
    if (pieces.size() < 2 || pieces.size() > 4) return failure;
    DottedVersion version;
    for (int i = 0; i < pieces.size(); ++i) {
        version.parts[i] = parseInt(pieces[i]).value_or(absent);
        if (version.parts[i] < 0) return failure;
    }
    return version;
}

std::string DottedVersion::ToString() const {
    List<std::string> pieces;
    for (const int part : parts)
        if (part != absent) pieces.add(concat(part));
    return join(pieces, ".");
}
