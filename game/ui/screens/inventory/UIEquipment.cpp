#include "game/ui/screens/inventory/UIEquipment.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/Icons.h"
#include "game/model/items/Item.h"
#include "game/ui/framework/controls/UIButtonSoundPlayer.h"
#include "game/ui/screens/inventory/ItemLooks.h"

DESCRIBE(UIEquipment, Icon, Frame, ("optional"), Background, enchantingSprite, Plus, MAX, Count, Black, Select,
         ("private"), m_eType, TargetLevel, _Equipment, ClickEvent)

void UIEquipment::SetEquipment(const Ref<Item>& item, int level, const Action& onClick) {
    TargetLevel = level;
    RefreshEquipment(item);
    const Ref<Button> button = object().get<Button>();
    if (!button) return;
    button->onClick -= std::exchange(ClickEvent, onClick);
    if (onClick) button->onClick += onClick;
}

void UIEquipment::RefreshEquipment(const Ref<Item>& item) {
    _Equipment = item;
    if (item) item->RefreshItem();
    Icon->setTexture(item ? LoadIcon(item->Icon) : nullptr);
    Frame->setSprite(item ? item->FrameSprite() : "");
    SetShown(enchantingSprite, item && item->IsHaveEnchanting());
    ShowPlus();
}

void UIEquipment::SetType(EType type) {
    using enum EType;
    m_eType = type;
    SetShown(Icon, type != eHide && type != eEmpty);
    SetShown(Frame, type != eHide);
    SetShown(Background, type != eHide);
    SetShown(Black, type != eNormal && type != eHasItem && type != eEmpty && type != eHide);
    SetShown(Select, type == eSelect);
    SetShown(enchantingSprite, type != eHide && _Equipment && _Equipment->IsHaveEnchanting());

    if (type == eEmpty) Frame->setSprite("iconframe_1_1");
    else if (_Equipment) Frame->setSprite(_Equipment->FrameSprite());
    if (type == eNormal || type == eEmpty || type == eSelect) ShowPlus();
    else HidePlus();
}

void UIEquipment::SetCount(int have, int need) {
    Count->setText(concat(have, "/", need));
    Count->setColor(have < need ? Color::red : Color::white);
}

void UIEquipment::ShowPlus() {
    HidePlus();
    if (!_Equipment || _Equipment->Type != ItemType::NewEquip) return;
    if (_Equipment->IsMaxEnchanceLevel()) SetShown(MAX, true);
    else if (Plus) Plus->setText(_Equipment->GetEnchancePlusString());
}

void UIEquipment::HidePlus() {
    if (Plus) Plus->setText("");
    SetShown(MAX, false);
}

void UIEquipment::ClearClickEvent() {
    if (const Ref<Button> button = object().get<Button>()) button->onClick.clear();
}

void UIEquipment::SwitchSound(bool on) {
    if (const auto sound = object().get<UIButtonSoundPlayer>()) sound->setEnabled(on);
}
