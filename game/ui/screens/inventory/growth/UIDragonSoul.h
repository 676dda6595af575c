#pragma once
#include "game/data/DataTypes.h"
#include "game/ui/framework/CUIWindow.h"

class DragonSoulStage;

/// A chapter's row in the list of dragon souls.
class UIBlock_DragonSoul : public Component {
public:
    void SetBlock(const DragonSoulStage& stage);

    Ref<Label> m_Title, m_lState;
    Ref<SceneObject> m_Clear, m_Black;
    Ref<Picture> m_HeroTexture;
    Ref<Button> m_btnAll;

private:
    static const Type description;
};

/// The dragon souls: certain levels each hold one, with a bonus, which a clear with three stars awakens. The window
/// works them out from the tables and the player's stars, and asks the server nothing.
class UIDragonSoul : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/DragonSoul/UIDragonSoul";

    void Initialize() override;
    bool OnUndo() override;

    /// Chapters beyond these rows aren't shown.
    List<Ref<UIBlock_DragonSoul>> m_listDragonSoulBlock;
    Ref<Button> m_btnCollection;

private:
    static const Type description;

    void CollectSouls();
    void SumUp(DragonSoulStage& stage);
    void goStage(const DragonSoulStage& stage);
    void ShowTotal();

    Dictionary<int, Ref<DragonSoulStage>> m_dictDragonSoulstage;
    /// What the awakened souls give, in hundredths.
    AttributeMap AllAttr;
};
