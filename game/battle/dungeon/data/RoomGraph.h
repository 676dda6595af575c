#pragma once
#include "game/foundation/Engine.h"

struct MapRoomExit {
    std::string ExitID;
    Vec3 vPos;
    /// Empty when it leads nowhere.
    std::string TargetRoomID, TargetExitID;
    /// One can walk between the exits of a room that have the same.
    int ConnectID = 0;
};

struct MapRoom {
    std::string RoomID;
    Vec3 vPos;
    List<MapRoomExit> Exit;
};

/// Which exit of a dungeon leads to which, without any room being built.
///
/// Every exit is a node. It is linked with the exits of its own room that have its `ConnectID`, and, in that direction
/// only, with the exit that it names as its target.
class RoomGraph {
public:
    /// From the "Rooms" of a dungeon file. A failure names the room and the exit.
    static Result<RoomGraph> Read(const ValueMap& rooms);

    static std::string GetDungeonPathNodeId(std::string_view roomID, std::string_view exitID);
    static void GetRoomIDExitID(std::string_view nodeID, std::string& roomID, std::string& exitID);

    /// The exit by which to leave the start room for the way with the fewest steps. When there is no way, that is
    /// logged and the answer is the start exit.
    std::string GetDungeonPath(std::string_view startRoom, std::string_view startExit, std::string_view endRoom,
                               std::string_view endExit) const;
    /// The first other exit of the room from which one can walk to this one; itself when there is none.
    std::string OppositeExit(std::string_view roomID, std::string_view exitID) const;

    /// By room id, in the order of the file.
    Dictionary<std::string, MapRoom> DungeonMap;

private:
    struct DungeonPathNode {
        std::string roomID, exitID;
        /// Places in `nodes`.
        List<int> to;
    };

    void AddRoom(std::string_view key, const ValueMap& entry);
    void LinkDungeonPathNode(const MapRoom& room, const MapRoomExit& exit);
    /// -1 when there is no such exit.
    int NodeOf(std::string_view roomID, std::string_view exitID) const;

    List<DungeonPathNode> nodes;
    Dictionary<std::string, int> nodeByID;
};
