#include "game/ui/screens/heroes/sources/UIHeroApproach.h"

#include "engine/render/Texture.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/Icons.h"
#include "game/data/CommonData.h"
#include "game/data/rows/MonsterInfo.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/stages/UIBlock_Level.h"
#include "game/ui/screens/stages/map/UIBattleSetting.h"
#include "game/ui/screens/tutorial/NewGuideButton.h"

DESCRIBE(UIHeroApproach, ApproachButton, ParentPanel, ("optional"), ApproachText, ("private"), OnClick, targetItem)

void UIHeroApproach::Init(const Ref<Item>& item, const Action& onLeave) {
    OnClick = onLeave;
    targetItem = item;
    CommonData& tables = TheTables();
    const List<int> places = item->DropItemID > 0 ? tables.GetDropPlaceByItem(item->DropItemID) : List<int>();
    if (ApproachText) ApproachText->setText(places.empty() ? Translations::textOrItself(item->Descript) : "");

    for (int k = 0; k < ApproachButton.size(); ++k) {
        SceneObject& button = *ApproachButton[k];
        if (places.hasIndex(k) && tables.IsStageGuide(places[k])) SetApproachButton(places[k], button);
        else if (places.hasIndex(k) && tables.IsItemDropGuideVersion(places[k])) SetGuideButton(places[k], button);
        else button.setActive(false);
    }
}

void UIHeroApproach::SetApproachButton(int levelID, SceneObject& button) {
    using enum Game::BattleType;
    CommonData& tables = TheTables();
    const Game::BattleType type = BattleInfo::getLevelBattleType(levelID);
    if (type == Cave) {
        const std::string name = Translations::text(tables.mLevelTable.GetValue(levelID, "LevelNameID", ""));
        ShowSource(button, levelID, "ID_icon_reward04", name, {this, [this, levelID] { GoToCave(levelID); }});
    } else if (type == Normal || type == Elite) {
        const Action go{this, [this, levelID] { GoToStage(levelID); }};
        ShowSource(button, levelID, UIBlock_Level::BossIconOf(levelID), tables.getSimpleLevelName(levelID, true), go);
        if (type == Elite) CUIManager::SetEliteStageColor(*button.find("Label")->get<Label>());
    } else {
        button.setActive(false);
    }
}

void UIHeroApproach::SetGuideButton(int guideID, SceneObject& button) {
    CommonData& tables = TheTables();
    ShowSource(button, guideID, tables.GetItemDropGuideIcon(guideID), tables.GetItemDropGuideName(guideID),
               {nullptr, [guideID] { CUIManager::ShowItemDropGuideWindow(guideID, {}, "0"); }});
}

void UIHeroApproach::ShowSource(SceneObject& button, int placeID, std::string_view icon, std::string_view name,
                                const Action& go) {
    button.setActive(true);
    button.find("Icon")->get<Picture>()->setTexture(LoadIcon(icon));
    const Ref<Label> label = button.find("Label")->get<Label>();
    label->setText(name);
    label->setGradient(Color::white, Color::white);

    button.get<Button>()->onClick.clear();
    NewGuideButton::AddNewGuideButton(button, "Approach", "UIHeroEquip", concat(placeID), ParentPanel);
    button.get<Button>()->onClick += go;
}

void UIHeroApproach::GoToCave(int levelID) {
    if (!ThePlayer().IsLevelOpen(levelID))
        return TheWindows().ShowAlertKey(ThePlayer().HasUnlocked("Cave") ? "UI80098" : "UI80026");
    OnClick.callIfSet();
    ScreenLinks::Caves.LeadTo(ShowWindowParam::eFramedPage);
}

void UIHeroApproach::GoToStage(int levelID) {
    if (!ThePlayer().IsLevelOpen(levelID)) return TheWindows().ShowAlertKey("UI80026");
    OnClick.callIfSet();
    const Ref<SceneObject> map = ScreenLinks::Campaign.LeadTo(ShowWindowParam::eFramedPage);
    if (!map) return;

    BattleInfo& battle = *BattleInfo::Instance();
    battle.RaidsTargetItem = targetItem;
    battle.RaidsTargetItemAmount = targetItem->Amount;
    battle.RaidsLevelID = levelID;
    map->get<UIBattleSetting>()->setBattleUI(levelID, true);
}
