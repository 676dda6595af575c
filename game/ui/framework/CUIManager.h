#pragma once
#include "game/session/Prompts.h"
#include "game/ui/framework/lists/ClippedEffects.h"
#include "game/ui/framework/manager/RichText.h"
#include "game/ui/framework/notices/PurchasePrompts.h"
#include "game/ui/framework/rewards/RewardService.h"
#include "game/ui/framework/routing/FeatureRouter.h"
#include "game/ui/framework/routing/ModeEntries.h"
#include "game/ui/framework/screen/DesignScreen.h"

/// The one window manager. Each of its topics is a class of its own. Those with state form a chain, `WindowStack` to
/// `BackAction` in manager/ and then `HintRegistry`, `NoticeService` and `RewardService`; the others are side bases.
/// A topic reaches a later one through `TheWindows()`.
///
/// Windows lie on a stack. `ShowWindow` copies a template, puts it in front of the others, calls its `Initialize` and
/// answers it, so that the opener can hand it its data; the flags say whether it gets the mask, the back button and the
/// top bar. The back key goes to the window on top. Dialogs, rewards and notices that can't be shown yet wait their
/// turn.
///
///     if (const auto shop = TheWindows().ShowWindow<UIShop>(ShowWindowParam::eMask)) shop->Init(shopId);
class CUIManager : public RewardService,
                   public RichText,
                   public DesignScreen,
                   public PurchasePrompts,
                   public FeatureRouter,
                   public ModeEntries,
                   public ClippedEffects {
    static const Type description;

    void update() override;
};

inline CUIManager& TheWindows() { return *CUIManager::Instance(); }
