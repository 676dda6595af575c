#pragma once
#include "game/ui/framework/CUIWindow.h"

class UIWrapContent;

/// Lets the player pick a portrait among their heroes, each in the skin that it wears.
class LobbySelectIcon : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/SelectIcon";

    void Initialize() override;

    /// Set by the opener; runs when the portrait has changed.
    Action Refresh;

    Ref<UIWrapContent> WrapContent;

private:
    static const Type description;

    /// The id whose picture stands for that hero.
    static int getHeroID(int heroID);
    void FillRow(SceneObject& row, int index);
    void Choose(int iconID);

    List<int> m_heroIDs;
};
