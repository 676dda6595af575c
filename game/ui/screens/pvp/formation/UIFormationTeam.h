#pragma once
#include "game/model/pvp/FormationPVPManager.h"
#include "game/ui/framework/CUIWindow.h"

class Hero;
class UIHeroIcon;
class UIWrapContent;

/// A hero with its power, in the editor's list or in the formation.
class FormationTeamSlot : public Component {
public:
    /// No hero hides it. A mark that is an empty text is a tick.
    void SettingUI(const Ref<Hero>& hero, const Action& onClick, const std::optional<std::string>& mark = {});

    Ref<UIHeroIcon> m_HeroIcon;
    Ref<Label> m_MainPower;

private:
    static const Type description;
};

/// Chooses a formation's type.
class UIFormationTypeChoice : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/PVP/UIFormationTypeChoice";

    void SettingUI(FormationType current, const Callback<void(FormationType)>& onConfirm);

    /// In the order of the types. Each has the children "Symbol", "Name", "Bonus" and "Chosen".
    List<Ref<Button>> Choices;
    Ref<Button> Confirm_Button;

private:
    static const Type description;

    void Choose(FormationType choice);

    FormationType type = FormationType::None;
};

/// Arranges the three formations. The button leads from one to the next, and on the last it keeps all three; any other
/// way out drops the changes. A hero serves in one formation only.
class UIFormationTeam : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/PVP/UIFormationTeam";

    void Initialize() override;
    /// Begins with the formation of that number.
    void Init(int number, const Action& onSaved);
    /// Asks first when something has been changed.
    bool OnUndo() override;
    /// All that depends on the heroes and the type of the formation.
    void RefreshUI() override;

    List<Ref<Button>> FormationTabs;
    /// All heroes, and then by the numbers of the main attributes.
    List<Ref<Button>> Filters;
    Ref<UIWrapContent> WrapContent;
    /// The main hero and the supporters.
    List<Ref<FormationTeamSlot>> Members;
    Ref<Button> Type_Choice_Btn, Confirm_Btn;
    Ref<Sprite> FormationTypeIcon;
    Ref<Label> FormationTypeText, MainAttr1_Text, MainAttr2_Text, Confirm_Text;

private:
    static const Type description;

    FormationPVPHero& Current() { return formations[cindex - 1]; }
    /// The number of the formation that has the hero, or 0.
    int FormationWith(int heroID) const;
    bool CheckChange() const { return formations != asOpened; }

    void SetIndexUI(int number);
    void SetClassification(int filter);
    void FillCell(SceneObject& place, int entry);
    void SetAttribute();

    void ToggleHero(int heroID);
    void ChooseType();
    void Confirm();

    List<FormationPVPHero> formations, asOpened;
    List<Ref<Hero>> m_HeroList;
    int m_filter = 0; ///< as in `Filters`
    int cindex = 1;   ///< the number of the formation that is shown
    Action saved;
};
