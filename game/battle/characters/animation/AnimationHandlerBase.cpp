#include "game/battle/characters/animation/AnimationHandlerBase.h"

#include "engine/animation/ClipPlayer.h"
#include "game/netplay/NetworkRemoteCharacter.h"

DESCRIBE(AnimationHandlerBase, DontNeedCollisionDetection, ("__OnEventSound", &Self::OnClipSound),
         ("__OnEventStopSound", &Self::OnClipStopSound), ("__OnEventRandomSound", &Self::OnClipRandomSound),
         ("private"), m_Animation, networking, wrapMode)

void AnimationHandlerBase::whenCreated() { m_Animation = object().getOrAdd<ClipPlayer>(); }

bool AnimationHandlerBase::networkingIsMine() const { return !networking || networking->OwnCharacterAttribute; }
