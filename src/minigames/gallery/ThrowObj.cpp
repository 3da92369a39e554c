/*
 * Carries one target along its curve frame by frame and ends its flight as a hit or a miss.
 * ShotThrow starts the flight, onFrame moves it on until its way is used up, and FireThrowObj can
 * end it sooner from outside. Either end clears bisThrowing and hides the object, which frees it
 * for another throw.
 */
#include "minigames/gallery/ThrowObj.h"

#include "assets/audio/SoundManager.h"
#include "assets/effects/EffectManager.h"
#include "minigames/gallery/ThrowingManager.h"

REGISTER_CLASS(ThrowBezier)
REGISTER_CLASS(ThrowObj)

Vec3 ThrowBezier::GetPoint(float t) const {
  // Between the ends the weights add up to more than one, 1.25 at t = 0.5, so moving a whole curve
  // in the world also changes its shape.
  const float u = 1 - t;
  return kStartPos->worldPosition() * (u * u) + kHeightPos->worldPosition() * (3 * u * t) +
         kEndPos->worldPosition() * (t * t);
}

// --- Its way

void ThrowObj::ShowThrow(const ThrowBezier& curve) {
  _throwBezier = &curve;
  fTime = 0;
  bisThrowing = false;
  object()->setWorldPosition(curve.GetPoint(0));
  object()->setRotation({});
}

void ThrowObj::ShotThrow(const ThrowBezier& curve, const Row& row, float speedFlag) {
  // Has to come before bisThrowing is set, since ShowThrow clears it.
  ShowThrow(curve);
  _throwObjInfo = &row;
  _originSpeed = row.MoveSpeed * speedFlag;
  bisThrowing = true;
}

void ThrowObj::onFrame() {
  constexpr float kFaster = 0.2f;  // each second
  if (!bisThrowing || !_throwBezier) return;
  object()->setWorldPosition(_throwBezier->GetPoint(fTime));
  const float turn = fTime * kRotationSpeed * 60 * time::delta();
  object()->turn({turn, turn, turn});
  // A row speed of 5 with a factor of 0.1 starts at 0.5 a second and takes about 1.5 seconds for
  // the way instead of 2.
  _originSpeed += kFaster * time::delta();
  fTime += _originSpeed * time::delta();
  if (fTime >= 1) Miss();
}

// --- How it ends

void ThrowObj::PlaySound(std::string_view suffix) const {
  const auto kind = static_cast<eThrowSoundType>(_throwObjInfo->EffectType);
  SoundManager::Instance()->PlaySnd(SoundManager::eSoundType::FX, fillIn("{0}{1}", enumMember(kind), suffix));
}

void ThrowObj::Miss() {
  constexpr int32_t kDust = 4;
  bisThrowing = false;
  EffectManager::Instance()->Play(object()->worldPosition(), kDust,
                                  EffectManager::eType::Each_Monster_Normal_Hit);
  PlaySound("_Failed");
  if (auto* gallery = ThrowingManager::Instance()) gallery->DamageHp();
  object()->setActive(false);
}

void ThrowObj::FireThrowObj() {
  if (!_throwObjInfo) return;
  const Vec3 place = object()->worldPosition();
  EffectManager::Instance()->Play(place, _throwObjInfo->EffectType,
                                  EffectManager::eType::Each_Monster_Normal_Hit);
  PlaySound("");
  bisThrowing = false;
  if (auto* gallery = ThrowingManager::Instance()) gallery->AddScore(place, _throwObjInfo->Score);
  object()->setActive(false);
}
