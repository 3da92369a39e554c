#include "lobby/characters/info/dressed_for_home.h"

#include "battle/player/costume/CostumeUnit.h"
#include "battle/unit/AniEvent.h"
#include "lobby/characters/RenderTargetChar.h"

void DressForHome() {
  auto* stage = RenderTargetChar::Instance();
  LobbyPlayer* hero = stage ? stage->RenderPlayer() : nullptr;
  if (!hero) return;
  stage->ShowAttachedObject(false);
  // Nobody has told it anything yet when the first page that is opened is this one.
  using enum AniEvent::eAniPlayingState;
  if (hero->aniEvent && hero->aniEvent->IsAniPlaying(eAnimation::Idle01) == None)
    hero->PlayAniImmediate(eAnimation::Idle01, eFaceAnimation::Idle01, 0);
  CostumeUnit* dress = hero->costumeUnit;
  if (!dress || !dress->Param) return;
  dress->ShowObject(dress->Param->InGameOnly, false);
  dress->ShowObject(dress->Param->LobbyOnly, true);
}
