#include "game/netplay/session/MasterServer.h"

#include "game/model/player/Player.h"
#include "game/net/CJsonValue.h"
#include "game/net/CUIWebService.h"
#include "game/netplay/session/NetworkController.h"

HostData HostData::Read(const Value& entry) {
    const auto number = [&entry](const char* key) { return parseInt(entry[key].text()).value_or(0); };
    const Value& address = entry["internalIp"];
    return {.guid = entry["guid"].text(),
            .gameType = entry["gameType"].text(),
            .gameName = entry["gameName"].text(),
            .comment = entry["comment"].text(),
            .useNat = entry["useNat"].toFlag().value_or(false),
            .passwordProtected = entry["passwordProtected"].toFlag().value_or(false),
            .connectedPlayers = number("connectedPlayers"),
            .playerLimit = number("playerLimit"),
            .ip = address.isNone() ? List<std::string>() : List{address.text()},
            .port = number("internalPort")};
}

std::optional<Endpoint> HostData::Place() const { return ip.empty() ? std::nullopt : Endpoint::parse(ip[0], port); }

std::optional<Endpoint> HostData::Proxy() const {
    const Result<Value> remarks = parseJson(comment);
    const List<std::string> parts = split(remarks ? (*remarks)["proxy"].text() : "", ":");
    return parts.size() == 2 ? Endpoint::parse(parts[0], parseInt(parts[1]).value_or(0)) : std::nullopt;
}

namespace WebService {

namespace {

int WithTheHost(int guests) { return guests + !MasterServer::dedicatedServer; }

bool IsAccepted(const CWebServiceResult& reply) { return reply.jsonValue().Get<bool>("result"); }

void WithdrawListing(const std::string& accountID) {
    CUIWebService::Send("fighting/UnRegisterHost", ValueMap{{"guid", accountID}});
}

} // namespace

void MasterServer::RegisterHost(const std::string& gameType, const std::string& gameName, const std::string& comment,
                                bool allowNat) {
    if (!PeerNetwork::isHost()) return logError("It's not possible to register a host until it is running.");
    const Endpoint place = PeerNetwork::self().endpoint;
    const std::int64_t account = ThePlayer().AccountID();
    const ValueMap listing{{"gameType", gameType},
                           {"gameName", gameName},
                           {"comment", comment},
                           {"useNat", allowNat && !place.isPublic()},
                           {"connectedPlayers", WithTheHost(PeerNetwork::connections().size())},
                           {"playerLimit", WithTheHost(PeerNetwork::mostGuests())},
                           {"internalIp", place.addressText()},
                           {"internalPort", place.port},
                           {"externalIp", place.addressText()},
                           {"externalPort", place.port},
                           {"guid", account},
                           {"passwordProtected", false}};
    const auto answered = [account, session = NetworkController::Instance()](const CWebServiceResult& reply) {
        if (!IsAccepted(reply)) return;
        if (session && session->IsOpenToGuests()) session->accountID = concat(account);
        else WithdrawListing(concat(account));
    };
    CUIWebService::Send("fighting/RegisterHost", listing, {nullptr, answered});
}

void MasterServer::UpdateHost() {
    const Ref<NetworkController> session = NetworkController::Instance();
    if (!session || session->accountID.empty() || !PeerNetwork::isHost()) return;
    CUIWebService::SendInBackground("fighting/UpdateHost",
                                    ValueMap{{"connectedPlayers", WithTheHost(PeerNetwork::connections().size())},
                                             {"guid", ThePlayer().AccountID()}});
}

void MasterServer::UnregisterHost() {
    const Ref<NetworkController> session = NetworkController::Instance();
    if (session && !session->accountID.empty()) WithdrawListing(std::exchange(session->accountID, ""));
}

void MasterServer::RequestHostList(const std::string& gameType) {
    const auto answered = [](const CWebServiceResult& reply) {
        const Ref<NetworkController> session = NetworkController::Instance();
        if (!IsAccepted(reply) || !session) return;
        hostList.clear();
        for (const Value& entry : CJsonValue::GetList(reply.jsonValue()["hostData"]))
            if (entry.isMap()) hostList.add(HostData::Read(entry));
        session->OnHostListReceived();
    };
    CUIWebService::SendInBackground("fighting/GetHostList", ValueMap{{"gameTypeName", gameType}}, answered);
}

void MasterServer::JoinHost(const std::string& guid) {
    const auto answered = [](const CWebServiceResult& reply) {
        if (const Ref<NetworkController> session = NetworkController::Instance(); session && IsAccepted(reply))
            session->ConnectToServer(HostData::Read(reply.jsonValue()["hostData"]));
    };
    CUIWebService::Send("fighting/JoinHost", ValueMap{{"guid", guid}}, answered);
}

} // namespace WebService
