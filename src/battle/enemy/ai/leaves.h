#pragma once
// What trees do: command actions, wait, choose targets, and press the buttons of fighters whom nobody steers.

#include "battle/actions/action_params.h"
#include "battle/enemy/ai/BTNode.h"

class BTAction : public BTNode {
 public:
  eActionCommand mActionCommand = eActionCommand::None;
  ActionParamAI mParam;  // copied for each command
  Routine Invoke(BTRoot& root) override;
};

class BTRemoveAction : public BTNode {
 public:
  eActionCommand actionCommand = eActionCommand::None;
  Routine Invoke(BTRoot& root) override;
};

class BTHangingAround : public BTNode {
 public:
  ActionParamHangingAround m_param;
  Routine Invoke(BTRoot& root) override;
};

class BTCallFunc : public BTNode {
 public:
  NESTED_ENUM(eOwnerCallFunc, int32_t, None = 0, SetTargetToPlayer = 1, SetTargetToOtherObject = 2)
  eOwnerCallFunc m_eCallFunc = eOwnerCallFunc::None;
  Routine Invoke(BTRoot& root) override;
};

// Lets what follows through once in so many seconds of the unit's time. The time goes on while the tree
// stands.
class BTCoolTime : public BTNode {
 public:
  float m_coolTime = 0;
  Routine Invoke(BTRoot& root) override;
  void Step(float seconds) {
    if (m_start_) m_curTime_ += seconds;
  }

 private:
  float m_curTime_ = 0;
  bool m_start_ = false;
};

class BTWaitAction : public BTNode {
 public:
  Routine Invoke(BTRoot& root) override;
};

// The hands of a hero whom nobody steers: a direction of the stick and a button.
class BTInput : public BTNode {
 public:
  NESTED_ENUM(eButtonType, int32_t, None = 0, Attack = 1, AttackHold = 2, StartCharge = 3, EndCharge = 4,
              Dash = 5, DashHold = 6, WeaponSkill = 7, USkill = 8, SupporterSkill = 9, TargetingAttack = 10,
              EndTargetingAttack = 11)

  eDirection mDirection = eDirection::None;
  eButtonType mButton = eButtonType::None;
  bool mbRepeat = false;  // as long as its action plays
  float mWaitTime = 0;    // seconds behind a press
  std::string mWaitAni;   // waits for its length after an attack; Attack01 to Attack05 are those of the combo
  std::string mWaitCutFrame;  // or for its cut frame
  float mHeighest = 0;        // of its jump, that it waits for
  float mMinChargeTime = 0;
  float mMaxChargeTime = 0;
  Routine Invoke(BTRoot& root) override;

 private:
  Routine Press();
  Routine WaitBehind();
  Routine Wait(float duration);
  float AttackWait() const;
  float ChargeTime() const;
  eAnimation GetWaitAni(const std::string& aniName) const;
  void StartWpnSkill();
  void StartSupporterSkill();
  bool mEndLoop_ = false;  // it walks on, and so presses no more
};
