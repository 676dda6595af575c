#include "game/ui/screens/stages/hubs/ModeHub.h"

#include "engine/render/Texture.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/Icons.h"
#include "game/data/CommonData.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/player/Player.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/framework/screen/WindowScale.h"
#include "game/ui/screens/stages/UIBattleTip.h"
#include "game/ui/screens/tutorial/NewGuideButton.h"

DESCRIBE(ModeHub, rewardIconTexture, ("private"), _CUIWindow)

namespace {

bool LacksGuildFor(const ModeHub::Card& card) { return card.needsGuild && ThePlayer().NowGuildID() == 0; }

} // namespace

void ModeHub::Initialize() {
    NewGuideType = "Button";
    NewGuideParam = GetLayout().name;
    for (const Ref<SceneObject>& card : m_Grid->object().children())
        NewGuideButton::AddNewGuideButton(*card, NewGuideType, NewGuideParam, card->name, m_Scroll->panel());
    // The row reaches from edge to edge, however wide the screen is, or stands in the middle when it is shorter.
    const float width = static_cast<float>(DesignScreen::GetScreenWidth()) / WindowScale();
    const float margin =
        std::max(m_Grid->object().localPosition().x, (width - static_cast<float>(ActiveCount_()) * m_Grid->cell.x) / 2);
    m_Scroll->panel()->setWidth(width);
    m_Grid->object().setLocalPosition({(m_Grid->cell.x - width) / 2 + margin, 0, 0});
    CUIWindowView::Initialize();
    SetRewardIcon();
}

bool ModeHub::OnUndo() {
    const Layout layout = GetLayout();
    MarkHintSeen(layout.hint, layout.hintMarker);
    return CUIWindowView::OnUndo();
}

bool ModeHub::IsButtonActive(int index) {
    const std::span<const Card> cards = GetLayout().cards;
    return index < std::ssize(cards) && TheTables().IsVersionEnable(cards[index].featureSwitch);
}

bool ModeHub::IsButtonOpen(int index) {
    const std::span<const Card> cards = GetLayout().cards;
    return index < std::ssize(cards) && ThePlayer().HasUnlocked(cards[index].feature) && !LacksGuildFor(cards[index]);
}

void ModeHub::ButtonError(int index) {
    const Card& card = GetLayout().cards[index];
    Alert(LacksGuildFor(card) ? GuildlessMessage() : CUIManager::GetSystemLockMessage(card.feature));
}

void ModeHub::SpringToCard(int index) {
    int position = 0;
    for (int earlier = 0; earlier < index; ++earlier) position += IsButtonActive(earlier);
    SpringWindow_(position);
}

void ModeHub::AdvanceLesson(int index) {
    if (const Ref<NewGuideButton> target = m_NewGuideButton.valueOr(index)) target->Next();
}

void ModeHub::SetRewardIcon() {
    for (int rowID = GetLayout().firstRewardIcon; const Ref<Picture>& icon : rewardIconTexture) {
        const TableRow row = TheTables().mArenaRewardIcon.Row(rowID++);
        icon->setTexture(LoadIcon(row.Get("IconName", "")));
        const auto showTip = [this, icon, key = row.Get("IconText", "")] {
            if (!_CUIWindow) _CUIWindow = UIBattleTip::ShowAreaTip(Translations::text(key), *icon);
        };
        Button& button = *icon->object().get<Button>();
        button.onPress += {this, showTip};
        button.onRelease += {this, &ModeHub::CloseTip};
    }
}

void ModeHub::CloseTip() {
    if (const Ref<UIBattleTip> tip = std::exchange(_CUIWindow, nullptr)) tip->object().destroy();
}

void ModeHub::whenDisabled() {
    CloseTip();
    CUIWindowView::whenDisabled();
}
