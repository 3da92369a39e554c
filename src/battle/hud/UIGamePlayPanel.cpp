#include "battle/hud/UIGamePlayPanel.h"

#include "assets/ResourceMgr.h"
#include "assets/config/battle_config.h"
#include "battle/buffs/options/option_sources.h"
#include "battle/events/EventMgr.h"
#include "battle/player/Player.h"
#include "battle/world/World.h"
#include "core/FManager.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIGamePlayPanel)
SCREEN_LAYOUT(UIGamePlayPanel, {.scenes = {"Stage"}, .values = {{"Type", "Fixed"}, {"kPopupGoodsType", "EXCEPT"}}})

static void show(Component* part, bool isShown) {
  if (part) part->object()->setActive(isShown);
}
static void show(SceneObject* part, bool isShown) {
  if (part) part->setActive(isShown);
}
static float share(float value, float whole) { return whole > 0 ? clamp(value / whole, 0, 1) : 0; }

// --- The hero

void UIGamePlayPanel::onShown() {
  Super::onShown();
  controls_ = {.joystick = kJoystick,
               .joystickBg = kJoystickBg,
               .joystickThumb = kJoystickThumb,
               .btnAtk = btnAtk,
               .btnDash = btnDash,
               .btnUSkill = btnUSkill,
               .btnWpnSkill = btnWpnSkill,
               .btnSupporter = btnSupporter,
               .BtnWpnChange = BtnWpnChange,
               .BtnPause = BtnPause,
               .OnBtnWpnSkill = {this, &UIGamePlayPanel::OnBtnWpnSkill},
               .OnBtnSupporter = {this, &UIGamePlayPanel::OnBtnSupporter},
               .OnBtnChangeWeapon = {this, &UIGamePlayPanel::OnBtnChangeWeapon}};
  for (SceneObject* part : {kTarget.get(), kNpc.get(), kNotice.get(), kBossWarning.get(), kCombo.get(), kUSkillReady.get(),
                            kDashFlash.get()})
    show(part, false);
  show(kMonsterCountLabel, false);
  show(kSkillNameLabel, false);
}

void UIGamePlayPanel::SetPlayer(Player* player, const CardData* supporter) {
  player_ = player;
  supporterCoolTime_ = supporter && supporter->TableData ? static_cast<float>(supporter->TableData->CoolTime) : 0;
  show(btnSupporter, supporter != nullptr);
  if (!player) return;
  show(BtnWpnChange, player->HasSubWeapon());
  ShowPortrait(*player);
  ShowHp(*player);
  ShowSp(*player);
}

void UIGamePlayPanel::ShowPortrait(const Player& player) {
  const auto hero = player.charData;
  if (!kPortraitTex || !hero || !hero->TableData) return;
  kPortraitTex->setTexture(ResourceMgr::LoadFromAssetBundle<Texture>(
      "icon", format("Icon/Char/ListSlot/ListSlot_{0}_{1}.png", hero->TableData->Icon, hero->EquipCostumeID)));
}

void UIGamePlayPanel::ShowHp(const Player& player) {
  if (player_ != &player || !kHpUnit) return;
  kHpUnit->InitGaugeUnit(share(player.curHp, player.maxHp), 1);
  kHpUnit->SetText(format("{0:0}", std::max(0.0f, player.curHp)));
}

void UIGamePlayPanel::ShowSp(const Player& player) {
  if (player_ != &player || !kSpUnit) return;
  const float part = share(player.curSp, GameInfo::Instance()->BattleConfig->USMaxSP);
  kSpUnit->InitGaugeUnit(part, 0);
  show(kUSkillReady, part >= 1);
}

void UIGamePlayPanel::UpdateCombo(int32_t combo, bool /*ignoreTime*/) {
  show(kCombo, combo > 1);
  if (kComboLabel) kComboLabel->setText(format("{0}", combo));
}

void UIGamePlayPanel::ShowGold(int32_t count) {
  if (kGoldLabel) kGoldLabel->setText(format("{0:#,0}", count));
}

// --- Her buttons

void UIGamePlayPanel::ShowWpnSkillBtn(bool hasWeaponSkill, bool active) {
  show(btnWpnSkill, hasWeaponSkill);
  if (btnWpnSkill) btnWpnSkill->setEnabled(active);
}
void UIGamePlayPanel::ShowDashFlash(bool isShown) { show(kDashFlash, isShown); }

void UIGamePlayPanel::OnBtnWpnSkill() {
  if (player_)
    EventMgr::Instance()->SendEvent(eEventSubject::Self, eEventType::EVENT_PLAYER_INPUT_WEAPON_SKILL, player_);
}

void UIGamePlayPanel::OnBtnSupporter() {
  if (!player_ || coolTime_ > 0 || !player_->boSupporter || !player_->boSupporter->HasActiveSkill()) return;
  if (player_->isPause || !player_->UseSupporterActiveSkill()) return;
  coolTime_ = supporterCoolTime_;
}

void UIGamePlayPanel::OnBtnChangeWeapon() {
  if (player_ && player_->HasSubWeapon()) player_->ChangeWeapon(false);
}

void UIGamePlayPanel::OnBtnPause() {
  World* world = World::Instance();
  if (!world || world->IsOver()) return;
  world->Pause(true, true, nullptr, false);
  if (FManager* screens = manager()) screens->ShowUI("GamePausePopup");
}

void UIGamePlayPanel::InitSupporterCoolTime(bool stop) { coolTime_ = stop ? 0 : supporterCoolTime_; }
void UIGamePlayPanel::ContinueSupporterCoolTime(float seconds) {
  if (seconds > 0) coolTime_ = seconds;
}

void UIGamePlayPanel::onFrame() {
  Super::onFrame();
  const World* world = World::Instance();
  const bool isHeld = !world || world->IsPause || (player_ && player_->HoldSupporterSkillCoolTime);
  if (coolTime_ > 0 && !isHeld) coolTime_ -= time::delta();
  if (sprSupporterCoolTime) sprSupporterCoolTime->setFill(share(coolTime_, supporterCoolTime_));
}

// --- Whom she fights, and whom she defends

void UIGamePlayPanel::ActiveTargetGauge(bool active, Unit* target) {
  if (target) target_ = target;
  if (!active) target_ = nullptr;
  show(kTarget, active && target_ && target_->curHp > 0);
}

void UIGamePlayPanel::UpdateTargetHp(Unit* target, const std::string& name, float curHp, float hp) {
  ActiveTargetGauge(curHp > 0, target);
  if (kTargetName) kTargetName->setText(name);
  if (kTargetHpUnit) kTargetHpUnit->InitGaugeUnit(share(curHp, hp), 0);
  show(kTargetShieldUnit, target && target->maxShield > 0);
}
void UIGamePlayPanel::UpdateTargetShield(float curShield, float maxShield) {
  show(kTargetShieldUnit, maxShield > 0);
  if (kTargetShieldUnit) kTargetShieldUnit->InitGaugeUnit(share(curShield, maxShield), 0);
}

void UIGamePlayPanel::ActiveNPCGauge(bool active, Unit* defended) {
  show(kNpc, active);
  if (defended) UpdateNPCGauge(defended->curHp, defended->maxHp);
}
void UIGamePlayPanel::UpdateNPCGauge(float curHp, float hp) {
  if (kNpcHpUnit) kNpcHpUnit->InitGaugeUnit(share(curHp, hp), 0);
}

// --- The stage

void UIGamePlayPanel::UpdateTime(float seconds, bool withMilliseconds, bool isTimeLimit) {
  if (!kTimeLabel) return;
  const int32_t whole = toInt(seconds), hundredths = toInt((seconds - static_cast<float>(whole)) * 100);
  const std::string clock = format("{0:00}:{1:00}", whole / 60, whole % 60);
  kTimeLabel->setText(withMilliseconds ? format("{0}.{1:00}", clock, hundredths) : clock);
  constexpr float kHurry = 10;
  constexpr Color kWhite{1, 1, 1, 1}, kRed{1, 0.35f, 0.43f, 1};
  kTimeLabel->setColor(isTimeLimit && seconds <= kHurry ? kRed : kWhite);
}

void UIGamePlayPanel::UpdateMonsterCount(int32_t count, int32_t goal) {
  show(kMonsterCountLabel, true);
  if (kMonsterCountLabel) kMonsterCountLabel->setText(format("{0}/{1}", count, goal));
}

void UIGamePlayPanel::ShowNotice(const std::string& text, float duration) {
  show(kNotice, true);
  if (kNoticeLabel) kNoticeLabel->setText(text);
  cancelLater(&UIGamePlayPanel::HideNotice);
  if (duration > 0) callLater(&UIGamePlayPanel::HideNotice, duration);
}
void UIGamePlayPanel::HideNotice() { show(kNotice, false); }

void UIGamePlayPanel::ShowBossWarning(float duration) {
  show(kBossWarning, true);
  callLater(&UIGamePlayPanel::HideBossWarning, duration);
}
void UIGamePlayPanel::HideBossWarning() { show(kBossWarning, false); }

void UIGamePlayPanel::ShowSkillName(Unit* /*owner*/, const std::vector<std::string>& names, int32_t /*type*/) {
  if (names.empty() || !kSkillNameLabel) return;
  kSkillNameLabel->setText(names.front());
  show(kSkillNameLabel, true);
  cancelLater(&UIGamePlayPanel::HideSkillName);
  callLater(&UIGamePlayPanel::HideSkillName, 1.5f);
}
void UIGamePlayPanel::HideSkillName() { show(kSkillNameLabel, false); }

void UIGamePlayPanel::SetWidgetsAlpha(float alpha, bool /*includeSkillEff*/) {
  if (auto* panel = get<Panel>()) panel->setAlpha(alpha);
}

float UIGamePlayPanel::ShowUI(int32_t /*aniIndex*/) {
  SetUIActive(true, true);
  SetWidgetsAlpha(1, true);
  return GetOpenAniTime();
}
