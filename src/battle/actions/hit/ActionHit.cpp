#include "battle/actions/hit/ActionHit.h"

REGISTER_CLASS(ActionHitBase)
REGISTER_CLASS(ActionHit)

void ActionHit::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = eActionCommand::Hit;
  cancelActionCommand = {eActionCommand::Defence};
}
