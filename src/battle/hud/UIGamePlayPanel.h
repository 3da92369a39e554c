#pragma once
// UIGamePlayPanel: the screen of a fight: the hero's life, points and combo, her buttons and the stick, the
// boss, the clock, and what the stage has to say.
//
// The battle tells it what changes; between two calls it only counts cool times.

#include "battle/hud/battle_controls.h"
#include "battle/hud/battle_panel.h"
#include "core/FComponent.h"
#include "core/widgets/UIGaugeUnit.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

class UIGamePlayPanel : public FComponent, public BattlePanel {
  CLASS(UIGamePlayPanel, FComponent)

  // --- The hero
  Ref<Picture> kPortraitTex;
  Ref<UIGaugeUnit> kHpUnit, kSpUnit;
  Ref<Label> kComboLabel, kGoldLabel;
  Ref<SceneObject> kCombo;

  // --- Her buttons
  Ref<Widget> kJoystick, kJoystickBg, kJoystickThumb;
  Ref<UIButtonPressing> btnAtk, btnDash;
  Ref<UIButton> btnUSkill, btnWpnSkill, btnSupporter, BtnWpnChange, BtnPause;
  Ref<Sprite> sprSupporterCoolTime;  // full while it isn't ready
  Ref<SceneObject> kUSkillReady, kDashFlash;

  // --- Whom she fights, and whom she defends
  Ref<SceneObject> kTarget, kNpc;
  Ref<Label> kTargetName;
  Ref<UIGaugeUnit> kTargetHpUnit, kTargetShieldUnit, kNpcHpUnit;

  // --- The stage
  Ref<Label> kTimeLabel, kMonsterCountLabel, kNoticeLabel, kSkillNameLabel;
  Ref<SceneObject> kNotice, kBossWarning;
  FIELDS(kPortraitTex, kHpUnit, kSpUnit, kComboLabel, kGoldLabel, kCombo, kJoystick, kJoystickBg, kJoystickThumb,
         btnAtk, btnDash, btnUSkill, btnWpnSkill, btnSupporter, BtnWpnChange, BtnPause, sprSupporterCoolTime,
         kUSkillReady, kDashFlash, kTarget, kNpc, kTargetName, kTargetHpUnit, kTargetShieldUnit, kNpcHpUnit,
         kTimeLabel, kMonsterCountLabel, kNoticeLabel, kSkillNameLabel, kNotice, kBossWarning)

  void OnBtnWpnSkill();
  void OnBtnSupporter();
  void OnBtnChangeWeapon();
  void OnBtnPause();
  OPERATIONS(OnBtnWpnSkill, OnBtnSupporter, OnBtnChangeWeapon, OnBtnPause)

  // --- As the battle sees it
  SceneObject* object() const override { return FComponent::object(); }
  void SetPlayer(Player* player, const CardData* supporter) override;
  const BattleControls* Controls() const override { return &controls_; }
  void InitPlayerHp(const Player& player) override { ShowHp(player); }
  void AddPlayerHp(const Player& player) override { ShowHp(player); }
  void SubPlayerHp(const Player& player) override { ShowHp(player); }
  void InitPlayerSp(const Player& player) override { ShowSp(player); }
  void AddPlayerSp(const Player& player) override { ShowSp(player); }
  void SubPlayerSp(const Player& player, float) override { ShowSp(player); }
  void DecreasePlayerSp(const Player& player, float) override { ShowSp(player); }
  void ShowWpnSkillBtn(bool hasWeaponSkill, bool active) override;
  void UpdateCombo(int32_t combo, bool ignoreTime) override;
  void InitSupporterCoolTime(bool stop) override;
  void DecreaseSupporterCoolTimeInRealTime(float seconds) override { coolTime_ -= seconds; }
  void ContinueSupporterCoolTime(float seconds) override;
  float GetSupporterCoolTime() const override { return std::max(0.0f, coolTime_); }
  void ShowGold(int32_t count) override;
  void ShowDashFlash(bool show) override;

  void UpdateTargetHp(Unit* target, const std::string& name, float curHp, float hp) override;
  void UpdateTargetShield(float curShield, float maxShield) override;
  void ActiveTargetGauge(bool active, Unit* target) override;
  Unit* CurrentActiveTarget() const override { return target_; }
  void ActiveNPCGauge(bool active, Unit* defended) override;
  void UpdateNPCGauge(float curHp, float hp) override;

  void UpdateTime(float seconds, bool withMilliseconds, bool isTimeLimit) override;
  void UpdateMonsterCount(int32_t count, int32_t goal) override;
  void ShowNotice(const std::string& text, float seconds) override;
  void HideNotice() override;
  void ShowBossWarning(float seconds) override;
  void ShowSkillName(Unit* owner, const std::vector<std::string>& names, int32_t skillNameType) override;
  void UpdateWeaponReferenceBattleOption(int32_t) override {}
  void ShowFail() override {}
  void SetWidgetsAlpha(float alpha, bool includeSkillEff) override;
  float ShowUI(int32_t aniIndex) override;

  void onShown() override;
  void onFrame() override;

 private:
  void ShowPortrait(const Player& player);
  void ShowHp(const Player& player);
  void ShowSp(const Player& player);
  void HideBossWarning();
  void HideSkillName();

  BattleControls controls_;
  Ref<Player> player_;
  Ref<Unit> target_;
  float supporterCoolTime_ = 0;  // seconds, the whole of it
  float coolTime_ = 0;           // what is left
};
