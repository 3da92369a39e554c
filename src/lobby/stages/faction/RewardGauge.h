#pragma once
// RewardGauge: how far something has come, with rewards on its way. Those that are reached can be taken one
// by one or all at once; whoever owns the gauge asks the server for them.
//
//   gauge->OnTake = {this, &UIX::TakeTargets};
//   gauge->Show({event->RewardGroupID, points, data.TgtRwdFlag, toNumber(Target::ALL_START_)});

#include "core/widgets/UIGaugeUnit.h"
#include "lobby/missions/UIGaugeRewardUnit.h"
#include "state/records/server.h"

class RewardGauge : public FUnit {
  CLASS(RewardGauge, FUnit)

  static constexpr size_t kMostTargets = 15;

  Ref<UIGaugeUnit> kGauge;
  Ref<UIGaugeRewardUnit> kTarget;      // copied for each of them, itself hidden
  Ref<SceneObject> kAllReceiveEffect;  // something can be taken
  Ref<SceneObject> kAllReceiveDisable;
  FIELDS(kGauge, kTarget, kAllReceiveEffect, kAllReceiveDisable)

  struct Progress {
    int32_t rewards = 0;   // Random.GroupID of the targets; each lies at its Value
    uint64_t reached = 0;  // so far
    uint32_t taken = 0;    // a bit for each target
    uint8_t firstBit = 0;  // that of the lowest one
  };
  void Show(const Progress& progress);
  void Clear();  // takes the targets away

  using Targets = std::vector<uint8_t>;  // by their bits
  Callback<void(Targets targets, SharedList<RewardData> rewards)> OnTake;

  void OnClick_AllReceive();
  OPERATIONS(OnClick_AllReceive)

  void onCreated() override;

 private:
  struct Target {
    const GameTable::Random::Param* row;
    uint8_t bit;
  };
  bool CanBeTaken(const Target& target) const;
  void AddTarget(const Target& target, float place);
  void TakeOne(const GameTable::Random::Param* reward, uint8_t bit);

  Progress progress_;
  std::vector<Target> targets_;  // the lowest one first
  std::vector<Ref<SceneObject>> marks_;
};
