#pragma once
// AniEvent: plays a unit's animations, and what their frames say: attacks, projectiles, steps, effects,
// sounds.
//
// An animation is a state of the model's controller; "Velsa_G.bytes" tells what happens at which of its
// frames. An event happens in the first physics step after its frame was reached, once; one that lasts goes
// on striking. None is left out when a step jumps over it, and none happens after its animation was replaced.
// The player has a clock of its own for this: the share of the animation that has passed.
//
// Event records are shared with attacks and projectiles. An action may change the power of its attacks;
// GetAllAttackEvent gives them back as they were stored. Effects and projectiles are made when the events are
// loaded, so that a fight makes none, and they end with the player.

#include <functional>
#include <string>
#include <vector>

#include "assets/effects/EffectManager.h"
#include "battle/unit/ModelLooks.h"
#include "battle/unit/ani_event_fields.h"
#include "core/enums/animation.h"
#include "engine/asset/assets.h"
#include "engine/model/animator.h"

class Projectile;
class Unit;

struct sAniEffect : EffectManager::sAniEffect, AniEffectFields {
  bool playAtOnce = false;  // has played in this pass
};

struct sProjectileInfo : AniProjectileFields {
  Ref<Projectile> projectile;
  bool notAniEventAtk = false;
};

struct sSndEffect : AniSoundFields {
  std::string name;  // as the SoundManager knows it
  bool playAtOnce = false;
};

struct sVoice : AniVoiceFields {
  bool playAtOnce = false;
};

struct sAniEvent;
using AniEventPtr = std::shared_ptr<sAniEvent>;  // shared with attacks and projectiles

struct sAniEvent : AniEventFields {
  float originalAtkRatio = 1;  // as stored
  int32_t projectileSize = 0;  // how many it fires; there is a spare one
  std::vector<sProjectileInfo> projectiles;
  std::vector<sAniEffect> effects;
  std::vector<sSndEffect> soundEffs;
  std::vector<sVoice> ArrVoice;

  // --- While it plays
  bool startEvent = false;  // it has happened
  bool SkipCheckEvent = false;
  bool PlayCameraSetting = false;
  bool PlayCameraShake = false;

  // --- Set by actions
  bool IsCritical = false;
  float AtkAttrValue1 = 0;  // seconds that a freezing attack freezes
};

// What one animation holds.
struct sAniInfo : AniClipFields {
  std::vector<AniEventPtr> events;  // as they are stored; sounds without an event of their frame come last
  Ref<Motion> motion;               // none when the controller lacks it
  sAniInfo* played = nullptr;       // the first one with this motion: its frames and events count for all
};

class AniEvent : public ModelLooks {
  CLASS(AniEvent, ModelLooks)

  using sEvent = sAniEvent;
  using Events = std::vector<AniEventPtr>;
  // Blending: it comes, but the old one still plays.
  NESTED_ENUM(eAniPlayingState, int32_t, None = 0, Blending = 1, Playing = 2, End = 3, OnEndAction = 4)

  // --- Set-up
  void Init(Unit* owner, const std::string& folder, const std::string& faceAniControllerPath);
  static std::string ModelName(const SceneObject& unit);  // as its files are named
  // False, and no events, for a file that is missing or damaged.
  bool LoadEvent(const FileAsset* aniEventFile, const FileAsset* aniSndEventFile);

  // --- Whom events are told. The last three have several listeners.
  Callback<bool(AniEventPtr, float, bool)> OnAttack;  // the event, times its power, not from an animation
  Callback<bool(AniEventPtr)> OnFire;
  Callback<bool(float, float, bool, float, bool)> OnStepForward;
  Callback<bool(float, Color, Color)> OnChangeColor;
  Callback<bool(float, bool, bool)> OnJump;
  Event<Vec3, Vec2, bool, float, float, bool> OnUseCameraSetting;
  Event<> OnEndCameraSetting;
  Event<float, float, float> OnCameraShake;

  // --- Playing. Gives the length in seconds, 0 when there is nothing to play.
  float PlayAni(eAnimation aniType, bool crossFade, float duration, float normalizedTime, int32_t layer);
  void StopAni(eAnimation aniType);
  void Clear(bool clearAllEvent);
  void PlayFaceAni(eFaceAnimation faceAni, int32_t layer);
  void SampleAnimation(eAnimation aniType, float time);
  void Rebind();  // after parts of the model were exchanged
  eAnimation curAniType = eAnimation::Idle01;
  float normalizedTime = 0;  // the share that has passed; above 1 in later passes of a loop
  int32_t curLoopCount = 0;

  // --- Speed. Pause holds it; PauseFrame nearly does, for a hit.
  void SetAniSpeed(float speed, bool changeEffectSpeed);
  float aniSpeed() const;
  void Pause();
  void PauseFrame();
  void Resume();
  bool IsPause() const;
  bool isPauseFrame = false;

  // --- Effects and sounds, also those of an action's own
  void PlayEventParticles(std::vector<sAniEffect>& effects, bool play);
  void PlaySound(std::vector<sSndEffect>& soundEffs);
  void StopCurEvent(bool inLoop);
  void StopEffects();
  void InitTransform(bool transformOnly);

  // --- Moves the unit as the animation moves its root, which stays with it
  void StartRootMotion(bool rootAni);
  void EndRootMotion();
  bool useRootMotion = true;

  // --- What an animation holds; nothing for one that it lacks. Frames and lengths are known before it plays.
  bool HasAni(eAnimation aniType) const { return GetAniClip(aniType); }
  const Motion* GetAniClip(eAnimation aniType) const;
  const sAniInfo* GetAniInfo(eAnimation aniType) const;
  float GetAniLength(eAnimation aniType) const;
  float GetAniEndFrame(eAnimation aniType) const;
  float GetFrameLength(eAnimation aniType, float frame) const;
  float GetCutFrameLength(eAnimation aniType) const;  // seconds until the next action may begin
  float GetCutFrameNomalizedTime(eAnimation aniType) const;
  AniEventPtr GetFirstAttackEvent(eAnimation ani) const;
  AniEventPtr GetLastAttackEvent(eAnimation ani) const;
  AniEventPtr GetNextAttackEvent(eAnimation ani, bool checkStartEvent) const;
  AniEventPtr GetEventOnEndAction(eAnimation ani) const;
  Events GetAllAttackEvent(eAnimation ani);       // with their stored power
  Events GetAllMeleeAttackEvent(eAnimation ani);  // the same
  std::vector<Ref<Projectile>> GetAllProjectile(eAnimation ani) const;
  Events GetAllEventByEffectsWithBoneName(std::string_view boneName) const;

  // --- What plays now
  eAniPlayingState IsAniPlaying(eAnimation aniType,
                                bool checkLoop = false) const;  // a loop ends only with checkLoop
  eAniPlayingState IsEndCutFrame(eAnimation aniType) const;
  const Motion* curAniClip() const { return GetAniClip(curAniType); }
  float GetCurrentFrame() const;
  float GetCurCutFrameLength() const;
  AniEventPtr GetEvent(eBehaviour behaviour) const;
  AniEventPtr GetCurEventByAtkFrameOrNull() const;
  bool IsAfterFirstAttackEvent(eAnimation ani) const;
  bool IsAfterLastAttackEvent() const;
  float GetFirstAttackEventFrame(eAnimation ani) const;
  float GetLastAttackEventFrame(eAnimation ani) const;
  float GetFirstAttackEventLength(eAnimation ani) const;
  float GetLastAttackEventLength(eAnimation ani) const;
  float GetFirstAttackEventRange(eAnimation ani) const;
  bool IsAllEventEnd(eAnimation aniType) const;
  bool IsCurAnyAttackAni() const;
  bool IsLyingAni() const;
  AniEventPtr IsPossibleToEvade(eAnimation ani) const;  // the attack that one can still get away from

  // --- Attacks without an animation
  static AniEventPtr CreateEvent(const sEvent& evt);  // what its attack is like
  static void CopyEventForAttack(const sEvent& src, sEvent& dest);
  static AniEventPtr CreateEvent(eBehaviour behaviour, int32_t hitEffId, eHitDirection hitDir,
                                 eAttackDirection atkDir, float atkDirAngle, float atkRange, float atkRatio);
  static AniEventPtr CreateEvent(eBehaviour behaviour, int32_t hitEffId, eHitDirection hitDir,
                                 const std::string& hitBoxBoneName, const Vec3& hitBoxPos,
                                 const Vec3& hitBoxRot, const Vec3& hitBoxSize);
  static sProjectileInfo CreateProjectileInfo(Projectile* projectile);

  static constexpr LateFrame kLateFrame = LateFrame::Models;
  void onPhysicsStep() override;
  void onLateFrame() override;
  void onHidden() override;
  void onDestroyed() override;

  Animator* aniFace() const { return m_faceAni_; }  // faces on layer 0, the mouth on layer 1
  Ref<Animator> AniAcc;                             // of an accessory that moves along
  FIELDS(AniAcc)

 private:
  struct Following {  // an effect that stays with its bone
    Ref<ParticleSystem> ps;
    Ref<SceneObject> bone;  // none: with the unit
    AniEffectFields info;
  };

  // --- Set-up
  bool ReadFiles(const FileAsset& aniEventFile, const FileAsset* aniSndEventFile);
  void FindMotions();
  void ReleaseEvents();

  // --- What an animation holds, and nothing for none
  const sAniInfo* PlayedInfo(eAnimation aniType) const;
  const Events& EventsOf(eAnimation aniType) const;
  const Events& CurEvents() const;
  template <class IsOver>
  eAniPlayingState PlayingState(eAnimation aniType, IsOver isOver) const;

  // --- Events
  bool Loops() const;         // what plays now
  float PassedShare() const;  // of the present pass
  void CheckEvents();
  void Happen(const AniEventPtr& evt, float frame);
  void PlayBehaviour(const AniEventPtr& evt);
  void PlayVoice(std::vector<sVoice>& voices);
  void StopEvent(const Events& listEvent, bool inLoop, bool clear);

  // --- Effects
  void PlayEffect(sAniEffect& effect);
  void Follow(const sAniEffect& effect);
  void SetParticlePos(SceneObject& effect, const AniEffectFields& info, const SceneObject* bone) const;
  void PutBack(const sAniEffect& effect);

  void MoveByRoot();

  Ref<Animator> m_ani_;
  Ref<Animator> m_faceAni_;
  std::vector<std::unique_ptr<sAniInfo>> clips_;  // as the file has them
  std::vector<sAniInfo*> clipOf_;                 // by eAnimation; the first of a name counts
  const sAniInfo* m_curAniInfo_ = nullptr;
  uint32_t run_ = 0;  // changes when an animation begins or ends, so that events know theirs
  bool m_startAni_ = false;
  std::vector<Following> following_;

  bool m_startRootMotion_ = false;
  Quat m_originalRootRot_;
  Vec3 mOffset_;         // the root's place in the last frame
  double rootPass_ = 0;  // of the loop that it belongs to
};
