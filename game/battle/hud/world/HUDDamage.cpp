#include "game/battle/hud/world/HUDDamage.h"

#include "game/battle/combat/CombatTypes.h"
#include "game/battle/hud/world/Board.h"

DESCRIBE(HUDDamage, ("optional"), ScoreFolder, ("private"), boardQueue, healBoardQueue, boards, healBoardDelayTimer)
DESCRIBE(HUDNumber)

namespace {

constexpr float healBoardDelayTime = 0.3f;
constexpr Color magicDamageColor{0.7843f, 0.1961f, 0.7843f, 1}, pcDamageColor{0.7843f, 0, 0, 1};

template<class T> Ref<Board> TakeIdleBoard() {
    const auto pool = NewObjectPool<T>::Instance();
    if (!pool || pool->GetPoolCount(HUDDamage::BoardName) == 0) return nullptr;
    return pool->Get2D(HUDDamage::BoardName);
}

} // namespace

void HUDDamage::whenCreated() {
    object().getOrAdd<DamageBoardPool>();
    object().getOrAdd<ScoreBoardPool>();
}

Ref<Board> HUDDamage::GetEmptyBoard(Type type) {
    const Ref<Board> board = type == Type::SCORE ? TakeIdleBoard<ScoreBoard>() : TakeIdleBoard<DamageBoard>();
    if (board) board->Reset(type);
    return board;
}

void HUDDamage::AddDamageBar(bool bDamageResist, int iDamage, const Ref<SceneObject>& pOwnerTrans, bool pc,
                             EDamageType eDamageType, bool bCritical, bool MainPC) {
    const bool isMagic = eDamageType == EDamageType::Magic;
    const Type resisted = isMagic ? Type::MAGICRESIST : Type::ARMORRESIST;
    const Ref<Board> board = GetEmptyBoard(bDamageResist ? resisted : bCritical ? Type::CRITICAL : Type::DAMAGE);
    if (!board) return;
    if (!bDamageResist) {
        if (MainPC && iDamage != 0) board->Append("-");
        if (iDamage >= 0) board->Append(iDamage);
        board->Enter();
        if (pc) board->SetTextColor(isMagic ? magicDamageColor : pcDamageColor, Color::white);
        else board->SetTextColor(Color::white, Color::black);
    }
    board->InitPosUI(pOwnerTrans, true);
    board->AddRandomPos();
    boardQueue.add(board);
}

void HUDDamage::AddHealBar(int heal, const Ref<SceneObject>& pOwnerTrans, Type inType) {
    const Ref<Board> board = GetEmptyBoard(inType);
    if (!board) return;
    board->Append("+");
    board->Append(heal);
    board->Enter();
    board->InitPosUI(pOwnerTrans, true);
    healBoardQueue.add(board);
}

void HUDDamage::AddScore(int score, const Ref<SceneObject>& pOwnerTrans) {
    const Ref<Board> board = GetEmptyBoard(Type::SCORE);
    if (!board) return;
    if (score >= 0) {
        board->Append("+");
        board->Append(score);
    }
    board->Enter();
    board->InitPosUI(pOwnerTrans, false);
    boardQueue.add(board);
}

void HUDDamage::ClearQueue() {
    boardQueue.clear();
    healBoardQueue.clear();
    boards.clear();
}

void HUDDamage::lateUpdate() {
    // A board leaves the list in the frame in which it goes back, so that nobody finds it there after taking it again.
    for (int i = 0; i < boards.size();) {
        if (boards[i] && !boards[i]->isPooled) boards[i]->mUpdate();
        if (boards[i] && !boards[i]->isPooled) ++i;
        else boards.removeAt(i);
    }

    if (!boardQueue.empty()) {
        Release(boardQueue);
    } else if (!healBoardQueue.empty() && Clocks::scaled.now() > healBoardDelayTimer) {
        healBoardDelayTimer = Clocks::scaled.now() + healBoardDelayTime;
        Release(healBoardQueue);
    }
}

void HUDDamage::Release(List<Ref<Board>>& queue) {
    const Ref<Board> board = queue[0];
    queue.removeAt(0);
    if (!board) return;
    board->PlayAnimation();
    boards.add(board);
}
