#pragma once
#include "game/ui/framework/CUIWindow.h"

class FormationGift;

/// A place in the row of boxes. A tap opens a box that is ready, and shows the details of any other.
class FormationGiftSlot : public Component {
public:
    /// `position` counts from 0.
    void SettingUI(int position);

    Ref<Button> Main_Btn;
    Ref<Sprite> GiftIcon;
    Ref<Label> Rank_Text, Cost_Text, Bot_Text;
    /// All that shows a box; what shows while it counts down, and while it doesn't.
    Ref<SceneObject> Box_UI, Open_UI, Unlock_UI;
    Ref<SceneObject> CHint;

private:
    static const Type description;

    void update() override;

    Ref<FormationGift> Gift() const;
    void SetUIData();
    void RefreshMy();
    void OnMainClick();

    int Index = 0;
    bool starttime = false; ///< the box was counting down when it was last drawn
};

/// A box that isn't ready. It can be started unless one counts down already; otherwise it opens for gems.
class UIFormationPVPGiftDetail : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/PVP/UIFormationPVPGiftDetail";

    /// `onChanged` runs when the box has been started or opened.
    void SettingUI(const Ref<FormationGift>& gift, const Action& onChanged);

    Ref<Sprite> Gift_Icon;
    Ref<Label> Rank_Text, Gift_Name, StartMainBtn_Text, OpenTime_Text, OpenCost_Text;
    Ref<Button> StartMain_Btn, OpenMain_Btn;
    /// The offer to start; the offer to open for gems; the reason why a locked box can't be started.
    Ref<SceneObject> Start_UI, Open_UI, Lock_UI;

private:
    static const Type description;

    void update() override;

    void ShowPrice();
    void Unlock();
    void AskToOpen();
    void OpenForGems();
    void Finish();

    Ref<FormationGift> tempdata;
    Action refreshPreUI;
};
