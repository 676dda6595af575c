#pragma once
#include "game/ui/screens/guild/office/GuildIconShop.h"

/// A row of the list of frames.
class UIGuildRankIconChip : public Component {
public:
    enum class State { locked, buyable, usable };

    void SettingUI(int frameID, State state, std::string_view icon);

    Ref<GuildCrest> Crest;
    Ref<SceneObject> _canNotBuy, _canBuy, _use;
    Ref<Label> _explain_Text, _buy_Cost;
    Ref<Button> _canBuy_Btn, _use_Btn;

private:
    static const Type description;
};

/// The frames for a guild's icon. One that isn't free can be bought once the guild has opened a certain instance.
class UIGuildRankIcon : public GuildIconShop {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Guild/UIGuildRankIcon";

    /// The server's lists of what the guild has bought, and of its instances.
    void SettingUI(const ValueList& owned, const ValueList& instances);

    /// The icon that each is drawn around.
    std::string _icon;

private:
    static const Type description;

    UIGuildRankIconChip::State StateOf(int frameID) const;
    void FillRow(UIGuildRankIconChip& row, int frameID);

    List<int> m_openLevels;
};
