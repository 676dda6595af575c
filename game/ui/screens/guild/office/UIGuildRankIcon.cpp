#include "game/ui/screens/guild/office/UIGuildRankIcon.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/net/CJsonValue.h"
#include "game/ui/framework/lists/EntryList.h"
#include "game/ui/screens/guild/GuildWidgets.h"

DESCRIBE(UIGuildRankIconChip, Crest, _canNotBuy, _canBuy, _use, _explain_Text, _buy_Cost, _canBuy_Btn, _use_Btn)
DESCRIBE(UIGuildRankIcon, ("private"), _icon, m_openLevels)

namespace {

struct GuildFrame {
    explicit GuildFrame(int id) {
        const TableRow row = TheTables().mGuildRankTable.Row(id);
        sprite = row.Get("IconName", "");
        price = row.Get("Condition1", 0);
        levelID = row.Get("Condition2", 0);
    }

    std::string sprite;
    int price;
    int levelID; ///< the instance that it takes; 0 for a free frame
};

} // namespace

void UIGuildRankIconChip::SettingUI(int frameID, State state, std::string_view icon) {
    const GuildFrame frame(frameID);
    Crest->Show(icon, frame.sprite);
    _canNotBuy->setActive(state == State::locked);
    _canBuy->setActive(state == State::buyable);
    _use->setActive(state == State::usable);
    _buy_Cost->setText(concat(frame.price));
    if (state == State::locked)
        _explain_Text->setText(FillText("UI20782", {{"%name", GuildTexts::LevelName(frame.levelID)}}));
}

void UIGuildRankIcon::SettingUI(const ValueList& owned, const ValueList& instances) {
    SetOwned(owned);
    for (const CJsonValue& instance : CJsonValue::CreateFromObject(instances).Entries())
        m_openLevels.add(instance.Get<int>("InstanceID"));
    _grid->Show<UIGuildRankIconChip>(TheTables().mGuildRankTable.GetIDList(),
                                     [this](auto& row, int frameID) { FillRow(row, frameID); });
}

UIGuildRankIconChip::State UIGuildRankIcon::StateOf(int frameID) const {
    using enum UIGuildRankIconChip::State;
    const int levelID = GuildFrame(frameID).levelID;
    if (levelID == 0 || IsOwned({frameID, GuildIconUse::frame})) return usable;
    return m_openLevels.contains(levelID) ? buyable : locked;
}

void UIGuildRankIcon::FillRow(UIGuildRankIconChip& row, int frameID) {
    const GuildFrame frame(frameID);
    const auto offer = [=, this] { SetBuyUI({frameID, GuildIconUse::frame}, frame.price, _icon, frame.sprite); };
    row.SettingUI(frameID, StateOf(frameID), _icon);
    row._canBuy_Btn->onClick.set({this, offer});
    row._use_Btn->onClick.set({this, [this, frame] { Choose(frame.sprite); }});
}
