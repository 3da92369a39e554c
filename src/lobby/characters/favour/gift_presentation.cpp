// How a present reaches a character, and what it does there.

#include <algorithm>

#include "assets/audio/SoundManager.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "engine/ui/tween.h"
#include "lobby/characters/RenderTargetChar.h"
#include "lobby/characters/favour/UICharFavorLevelUpPopup.h"
#include "lobby/characters/favour/UICharGiveGiftPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "state/GameInfo.h"

namespace {

// Gives back what PlayAniImmediate returns, which GiftAnimation then waits for in seconds. With no
// character on the stage it is 0, so the presentation goes on without a pause.
float pose(eAnimation body, eFaceAnimation face) {
  LobbyPlayer* hero = RenderTargetChar::Character();
  return hero ? hero->PlayAniImmediate(body, face, 0) : 0;
}
void endPose() { pose(eAnimation::Idle01, eFaceAnimation::Idle01); }

// Starts the answer and returns its length. Whatever is neither VeryGood nor Good falls to
// Accept03, so there is an answer to any present.
float answerTo(ePreferenceType present) {
  switch (present) {
    case ePreferenceType::VeryGood: return pose(eAnimation::Accept01, eFaceAnimation::Accept01);
    case ePreferenceType::Good: return pose(eAnimation::Accept02, eFaceAnimation::Accept02);
    default: return pose(eAnimation::Accept03, eFaceAnimation::Accept03);
  }
}

void stopSounds() {
  if (SoundManager* sounds = SoundManager::Instance()) sounds->StopUISnd();
}

}  // namespace

void UICharGiveGiftPopup::ShowPicking(bool isShown) {
  Utility::SetActive(kOrderObj, isShown);
  setActive(kGiftBtn, isShown);
  if (charFavorRewardList) setActive(charFavorRewardList->Panel, isShown);
}

void UICharGiveGiftPopup::HideGift() {
  for (const ParticleSystem* effect :
       {kAnimOpenParticle.get(), kAnimPackageParticle.get(), kAnimMoveParticle.get(),
        kAnimDrainParticle.get(), kAnimAppearParticle.get()})
    setActive(effect, false);
  // EffectMoveAnimation takes its y and z from where the light stands, and a flight cut short
  // leaves it on the way, so it is put back here for the next one.
  if (kAnimMoveParticle) kAnimMoveParticle->object()->setPosition({});
  Utility::SetActive(kAnimationObj, false);
}

// Both ways out come through here: GiftAnimation at its end, and SkipGiftAnimation, which stops
// that routine before it gets there.
void UICharGiveGiftPopup::EndPresentation() {
  isPresenting_ = false;
  HideGift();
  setActive(kGiftAnimSkipBtn, false);
  ShowPicking(true);
}

// --- Step by step

Routine UICharGiveGiftPopup::GiftAnimation(ePreferenceType preferenceType) {
  isPresenting_ = true;
  ShowPicking(false);
  endPose();
  co_await WrapGift();
  // The flight is a routine of its own and may outlast the box's clip. It has to stop before
  // HideGift, or it would switch the drain effect on again after all was hidden.
  stop("light");
  HideGift();
  // The button comes up once the wrapping is over; from here IsSkippable holds, through the answer
  // and the count.
  setActive(kGiftAnimSkipBtn, true);
  co_await seconds(answerTo(preferenceType));
  endPose();
  co_await CountFavour();
  stopSounds();
  EndPresentation();
  Renewal(false);
}

// Lasts as long as the box's clip, while the effects follow the time the appearing effect has
// played. Without the box or that clip it returns at once, and the character's answer follows
// directly.
Routine UICharGiveGiftPopup::WrapGift() {
  constexpr int32_t kSound = 86;
  constexpr double kOpens = 0.7, kIsOpen = 1, kCloses = 1.32, kIsClosed = 2, kFlies = 2.4;
  PlayUISound(kSound);
  Utility::SetActive(kAnimationObj, true);
  setActive(kAnimAppearParticle, true);
  const Ref<ClipPlayer> box = kAnimAppearParticle ? kAnimAppearParticle->get<ClipPlayer>() : nullptr;
  const int32_t clip = box ? box->indexOf("ani_fx_ui_friendship_box_appear") : -1;
  if (clip < 0) co_return;
  box->play(static_cast<size_t>(clip));
  for (bool flies = false; box && box->isPlaying(static_cast<size_t>(clip)); co_await nextFrame()) {
    const double now = kAnimAppearParticle->played();
    if (now >= kOpens && now < kIsOpen) setActive(kAnimOpenParticle, true);
    if (now >= kCloses && now < kIsClosed) setActive(kAnimPackageParticle, true);
    // The flight has no upper limit of time as the other two effects have, so flies keeps it to
    // one start: a frame at 2.41 s starts it, the next at 2.43 s finds flies already true.
    if (now >= kFlies && !std::exchange(flies, true)) restart("light", EffectMoveAnimation());
  }
}

Routine UICharGiveGiftPopup::EffectMoveAnimation() {
  if (!kAnimMoveParticle || !KCharTexTransform || !kAnimationObj) co_return;
  setActive(kAnimMoveParticle, true);
  SceneObject& light = *kAnimMoveParticle->object();
  // Adds up how far the two stand from x = 0, on whichever side: with the picture at -3 and the
  // box at 2, way is 5 and the light is sent to x = -5.
  const float way = std::abs(KCharTexTransform->position().x) + std::abs(kAnimationObj->position().x);
  const Vec3 from = light.position();
  const Ref<Tween> flight = Tween::start(light, TweenProperty::Position, 1, {-way, from.y, from.z, 0});
  while (flight && flight->enabled()) co_await nextFrame();
  setActive(kAnimMoveParticle, false);
  if (kAnimMoveParticle) kAnimMoveParticle->object()->setPosition({});
  setActive(kAnimDrainParticle, true);
}

Routine UICharGiveGiftPopup::CountFavour() {
  constexpr int32_t kSpeed = 5, kSound = 59;
  int32_t level = prevCharFavorLevel_, exp = prevCharFavorExp_;
  // exp isn't set back at a new level, so comparing it alone ends the loop. From 100 to 112 it
  // goes 105, 110, 112, the min keeping the last step from overshooting; if nothing was gained,
  // the loop doesn't run.
  for (bool isSilent = true; exp < charData_->FavorExp;) {
    co_await endOfFrame();
    if (std::exchange(isSilent, false)) PlayUISound(kSound);
    exp = std::min(exp + kSpeed, charData_->FavorExp);
    level = SetGaugeData(level, exp, false);
    if (!LevelUpPopupCheck(level)) continue;
    // LevelUpPopupCheck has stopped the sounds, so the counting sound must start anew with the
    // first step after the popup closes.
    isSilent = true;
    const LobbyUIManager* lobby = LobbyUIManager::Instance();
    while (lobby && lobby->IsActiveUI("CharFavorLevelUpPopup")) co_await endOfFrame();
  }
}

void UICharGiveGiftPopup::SkipGiftAnimation() {
  stopSounds();
  // Both routines are stopped before anything is set, or they would go on counting and showing
  // effects behind the final state.
  stop("gift");
  stop("light");
  endPose();
  EndPresentation();
  SetGaugeData(charData_->FavorLevel, charData_->FavorExp, false);
  // A level that CountFavour has already told of isn't told again. If the skip jumps from 2 to 4,
  // a single popup comes, for level 4.
  LevelUpPopupCheck(charData_->FavorLevel);
  Renewal(false);
}

// --- A new level. True: the player is told.

bool UICharGiveGiftPopup::LevelUpPopupCheck(int32_t favorLevel) {
  // prevCharFavorLevel_ doubles as the last level told, so it is raised at once: after level 2 a
  // call with 3 goes on, and the next call with 3 returns false.
  if (prevCharFavorLevel_ >= favorLevel) return false;
  prevCharFavorLevel_ = favorLevel;
  stopSounds();
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  auto* popup =
      lobby ? dynamic_cast<UICharFavorLevelUpPopup*>(lobby->GetUI("CharFavorLevelUpPopup")) : nullptr;
  if (!popup) return false;
  const bool isTop = curve_.IsTop(favorLevel);
  if (isTop) {
    // At the last level the popup also gets the name of the character's boost, or an empty text if
    // the table has no such row.
    const auto* boost = Rows().FindBuff(charData_->TableData->PreferenceBuff);
    popup->SetLevelUpMaxLabel(favorLevel, boost ? FLocalizeString::Instance()->GetText(boost->Name) : "");
  }
  if (const auto* row = curve_.At(favorLevel))
    popup->SetLevelUpLabel(favorLevel - 1, favorLevel, row->Value1);
  popup->SetLevelUp(isTop);
  popup->SetUIActive(true, true);  // with its clip, which tells of the new level
  return true;
}
