/*
 * Fills a hit record in one go, whether it is new or used again.
 */
#include "battle/actions/action_params.h"

#include "battle/unit/Unit.h"

void ActionParamHit::Set(Unit* hitter, eBehaviour behaviour, float jumpPower, eHitDirection dir,
                         int32_t effId, bool isCritical, float aniCutFrameLength, eHitState state,
                         EAttackAttr attr) {
  attacker = hitter;
  attackerBehaviour = behaviour;
  attackerJumpPower = jumpPower;
  hitDir = dir;
  hitEffId = effId;
  critical = isCritical;
  attackerAniCutFrameLength = aniCutFrameLength;
  hitState = state;
  AtkAttr = attr;
  // A record filled again must not carry over the skip of its last hit.
  skip = false;
}
