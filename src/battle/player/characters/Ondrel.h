#pragma once
// Ondrel fights with clones, which have a look of their own.

#include "battle/player/characters/CharacterPlayer.h"
#include "engine/model/material.h"

class Ondrel : public CharacterPlayer {
  CLASS(Ondrel, CharacterPlayer)
  Ondrel() : Super({.attack = "ActionOndrelChainRushAttack"}) {}

  Ref<Look> CloneShader;  // for those of its skills

  void Init(int32_t tableId, eCharacterType type, const std::string& faceAniControllerPath) override;
  void HideAllClone() override;  // also the one that a supporter has called
};
