#pragma once
#include "game/ui/framework/CUIWindow.h"

/// Announces a feature that has just opened, from its row of the table "system_open_level".
class UISystemOpen : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UISystemOpen";

    void Initialize() override;
    /// `fnFinished` runs when the pop-up has closed and is gone, so that it may open the next one.
    void Init(std::string_view id, const Action& fnFinished);

    Ref<Picture> m_Icon;
    Ref<SceneObject> m_Background, m_Hint;
    Ref<Label> m_Title, m_Text;
    List<Ref<SceneObject>> m_IconSFXs;

private:
    static const Type description;

    void CenterText();
};
