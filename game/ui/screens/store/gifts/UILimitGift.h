#pragma once
#include "game/ui/screens/store/StorePage.h"

class LevelGift;
class RowPool;

/// Sells the level gifts that are on offer, on three pages. A fourth tab leads to the growth funds.
class UILimitGift : public StorePage {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UILimitGift";
    enum Page {
        special = 1,
        counted, ///< its packs stay listed when they are bought up
        series,  ///< the same, and they are bought in their order
    };

    void Initialize() override;
    void RefreshUI() override;
    /// Marks the offers as seen.
    bool OnUndo() override;

    void ClickTop(int page);

    List<Ref<Button>> m_listbTopButton; ///< one for each page
    Ref<Button> FundsButton;
    Ref<RowPool> Packs;
    Ref<ScrollView> scrollview;
    Ref<SceneObject> EmptyNote;

private:
    static const Type description;

    List<Ref<LevelGift>> PacksOfPage() const;
    void Confirm(const Ref<LevelGift>& pack, std::string_view hindrance);

    int m_nowPage = special;
};
