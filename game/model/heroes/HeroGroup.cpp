#include "game/model/heroes/HeroGroup.h"

DESCRIBE(HeroGroup, m_iIndex, m_Group)

HeroGroup::HeroGroup(int index) : m_iIndex(index) {
    for (int slot = 0; slot < GROUP_SIZE; ++slot) m_Group[slot] = {};
}
