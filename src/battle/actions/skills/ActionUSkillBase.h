#pragma once
// ActionUSkillBase: the ultimate skill of a character. All others stand still while its cut-scene plays in
// the middle of the area; then one great hit strikes everybody, at a moment of an effect before the camera.
//
// The action itself ends with the cut-scene. What follows runs on and gives back units, buttons and camera at
// the hit: so the effect has to last longer than mHitTime.

#include "battle/actions/ActionBase.h"

class Director;
class Player;

class ActionUSkillBase : public ActionBase {
  CLASS(ActionUSkillBase, ActionBase)

  virtual void ForceEnd(bool /*cancelCurAction*/) {}

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnEnd() override;

 protected:
  virtual void LoadEffect() {}  // each character: the two effects below
  virtual Routine EndUSkill();

  int32_t mTableId = 0;  // the skill's row, set by each character before Init; its Value1 multiplies the hit
  int32_t mCameraEffId = 0;
  int32_t mGroundEffId = 0;
  float mHitTime = 1;  // seconds into the effect
  Vec3 mCenterPos;     // amid the enemies
  Ref<Player> mOwnerPlayer;
  const sheets::CharacterSkillPassive::Param* mParam = nullptr;  // null for a missing row

  // --- After the cut-scene
  void ReturnToFight();  // all stand still, and the camera looks at them
  void GoOn();           // they move again, and buttons work
  void ResetBT();
  float Power() const;  // of the hit

 private:
  void EndDirector();
  float PlayEffects();
  void Hit();

  std::shared_ptr<const GameTable> table_;  // that the row lies in
  AniEventPtr mAniEvt_;
  Ref<Director> mDirector_;
  struct Place {
    Vec3 position;
    Quat rotation;
  };
  std::optional<Place> before_;  // the cut-scene
};
