#include "game/foundation/text/FileSecurity.h"

#include "engine/crypto/Crypto.h"

Result<> FileSecurity::EncryptTextToFile(std::string_view text, const std::string& sOutputFilename,
                                         std::string_view sKey) {
    return writeFile(sOutputFilename, encipherDes(text, sKey, sKey));
}

Result<std::string> FileSecurity::DecryptTextFromFile(const std::string& fileName, std::string_view sKey) {
    if (!fileExists(fileName)) return std::string();
    const Result<std::string> enciphered = readFile(fileName);
    return enciphered ? decipherDes(*enciphered, sKey, sKey) : enciphered;
}
