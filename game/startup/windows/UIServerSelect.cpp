#include "game/startup/windows/UIServerSelect.h"

#include "engine/widgets/Widgets.h"
#include "game/session/Main.h"

DESCRIBE(UIServerSelect, AreaRows, ServerRows, AreaRow, ServerRow, ("private"), onAreaChosen, onServerChosen)

namespace {

struct StatusLook {
    const char* light;
    const char* textKey;
};
constexpr StatusLook statusLooks[] = {
    {"dot_grey", "LSServerClosed"}, {"dot_green", "LSServerOpen"}, {"dot_yellow", "LSServerFull"}};

SceneObject& AddChoiceRow(const Ref<SceneObject>& pattern, GridLayout& rows, std::string name, std::string_view text,
                          bool isSelected) {
    SceneObject& row = *instantiate(pattern, &rows.object());
    row.name = std::move(name);
    row.setActive(true);
    row.find("Label")->get<Label>()->setText(text);
    if (isSelected) row.get<Button>()->setNormalSprite("row_selected");
    return row;
}

} // namespace

std::string_view UIServerSelect::LightOf(ServerInfo::Status status) {
    return statusLooks[static_cast<int>(status)].light;
}

void UIServerSelect::Initialize() {
    const Main& main = *Main::Instance();
    for (const auto& [key, area] : main.AreaList) AddArea(area, key == main.Area().key);
    for (const ServerInfo& server : main.Area().servers) AddServer(server, server.id == main.GameServerID());
    AreaRows->arrange();
    ServerRows->arrange();
}

void UIServerSelect::AddArea(const AreaInfo& area, bool isSelected) {
    const SceneObject& row =
        AddChoiceRow(AreaRow, *AreaRows, "Area_" + area.key, Translations::textOrItself(area.name), isSelected);
    if (isSelected) return;
    row.get<Button>()->onClick += {this, [this, key = area.key] {
                                       OnClose();
                                       onAreaChosen(key);
                                   }};
}

void UIServerSelect::AddServer(const ServerInfo& server, bool isSelected) {
    const SceneObject& row = AddChoiceRow(ServerRow, *ServerRows, "Server_" + server.id, server.name, isSelected);
    row.find("Light")->get<Sprite>()->setSprite(LightOf(server.status));
    row.find("State")->get<Label>()->setKey(statusLooks[static_cast<int>(server.status)].textKey);
    const Ref<Button> button = row.get<Button>();
    button->setUsable(server.status != ServerInfo::Status::closed);
    button->onClick += {this, [this, id = server.id] {
                            OnClose();
                            onServerChosen(id);
                        }};
}
