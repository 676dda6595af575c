#include "game/ui/screens/heroes/list/UIHero.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/Icons.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/player/bag/PlayerBag.h"
#include "game/model/player/growth/PlayerHeroHints.h"
#include "game/ui/framework/controls/UIButtonSoundPlayer.h"
#include "game/ui/framework/hints/CUIHint.h"
#include "game/ui/screens/heroes/HeroViews.h"
#include "game/ui/screens/heroes/UIHeroIcon.h"
#include "game/ui/screens/tutorial/NewGuideButton.h"

DESCRIBE(UIHero, m_Icon, m_AttrIcon, m_Bar, m_NameText, m_BarValue, m_Equipments, m_Hint, ("private"), m_HeroID, m_Type,
         m_fnClick)

void UIHero::Init(const Ref<Hero>& hero, EType type, const Action& onClick) {
    using Look = UIHeroIcon::Type;
    if (hero) m_HeroID = hero->m_iHeroID;
    m_Type = type;
    m_fnClick = onClick;
    const Action click{this, &UIHero::OnClick};
    object().get<Button>()->onClick.set(click);
    NewGuideButton::AddNewGuideButton(object(), "Hero", "UIHeroList", concat(m_HeroID))->SetHint(m_Hint);

    for (const Ref<SceneObject>& child : object().children())
        child->setActive(type != EType::eHide || child->name == "Name");
    for (const Ref<SceneObject>& slot : m_Equipments) slot->setActive(type == EType::eNormal);
    m_Icon->Init(hero, click,
                 type == EType::eNormal ? Look::eNormal
                 : type == EType::eHide ? Look::eHide
                                        : Look::eGray);
    if (hero) m_AttrIcon->setSprite(hero->MainAttrIconName());
    Refresh();
}

// The icon has a touch area of its own, which a lock of the tutorial doesn't reach.
void UIHero::OnClick() {
    if (!object().get<Button>()->isUsable()) return;
    m_fnClick.callIfSet();
    object().get<NewGuideButton>()->Skip();
}

void UIHero::Refresh() {
    if (m_HeroID == 0) return;
    const Ref<Hero> owned = ThePlayer().GetHeroByID(m_HeroID), hero = owned ? owned : HeroViews::Preview(m_HeroID);
    m_Icon->ChangeHero(*hero);
    m_NameText->setText(hero->ColorName());
    if (m_Type != EType::eHide) ShowSouls(*hero);
    if (m_Type == EType::eNormal)
        for (int index = 0; index < m_Equipments.size(); ++index) ShowSlot(*hero, index);

    m_Hint->onRefresh = {this, [this] { m_Hint->SetActiveType(The<PlayerHeroHints>().IsHeroHint(m_HeroID)); }};
    m_Hint->Register(UpdateHintType::eSkillPoint);
    m_Hint->Refresh();
}

void UIHero::ShowSouls(const Hero& hero) {
    if (m_Type == EType::eNormal) return HeroViews::ShowStarProgress(*m_Bar, *m_BarValue, hero);
    HeroViews::ShowProgress(*m_Bar, *m_BarValue, The<PlayerBag>().GetSoulItemAmount(m_HeroID),
                            hero.CreateSoulItemValue());
    if (m_Type != EType::eSummon) return;
    m_Bar->setFill(1);
    m_BarValue->setKey("UI80083");
}

void UIHero::ShowSlot(const Hero& hero, int index) {
    Player& player = ThePlayer();
    const SceneObject& slot = *m_Equipments[index];
    const Item item(hero.m_HeroEquipment.m_iItemID[index]);
    const bool isFilled = hero.m_listEquipment[index].m_bEquip;
    const bool canBeFilled =
        !isFilled && hero.m_iLevel >= item.UseLevel &&
        (player.GetItemAmountByID(item.ID) > 0 || The<PlayerBag>().IsItemCombine(item.ID, 1, false));
    slot.find("Icon")->get<Picture>()->setTexture(isFilled ? LoadIcon(item.Icon) : nullptr);
    slot.find("BK")->setActive(!isFilled);
    slot.find("Plus")->setActive(canBeFilled);
}

void UIHero::SwitchSound(bool on) { object().get<UIButtonSoundPlayer>()->setEnabled(on); }
