#include "game/battle/hud/world/HUDBuff.h"

#include "engine/widgets/Widgets.h"
#include "game/battle/combat/buffs/Buff.h"
#include "game/battle/combat/influence/Influence.h"

#include <algorithm>

DESCRIBE(HUDBuff, buffs, ("private"), influence, bVisible)

namespace {

/// By `BuffFlag`. A debuff without a picture still takes a place; one beyond the list takes none.
constexpr std::string_view debuffIcons[] = {"", "", "", "", "", "", "", "", "", "ID_icon_debuff02", "ID_icon_debuff01"};

} // namespace

void HUDBuff::Init(const Ref<Panel>& directParent) {
    for (const Ref<Sprite>& icon : buffs) icon->setDirectPanel(directParent);
}

void HUDBuff::Reset(const Ref<Influence>& newInfluence) {
    influence = newInfluence;
    Disable();
}

void HUDBuff::SetVisible(bool value) {
    if (std::exchange(bVisible, value) == value) return;
    if (value) Refresh();
    else Disable();
}

void HUDBuff::Refresh() {
    if (!bVisible || !influence) return;
    int used = 0;
    for (int flag = 0; flag < std::ssize(debuffIcons) && used < buffs.size(); ++flag) {
        const auto hasFlag = [flag](const Ref<Game::Buff>& debuff) { return static_cast<int>(debuff->Flag) == flag; };
        if (std::ranges::any_of(influence->m_DeBuffs(), hasFlag)) buffs[used++]->setSprite(debuffIcons[flag]);
    }
    for (int i = 0; i < buffs.size(); ++i) buffs[i]->setEnabled(i < used);
}

void HUDBuff::Disable() {
    for (const Ref<Sprite>& icon : buffs) icon->setEnabled(false);
}
