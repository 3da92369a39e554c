/*
 * Loads the shader for the clones at Init and, when the clones are hidden, also ends the summon
 * kept in the second action system.
 */
#include "battle/player/characters/Ondrel.h"

#include "assets/ResourceMgr.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/supporters/ActionSupporterOndrelSummon.h"

REGISTER_CLASS(Ondrel)

void Ondrel::Init(int32_t id, eCharacterType type, const std::string& faceAniControllerPath) {
  Super::Init(id, type, faceAniControllerPath);
  CloneShader =
      ResourceMgr::LoadFromAssetBundle<Look>("shader", "Shader/effect/fx_ondrel_evasion_skill.shader");
}

void Ondrel::HideAllClone() {
  Super::HideAllClone();
  using enum eActionCommand;
  // Without a second action system there is no summon to end.
  if (!actionSystem2) return;
  if (auto* summon = actionSystem2->GetAction<ActionSupporterOndrelSummon>(SupporterOndrelSummon))
    summon->ForceEnd();
}
