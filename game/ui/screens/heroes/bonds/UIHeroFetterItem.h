#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class CUIHint;
class Fetter;
class UIHeroData;

/// One bond on the bond page: the partner, what the bond gives, and the buttons that form it, raise it and put it on.
class UIHeroFetterItem : public Component {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Hero/UIHeroFetterItem";

    void Init(int mainHeroID, int partnerID, std::string fetterName, int maxRank);
    void Refresh();
    /// The same after an action, which the bars and the window hear of too.
    void OnRefresh();

    /// Forms the bond, or introduces a partner whom the player lacks.
    void OnNoFetterBtn();
    void onLevelUp2();
    /// The same after a question. The template's button doesn't ask.
    void onLevelUp();
    void onRankUp();
    void onSelect();

    Action RefreshUIHeroData;

    Ref<Picture> mheroIcon;
    Ref<Sprite> mheroFrame;
    Ref<Label> mheroName, mheroRank, mfetterName, mfetterRank, mfetterAttrName, mfetterLvAttr, mNewLVLabel, mMoneyLabel;
    Ref<Button> rankUpBtn, levelUpBtn, selectBtn, nofetterBtn;
    /// The mark of a bond that is worn, and the cover of one that isn't formed.
    Ref<SceneObject> mSelectGo, mDisableGo;
    /// Takes the price's place when no level is left.
    Ref<SceneObject> AtTop;
    Ref<Label> mDiablelb;
    Ref<CUIHint> unlockHint, levelHint;
    Ref<AlphaTween> ta;

private:
    static const Type description;

    /// The player's record, or a blank one.
    Ref<Fetter> Bond() const;
    Ref<UIHeroData> Window() const;
    void ShowPartner(const Fetter& bond);
    void ShowEffect(const Fetter& bond);
    void OpenRankUp();
    void Equip();

    int mainID = 0, m_partnerID = 0, mMaxRank = 0;
    std::string mFetterName;
};
