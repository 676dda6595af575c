#pragma once
#include "game/ui/framework/CUIWindow.h"

class Item;
class ItemSlot;

/// Raises the rank of a bond that has been formed, for materials. It stays open for the next rank.
class UIFetterRankUp : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Hero/UIFetterRankUp";

    void Init(int mainHeroID, int partnerID, std::string fetterName, int maxRank);
    void Initialize() override;
    void RefreshUI() override;
    /// Sends the rank-up, or leads to the materials that are missing.
    void OnUp();

    /// Runs when it closes.
    Action fetterRefresh;

    Ref<Picture> mheroIcon;
    Ref<Sprite> mheroFrame;
    Ref<Label> mfetterName, mfetterContent, mheroName, mheroRank, mattrName, mOldAttr, mNewAttr;
    Ref<Button> UPBtn;
    Ref<GridLayout> mgrid;

private:
    static const Type description;

    int Rank() const;
    void ShowAttribute();
    void setMat();

    int mainID = 0, m_partnerID = 0, MaxRank = 0;
    std::string mFetterName;
    List<Ref<Item>> il; ///< the materials for the next rank
    bool hasMat = false;
    List<Ref<ItemSlot>> slotList;
};
