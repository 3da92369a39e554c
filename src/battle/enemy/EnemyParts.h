#pragma once
// EnemyParts: a monster with pieces that fly off once its life, or that of the body it hangs on, falls below
// a share. Pieces that aim turn to its target, but hold still while it reacts to a hit.

#include "battle/enemy/Enemy.h"
#include "engine/audio/audio_clip.h"
#include "engine/model/aim_constraint.h"

// One of its pieces.
class Part : public Component {
  CLASS(Part, Component)

  Ref<SceneObject> psDestroy;  // a template
  FIELDS(psDestroy)

  void Init(Unit* owner);                             // back in its place
  void AddForce(const Vec3& originPos, float speed);  // off, away from there

  void onCreated() override;

 private:
  Ref<Unit> m_owner_;
  Ref<SceneObject> m_parent_;  // where it belongs
  Ref<RigidBody> m_rigidBody_;
  Ref<CapsuleCollider> m_capsuleCol_;
  std::vector<Ref<Material>> m_listMtrl_;
  Ref<ParticleSystem> m_psDestroy_;
};

class EnemyParts : public Enemy {
  CLASS(EnemyParts, Enemy)

  std::string boneName;  // of its parent, that it hangs on
  Ref<AudioClip> clipBlowUp;
  float blowUpHp = 0;     // per cent
  float blowUpPower = 5;  // metres a second
  FIELDS(boneName, clipBlowUp, blowUpHp, blowUpPower)

  bool hasParts() const { return !m_blowUp_; }
  void ActiveConstraints(bool active);
  void LockConstraints(bool locked);
  void InitParts(bool initChild);
  void HideParts() { ShowAll(false); }
  void ShowParts() { ShowAll(true); }

  void Init(int32_t tableId, eCharacterType type, const std::string& faceAniControllerPath) override;
  void SetParent(Enemy* parent) override;
  void Activate() override;
  void Deactivate() override;
  void OnDie() override;
  void Retarget() override;
  void onPhysicsStep() override;
  void onLateFrame() override;

 private:
  void BeginHit() { ActiveConstraints(false); }
  void EndHit() { ActiveConstraints(true); }
  void ShowAll(bool show);

  std::vector<Ref<Part>> m_parts_;
  std::vector<Ref<AimConstraint>> m_aimConsts_;
  std::vector<Quat> m_listAimRot_;  // as they stood when they were last switched
  bool m_activeConsts_ = false;
  bool m_blowUp_ = false;
};
