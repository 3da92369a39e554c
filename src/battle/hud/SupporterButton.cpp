/*
 * Times the call of a supporter and the wait that follows. A press locks the ultimate skill,
 * starts the picture, fills left_ and whole_ with the wait and leaves Use and Unlock to run later.
 * Physics steps then lower left_, and each frame draws it and lights the button once it is 0 and
 * there is a skill. The bubble of speech runs apart from this, in the Blink routine.
 */
#include "battle/hud/SupporterButton.h"

#include "assets/ResourceMgr.h"
#include "assets/audio/SoundManager.h"
#include "battle/buffs/options/option_sources.h"
#include "battle/hud/ScreenEffect.h"
#include "battle/world/World.h"
#include "rules/card_growth.h"

REGISTER_CLASS(SupporterButton)

using Locks = InputController::ELockBtnFlag;

void SupporterButton::SetPlayer(Player* player) {
  Super::SetPlayer(player);
  // A new character starts with no wait, so a wait that is to go on has to be set after this call.
  left_ = whole_ = 0;
  HideTalking();
  const World* world = World::Instance();
  const CardData* card = world && world->StageType == eSTAGETYPE::STAGE_TRAINING ? nullptr : Supporter();
  object()->setActive(card);
  showIcon(kPicture, card ? "Icon/Item/" + card->TableData->Icon : "");
}

bool SupporterButton::HasSkill() const {
  return player_ && player_->boSupporter && player_->boSupporter->HasActiveSkill();
}

void SupporterButton::onPhysicsStep() {
  // At 0 the step ends here, so the voice below is heard once, in the step that uses up the rest.
  if (left_ <= 0 || !player_ || player_->HoldSupporterSkillCoolTime) return;
  left_ = std::max(0.0f, left_ - time::kPhysicsStep);
  if (left_ <= 0) Say(eVOICESUPPORTER::SkillGauge);
}

void SupporterButton::onFrame() {
  ShowCoolTime(left_, whole_);
  Light(left_ <= 0 && HasSkill());
}

// --- Its skill

static Texture* pictureOf(const CardData& card) {
  const std::string& icon = card.TableData->Icon;
  auto* whole = ResourceMgr::LoadFromAssetBundle<Texture>(
      "card", fillIn("Card/{0}_{1}", icon, GameSupport::GetCardImageNum(card)));
  return whole ? whole : ResourceMgr::LoadFromAssetBundle<Texture>("icon", "Icon/Item/" + icon);
}

void SupporterButton::OnBtnSupporter() {
  const CardData* card = Supporter();
  if (!card || !MayPress(toNumber(Locks::SUPPORTER)) || !player_->isGrounded || left_ > 0 || !HasSkill() ||
      !kScreenEffect || kScreenEffect->IsBossWarning())
    return;
  const int32_t grade = card->TableData->Grade;
  PlayUISound(grade == 4 ? 62 : grade == 3 ? 63 : 64);
  Say(eVOICESUPPORTER::Skill);

  player_->Input->LockBtnFlag(toNumber(Locks::USKILL));
  // An unlock still pending from an earlier call would end this lock too soon.
  cancelLater(&SupporterButton::Unlock);
  callLater(&SupporterButton::Unlock, kScreenEffect->ShowSupporterSkill(grade, pictureOf(*card)));
  // A card of 40 seconds with a rate of 0.25 waits 30; a rate of 1 or more leaves no wait, never a
  // negative one.
  whole_ = left_ =
      static_cast<float>(card->TableData->CoolTime) * clamp01(1 - player_->SupporterCoolTimeDecRate);
  callLater(&SupporterButton::Use, 0.2f);
}

// Whatever locked other buttons meanwhile keeps its lock.
void SupporterButton::Unlock() {
  InputController* input = player_ ? player_->Input : nullptr;
  if (input && input->lockedButtons == toNumber(Locks::USKILL)) input->LockBtnFlag(toNumber(Locks::NONE));
}

void SupporterButton::Use() {
  if (!player_) return;
  player_->UseSupporterActiveSkill();
  if (World* world = World::Instance()) world->Moments(World::eMoment::SupporterCalled);
}

// --- Its voice

void SupporterButton::ShowTalking(float duration) {
  setActive(kTalking, true);
  restart("Blink", Blink(duration));
}

void SupporterButton::HideTalking() {
  stop("Blink");
  setActive(kTalking, false);
}

Routine SupporterButton::Blink(float duration) {
  // The bubble fades out and in by turns: with 2 seconds, half is 0.6, so alpha is 1 at the start,
  // 0 at 0.6, 1 at 1.2 and 0 at 1.8.
  const float half = std::max(0.3f * duration, 0.01f);
  for (float passed = 0; passed < duration && kTalking; passed += time::kPhysicsStep) {
    kTalking->setAlpha(std::abs(1 - std::fmod(passed / half, 2.0f)));
    co_await nextPhysicsStep();
  }
  setActive(kTalking, false);
}
