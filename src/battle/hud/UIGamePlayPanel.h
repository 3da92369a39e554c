#pragma once
// UIGamePlayPanel: the screen of a fight. The world finds it by its name and keeps it as World::UIPlay before
// the first character is made; each one then shows itself here and binds the buttons.
//
// It hands on what it is told; what is seen are its parts, each with a header of its own. Numbers that
// fighters have are read from them in each frame.

#include "battle/hud/battle_controls.h"
#include "battle/hud/battle_panel.h"
#include "core/FComponent.h"
#include "engine/ui/label.h"

class ComboCounter;
class ScreenEffect;
class SkillCaptions;
class StageBoard;
class SupporterButton;
class TargetGauge;
class UltimateButton;
class WeaponChangeButton;
class WeaponSkillButton;

class UIGamePlayPanel : public FComponent, public BattlePanel {
  CLASS(UIGamePlayPanel, FComponent)

  BattleControls kControls;
  Ref<Panel> widgets;  // all that fades when nobody may act; what comes over the screen doesn't
  Ref<ScreenEffect> m_screenEffect;
  Ref<ComboCounter> kCombo;
  Ref<SkillCaptions> kCaptions;
  Ref<TargetGauge> kTarget;
  Ref<StageBoard> kStage;
  Ref<SceneObject> EffDashFlash;
  Ref<SceneObject> EffAtk;  // while an ultimate skill strengthens each blow
  FIELDS(kControls, widgets, m_screenEffect, kCombo, kCaptions, kTarget, kStage, EffDashFlash, EffAtk)

  void OnBtnPause();
  OPERATIONS(OnBtnPause)

  // --- The character that the user steers
  SceneObject* object() const override { return FComponent::object(); }
  const BattleControls* Controls() const override { return &kControls; }
  void SetPlayer(Player* player, const CardData* supporter) override;
  void ChangeWeapon(const WeaponData* putAway) override;
  void UpdateCombo(int32_t combo, bool ignoreTime) override;
  void InitSupporterCoolTime(bool) override { ContinueSupporterCoolTime(0); }
  void DecreaseSupporterCoolTimeInRealTime(float seconds) override;
  void ContinueSupporterCoolTime(float seconds) override;
  float GetSupporterCoolTime() const override;
  void ShowSupporterTalking(float seconds) override;
  void HideSupporterTalking() override;
  void ShowUSkillCoolTime(bool show) override;
  void UpdateUSkillCoolTime(float passed, float whole) override;
  void ShowDashFlash(bool show) override;
  void UpdateWeaponReferenceBattleOption(int32_t stackCount) override;

  // --- The boss
  void UpdateTargetHp(Unit* target, const std::string& name, float curHp, float hp) override;
  void UpdateTargetShield(float, float) override {}  // read with its life
  void ActiveTargetGauge(bool active, Unit* target) override;
  Unit* CurrentActiveTarget() const override;
  std::shared_ptr<sActiveIconInfo> AddTargetIcon(eBuffIconType type, float duration, bool flash) override;

  // --- The stage
  void UpdateTime(float seconds, bool withMilliseconds, bool isTimeLimit) override;
  void UpdateMonsterCount(int32_t count, int32_t goal) override;
  void ActiveNPCGauge(bool active, Unit* defended) override;
  void UpdateNPCGauge(float, float) override {}  // read from the one who is defended
  void ShowGold(int32_t count) override;

  // --- What comes over the screen
  void ShowNotice(const std::string& text, float seconds) override;
  void ShowNoticePictures(const std::vector<std::string>& sprites, bool ofSupporter) override;
  void HideNotice() override;
  void ShowBossWarning(float seconds) override;
  void ShowSkillName(Unit* owner, const std::vector<std::string>& names, eSkillNameType type) override;
  void ClearSkillNames() override;
  void PlayScreenEffect(int32_t effectId) override;
  void ShowFail() override {}
  void SetWidgetsAlpha(float alpha, bool includeSkillEff) override;
  float ShowUI(int32_t aniIndex) override;

  void onCreated() override;

 private:
  Ref<Player> player_;
  Ref<SupporterButton> supporter_;
  Ref<UltimateButton> ultimate_;
  Ref<WeaponSkillButton> weaponSkill_;
  Ref<WeaponChangeButton> otherWeapon_;
};
