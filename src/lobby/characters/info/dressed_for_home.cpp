#include "lobby/characters/info/dressed_for_home.h"

#include "battle/player/costume/CostumeUnit.h"
#include "lobby/characters/RenderTargetChar.h"

LobbyPlayer* DressForHome() {
  auto* stage = RenderTargetChar::Instance();
  LobbyPlayer* hero = stage ? stage->RenderPlayer() : nullptr;
  if (!hero) return nullptr;
  stage->ShowAttachedObject(false);
  CostumeUnit* dress = hero->costumeUnit;
  if (!dress || !dress->Param) return hero;
  dress->ShowObject(dress->Param->InGameOnly, false);
  dress->ShowObject(dress->Param->LobbyOnly, true);
  return hero;
}
