#pragma once
#include "game/foundation/Engine.h"

/// Keeps a text in a file so that a casual look can't read it. It is too weak for passwords.
/// The key is the caller's: eight bytes, or a `Fault` is raised.
class FileSecurity {
public:
    static Result<> EncryptTextToFile(std::string_view text, const std::string& sOutputFilename, std::string_view sKey);
    /// An empty text when there is no such file; a failure for a wrong key or a damaged file.
    static Result<std::string> DecryptTextFromFile(const std::string& fileName, std::string_view sKey);
};
