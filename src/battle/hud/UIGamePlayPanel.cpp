/*
 * Passes what the fight reports to the part of the screen that shows it, and keeps hardly any
 * state itself beyond the steered player and the buttons. Those buttons are looked up once in
 * onCreated, which also fills the handlers in kControls, so it has to run before Controls is used
 * for binding. SetPlayer then gives the character to the parts and clears what belonged to the one
 * before. Parts may be absent: a call for one of them then does nothing, or gives 0 or null.
 */
#include "battle/hud/UIGamePlayPanel.h"

#include "assets/audio/VoiceMgr.h"
#include "assets/config/battle_config.h"
#include "battle/hud/ScreenEffect.h"
#include "battle/hud/SupporterButton.h"
#include "battle/hud/battle_buttons.h"
#include "battle/hud/combo_counter.h"
#include "battle/hud/skill_captions.h"
#include "battle/hud/stage_board.h"
#include "battle/hud/target_gauge.h"
#include "battle/world/World.h"
#include "core/AppMgr.h"
#include "core/FManager.h"
#include "core/input/BaseCustomInput.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIGamePlayPanel)
SCREEN_LAYOUT(UIGamePlayPanel,
              {.scenes = {"Stage"}, .values = {{"Type", "Fixed"}, {"kPopupGoodsType", "EXCEPT"}}})

void UIGamePlayPanel::onCreated() {
  Super::onCreated();
  supporter_ = getInChildren<SupporterButton>();
  ultimate_ = getInChildren<UltimateButton>();
  weaponSkill_ = getInChildren<WeaponSkillButton>();
  otherWeapon_ = getInChildren<WeaponChangeButton>();
  // Whoever binds the controls gets these handlers through kControls, so a press goes straight to
  // the button's own method and not through this screen. Where a button is absent, its handler
  // stays as it was.
  if (weaponSkill_) kControls.OnBtnWpnSkill = {weaponSkill_.get(), &WeaponSkillButton::OnBtnWpnSkill};
  if (supporter_) kControls.OnBtnSupporter = {supporter_.get(), &SupporterButton::OnBtnSupporter};
  if (otherWeapon_)
    kControls.OnBtnChangeWeapon = {otherWeapon_.get(), &WeaponChangeButton::OnBtnChangeWeapon};
}

// --- The character that the user steers

void UIGamePlayPanel::SetPlayer(Player* player, const CardData*) {
  player_ = player;
  for (auto* part : object()->getAllInChildren<HeroPart>()) part->SetPlayer(player);
  // With no target named, this empties the gauge whoever is on it, so the former character's
  // opponent doesn't stay there.
  ActiveTargetGauge(false, nullptr);
  UpdateWeaponReferenceBattleOption(0);
  ShowGold(player ? player->goldCount : 0);
}

void UIGamePlayPanel::ChangeWeapon(const WeaponData* putAway) {
  if (!otherWeapon_) return;
  otherWeapon_->Offer(putAway);
  otherWeapon_->StartCoolTime();
  // The stacks shown so far were counted for the weapon that is now put away.
  UpdateWeaponReferenceBattleOption(0);
}

void UIGamePlayPanel::UpdateCombo(int32_t combo, bool ignoreTime) {
  constexpr float kFade = 0.7f;
  if (!kCombo) return;
  // A hidden screen drops the count at once, without the fade, and returns before the supporter
  // could speak about it.
  if (!isShown()) return kCombo->HideCombo();
  if (combo < 1) return kCombo->FadeHideCombo(kFade);
  kCombo->ShowCombo(combo, ignoreTime);
  const auto& spokenAt = battleConfig().PlaySupporterVoiceByComboCnt;
  for (size_t i = 0; i < spokenAt.size(); ++i)
    if (spokenAt[i] == combo && supporter_)
      supporter_->Say(eVOICESUPPORTER::Combo, static_cast<int32_t>(i) + 1);
}

void UIGamePlayPanel::ContinueSupporterCoolTime(float seconds) {
  if (supporter_) supporter_->SetCoolTime(seconds);
}
void UIGamePlayPanel::DecreaseSupporterCoolTimeInRealTime(float seconds) {
  // SetCoolTime stops at 0, so taking 8 seconds from a wait of 5 leaves the button ready and no
  // debt for the next call.
  ContinueSupporterCoolTime(GetSupporterCoolTime() - seconds);
}
float UIGamePlayPanel::GetSupporterCoolTime() const { return supporter_ ? supporter_->GetCoolTime() : 0; }

void UIGamePlayPanel::ShowSupporterTalking(float seconds) {
  // A bubble is started only on a button that is shown; hiding it below needs no such test.
  if (supporter_ && supporter_->isShown()) supporter_->ShowTalking(seconds);
}
void UIGamePlayPanel::HideSupporterTalking() {
  if (supporter_) supporter_->HideTalking();
}

// Who is transformed neither dashes nor uses a weapon's skill.
void UIGamePlayPanel::ShowUSkillCoolTime(bool show) {
  // The parts change together here, so each call with true needs a later one with false, or dash
  // and weapon skill stay hidden.
  if (ultimate_) ultimate_->SetTransformed(show);
  if (EffAtk) EffAtk->setActive(show);
  setActive(kControls.btnDash, !show);
  setActive(kControls.btnWpnSkill, !show);
}
void UIGamePlayPanel::UpdateUSkillCoolTime(float passed, float whole) {
  if (ultimate_) ultimate_->SetCoolTime(passed, whole);
}

void UIGamePlayPanel::ShowDashFlash(bool show) {
  if (EffDashFlash) EffDashFlash->setActive(show);
}
void UIGamePlayPanel::UpdateWeaponReferenceBattleOption(int32_t stackCount) {
  if (weaponSkill_) weaponSkill_->ShowStacks(stackCount);
}

// --- The boss

void UIGamePlayPanel::UpdateTargetHp(Unit* target, const std::string&, float, float) {
  if (kTarget) kTarget->Show(target);
}
void UIGamePlayPanel::ActiveTargetGauge(bool active, Unit* target) {
  // A request to hide counts if it names nobody or the unit that is on the gauge. While A is
  // shown, a late request to hide B changes nothing; a request to show B replaces A.
  if (kTarget && (active || !target || target == kTarget->Current()))
    kTarget->Show(active ? target : nullptr);
}
Unit* UIGamePlayPanel::CurrentActiveTarget() const { return kTarget ? kTarget->Current() : nullptr; }

std::shared_ptr<sActiveIconInfo> UIGamePlayPanel::AddTargetIcon(eBuffIconType type, float duration,
                                                                bool flash) {
  // Gives null where there is no gauge, so a caller has to test the icon before it changes it.
  return kTarget ? kTarget->AddIcon(type, duration, flash) : nullptr;
}

// --- The stage

void UIGamePlayPanel::UpdateTime(float seconds, bool withMilliseconds, bool isTimeLimit) {
  if (kStage) kStage->UpdateTime(seconds, withMilliseconds, isTimeLimit);
}
void UIGamePlayPanel::UpdateMonsterCount(int32_t count, int32_t goal) {
  if (kStage) kStage->UpdateMonsterCount(count, goal);
}
void UIGamePlayPanel::ActiveNPCGauge(bool active, Unit* defended) {
  // An inactive gauge is told as nobody defended, whoever was passed along.
  if (kStage) kStage->ShowDefended(active ? defended : nullptr);
}
void UIGamePlayPanel::ShowGold(int32_t count) {
  if (kStage) kStage->ShowGold(count);
}

// --- What comes over the screen

void UIGamePlayPanel::ShowNotice(const std::string& text, float seconds) {
  if (m_screenEffect) m_screenEffect->ShowHUD(text, seconds);
}
void UIGamePlayPanel::ShowNoticePictures(const std::vector<std::string>& sprites, bool ofSupporter) {
  // The picture is borrowed from the supporter's button, so it is the one that SetPlayer put
  // there. Without that button the notice gets its sprites and a null picture.
  const Picture* supporter = ofSupporter && supporter_ ? supporter_->kPicture.get() : nullptr;
  if (m_screenEffect) m_screenEffect->ShowHUDPictures(sprites, supporter ? supporter->texture() : nullptr);
}
void UIGamePlayPanel::HideNotice() {
  if (m_screenEffect) m_screenEffect->HideHUD();
}
void UIGamePlayPanel::ShowBossWarning(float seconds) {
  if (m_screenEffect) m_screenEffect->ShowBossWarning(seconds);
}
void UIGamePlayPanel::PlayScreenEffect(int32_t effectId) {
  // Unlike notices, an effect that comes while the screen is hidden is dropped and not played
  // later.
  if (m_screenEffect && isShown()) m_screenEffect->PlayConnectCommonEffect(effectId);
}

void UIGamePlayPanel::ShowSkillName(Unit* owner, const std::vector<std::string>& names, eSkillNameType type) {
  // Other fighters' skills are reported here too; names are shown just for the character that is
  // steered.
  if (names.empty() || owner != player_) return;
  // A weapon's skill shows its first name alone, over the screen. If there is no screen effect, it
  // falls through to the captions, which get the whole list.
  if (type == eSkillNameType::Weapon && m_screenEffect)
    return m_screenEffect->ShowWpnSkillName(names.front());
  if (kCaptions) kCaptions->ShowSkillName(names);
}
void UIGamePlayPanel::ClearSkillNames() {
  // A weapon's name that is already over the screen is not touched by this and runs to its end.
  if (kCaptions) kCaptions->ClearSkillNameQueue();
}

void UIGamePlayPanel::SetWidgetsAlpha(float alpha, bool) {
  // Notices and effects lie outside these widgets, so they can still be read while the controls
  // are faded out.
  if (widgets) widgets->setAlpha(alpha);
}

float UIGamePlayPanel::ShowUI(int32_t /*aniIndex*/) {
  // Buttons have got the hints of keys when they were bound.
  if (BaseCustomInput* input = AppMgr::Instance()->CustomInput) input->ShowBattleKeys(!input->UseGamePad());
  SetUIActive(true, true);
  // A fade from before the screen was hidden would otherwise leave the controls dim or invisible.
  SetWidgetsAlpha(1, true);
  return GetOpenAniTime();
}

void UIGamePlayPanel::OnBtnPause() {
  const World* world = World::Instance();
  FManager* screens = FManager::Current();
  // A fight that is over or already paused opens no popup, so pressing twice doesn't stack a
  // second pause.
  if (world && screens && !world->IsOver() && !world->IsPause) screens->ShowUI("GameStoryPausePopup", false);
}
