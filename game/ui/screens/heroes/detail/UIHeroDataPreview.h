#pragma once
#include "game/ui/screens/heroes/detail/UIHeroData.h"

/// The detail window without its skills, talents and rank-up. The game's template carries the full one; this one goes
/// on a copy of "UILocal/Prefabs/Hero/DataLayout".
class UIHeroDataPreview : public UIHeroData {
public:
    void ShowSkill() override {}
    void ShowTalent() override {}
    void AddSkillLevel(int index, int levels) override {
        SPState = SkillPointState::NotShow;
        UIHeroData::AddSkillLevel(index, levels);
    }

private:
    static const Type description;

    void InitGemPage() override {}
    void RefillPage() override { FillDetailPage(); }
    void StylePartDot(Sprite& dot) const override;
};
