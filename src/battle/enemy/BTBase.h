#pragma once
// BTBase: the behaviour tree of a unit: it decides what one does whom nobody steers. Every start begins at
// its root.
//
// A tree is the text "AI/Shade.json" of the bundle "ai"; see content/README.md. A damaged one is told and
// left out: its unit then stands there.
//
// Whoever starts it may be called by the tree itself, so it takes its first step in the next frame.

#include <memory>

#include "core/prelude.h"

class BTNode;
class BTRoot;
class Unit;

class BTBase : public Component {
  CLASS(BTBase, Component)

  NESTED_ENUM(eTargetOnStart, int32_t, None = 0, Player = 1, OtherObject = 2)

  bool IsStop = false;  // from StopBT to the next start
  virtual bool LoadBT(const std::string& name);
  virtual void StartBT();
  virtual void StopBT();
  virtual Vec3 GetDirection() const;  // where its unit looks

  // --- Of its root
  eTargetOnStart targetOnStart = eTargetOnStart::None;  // whom it goes for from the start
  float attackImpossibleTime = 0;                       // seconds after it came in which it doesn't attack
  bool CheckAggro = false;                              // when hurt it turns on its attacker,
  float AggroHpPercentage = 0.6f;                       // with at most this share of its life,
  float AggroEndTime = 3;                               // for so many seconds

  BTBase();
  ~BTBase() override;
  void onPhysicsStep() override;

 private:
  Routine Run();

  Ref<Unit> mOwner_;
  std::unique_ptr<BTRoot> mBTRoot_;
  std::vector<class BTCoolTime*> coolTimes_;  // of the tree; their time goes on while it stands
  bool isStarted_ = false;                    // also when its routine has ended with its unit's appearance
};
