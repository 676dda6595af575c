#include "game/battle/hud/world/Board.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/widgets/Widgets.h"
#include "game/battle/hud/HUDAccess.h"
#include "game/battle/hud/HUDGameUI.h"

DESCRIBE(Board, ("private"), type, m_OwnerTrans, numLabel, risist, _animation, numString, m_Detach)
DESCRIBE(DamageBoard)
DESCRIBE(ScoreBoard)
DESCRIBE(DamageBoardPool)
DESCRIBE(ScoreBoardPool)

namespace {

constexpr float boardScatter = 25;
constexpr int mostDamageBoards = 15, mostScoreBoards = 5;

/// Empty for a kind that shows nothing.
std::string_view ClipOfBoard(HUDDamage::Type type) {
    constexpr std::string_view plain[] = {"damage_ball01", "damage_ball02", "damage_ball03"};
    constexpr std::string_view critical[] = {"damage_Critball01", "damage_Critball02", "damage_Critball03"};
    using enum HUDDamage::Type;
    switch (type) {
    case DAMAGE: return Random::shared().pick(plain);
    case CRITICAL: return Random::shared().pick(critical);
    case HEALHP: return "heal_ball";
    case HEALMP: return "magic_ball";
    case HEALUC: return "UC_ball";
    case SCORE: return "blue_source";
    case ARMORRESIST: return "damage_A";
    case MAGICRESIST: return "damage_M";
    default: return {};
    }
}

Ref<Panel> PanelOfPool(const Ref<ObjectPoolBase>& pool) {
    return pool ? pool->ParentFolder->getAbove<Panel>() : nullptr;
}

} // namespace

void Board::whenCreated() {
    object().tag = "SFX";
    object().name = HUDDamage::BoardName;
    _animation = object().getBelow<ClipPlayer>();
    numLabel = object().getBelow<Label>();
    risist = object().getBelow<Sprite>();
    numLabel->setWraps(false);
    // A clip looks up what it moves when it is first played, which shouldn't happen in the fight.
    for (const Ref<ClipState>& clip : _animation->states()) {
        _animation->play(clip->name);
        _animation->sample();
    }
    _animation->stop();
}

void Board::Reset(HUDDamage::Type newType) {
    type = newType;
    numString.Clear();
    numLabel->setText("");
    numLabel->setColor({0, 0, 0, 0});
    numLabel->setGradient(Color::white, Color::white);
    numLabel->setEffectColor(Color::black);
}

void Board::Enter() { numLabel->setText(numString.ToString_NoGC()); }

void Board::SetTextColor(Color color, Color outline) {
    numLabel->setColor(color);
    numLabel->setEffectColor(outline);
}

void Board::InitPosUI(const Ref<SceneObject>& owner, bool detach) {
    m_OwnerTrans = owner;
    m_Detach = detach;
    object().setLocalPose(HUDAccess::Hub()->CountWorld2ScreenLocal(owner->position()));
}

void Board::AddRandomPos() {
    const float x = Random::shared().range(-boardScatter, boardScatter);
    const float y = Random::shared().range(-boardScatter, boardScatter);
    object().setLocalPosition(object().localPosition() + Vec3{x, y, 0});
}

void Board::PlayAnimation() {
    const std::string_view clip = ClipOfBoard(type);
    if (clip.empty()) return;
    const bool isResisted = type == HUDDamage::Type::ARMORRESIST || type == HUDDamage::Type::MAGICRESIST;
    risist->setEnabled(isResisted);
    numLabel->setEnabled(!isResisted);
    _animation->play(clip, Replacing::allLayers);
    _animation->sample();
}

void Board::OnPool() {
    _animation->stop();
    risist->setEnabled(false);
    numLabel->setEnabled(false);
}

void Board::mUpdate() {
    if (!m_Detach && m_OwnerTrans)
        object().setLocalPosition(HUDAccess::Hub()->CountWorld2ScreenLocal(m_OwnerTrans->position()));
}

bool Board::IsExpired() const { return !m_OwnerTrans || !_animation->isPlaying(); }

void DamageBoard::mUpdate() {
    Board::mUpdate();
    if (IsExpired()) DamageBoardPool::Instance()->Add2D(this);
}

void ScoreBoard::mUpdate() {
    Board::mUpdate();
    if (IsExpired()) ScoreBoardPool::Instance()->Add2D(this);
}

// The pools

Ref<Panel> DamageBoardPool::panel() { return PanelOfPool(Instance()); }

Ref<Panel> ScoreBoardPool::panel() { return PanelOfPool(Instance()); }

void DamageBoardPool::whenCreated() {
    NewObjectPool::whenCreated();
    NumToAllocate = 0;
    MaxPoolLimit = mostDamageBoards;
    ParentFolder = &object();
}

void ScoreBoardPool::whenCreated() {
    NewObjectPool::whenCreated();
    NumToAllocate = 0;
    MaxPoolLimit = mostScoreBoards;
    const Ref<SceneObject> folder = object().get<HUDDamage>()->ScoreFolder;
    ParentFolder = folder ? folder : &object();
}
