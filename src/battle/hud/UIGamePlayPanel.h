#pragma once
// UIGamePlayPanel: the screen of a fight: life and skill points of the character that the user steers, the
// buttons, whom it fights, the combo, the clock, and what the stage has to say. The world finds it by its
// name and keeps it as World::UIPlay before the first character is made; each one then shows itself here and
// binds the buttons.
//
// Numbers are read from the fighters in each frame. What can't be read so, such as a combo that is over,
// comes through BattlePanel.

#include "battle/hud/battle_controls.h"
#include "battle/hud/battle_panel.h"
#include "core/FComponent.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "state/records/equipment.h"

class UIGamePlayPanel : public FComponent, public BattlePanel {
  CLASS(UIGamePlayPanel, FComponent)

  struct Gauge {
    Ref<ImageWidget> fill;
    Ref<ImageWidget> lost;  // what was just lost, follows a bit later
    FIELDS(fill, lost)
    void Set(float share);
  };
  struct CoolTime {
    Ref<ImageWidget> cover;
    Ref<Label> seconds;
    FIELDS(cover, seconds)
    void Show(float left, float whole);
  };

  BattleControls kControls;
  Ref<Picture> kFace;
  Gauge kLife, kShield;
  Ref<Label> kLifeText;
  std::vector<Ref<ImageWidget>> kPoints;  // each an equal share of what the ultimate skill costs
  Ref<Label> kGold;
  Ref<SceneObject> kUltimateReady, kWeaponReady, kSupporterReady, kDashFlash;
  Ref<Picture> kSupporter, kOtherWeapon;
  CoolTime kSupporterCoolTime, kWeaponCoolTime;
  Ref<SceneObject> kTarget;
  Ref<Label> kTargetName;
  Gauge kTargetLife, kTargetShield;
  Ref<Widget> kCombo;
  Ref<Label> kComboCount;
  Ref<Label> kSkillName;
  Ref<Widget> kDefended;  // whom the stage asks to defend
  Gauge kDefendedLife;
  Ref<Label> kTime;
  Ref<Label> kMonsterCount;
  Ref<Widget> kNotice;
  Ref<Label> kNoticeText;
  Ref<Widget> kBossWarning;
  FIELDS(kControls, kFace, kLife, kShield, kLifeText, kPoints, kGold, kUltimateReady, kWeaponReady,
         kSupporterReady, kDashFlash, kSupporter, kOtherWeapon, kSupporterCoolTime, kWeaponCoolTime, kTarget,
         kTargetName, kTargetLife, kTargetShield, kCombo, kComboCount, kSkillName, kDefended, kDefendedLife,
         kTime, kMonsterCount, kNotice, kNoticeText, kBossWarning)

  void OnBtnWpnSkill();
  void OnBtnSupporter();
  void OnBtnChangeWeapon();
  void OnBtnPause();
  OPERATIONS(OnBtnWpnSkill, OnBtnSupporter, OnBtnChangeWeapon, OnBtnPause)

  float CurSupporterCoolTime = 0;  // seconds that are left

  // --- BattlePanel
  SceneObject* object() const override { return FComponent::object(); }
  const BattleControls* Controls() const override { return &kControls; }
  void SetPlayer(Player* player, const CardData* supporter) override;
  void ChangeWeapon(const WeaponData* putAway) override;
  void UpdateCombo(int32_t combo, bool ignoreTime) override;
  void InitSupporterCoolTime(bool) override { CurSupporterCoolTime = 0; }
  void DecreaseSupporterCoolTimeInRealTime(float seconds) override;
  void ShowGold(int32_t count) override;
  void UpdateTargetHp(Unit* target, const std::string& name, float curHp, float hp) override;
  void UpdateTargetShield(float, float) override {}  // read with its life
  void ActiveTargetGauge(bool active, Unit* target) override;
  Unit* CurrentActiveTarget() const override { return boss_; }
  void ShowSkillName(Unit* owner, const std::vector<std::string>& names, int32_t skillNameType) override;
  void UpdateWeaponReferenceBattleOption(int32_t) override {}
  void ShowFail() override {}
  void SetWidgetsAlpha(float alpha, bool includeSkillEff) override;
  void ShowDashFlash(bool show) override;
  float GetSupporterCoolTime() const override { return CurSupporterCoolTime; }
  void ContinueSupporterCoolTime(float seconds) override { CurSupporterCoolTime = seconds; }

  // --- What the stage says
  void ActiveNPCGauge(bool active, Unit* defended) override;
  void UpdateNPCGauge(float curHp, float hp) override;
  void UpdateTime(float seconds, bool withMilliseconds, bool isTimeLimit) override;
  void UpdateMonsterCount(int32_t count, int32_t goal) override;
  void ShowNotice(const std::string& text, float seconds) override;
  void HideNotice() override;
  void ShowBossWarning(float seconds) override;
  float ShowUI(int32_t aniIndex) override;

  void onCreated() override;
  void onFrame() override;
  void onPhysicsStep() override;

 private:
  bool MayPress(int32_t lock) const;  // the fight goes on, and nothing holds this button
  void UseSupporter();
  void ShowPlayer();
  void ShowTarget();
  void HideBossWarning() { setActive(kBossWarning, false); }

  Ref<Player> player_;
  Ref<Unit> boss_;  // else the player's own target is shown
  Ref<Unit> shownTarget_;
  float supporterCoolTime_ = 0, wholeSupporterCoolTime_ = 0;  // of the card; of this time
  float weaponCoolTime_ = 0;
};
