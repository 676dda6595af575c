#pragma once
#include "game/data/rows/DragonSoul.h"
#include "game/ui/framework/CUIWindow.h"

/// The marker of one dragon soul.
class UIBlock_StageSoul : public Component {
public:
    void SetBlock(eSoulType type);

    Ref<Button> m_btnSoul;
    Ref<SceneObject> m_partsfx, m_Chosen;

private:
    static const Type description;
};

/// The souls of one chapter, with the story and the bonus of the chosen one.
class UIDragonSoulOnStage : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/DragonSoul/UIDragonSoulOnStage";

    /// Souls beyond the seven markers aren't shown.
    void OnStage(const Dictionary<int, Ref<DragonSoulData>>& souls);
    void ClickStage(const DragonSoulData& soul, int marker);

    List<Ref<UIBlock_StageSoul>> m_listStageSoul;
    Ref<Label> m_lbTitle, m_lbTalk, m_lbAttr;

private:
    static const Type description;
};
