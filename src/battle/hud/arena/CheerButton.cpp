/*
 * Runs the cheer gauge from empty to ready. InitCheer starts a round, Add and Step raise the
 * stored value, and Step alone carries it over to the picture and the percentage. Readiness is
 * read from the picture's fill, so the button lights up one step after the gauge has filled, and
 * stays lit until InitCheer is called again.
 */
#include "battle/hud/arena/CheerButton.h"

#include "assets/config/battle_config.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "state/GameInfo.h"

REGISTER_CLASS(CheerButton)

void CheerButton::Light(bool isReady) const {
  if (SprCheer) SprCheer->setAlpha(isReady ? 1 : 0.3f);
  if (LbCheer) LbCheer->setAlpha(isReady ? 1 : 0.8f);  // its outline would swallow fainter letters
  Utility::SetActive(EffCheer, isReady);
  if (Button* button = get<Button>()) button->setEnabled(isReady);
}

void CheerButton::InitCheer() {
  Light(false);
  if (SprCheerGauge) SprCheerGauge->setFill(0);
  FLocalizeString::SetLabel(LbCheerGauge, "0%");
  // A starting value above 0 becomes visible with the next Step.
  mCurCheerGauge_ = battleConfig().CheerInitGauge;
}

void CheerButton::Add(float add) {
  // The upper limit makes a full gauge divide to exactly 1 in Step, which is what IsFull waits
  // for.
  mCurCheerGauge_ = clamp(mCurCheerGauge_ + add, 0, battleConfig().CheerMaxGauge);
}

void CheerButton::Step(float addRegenRate) {
  if (!SprCheerGauge) return;
  if (!IsFull()) {
    const float whole = battleConfig().CheerMaxGauge;
    const float toFill = battleConfig().CheerRegenGauge * (1 + addRegenRate);  // seconds
    // With a maximum of 100 and 20 seconds to fill, this adds 5 per second; a rate of 0.25
    // stretches the time to 25 seconds and lowers it to 4.
    Add(whole / toFill * time::kPhysicsStep * time::scale());  // a faster fight is a louder one, too
    SprCheerGauge->setFill(mCurCheerGauge_ / whole);
    return FLocalizeString::SetLabel(LbCheerGauge, "{0}%", toInt(SprCheerGauge->fill() * 100));
  }
  // The active effect marks that the button is already lit, so lighting happens once per filling.
  if (EffCheer && EffCheer->activeSelf()) return;
  Light(true);
  FLocalizeString::SetLabel(LbCheerGauge, "");
}

void CheerButton::PlayCheer() const {
  HideCheerBuff();  // its sparks begin anew
  setActive(AniCheer, true);
  if (AniCheer) AniCheer->play(0);
}

void CheerButton::ShowCheerBuff(const std::string& text) const {
  // Sets the text only; PlayCheer is what switches AniCheer on.
  FLocalizeString::SetLabel(LbCheerBuff, text);
}
void CheerButton::HideCheerBuff() const { setActive(AniCheer, false); }
