#include "game/ui/screens/inventory/popups/UIItemOnExp.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/audio/GameSoundManager.h"
#include "game/model/heroes/HeroAlbum.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerLevel.h"
#include "game/model/player/bag/PlayerItemUse.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/framework/lists/ShowGrid.h"
#include "game/ui/framework/lists/UIInfiniteScrollBar.h"
#include "game/ui/framework/lists/UIWrapContent.h"
#include "game/ui/screens/heroes/UIHeroIcon.h"
#include "game/ui/screens/inventory/ItemLooks.h"
#include "game/ui/screens/inventory/popups/UIBlock_HeroExp.h"

DESCRIBE(UIItemOnExp, WrapContent, scrollview, scrollBar, Potion, Label_Left, ("private"), potion, HeroList, uselist,
         heldBlock, counter, ExpUsedNum)

void UIItemOnExp::Initialize() {
    for (const Ref<UIBlock_HeroExp>& block : WrapContent->object().allBelow<UIBlock_HeroExp>()) {
        Button& button = *block->object().get<Button>();
        button.onPress += {this, [this, block] { heldBlock = block; }};
        button.onRelease += {this, &UIItemOnExp::EndHold};
        button.onClick += {this, [this, block] { StartAddExpToHero(*block); }};
    }
    // Scrolling must not cost potions.
    scrollview->onDragStarted += {this, &UIItemOnExp::EndHold};
    onClose += {this, &UIItemOnExp::Report};

    HeroList = ThePlayer().Heros->GetActiveHeroLists();
    ShowGrid(*WrapContent, HeroList.size(),
             {this, [this](SceneObject& cell, int index) { cell.get<UIBlock_HeroExp>()->SetHero(HeroList[index]); }});
    scrollBar->Reposition();
}

void UIItemOnExp::SetMainItem(const Ref<Item>& item) {
    potion = item;
    Potion->SetItem(item, false, ItemSlotType::Info);
    ShowPotionsLeft();
}

void UIItemOnExp::ShowPotionsLeft() {
    Label_Left->setText(FillText("UI50005", {{"%amount", ThePlayer().GetItemAmountByID(potion->ID)}}));
}

void UIItemOnExp::update() {
    if (heldBlock && IsPressTimer(counter++ - 1) && !StartAddExpToHero(*heldBlock)) EndHold();
}

void UIItemOnExp::EndHold() {
    heldBlock = nullptr;
    counter = ExpUsedNum = 0;
}

bool UIItemOnExp::StartAddExpToHero(UIBlock_HeroExp& block) {
    Player& player = ThePlayer();
    if (player.GetItemAmountByID(potion->ID) < 1) {
        TheWindows().ShowMessage(Translations::text("UI20635"), "", Translations::text("UI1003"));
        return false;
    }
    Hero& hero = *block.TargetHero;
    const int oldLevel = hero.m_iLevel;
    if (!hero.AddExp(potion->ExtentionValue, The<PlayerLevel>().HeroMaxLevel())) {
        TheWindows().ShowAlertKey("UI80070");
        return false;
    }

    ++uselist[hero.m_iHeroID];
    player.DeleteItem(*potion, 1);
    GameSoundManager::Instance()->PlaySoundUI("UI_HeroDate_USEXP");
    block.ShowFed(++ExpUsedNum);
    ShowPotionsLeft();
    if (hero.m_iLevel > oldLevel) ShowLevelUp(block);
    return true;
}

void UIItemOnExp::ShowLevelUp(UIBlock_HeroExp& block) {
    Hero before(*block.TargetHero);
    --before.m_iLevel;
    before.RefreshPower();
    TheWindows().ShowForce(before.Power(), block.TargetHero->Power());
    block.HeroIcon->PlayLevelUp(false);
}

void UIItemOnExp::Report() {
    EndHold();
    if (potion) The<PlayerItemUse>().UseEXPItemDictbyHero(potion->ID, std::exchange(uselist, {}));
}

void UIItemOnExp::OnDestroy() {
    // It has gone without closing. After a new login its heroes are no longer the player's, and nothing is owed.
    if (!uselist.empty() && !IsPlayerGone() && ThePlayer().GetHeroByID(HeroList.front()->m_iHeroID) == HeroList.front())
        Report();
    ItemPopUp::OnDestroy();
}
