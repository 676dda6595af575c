#include "game/ui/screens/guild/office/GuildIconShop.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/guild/GuildOffice.h"
#include "game/net/CJsonValue.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/lists/EntryList.h"
#include "game/ui/screens/guild/GuildWidgets.h"

DESCRIBE(GuildIconShop, _grid, _buy_UI, _buy_Icon, _buy_Main_Text, _buy_Btn, _canel_Btn, ("private"), _confirm)

void GuildIconShop::Initialize() {
    _canel_Btn->onClick += {this, [this] { _buy_UI->setActive(false); }};
}

void GuildIconShop::SetOwned(const ValueList& owned) {
    TheGuild().GuildIconList = GuildIconUse::ReadAll(CJsonValue::CreateFromObject(owned));
}

bool GuildIconShop::IsOwned(GuildIconUse entry) { return TheGuild().GuildIconList.contains(entry); }

void GuildIconShop::Choose(const std::string& name) {
    _confirm.callIfSet(name);
    OnClose();
}

void GuildIconShop::SetBuyUI(GuildIconUse wanted, int price, std::string_view icon, std::string_view frame) {
    const auto buy = [this, wanted, price] {
        if (TheGuild().GuildInfor->stamina < price) return TheWindows().ShowAlertKey("UI20699");
        GuildOffice::BuyIcon(wanted, WhileConnecting({this, &GuildIconShop::OnBought}));
    };
    _buy_UI->setActive(true);
    _buy_Icon->Show(icon, frame);
    _buy_Main_Text->setText(FillText("UI20696", {{"%cost", TheGuild().GuildInfor->stamina}, {"%point", price}}));
    _buy_Btn->onClick.set({this, buy});
}

void GuildIconShop::OnBought() {
    _buy_UI->setActive(false);
    _grid->Refill();
}
