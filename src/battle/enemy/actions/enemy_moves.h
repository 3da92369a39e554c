#pragma once
// Ways to be somewhere else, and to bring others along. Those that vanish can't be hit meanwhile; whatever
// ends them makes them solid again.

#include "battle/enemy/actions/common_actions.h"

// Quick steps to a point behind the target, short of walls.
class ActionEnemySlide : public ActionEnemyBase {
  CLASS(ActionEnemySlide, ActionEnemyBase)
  void OnStart(ActionParamPtr param) override;
  void OnEnd() override;
  void OnCancel() override;

 protected:
  struct Way {
    Vec3 dir;
    float distance = 0;
  };
  Unit* Target() const;
  // As far as nothing is in the way; nothing for less than a metre.
  static Way Free(const Vec3& from, const Vec3& to);
  Way Behind(const Unit& target) const;
  Routine Slide(Way way, float duration);
  void Vanish(bool hidden);
  void Return();  // solid, and face to face

  Ref<UnitCollider> mTargetCollider;
};

class ActionEnemyDash : public ActionEnemyClip {  // the clip itself moves it
  CLASS(ActionEnemyDash, ActionEnemyClip)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
};

class ActionEnemyTeleport : public ActionEnemySlide {  // one sees it go
  CLASS(ActionEnemyTeleport, ActionEnemySlide)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  Routine UpdateAction() override;
};

class ActionEnemyTeleportForward : public ActionEnemySlide {  // gone, and back behind the target
  CLASS(ActionEnemyTeleportForward, ActionEnemySlide)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  Routine UpdateAction() override;
};

class ActionEnemyTeleportBack : public ActionEnemySlide {  // gone, and back at the far edge of the area
  CLASS(ActionEnemyTeleportBack, ActionEnemySlide)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  Routine UpdateAction() override;
  void OnEnd() override;
};

// Those of its row's MinionId come out around it. They are made once, and none comes while one is left.
class ActionEnemySummonMinion : public ActionEnemyBase {
  CLASS(ActionEnemySummonMinion, ActionEnemyBase)
  eAnimation AniSummon = eAnimation::Attack01;
  FIELDS(AniSummon)

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void InitAfterOwnerInit() override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void onFrame() override;

 private:
  void Summon();
  std::vector<Ref<Enemy>> mListMinion_;
};

class ActionEnemyUseBattleOption : public ActionEnemyBase {
  CLASS(ActionEnemyUseBattleOption, ActionEnemyBase)
  eAnimation StartAni = eAnimation::None;
  std::vector<Ref<SceneObject>> HideMeshes;  // for good
  FIELDS(StartAni, HideMeshes)

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
};

// The enemies of a row's MinionId, made and hidden.
std::vector<Ref<Enemy>> MakeMinions(const Enemy& owner);
// Out they come, each at another free place.
void PlaceMinions(const std::vector<Ref<Enemy>>& minions, const Unit& owner, std::vector<Vec3> places);
