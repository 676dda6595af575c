#include "game/ui/screens/quests/gifts/UIRuvoCardLog.h"

#include "engine/device/Device.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/activities/RuvoCardLog.h"
#include "game/model/player/Player.h"
#include "game/ui/framework/lists/RowPool.h"

DESCRIBE(UIRuvoCardF1)
DESCRIBE(UIRuvoCardLog, grid, Empty)
DESCRIBE(UIRuvoCardOnceLog, lb_CardCode, lb_Number, lb_Password, btn_CopyNo, btn_CopyPw)

void UIRuvoCardLog::Initialize() {
    const RuvoCardLog& cards = *ThePlayer().RuvoCardLogData;
    grid->Show<UIRuvoCardOnceLog>(cards.RuvoCardCodeList.size(), [&cards](UIRuvoCardOnceLog& row, int i) {
        row.Init(cards.RuvoCardCodeList[i], cards.RuvoCardPassword[i], cards.RuvoCardMoney[i]);
    });
    Empty->setActive(cards.RuvoCardCodeList.empty());
}

void UIRuvoCardOnceLog::Init(const std::string& number, const std::string& password, int money) {
    lb_CardCode->setText(FillText("UI410013", {{"%num", money}}));
    lb_Number->setText(Translations::text("PrizeCardNumber") + number);
    lb_Password->setText(Translations::text("UI410011") + password);
    btn_CopyNo->onClick.set({this, [number] { Device::setClipboard(number); }});
    btn_CopyPw->onClick.set({this, [password] { Device::setClipboard(password); }});
}
