#pragma once
// The numbers that float over a unit when it loses or regains life. HUDResMgr keeps some of each and uses
// them again and again. Their looks and ways are tweens of their labels.

#include "assets/effects/HUDResMgr.h"
#include "engine/ui/label.h"

class UIDamageText : public DamageText {
  CLASS(UIDamageText, DamageText)

  Ref<Label> normalDamage, criticalDamage;
  Ref<Label> charDamage;  // to the player's side
  float durationTime_ = 1;
  FIELDS(normalDamage, criticalDamage, charDamage, durationTime_)

  void ShowDamage(BattleUnit* parent, bool isPlayer, bool critical, int32_t damage) override;
  void HideDamage() override;

  void onCreated() override;
  void onLateFrame() override;
  void onHidden() override { HideDamage(); }

 private:
  Ref<Label> shown_;
  Vec2 offset_;
};

class UIRecoveryText : public RecoveryText {
  CLASS(UIRecoveryText, RecoveryText)

  Ref<Label> lbChar;
  float durationTime_ = 1;
  FIELDS(lbChar, durationTime_)

  void ShowRecovery(BattleUnit* parent, bool isPlayer, int32_t recovery) override;

  void onCreated() override;
  void onLateFrame() override;
  void onHidden() override { Hide(); }

 private:
  void Hide();
  Vec2 offset_;
};

// Points for a hit in the shooting gallery, with the hits in a row. Its screen keeps some and takes a hidden
// one.
class UIScoreText : public Component {
  CLASS(UIScoreText, Component)

  Ref<Label> kScoreLb, kComboLb;
  float kDuration = 1;
  FIELDS(kScoreLb, kComboLb, kDuration)
  bool IsHide = true;

  void ShowScore(int32_t score, int32_t combo, const Vec3& pos);  // a place in the interface

  void onCreated() override { Hide(); }
  void onHidden() override { Hide(); }

 private:
  void Hide();
};
