#pragma once
// ActionPlayerMinionSummonMinion: a minion calls minions of its own, all at once; again when the last of them
// is gone.

#include "battle/actions/ActionBase.h"

class PlayerMinion;

class ActionPlayerMinionSummonMinion : public ActionBase {
  CLASS(ActionPlayerMinionSummonMinion, ActionBase)

  eAnimation AniSummon = eAnimation::None;
  FIELDS(AniSummon)

  void SetSuperPlayer(Unit* superOwner) { mSuperOwner_ = superOwner; }  // whom they all belong to

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void InitAfterOwnerInit() override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void onFrame() override;

 private:
  void SummonMinions();
  std::vector<Vec3> FreePlaces() const;

  Ref<Unit> mSuperOwner_;
  Ref<PlayerMinion> mOwnerMinion_;
  std::vector<Ref<PlayerMinion>> mListMinion_;
};
