#pragma once
#include "game/ui/screens/heroes/detail/UIHeroData.h"

/// The detail window's page of skills. A level costs coins and a skill point; the window keeps the books.
class UIHeroDataSkill : public Component {
public:
    enum class Outcome { refused, raised, noPoint };

    void Init(const Ref<UIHeroData>& window, int depth);
    void RefreshSkills(const Ref<Hero>& hero);
    void ShowSkillLevelUp();
    void RefreshSkill(int index, int skillID, int level);
    void RefreshSkillButton(int index, SceneObject& button);
    void SetSkillAndCountDown(UIHeroData::SkillPointState state, int freePoints, int secondsToNext);
    void SetBuySkillButton(bool enable);
    void ShowPanel() { SwitchPanels(true); }
    void HidePanel() { SwitchPanels(false); }

    Outcome AddSkillLevel(int index, SceneObject& row, const Action& onRaised);
    /// Only while no point is left. With `buy` the player has asked for it, and hears first what stands in the way.
    void ShowBuySkillPointDialog(bool buy);

    Ref<Panel> SkillPanel, SkillTipPanel;
    Ref<Button> SkillBuyButton;
    Ref<Label> SkillCountDown, SkillCountDownTip;
    /// The rows. Each has the children "Background", "Button", "Level", "Cost", "Tip", "Icon" and "Name".
    List<Ref<SceneObject>> SkillGrid;
    List<Ref<Label>> SkillTip;

private:
    static const Type description;

    void SetSkills();
    void SetSkill(int index);
    /// Of no skill for -1.
    void ShowTipOf(int index);
    void SwitchPanels(bool on);
    void ShowPrice(int index, bool isAtCap);
    bool CheckPurchase();
    void OnPointsBought();

    Ref<UIHeroData> MainUI;
    Ref<Hero> m_Hero;
    bool isOpenBuySkill = false;
};
