#pragma once
// UnitLooks: what is seen of a unit. Hidden meshes are for the eye alone: it acts and is hit as before.
//
// Whoever plays an animation gets its length in seconds, 0 when there is none, at once and without a picture.
// PlayAni fades over from another one and leaves the one that plays already alone; the immediate forms begin
// at once, and anew. The way back to idle or to another animation is cancelled by the next one.

#include "battle/unit/UnitBody.h"

class UnitLooks : public UnitBody {
  CLASS(UnitLooks, UnitBody)

  // --- Seen or not
  virtual void Show();
  virtual void Hide();
  // False when nothing changes. With isLock nobody changes it until the lock is released.
  virtual bool ShowMesh(bool show, bool isLock = false);
  virtual void ReleaseLockShowMesh() { mLockShowMesh = false; }
  virtual void GetBones();  // again after each change of dress
  SceneObject* GetBone(std::string_view name) const override;

  // --- The shadow on the ground; none at the lowest graphics option
  virtual void SetShadow();  // that of its template, or else one like all others
  void ShowShadow(bool show);
  void RemoveShadow();  // for good

  // --- Turning, without looking up or down
  virtual void LookAtTarget(const Vec3& targetPos);
  void LookAtTargetByCmptRotate(const Vec3& targetPos, float lerpSpeed);

  // --- Animations
  float PlayAni(eAnimation aniType, int32_t layer = 0, bool backToIdle = false);
  float PlayAni(eAnimation aniType, int32_t layer, eFaceAnimation faceAniType, int32_t faceAniLayer);
  float PlayAniImmediate(eAnimation aniType, float normalizeTime = 0, bool backToIdle = false);
  float PlayAniImmediate(eAnimation aniType, eFaceAnimation faceAniType, int32_t faceAniLayer);
  float PlayAniToBackAni(eAnimation aniType, int32_t layer, bool backToAni, eAnimation backAniType);
  float PlayAniImmediateToBackAni(eAnimation aniType, float normalizeTime, bool backToAni,
                                  eAnimation backAniType);
  float PlayAniToBackAniWithAlpha(eAnimation aniType, int32_t layer, float alpha, bool backToAni,
                                  eAnimation backAniType);
  float PlayAniImmediateToBackAniWithAlpha(eAnimation aniType, float normalizeTime, float alpha,
                                           bool backToAni, eAnimation backAniType);
  void SkipCurrentAni();
  void PlayFaceAni(eFaceAnimation faceAni, int32_t layer);
  bool HasHitAni() const;

  // --- Held and set free
  virtual void Pause();
  virtual void Resume();

  // --- What the frames of its animations ask for
  virtual bool OnJump(float jumpPower, bool dirJump, bool fastFall);
  virtual float GetAirAttackJumpPower() const;
  void OnUseCameraSetting(Vec3 distance, Vec2 lookAt, bool lookAtPlayerBack, float smoothTimeRatio, float FOV,
                          bool keepCameraSetting);
  void OnEndCameraSetting();
  void OnCameraShake(float duration, float power, float speed);
  virtual bool OnChangeColor(float duration, Color startColor, Color endColor);

  // Melts away, or comes back from nothing.
  void StartDissolve(float duration, bool backward, const Color& color);

 protected:
  bool mLockShowMesh = false;

 private:
  float PlayAnimation(eAnimation aniType, int32_t layer);
  float PlayAnimationImmediate(eAnimation aniType, float normalizeTime);
  void GoBack(float delay, std::optional<eAnimation> to,
              std::optional<float> alpha = {});  // none: no way back
  Routine BackToAni(float delay, eAnimation backAniType, std::optional<float> alpha);
  Routine UpdateJump(bool dirJump);
  std::optional<Vec3> PointToFace(Vec3 target) const;  // none when it stands there

  Ref<SceneObject> shadow_;
  bool withoutShadow_ = false;
  friend class Unit;
};
