#include "game/ui/screens/quests/list/UIActiviteValueBox.h"

#include "engine/widgets/Widgets.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/quests/QuestRecord.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/inventory/popups/ItemChooseDialog.h"
#include "game/ui/screens/quests/list/UIQuest.h"

DESCRIBE(UIActiviteValueBox, opened, normal, activiteValue, notify, BoxSpriteName)

void UIActiviteValueBox::Init(const Ref<UIQuest>& mainUI, const Ref<Quest>& q) {
    constexpr Color cFull = Color::fromBytes(0, 255, 255), cNormal = Color::fromBytes(242, 225, 171);
    const BoxType type = q->IsQuestClose() ? BoxType::close : q->IsQuestFinish() ? BoxType::finish : BoxType::normal;
    SetType(type);
    activiteValue->setText(concat(q->FirstTarget().m_iValue));
    activiteValue->setColor(type == BoxType::normal ? cNormal : cFull);

    const std::string& icon = q->m_QuestData->m_sIconName;
    normal->setSprite(icon.empty() ? BoxSpriteName : icon);
    opened->setSprite(normal->sprite() + "a");
    object().get<Button>()->onClick.set({this, [=] { onClick(mainUI, q, type); }});
}

void UIActiviteValueBox::SetType(BoxType type) {
    opened->object().setActive(type == BoxType::close);
    normal->object().setActive(type != BoxType::close);
    notify->setActive(type == BoxType::finish);
}

void UIActiviteValueBox::onClick(const Ref<UIQuest>& mainUI, const Ref<Quest>& q, BoxType type) {
    const List<Ref<Item>> rewards = QuestRecord::RewardOf(*q);
    if (rewards.empty()) return;
    const auto dialog = TheWindows().ShowWindow<ItemChooseDialog>(ShowWindowParam::eMask);
    if (!dialog) return;
    dialog->Init(rewards, false, true);
    dialog->Tite_text->setKey("UI100009");
    dialog->setButton(type == BoxType::finish ? "UI100010" : "", type == BoxType::close ? "UI100011" : "UI262049");
    if (type == BoxType::finish)
        dialog->callback = {mainUI,
                            [=] { ThePlayer().questrecord->FinishQuest(q->m_iID, {mainUI, &LiveWindow::Redraw}); }};
}
