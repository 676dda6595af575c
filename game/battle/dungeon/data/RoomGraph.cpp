#include "game/battle/dungeon/data/RoomGraph.h"

#include "game/battle/dungeon/data/DungeonEditor.h"
#include "game/battle/dungeon/data/Entries.h"

namespace {

std::string RequiredID(const ValueMap& entry, std::string_view key) {
    std::string id = Entries::Text(entry, key);
    if (id.empty() || containsText(id, "_")) throw Fault(concat("\"", key, "\" must be a text without \"_\""));
    return id;
}

MapRoomExit ReadMapExit(const ValueMap& entry) {
    using Key = RoomExitDataKey;
    MapRoomExit exit{RequiredID(entry, Key::ExitID), DungeonEditor::LoadVector3Data(Key::Pos, entry),
                     Entries::Text(entry, Key::TargetRoomID), Entries::Text(entry, Key::TargetExitID)};
    Entries::ReadOptional(entry, Key::ConnectID, exit.ConnectID);
    return exit;
}

} // namespace

Result<RoomGraph> RoomGraph::Read(const ValueMap& rooms) {
    RoomGraph graph;
    try {
        for (const auto& room : rooms)
            Entries::Reading(concat("room ", room.key), [&] { graph.AddRoom(room.key, room.value.map()); });
        for (const auto& [id, room] : graph.DungeonMap)
            for (const MapRoomExit& exit : room.Exit) graph.LinkDungeonPathNode(room, exit);
    } catch (const Fault& fault) {
        return Failure{fault.what()};
    }
    return graph;
}

void RoomGraph::AddRoom(std::string_view key, const ValueMap& entry) {
    MapRoom room{RequiredID(entry, RoomDataKey::RoomID), DungeonEditor::LoadVector3Data(RoomDataKey::Pos, entry), {}};
    if (room.RoomID != key) throw Fault(concat("its \"RoomID\" is ", room.RoomID));
    for (const auto& exit : Entries::Map(entry, RoomDataKey::Exits)) {
        Entries::Reading(concat("exit ", exit.key), [&] {
            const std::string& exitID = room.Exit.add(ReadMapExit(exit.value.map())).ExitID;
            if (exitID != exit.key) throw Fault(concat("its \"ExitID\" is ", exitID));
            nodeByID[GetDungeonPathNodeId(room.RoomID, exitID)] = nodes.size();
            nodes.add({room.RoomID, exitID, {}});
        });
    }
    DungeonMap[key] = room;
}

void RoomGraph::LinkDungeonPathNode(const MapRoom& room, const MapRoomExit& exit) {
    List<int>& links = nodes[NodeOf(room.RoomID, exit.ExitID)].to;
    for (const MapRoomExit& other : room.Exit)
        if (&other != &exit && other.ConnectID == exit.ConnectID) links.add(NodeOf(room.RoomID, other.ExitID));

    if (exit.TargetRoomID.empty() || exit.TargetExitID.empty() || exit.TargetExitID == "null") return;
    const int target = NodeOf(exit.TargetRoomID, exit.TargetExitID);
    if (target < 0)
        throw Fault(concat("room ", room.RoomID, ": exit ", exit.ExitID, ": room ", exit.TargetRoomID, " has no exit ",
                           exit.TargetExitID));
    links.add(target);
}

std::string RoomGraph::GetDungeonPathNodeId(std::string_view roomID, std::string_view exitID) {
    return concat(roomID, "_", exitID);
}

void RoomGraph::GetRoomIDExitID(std::string_view nodeID, std::string& roomID, std::string& exitID) {
    const List<std::string> parts = split(nodeID, "_");
    roomID = parts[0];
    exitID = parts[1];
}

int RoomGraph::NodeOf(std::string_view roomID, std::string_view exitID) const {
    return nodeByID.valueOr(GetDungeonPathNodeId(roomID, exitID), -1);
}

std::string RoomGraph::GetDungeonPath(std::string_view startRoom, std::string_view startExit, std::string_view endRoom,
                                      std::string_view endExit) const {
    if (startRoom == endRoom && startExit == endExit) return std::string(endExit);

    // Breadth first. Each node notes the first step of the way by which it was reached.
    const int start = NodeOf(startRoom, startExit), end = NodeOf(endRoom, endExit);
    List<int> firstStep(nodes.size(), -1), queue;
    if (start >= 0) queue.add(start);
    for (int i = 0; i < queue.size() && queue[i] != end; ++i) {
        const int from = queue[i];
        for (const int next : nodes[from].to) {
            if (next == start || firstStep[next] >= 0) continue;
            firstStep[next] = from == start ? next : firstStep[from];
            queue.add(next);
        }
    }
    if (end < 0 || firstStep[end] < 0) {
        logInfo("Fail");
        return std::string(startExit);
    }
    const DungeonPathNode& step = nodes[firstStep[end]];
    return step.roomID == startRoom ? step.exitID : std::string(startExit);
}

std::string RoomGraph::OppositeExit(std::string_view roomID, std::string_view exitID) const {
    const MapRoom* room = DungeonMap.find(roomID);
    const auto isThisOne = [exitID](const MapRoomExit& exit) { return exit.ExitID == exitID; };
    if (const MapRoomExit* given = room ? room->Exit.findIf(isThisOne) : nullptr)
        for (const MapRoomExit& other : room->Exit)
            if (&other != given && other.ConnectID == given->ConnectID) return other.ExitID;
    return std::string(exitID);
}
