#pragma once
#include "game/foundation/Engine.h"

class CJsonValue;

/// One game server of an area.
struct ServerInfo {
    enum class Status { closed, open, full };

    std::string id;
    std::string name;
    Status status = Status::closed;
    std::string url;
};

/// A region with a portal of its own. The area list gives its address; the portal's status tells the rest.
struct AreaInfo {
    void ReadStatus(const CJsonValue& status);

    /// Nullptr when there is no such server.
    const ServerInfo* FindServer(std::string_view id) const;
    /// The one used last unless it is closed, else the default one, else the first; nullptr without servers.
    const ServerInfo* ChooseServer(std::string_view lastUsedId) const;

    std::string key;
    std::string name;
    std::string portalUrl;
    std::string defaultServer;

    List<ServerInfo> servers;
    /// Not empty when this version of the game is too old.
    std::string updateUrl;
    bool maintain = false;
    std::string maintainContent, maintainTime, maintainUrl;
    int loginControl = 0;
};

using AreaMap = Dictionary<std::string, AreaInfo>;

/// Reads "AreaVersionServer.txt". Damage is logged, and the rows before it count.
AreaMap ParseAreaList(std::string_view text);
/// The key that "AreaTimeSetting.txt" gives for a country and time zone, else for that time zone in any country, else
/// the first of `areas`, which must have one.
std::string ChooseArea(const AreaMap& areas, std::string_view timeSetting, std::string_view country,
                       int utcOffsetHours);
