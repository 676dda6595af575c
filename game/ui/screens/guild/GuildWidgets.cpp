#include "game/ui/screens/guild/GuildWidgets.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/Icons.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerGuildCounters.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/items/ItemSlot.h"

DESCRIBE(GuildCrest, Icon, Border)
DESCRIBE(GuildStaminaButton, _active_Btn, _active_Text, ("private"), m_tip)
DESCRIBE(UIGuildStaminaInfo, _wi, _text)
DESCRIBE(GuildOfficeWindow)

void GuildCrest::Show(std::string_view icon, std::string_view frame) {
    Icon->setTexture(icon.empty() ? nullptr : LoadIcon(icon));
    Border->setSprite(frame.empty() ? "iconframe_1_1" : frame);
}

void GuildStaminaButton::whenCreated() {
    _active_Btn->onPress += {this, &GuildStaminaButton::ShowTip};
    _active_Btn->onRelease += {this, &GuildStaminaButton::CloseTip};
    TheGuild().onRecordChanged += {this, &GuildStaminaButton::Refresh};
    Refresh();
}

void GuildStaminaButton::Refresh() { _active_Text->setText(concat(TheGuild().GuildInfor->stamina)); }

void GuildStaminaButton::ShowTip() {
    const auto tip = TheWindows().ShowWindow<UIGuildStaminaInfo>(ShowWindowParam::eNone);
    if (!tip) return;
    tip->SetUI(object());
    m_tip = tip;
}

void GuildStaminaButton::CloseTip() {
    if (m_tip) m_tip->OnClose();
}

void UIGuildStaminaInfo::Initialize() {
    constexpr int mostShown = 600;
    const int goal = TheTables().GetSettingInt("GuildActivePerson");
    _text->setText(concat(std::min({The<PlayerGuildCounters>().TodayGuildActive(), goal, mostShown}), '/', goal));
}

void UIGuildStaminaInfo::SetUI(const SceneObject& button) {
    const Vec2 place = button.get<Widget>()->rectIn(object()).center();
    _wi->setLocalPosition({std::clamp(place.x, -300.f, 300.f), place.y - 96, 0});
}

void GuildOfficeWindow::update() {
    // Those who have lost the whole guild read a message first, whose button closes the windows.
    const bool hasLostPost = ThePlayer().NowGuildID() != 0 && !TheGuild().CheckMyState();
    if (hasLostPost && TheWindows().LastWindow() == this) OnClose();
}

namespace GuildTexts {

std::string Post(int post) {
    constexpr const char* keys[] = {"UI20631", "UI20632", "UI20633"};
    return Translations::text(keys[std::clamp(post, GuildMember::leaderPost, GuildMember::ordinaryPost)]);
}

std::string JoinMode(int mode) {
    constexpr const char* keys[] = {"UI20637", "UI20636", "UI20638"};
    return Translations::text(keys[std::clamp<int>(mode, Guild::everybody, Guild::nobody)]);
}

std::string MemberCount() {
    return FillText("UI20624", {{"%number", TheGuild().GuildMemberList.size()},
                                {"%max", TheTables().GetSetting("GuildLevelMember")}});
}

std::string LevelName(int levelID) {
    return Translations::text(TheTables().mLevelTable.GetValue(levelID, "LevelNameID", ""));
}

} // namespace GuildTexts

std::string ShowDrop(ItemSlot& cell, const std::string& itemID) {
    const Ref<Item> item = make<Item>(itemID);
    cell.SetItem(item, true, ItemSlotType::Info);
    return item->ColorName();
}
