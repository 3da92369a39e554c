/*
 * Runs what a charge needs whoever performs it: camera clips, charge effects and the tidying up
 * afterwards. OnStart clears the levels and plays the camera's way in, with the middle clip timed
 * to follow it. StartChargeAttack is the turning point: it sets mbStartAttack, and GiveUp, reached
 * from both OnEnd and OnCancel, reads that flag to tell whether the camera still has to go back.
 */
#include "battle/actions/attack/ActionChargeAttack.h"

#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "engine/effect/particle_system.h"

REGISTER_CLASS(ActionChargeAttack)

void ActionChargeAttack::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = eActionCommand::ChargingAttack;
  conditionActionCommand = {eActionCommand::Idle, eActionCommand::MoveByDirection, eActionCommand::Attack01};
  extraCondition = {eActionCondition::Grounded, eActionCondition::NoUsingSkill, eActionCondition::NoUsingQTE,
                    eActionCondition::NoUsingUSkill};
  superArmor = Unit::eSuperArmor::Lv1;
  SkipBOExecuteOnStart = ExplicitStartCoolTime = true;
  mCameraAniIn = CameraAni("ani_camera_character_chargeattack_in");
  mCameraAniDoing = CameraAni("ani_camera_character_chargeattack_middle");
  mCameraAniOut = CameraAni("ani_camera_character_chargeattack_out");
}

void ActionChargeAttack::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  m_chargeCount = m_beforeChargeCount = 0;
  mbStartAttack = false;
  PlayCameraAni(mCameraAniIn);
  if (mCameraAniIn) restart("PlayDoingCameraAni", PlayDoingCameraAni(mCameraAniIn->length));
}

void ActionChargeAttack::StartChargeAttack() {
  EndCameraAni();
  SkipConditionCheck = mbStartAttack = true;
  StartCoolTime();
  // Only when the start left them out; otherwise they would be executed twice.
  if (SkipBOExecuteOnStart) ExecuteStartOptions();
}

// --- What is seen

static void show(const Ref<ParticleSystem>& effect, bool shown) {
  if (effect) effect->object()->setActive(shown);
}

void ActionChargeAttack::PlayEffCharge(int32_t index) {
  // With three effects, index 1 shows the second and hides the others; -1 matches none and hides
  // them all.
  for (size_t i = 0; i < m_listPSCharge.size(); ++i)
    show(m_listPSCharge[i], static_cast<int32_t>(i) == index);
}

void ActionChargeAttack::StopAllEffCharge() {
  show(m_psStart, false);
  PlayEffCharge(-1);
}

// The camera is the user's: it goes along with whom he steers.
void ActionChargeAttack::PlayCameraAni(Clip* clip) {
  const World* world = World::Instance();
  InGameCamera* camera = world && world->Player == mOwnerPlayer ? world->InGameCamera.get() : nullptr;
  if (clip && camera && camera->Mode == InGameCamera::EMode::DEFAULT)
    camera->PlayAnimation(clip, nullptr, false);
}

Routine ActionChargeAttack::PlayDoingCameraAni(float delay) {
  co_await seconds(delay);
  if (!m_endUpdate) PlayCameraAni(mCameraAniDoing);
}

void ActionChargeAttack::EndCameraAni() {
  // Stopped first, or the middle clip could still start after the way out.
  stop("PlayDoingCameraAni");
  PlayCameraAni(mCameraAniOut);
}

// --- Its end

void ActionChargeAttack::GiveUp() {
  StopAllEffCharge();
  // StartChargeAttack has already sent the camera back, so this is due only if the blow never
  // began. The flag must be read before it is cleared below.
  if (!mbStartAttack) EndCameraAni();
  mbStartAttack = SkipConditionCheck = false;
}

void ActionChargeAttack::OnEnd() {
  Super::OnEnd();
  GiveUp();
}

void ActionChargeAttack::OnCancel() {
  Super::OnCancel();
  GiveUp();
}
