#pragma once
// ActionChargeAttack: gathers strength while the button is held, and strikes when it is let go. How it
// charges and strikes is told by each character; here lies what they share.
//
// Until StartChargeAttack it may be given up at no cost; from then on nothing replaces it.

#include "battle/actions/ActionSelectSkillBase.h"

namespace engine {
class ParticleSystem;
}

class ActionChargeAttack : public ActionSelectSkillBase {
  CLASS(ActionChargeAttack, ActionSelectSkillBase)

  Ref<ParticleSystem> effStart;                // templates of the characters
  std::vector<Ref<ParticleSystem>> effCharge;  // by level
  FIELDS(effStart, effCharge)

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  void OnEnd() override;
  void OnCancel() override;

 protected:
  virtual void StartChargeAttack();
  virtual void PlayEffCharge(int32_t index);  // the one of that level alone
  virtual void StopAllEffCharge();
  Routine PlayDoingCameraAni(float delay);

  int32_t m_chargeCount = 0, m_beforeChargeCount = 0;  // levels
  Ref<ParticleSystem> m_psStart;                       // made by the characters
  std::vector<Ref<ParticleSystem>> m_listPSCharge;
  Ref<UnitCollider> mTargetCollider;
  std::vector<Ref<Unit>> mListTarget;
  Ref<Clip> mCameraAniIn, mCameraAniDoing, mCameraAniOut;  // it comes nearer until the blow
  bool mbStartAttack = false;

 private:
  void PlayCameraAni(Clip* clip);
  void EndCameraAni();
  void GiveUp();
};
