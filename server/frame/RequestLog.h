#pragma once
#include "server/Sheet.h"

#include <fstream>

namespace server {

/// The file of all requests since the start, one line of JSON each.
class RequestLog {
public:
    explicit RequestLog(const std::string& file);

    /// Members that are named like a secret are masked, at any depth.
    void write(const ValueMap& entry);

private:
    std::ofstream stream;
};

} // namespace server
