#pragma once
#include "game/ui/framework/CUIWindow.h"

class RowPool;

/// For each group, the score that reaches it and what its boxes may hold.
class UIFormationGift : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/PVP/UIFormationGift";

    void Initialize() override;

    /// By group.
    List<Ref<Button>> Tabs;
    Ref<Sprite> Badge;
    Ref<Label> Rule_Text;
    Ref<ScrollView> View;
    Ref<RowPool> Cells;

private:
    static const Type description;

    void SetUI(int group);

    int nowType = -1; ///< the group that is shown
};
