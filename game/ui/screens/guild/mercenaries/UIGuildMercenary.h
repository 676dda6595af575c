#pragma once
#include "game/ui/framework/CUIWindow.h"

class EntryList;
class Mercenary;
class UIHeroIcon;
struct GuildMercenary;

/// One of the player's slots for lending: empty, or with a hero whose time and earnings count up.
class UIGuildMercenymy : public Component {
public:
    void SettingHave(const Ref<Mercenary>& heroInfor);
    void SettingNotHave(int slot);
    void RefreshInformatin();

    /// The slot has been filled or emptied.
    Action _refreshUI;

    Ref<SceneObject> _have_Set, _not_Set, _back_Hint;
    Ref<UIHeroIcon> hIcon;
    Ref<Label> _time_text, _coin;
    Ref<Button> _comeBack_Btn, _disPatch_Btn;

private:
    static const Type description;

    void Recall();
    void OnRecalled(int coins);

    Ref<Mercenary> publichero;
};

/// A hero whom a member has lent.
class UIGuildAllMercenary : public Component {
public:
    void Setting(const GuildMercenary& lent);

    Ref<UIHeroIcon> _heroicon;
    Ref<Label> _playername, Power;

private:
    static const Type description;
};

/// Lending heroes to the guild: the player's own slots, all that the members have lent, and how it works.
class UIGuildMercenary : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Guild/UIGuildMercenary";

    void Initialize() override;
    void RefreshUI() override;
    /// Shows the page with that place among `Pages`.
    void SwitchUI(int page);

    List<Ref<Toggle>> Tabs;
    List<Ref<SceneObject>> Pages;
    Ref<Label> _merceny_Count;
    Ref<EntryList> _mymerceny_Grid, _guildmerceny_Grid;

private:
    static const Type description;

    void CreateMyMercenyUI();
    void CreateAllMercenary();
};
