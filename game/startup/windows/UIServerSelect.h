#pragma once
#include "game/session/AreaInfo.h"
#include "game/ui/framework/CUIWindow.h"

/// Lists the areas, and the servers of the present one. A choice closes it.
class UIServerSelect : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Login/UIServerSelect";

    /// The sprite that shows a server's status.
    static std::string_view LightOf(ServerInfo::Status status);

    void Initialize() override;

    Callback<void(const std::string& key)> onAreaChosen;
    Callback<void(const std::string& id)> onServerChosen;

    Ref<GridLayout> AreaRows, ServerRows;
    Ref<SceneObject> AreaRow, ServerRow;

private:
    static const Type description;

    void AddArea(const AreaInfo& area, bool isSelected);
    void AddServer(const ServerInfo& server, bool isSelected);
};
