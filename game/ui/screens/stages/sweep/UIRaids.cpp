#include "game/ui/screens/stages/sweep/UIRaids.h"

#include "engine/animation/PoseTweens.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/battle/StageRequests.h"
#include "game/model/items/Item.h"
#include "game/model/player/bag/PlayerBag.h"
#include "game/rules/Currency.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/items/ItemSlot.h"

DESCRIBE(RaidsRewardCtrl, levelCount, getExp, getMoney, background, itemgrid)
DESCRIBE(RaidsExAdd, Scrollprent, AgainBtn, OKBtn)
DESCRIBE(UIRaids, scroll, breakBtn, Shield, ("private"), m_blocks, m_listTop, m_iOldLevel, m_iNewLevel, m_reveal)

namespace {

constexpr float sweptPieceScale = 0.85f;

float BottomOfBlock(const SceneObject& block) { return block.localPosition().y - block.get<Widget>()->height(); }

void PopIn(SceneObject& object, float scale, float seconds) {
    object.setActive(true);
    object.setLocalScale({});
    tweenTo<ScaleTween>(object, Vec3::one * scale, seconds);
}

/// "Name: 3/5", or "Name: 3" when no amount is wanted.
std::string WantedItemText(const Item& item, int wanted) {
    const int owned = The<PlayerBag>().GetItemAmountByTableID(item);
    const std::string amount =
        wanted == 0 ? concat(owned)
                    : concat(owned < wanted ? CUIManager::redlb : CUIManager::greenlb, owned, "/", wanted);
    return FillText("CaptionAndValue", {{"%caption", item.ColorName()}, {"%value", amount}});
}

} // namespace

void UIRaids::Initialize() {
    breakBtn->onClick += {this, &UIRaids::_onBreak};
    m_listTop = scroll->object().localPosition();
}

// A level-up that hasn't been shown yet comes now.
bool UIRaids::OnUndo() {
    OnClose();
    _OnFinished();
    return true;
}

void UIRaids::setUI(const SweepReport& report, const Action& onAgain) {
    const bool isCave = BattleInfo::getLevelBattleType(report.levelID) == Game::BattleType::Cave;
    m_iOldLevel = report.oldLevel;
    m_iNewLevel = report.newLevel;
    for (int i = 0; i < report.runs.size(); ++i) AddRun(i + 1, report.runs[i], report.exp / report.runs.size());
    AddStamp(report.levelID, isCave);
    AddExtras(report.extras, isCave, onAgain);
    m_reveal = run(Reveal());
}

SceneObject& UIRaids::AddBlock(std::string_view path) {
    const Ref<SceneObject> block = instantiate(path, &scroll->object());
    block->setLocalPosition({0, m_blocks.empty() ? 0 : BottomOfBlock(*m_blocks.back().object), 0});
    block->setActive(false);
    m_blocks.add({block, {}});
    return *block;
}

void UIRaids::AddPiece(SceneObject& piece) {
    piece.setLocalScale({});
    m_blocks.back().pieces.add(&piece);
}

void UIRaids::AddItemPiece(const Ref<Item>& item, GridLayout& grid) {
    const Ref<ItemSlot> slot = ItemSlot::Create(&grid.object());
    slot->SetItem(item, true);
    AddPiece(slot->object());
}

void UIRaids::AddRun(int number, const List<Ref<Item>>& items, int exp) {
    SceneObject& block = AddBlock("UILocal/Prefabs/Battle/Trophy");
    RaidsRewardCtrl& run = *block.get<RaidsRewardCtrl>();
    int coins = 0;
    for (const Ref<Item>& item : items) {
        if (item->Type != ItemType::None) AddItemPiece(item, *run.itemgrid);
        else if (item->ID == concat(ItemIds::coin)) coins += item->Amount;
    }
    run.levelCount->setText(FillText("UI20029", {{"%count", formatText("{0:00}", number)}}));
    run.getExp->setText(concat(exp));
    run.getMoney->setText(concat(coins));

    const int perRow = run.itemgrid->perLine, rows = (m_blocks.back().pieces.size() + perRow - 1) / perRow;
    for (Widget* widget : {block.get<Widget>().get(), static_cast<Widget*>(run.background.get())})
        widget->setHeight(widget->height() + rows * run.itemgrid->cell.y);
}

void UIRaids::AddStamp(int levelID, bool isCave) {
    SceneObject& stamp = *AddBlock("UILocal/Prefabs/Battle/RaidsSuccess").find("ClearSprite");
    const Ref<SceneObject> words = stamp.find("Success"), target = stamp.find("TargetItem");
    AddPiece(stamp);
    words->get<Label>()->setText(Translations::text(isCave ? "UI20051" : "UI20026"));

    BattleInfo& session = *BattleInfo::Instance();
    Ref<Item>& wanted = session.RaidsTargetItem;
    target->setActive(wanted && session.RaidsLevelID == levelID);
    if (!target->isSwitchedOn()) return words->setLocalPosition({});
    if (wanted->Type == ItemType::NewEquip) wanted = make<Item>(concat(wanted->tableID, "01"));
    ItemSlot::Create(target->find("item"))->SetItem(wanted, true, ItemSlotType::Info, true);
    target->find("Label")->get<Label>()->setText(WantedItemText(*wanted, session.RaidsTargetItemAmount));
}

void UIRaids::AddExtras(const List<Ref<Item>>& extras, bool isCave, const Action& onAgain) {
    RaidsExAdd& block = *AddBlock("UILocal/Prefabs/Battle/RaidsAdditionalReward").get<RaidsExAdd>();
    for (const Ref<Item>& item : extras) AddItemPiece(item, *block.Scrollprent);
    block.AgainBtn->object().getBelow<Label>()->setText(Translations::text(isCave ? "UI20053" : "UI20044"));
    block.OKBtn->onClick += {this, &CUIWindow::OnClose};
    block.AgainBtn->onClick += {this, [this, onAgain] {
                                    onDestroy += onAgain;
                                    OnClose();
                                }};
}

Routine UIRaids::Reveal() {
    constexpr float firstWaitSeconds = 0.5f, blockSeconds = 0.3f, pieceSeconds = 0.1f;
    co_await seconds(firstWaitSeconds);
    for (const Block& block : m_blocks) {
        PopIn(*block.object, 1, blockSeconds);
        ScrollTo(block);
        co_await seconds(blockSeconds);
        for (const Ref<SceneObject>& piece : block.pieces) {
            PopIn(*piece, sweptPieceScale, pieceSeconds);
            co_await seconds(pieceSeconds);
        }
        co_await seconds(pieceSeconds);
    }
    _OnFinished();
}

void UIRaids::_onBreak() {
    m_reveal.stop();
    for (const Block& block : m_blocks) {
        PopIn(*block.object, 1, 0);
        for (const Ref<SceneObject>& piece : block.pieces) PopIn(*piece, sweptPieceScale, 0);
    }
    ScrollTo(m_blocks.back());
    _OnFinished();
}

void UIRaids::ScrollTo(const Block& block) {
    const float overhang = -BottomOfBlock(*block.object) - scroll->panel()->height();
    if (overhang > 0) SpringMover::send(scroll->object(), m_listTop + Vec3{0, overhang, 0});
}

void UIRaids::_OnFinished() {
    Shield->setActive(false);
    breakBtn->object().setActive(false);
    if (const int before = std::exchange(m_iOldLevel, m_iNewLevel); before != m_iNewLevel)
        TheWindows().ShowLevelUp(before, m_iNewLevel);
}
