/*
 * Shows and hides the short effects over a battle: danger, damage, notices, the boss warning and
 * the skills of others. Notices fade in a coroutine, while the warning and the skill displays end
 * by delayed calls. A new showing cancels the end of the one before, which would otherwise cut it
 * short.
 */
#include "battle/hud/ScreenEffect.h"

#include "assets/audio/SoundManager.h"
#include "core/util/scene_objects.h"
#include "core/widgets/tweens.h"

REGISTER_CLASS(ConnectCommonEffect)
REGISTER_CLASS(ScreenEffect)

void ScreenEffect::HideAll() {
  for (SceneObject* o : {kDamage.get(), dangerHp.get(), kBossWarning.get()}) Utility::SetActive(o, false);
  setActive(AniWpnSkill, false);
  HideHUD();
  HideSupporterSkill();
}

// --- The hero's life

void ScreenEffect::ShowDanger(bool danger) {
  // Acts only on a change, so that repeated calls with the same value don't start the animation
  // again.
  if (danger != IsDanger())
    danger ? void(GameSupport::TweenerPlay(dangerHp)) : Utility::SetActive(dangerHp, false);
}
void ScreenEffect::ShowDamage() { GameSupport::TweenerPlay(kDamage); }

// --- Notices

void ScreenEffect::ShowHUD(const std::string& text, float hideTime) {
  if (!kHUD || !kHUDLabel) return;
  // An earlier fade has to stop before the opacity is reset, or it would go on lowering it under
  // the new text.
  stop("HUD");
  kHUD->setAlpha(1);
  setActive(kHUD, true);
  kHUDLabel->setText(text);
  // Clears the pictures of the last notice, so a caller who wants some must set them after
  // ShowHUD.
  ShowHUDPictures({}, nullptr);
  // With 0 or less the notice stays until it is hidden or replaced.
  if (hideTime > 0) restart("HUD", FadeHUD(hideTime));
}

void ScreenEffect::ShowHUDPictures(const std::vector<std::string>& sprites, Texture* supporter) {
  // Goes through the places, not the sprites: one sprite for three places hides the other two, and
  // surplus sprites are ignored.
  for (size_t i = 0; i < kHUDSprs.size(); ++i) {
    Sprite* place = kHUDSprs[i];
    const bool isUsed = i < sprites.size() && !sprites[i].empty();
    setActive(place, isUsed);
    if (!place || !isUsed) continue;
    place->setSpriteName(sprites[i]);
    const Vec2 size = place->naturalSize();
    place->setSize(toInt(size.x), toInt(size.y));
  }
  setActive(HUDTexSupporter, supporter);
  if (HUDTexSupporter && supporter) HUDTexSupporter->setTexture(supporter);
  // Last, when it is settled which places are shown.
  if (HUDGrid) HUDGrid->reposition();
}

void ScreenEffect::HideHUD() {
  stop("HUD");
  setActive(kHUD, false);
}

// It stays readable for most of the time.
Routine ScreenEffect::FadeHUD(float hideTime) {
  for (float part = 0; part < 1 && kHUD; part += time::delta() / hideTime) {
    // Opacity is about 0.97 at half time, 0.5 at nine tenths and 0 at the end. The time must be
    // above 0, which ShowHUD ensures, as it divides the step.
    kHUD->setAlpha(1 - std::pow(2.0f, 10 * (part - 1)));
    co_await nextFrame();
  }
  setActive(kHUD, false);
}

// --- The warning of a boss

void ScreenEffect::ShowBossWarning(float autoHideDelay) {
  GameSupport::TweenerPlay(kBossWarning);
  SoundManager& sounds = *SoundManager::Instance();
  sounds.AddAudioClip("BossWarning", "Sound/Fx/snd_boss_battle_siren_01.wav", 1);
  sounds.PlaySnd(SoundManager::eSoundType::FX, "BossWarning");
  // A warning shown for 3 seconds and again after 2 thus ends at 5, not at 3.
  cancelLater(&ScreenEffect::HideBossWarning);
  if (autoHideDelay > 0) callLater(&ScreenEffect::HideBossWarning, autoHideDelay);
}
void ScreenEffect::HideBossWarning() { Utility::SetActive(kBossWarning, false); }

// --- Skills of others than the hero

float ScreenEffect::ShowSupporterSkill(int32_t grade, Texture* picture) {
  if (!kSupporterSkill) return 0;
  // Grade 4 gives 2, grade 3 gives 1 and the rest 0. The same index picks the effect and the
  // animation, so both must be in the same order.
  const size_t index = grade == 4 ? 2 : grade == 3 ? 1 : 0;
  for (size_t i = 0; i < kSuppoterEffectList.size(); ++i)
    Utility::SetActive(kSuppoterEffectList[i], i == index);
  if (kSupporterTex) kSupporterTex->setTexture(picture);
  GameSupport::TweenerPlay(kSupporterSkill->object());
  kSupporterSkill->play(index);
  const float length = kSupporterSkill->length(index);
  cancelLater(&ScreenEffect::HideSupporterSkill);
  callLater(&ScreenEffect::HideSupporterSkill, length);
  // The caller learns how long the display lasts; 0 means that nothing is shown.
  return length;
}

void ScreenEffect::ShowWpnSkillName(const std::string& name) {
  if (!AniWpnSkill) return;
  if (auto* label = AniWpnSkill->getInChildren<Label>()) label->setText(name);
  setActive(AniWpnSkill, true);
  AniWpnSkill->play(0);
  cancelLater(&ScreenEffect::TakeWpnSkillName);
  // After 1.5 seconds the second animation takes over from the first.
  callLater(&ScreenEffect::TakeWpnSkillName, 1.5f);
}
void ScreenEffect::TakeWpnSkillName() {
  if (AniWpnSkill) AniWpnSkill->play(1);
}

void ScreenEffect::PlayConnectCommonEffect(int32_t commonEffectId) {
  for (const auto* connected : object()->getAllInChildren<ConnectCommonEffect>()) {
    if (connected->CommonEffectId != commonEffectId) continue;
    // Switched off first, so that an effect still on screen starts afresh. Only the first match
    // plays.
    Utility::SetActive(connected->object(), false);
    return void(GameSupport::TweenerPlay(connected->object()));
  }
}
