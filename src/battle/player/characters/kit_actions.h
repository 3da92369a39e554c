#pragma once
// What some characters ask of actions of their own kits. Such an action derives from its base and from the
// interface here.

// Quenra's combo: the held attack button charges the blow that plays.
class ChargedCombo {
 public:
  virtual bool IsCharging() const = 0;
  virtual void StartCharging() = 0;
  virtual void EndCharging() = 0;

 protected:
  ~ChargedCombo() = default;
};

// Dorvane's combo goes over into another one after its last blow.
class ContinuedCombo {
 public:
  virtual bool IsAfterLastAttackCutFrame() const = 0;

 protected:
  ~ContinuedCombo() = default;
};

// Gromel's held attack fires beside the one that runs, and starts its cool time.
class AttackBeside {
 public:
  virtual void ManuallyStart() = 0;  // nothing without a target

 protected:
  ~AttackBeside() = default;
};

// Ebrisa's charged attack can be followed by another one.
class FollowedCharge {
 public:
  virtual void SetNextAttackDuringAttackAction() = 0;

 protected:
  ~FollowedCharge() = default;
};
