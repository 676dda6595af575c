#pragma once
#include "game/ui/framework/CUIWindow.h"

class UIHeroDataTalent;

/// Asks whether to learn a talent in a slot that is still empty.
class UILearnTalent : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Hero/UILearnTalent";

    virtual void Init(const Ref<UIHeroDataTalent>& page, int slot, int value);
    virtual void OnLearn();

    Ref<Button> learn, cancel;
    Ref<Sprite> talentSprite;
    Ref<Label> talentLabel;

protected:
    Ref<UIHeroDataTalent> parent;
    int m_slot = 0, talentValue = 0;

private:
    static const Type description;
};

/// Asks whether to pay for the other talent of a slot, and shows the learned one beside it.
class UIChangeTalent : public UILearnTalent {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Hero/UIChangeTalent";

    void Init(const Ref<UIHeroDataTalent>& page, int slot, int value) override;
    void OnLearn() override;

    Ref<Sprite> talentSpriteL;
    Ref<Label> talentLabelL, cost;

private:
    static const Type description;

    int Price() const;
};
