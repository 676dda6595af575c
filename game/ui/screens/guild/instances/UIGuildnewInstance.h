#pragma once
#include "game/ui/framework/CUIWindow.h"
#include "game/ui/screens/guild/instances/GuildInstanceCard.h"

class CJsonValue;
class EntryList;
class ItemSlot;

/// The cards of the guild's instances, side by side.
class UIBattleGuild : public Component {
public:
    /// From the server's list of those that the guild has opened. `post` is the player's.
    void ShowInstances(const ValueList& opened, int post);
    /// Draws the cards anew by what the model has learnt of them since.
    void FollowProgress();
    void CheckHints();
    /// Presents what the player's last battle has won for the guild, once.
    static void ShowNewDrops();

    Ref<GridLayout> grid;

private:
    static const Type description;

    List<Ref<UIBattleGuildSlot>> guildLevelList;
    List<GuildInstance> instances;
};

/// The choice of one of the guild's instances.
class UIGuildnewInstance : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Guild/UIGuildnewInstance";

    /// Fetches the instances, and opens it.
    static void Open(const Completion& done);
    void Initialize() override;
    /// The two lists of "guild/getguildinstancelist", and the player's post.
    void SettingUI(const ValueList& instancelist, const ValueList& instancelist2, int state);

    Ref<UIBattleGuild> Cards;
    Ref<Button> _rule_Btn, _assignLog_Btn;

private:
    static const Type description;

    void OpenLog();
};

/// How instances and their drops work.
class UIGuildInstanceRule : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Guild/UIGuildInstanceRule";

private:
    static const Type description;
};

/// A drop that a member has got.
class UIGuildInstanceItemList : public Component {
public:
    /// An entry of "guild/getguilditemlog".
    void SettingUI(const CJsonValue& entry);

    Ref<ItemSlot> Cell;
    Ref<Label> _accountName, _type_Text, _date_Text;

private:
    static const Type description;
};

/// Who has got which of the guild's drops.
class UIGuildItemLog : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Guild/UIGuildItemLog";

    void SettingUI(const List<CJsonValue>& data);

    Ref<EntryList> _wrapcontent;

private:
    static const Type description;
};
