#pragma once
#include "game/ui/framework/CUITabWindow.h"

/// The window of all that is on sale, with the player's gems.
class UIIAP : public CUITabWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIIAP";
    enum Tab { newcomerPack, limitedGifts, gems };

    void Initialize() override;
    bool CanShowSubWindow(int index) override;

    Ref<Label> m_Gem;
    Ref<Button> m_AddGemButton;

private:
    static const Type description;

    void SetGem();
};
