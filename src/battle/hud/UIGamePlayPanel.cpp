#include "battle/hud/UIGamePlayPanel.h"

#include "assets/ResourceMgr.h"
#include "assets/config/battle_config.h"
#include "battle/actions/ActionSystem.h"
#include "battle/buffs/options/option_sources.h"
#include "battle/events/EventMgr.h"
#include "battle/player/Player.h"
#include "battle/world/World.h"
#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "core/widgets/tweens.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIGamePlayPanel)
SCREEN_LAYOUT(UIGamePlayPanel,
              {.scenes = {"Stage"}, .values = {{"Type", "Fixed"}, {"kPopupGoodsType", "EXCEPT"}}})

using Locks = InputController::ELockBtnFlag;

static const BattleConfig& config() { return *GameInfo::Instance()->BattleConfig; }

void UIGamePlayPanel::Gauge::Set(float share) {
  constexpr float kFall = 0.5f;  // of the whole in a second
  if (!fill) return;
  fill->setFill(share);
  if (lost) lost->setFill(std::max(fill->fill(), lost->fill() - kFall * time::delta()));
}

void UIGamePlayPanel::CoolTime::Show(float left, float whole) {
  if (cover) cover->setFill(whole > 0 ? left / whole : 0);
  if (seconds) seconds->setText(left > 0 ? format("{0:0}", std::ceil(left)) : "");
}

static void setIcon(Picture* picture, const std::string& path) {
  if (!picture) return;
  auto* texture = path.empty() ? nullptr : ResourceMgr::LoadFromAssetBundle<Texture>("icon", path);
  picture->setTexture(texture);
  picture->object()->setActive(texture);
}

void UIGamePlayPanel::onCreated() {
  Super::onCreated();
  kControls.OnBtnWpnSkill = {this, &UIGamePlayPanel::OnBtnWpnSkill};
  kControls.OnBtnSupporter = {this, &UIGamePlayPanel::OnBtnSupporter};
  kControls.OnBtnChangeWeapon = {this, &UIGamePlayPanel::OnBtnChangeWeapon};
}

// --- Whom it shows

void UIGamePlayPanel::SetPlayer(Player* player, const CardData* supporter) {
  player_ = player;
  boss_ = nullptr;
  const auto* card = supporter ? supporter->TableData : nullptr;
  supporterCoolTime_ = card ? static_cast<float>(card->CoolTime) : 0;
  CurSupporterCoolTime = weaponCoolTime_ = 0;
  setIcon(kSupporter, card ? "Icon/Item/" + card->Icon : "");
  setActive(kControls.btnSupporter, card);
  const auto other = player ? player->weapons[1].data : nullptr;
  setIcon(kOtherWeapon, other && other->TableData ? "Icon/Item/" + other->TableData->Icon : "");
  setActive(kControls.BtnWpnChange, other != nullptr);
  if (player && player->data) setIcon(kFace, "Icon/Set/Set_Chara_" + player->data->Icon);
  ShowGold(0);
}

void UIGamePlayPanel::onFrame() {
  if (player_ && GameInfo::Instance()->BattleConfig) ShowPlayer();
  ShowTarget();
}

void UIGamePlayPanel::ShowPlayer() {
  const Player& player = *player_;
  const float life = player.maxHp > 0 ? player.curHp / player.maxHp : 0;
  constexpr Color kWell{0.47f, 0.88f, 0.66f, 1}, kDanger{1, 0.35f, 0.43f, 1};
  kLife.Set(life);
  if (kLife.fill) kLife.fill->setColor(life <= config().DangerHpRatio ? kDanger : kWell);
  kShield.Set(player.maxShield > 0 ? player.curShield / player.maxShield : 0);
  if (kLifeText) kLifeText->setText(format("{0:0} / {1:0}", std::ceil(player.curHp), player.maxHp));

  const float perPoint = config().USUseSP / static_cast<float>(std::max<size_t>(kPoints.size(), 1));
  for (size_t i = 0; i < kPoints.size(); ++i)
    if (kPoints[i]) kPoints[i]->setFill(player.curSp / perPoint - static_cast<float>(i));

  const bool isFull = player.curSp >= config().USUseSP;
  const bool hasWeaponSkill = player.HasWeaponActiveSkill() && player.IsActiveWeaponSkill();
  const bool hasSupporter = player.boSupporter && player.boSupporter->HasActiveSkill();
  const auto light = [](SceneObject* ready, const Component* button, bool on) {
    if (ready) ready->setActive(on);
    auto* widget = button ? button->get<Widget>() : nullptr;
    if (widget) widget->setAlpha(on ? 1 : 0.5f);
  };
  light(kUltimateReady, kControls.btnUSkill, isFull);
  light(kWeaponReady, kControls.btnWpnSkill, hasWeaponSkill);
  light(kSupporterReady, kControls.btnSupporter, hasSupporter && CurSupporterCoolTime <= 0);
  kSupporterCoolTime.Show(CurSupporterCoolTime, wholeSupporterCoolTime_);
  kWeaponCoolTime.Show(weaponCoolTime_, config().WeaponChangeTime);
}

void UIGamePlayPanel::onPhysicsStep() {
  const World* world = World::Instance();
  if (!world || world->IsPause) return;
  weaponCoolTime_ = std::max(0.0f, weaponCoolTime_ - time::kPhysicsStep);
  if (player_ && !player_->HoldSupporterSkillCoolTime)
    CurSupporterCoolTime = std::max(0.0f, CurSupporterCoolTime - time::kPhysicsStep);
}

// --- Whom it fights

void UIGamePlayPanel::UpdateTargetHp(Unit* target, const std::string&, float curHp, float) {
  boss_ = curHp > 0 ? target : nullptr;
}
void UIGamePlayPanel::ActiveTargetGauge(bool active, Unit* target) {
  if (active)
    boss_ = target;
  else if (!target || boss_ == target)
    boss_ = nullptr;
}

void UIGamePlayPanel::ShowTarget() {
  Unit* target = boss_ ? boss_.get() : player_ ? player_->mainTarget.get() : nullptr;
  const bool isShown = target && target->curHp > 0 && target->IsActivate();
  if (kTarget) kTarget->setActive(isShown);
  if (!isShown) return;
  if (shownTarget_ != target) {
    shownTarget_ = target;
    for (const Gauge& gauge : {kTargetLife, kTargetShield})
      if (gauge.lost) gauge.lost->setFill(0);
  }
  if (kTargetName) FLocalizeString::SetLabel(kTargetName, target->tableName);
  kTargetLife.Set(target->maxHp > 0 ? target->curHp / target->maxHp : 0);
  if (kTargetShield.fill) setActive(kTargetShield.fill, target->maxShield > 0);
  kTargetShield.Set(target->maxShield > 0 ? target->curShield / target->maxShield : 0);
}

// --- Buttons

bool UIGamePlayPanel::MayPress(int32_t lock) const {
  const World* world = World::Instance();
  return world && !world->IsEndGame && !world->IsPause && player_ && !player_->isPause && player_->Input &&
         !player_->Input->isPause && (player_->Input->lockedButtons & lock) == 0;
}

void UIGamePlayPanel::OnBtnWpnSkill() {
  if (!MayPress(toNumber(Locks::WEAPON)) || !player_->HasWeaponActiveSkill() ||
      !player_->IsActiveWeaponSkill())
    return;
  const ActionBase* action = player_->actionSystem->peek();
  if (action && (ActionSystem::IsWeaponSkillAction(action->actionCommand) ||
                 ActionSystem::IsSkillAction(action->actionCommand)))
    return;
  EventMgr::Instance()->SendEvent(eEventSubject::Player, eEventType::EVENT_PLAYER_INPUT_WEAPON_SKILL,
                                  player_);
}

void UIGamePlayPanel::OnBtnSupporter() {
  if (!MayPress(toNumber(Locks::SUPPORTER)) || !player_->isGrounded || CurSupporterCoolTime > 0) return;
  if (!player_->boSupporter || !player_->boSupporter->HasActiveSkill()) return;
  wholeSupporterCoolTime_ = CurSupporterCoolTime =
      supporterCoolTime_ * clamp01(1 - player_->SupporterCoolTimeDecRate);
  callLater(&UIGamePlayPanel::UseSupporter, 0.2f);
}
void UIGamePlayPanel::UseSupporter() {
  if (player_) player_->UseSupporterActiveSkill();
}

void UIGamePlayPanel::OnBtnChangeWeapon() {
  if (!MayPress(0) || weaponCoolTime_ > 0 || !player_->HasSubWeapon() || player_->UsingUltimateSkill) return;
  const ActionBase* action = player_->actionSystem->peek();
  if (!action || action->actionCommand == eActionCommand::Idle ||
      action->actionCommand == eActionCommand::MoveByDirection)
    player_->ChangeWeapon(false);
}

void UIGamePlayPanel::OnBtnPause() {
  const World* world = World::Instance();
  FManager* screens = FManager::Current();
  if (world && screens && !world->IsOver() && !world->IsPause) screens->ShowUI("GamePausePopup");
}

// --- What is told

void UIGamePlayPanel::ChangeWeapon(const WeaponData* putAway) {
  if (!putAway || !putAway->TableData) return;
  setIcon(kOtherWeapon, "Icon/Item/" + putAway->TableData->Icon);
  weaponCoolTime_ = config().WeaponChangeTime;
}

void UIGamePlayPanel::UpdateCombo(int32_t combo, bool) {
  if (!kCombo) return;
  kCombo->object()->setActive(combo > 0);
  if (combo < 1) return;
  if (kComboCount) {
    kComboCount->setText(toText(combo));
    GameSupport::TweenerPlay(kComboCount->object());
  }
}

void UIGamePlayPanel::DecreaseSupporterCoolTimeInRealTime(float seconds) {
  CurSupporterCoolTime = std::max(0.0f, CurSupporterCoolTime - seconds);
}

void UIGamePlayPanel::ShowGold(int32_t count) {
  if (kGold) kGold->setText(toText(count));
}

void UIGamePlayPanel::ShowSkillName(Unit* owner, const std::vector<std::string>& names, int32_t) {
  if (!kSkillName || names.empty() || owner != player_) return;
  FLocalizeString::SetLabel(kSkillName, names.front());
  GameSupport::TweenerPlay(kSkillName->object());
}

void UIGamePlayPanel::SetWidgetsAlpha(float alpha, bool) {
  if (auto* panel = get<Panel>()) panel->setAlpha(alpha);
}

void UIGamePlayPanel::ShowDashFlash(bool show) {
  if (kDashFlash) kDashFlash->setActive(show);
}

// --- What the stage says

void UIGamePlayPanel::ActiveNPCGauge(bool active, Unit* defended) {
  setActive(kDefended, active);
  if (defended) UpdateNPCGauge(defended->curHp, defended->maxHp);
}
void UIGamePlayPanel::UpdateNPCGauge(float curHp, float hp) { kDefendedLife.Set(hp > 0 ? curHp / hp : 0); }

void UIGamePlayPanel::UpdateTime(float left, bool withMilliseconds, bool isTimeLimit) {
  if (!kTime) return;
  constexpr float kHurry = 10;
  constexpr Color kWhite{1, 1, 1, 1}, kRed{1, 0.35f, 0.43f, 1};
  const int32_t whole = toInt(left), hundredths = toInt((left - static_cast<float>(whole)) * 100);
  const std::string clock = format("{0:00}:{1:00}", whole / 60, whole % 60);
  kTime->setText(withMilliseconds ? format("{0}.{1:00}", clock, hundredths) : clock);
  kTime->setColor(isTimeLimit && left <= kHurry ? kRed : kWhite);
}

void UIGamePlayPanel::UpdateMonsterCount(int32_t count, int32_t goal) {
  setActive(kMonsterCount, true);
  if (kMonsterCount) kMonsterCount->setText(format("{0}/{1}", count, goal));
}

void UIGamePlayPanel::ShowNotice(const std::string& text, float duration) {
  setActive(kNotice, true);
  if (kNoticeText) kNoticeText->setText(text);
  cancelLater(&UIGamePlayPanel::HideNotice);
  if (duration > 0) callLater(&UIGamePlayPanel::HideNotice, duration);
}
void UIGamePlayPanel::HideNotice() { setActive(kNotice, false); }

void UIGamePlayPanel::ShowBossWarning(float duration) {
  setActive(kBossWarning, true);
  callLater(&UIGamePlayPanel::HideBossWarning, duration);
}

float UIGamePlayPanel::ShowUI(int32_t /*aniIndex*/) {
  SetUIActive(true, true);
  SetWidgetsAlpha(1, true);
  return GetOpenAniTime();
}
