#include "battle/unit/Unit.h"

#include "assets/effects/EffectManager.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(Unit)
void Unit::Init(int32_t tableId, eCharacterType type, const std::string& faceAniControllerPath) {}
void Unit::LoadHUDUI() {}
void Unit::AddInputController() {}
void Unit::ChangeInputController(Unit* beforePlayer) {}
void Unit::Activate() {}
void Unit::Deactivate() {}
void Unit::Reborn() {}
void Unit::SetDie() {}
auto Unit::CommandAction(eActionCommand actionCommand, ActionParamPtr param) -> ActionBase* { return {}; }
void Unit::SetSpeed(float speed) {}
void Unit::SetSpeedRate(float aniSpeedRate, bool withAniSpeed, bool changeEffectSpeed) {}
void Unit::SetSpeedRateBySprint(float rate) {}
void Unit::SetTemporarySpeedRate(float rate) {}
void Unit::SetSpeedRateByBuff(float rate, bool withAniSpeed, bool changeEffectSpeed) {}
void Unit::SetSpeedRateByCalcBuff(eToExecuteType toExecuteType, bool withAniSpeed, bool changeEffectSpeed) {}
void Unit::RestoreSpeed() {}
void Unit::AddDirector(const std::string& key, Director* director) {}
auto Unit::PlayDirector(const std::string& key, Callback<void()> CallbackOnEnd2,
                        Callback<void()> CallbackOnEnd3, Callback<void()> CallbackOnEndLoopOnce) -> bool {
  return {};
}
auto Unit::HoldPlayDirector(const std::string& key, Callback<void()> CallbackOnEnd2,
                            Callback<void()> CallbackOnEnd3, Callback<void()> HoldCallbackOnEnd) -> bool {
  return {};
}
auto Unit::DeactivateDirector(const std::string& key) -> bool { return {}; }
auto Unit::GetDirector(const std::string& key) const -> Director* { return {}; }
auto Unit::GetDirectorDuration(const std::string& key) const -> float { return {}; }
auto Unit::GetHitValue(std::string_view name) -> eAnimation { return {}; }
void Unit::onCreated() {}
