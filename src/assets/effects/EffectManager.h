#pragma once
// EffectManager: plays the effects of a battle from a pool that LoadEffs() fills when the battle is set up,
// so that nothing is loaded or copied during a fight.
//
// An effect is a row of the table CommonEffect, named by its id and its kind (eType). Rows may share a
// template. When all instances of one are busy, one of them starts anew. An idle instance is inactive and has
// no parent.
//
// Each form of Play() gives the seconds that the effect takes, or 0 when there is nothing to play. At low
// graphics levels the finer kinds of hit play as plain ones.

#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "assets/effects/battle.h"
#include "assets/tables/game_client_table.h"
#include "core/LayerHook.h"
#include "core/Singleton.h"
#include "engine/effect/particle_system.h"
#include "engine/ui/clip_player.h"

class EffectManager : public FMonoSingleton<EffectManager> {
  CLASS(EffectManager, FMonoSingleton<EffectManager>)

  // The first three show on many monsters at once, the others once.
  NESTED_ENUM(eType, int32_t, None = 0, Each_Monster_Normal_Hit = 1, Each_Monster_Critical_Hit = 2,
              Each_Monster_DamageOnly_Hit = 3, Common = 4, Common_Show_CenterOfEnemies = 5)
  // Any instance, a playing one, or an idle one, else a busy one to take over.
  NESTED_ENUM(eParticleFindType, int32_t, None = 0, Active = 1, Deactive = 2)

  struct sParticleInfo {
    std::string Name;  // of its template
    Ref<ParticleSystem> Particle;
    RoutineHandle CrStop;  // stops it in time, or lets it fly
    float originalPSDuration = 0;
    uint32_t play = 0;  // the number of its last one
    bool movesCamera = false;
  };

  struct sEffInfo {
    std::string name;  // of the template
    int32_t id = 0;
    eType type = eType::None;
    std::string attach;   // a bone of the unit, "UI" for the play panel, or empty
    bool follow = false;  // moves with what it is attached to
    Vec3 originalPos;
    Vec3 originalRot;  // degrees
    Vec3 addedPos;
    Vec3 addedRot;
    std::string sndName;
    int32_t sndMixerIndex = 0;  // SoundManager.eSoundType
    Ref<Clip> CameraAni;
  };

  // An effect of an animation: units keep theirs in records that begin with this.
  struct sAniEffect {
    Ref<ParticleSystem> ps;
    RoutineHandle cr;
  };

  // --- The pool
  void LoadEffs();
  void Release();
  const sEffInfo* GetEffectInfoOrNull(int32_t tableId, eType type) const;
  ParticleSystem* GetEffectOrNull(int32_t tableId, eType type);
  sParticleInfo* GetParticleInfoOrNull(std::string_view name, eParticleFindType findType);
  sParticleInfo* FindParticleInfoOrNull(std::string_view name) {
    return GetParticleInfoOrNull(name, eParticleFindType::None);
  }

  // --- Playing
  // On a unit, for endTime seconds when that is above 0. It ends with the unit's life unless keepOnDie.
  float Play(BattleUnit* parent, int32_t tableId, eType type, float endTime, bool skipRegistStop,
             bool keepOnDie);
  float Play(const Vec3& pos, int32_t tableId, eType type);
  float Play(int32_t tableId, eType type);  // where it was last
  float Play(SceneObject* parent, int32_t tableId, eType type);
  // Flies from one unit to the other and plays a second effect there.
  float Play(BattleUnit* startUnit, BattleUnit* target, int32_t tableId, eType type, int32_t endEffectId,
             eType endEffectType);
  ParticleSystem* GetLastPlayed() const { return lastPlayed_; }  // which copy that was; null for none

  uint32_t GetLastPlay() const { return lastPlay_; }  // and the number of that play; 0 for none

  // --- Stopping
  void StopPlay(uint32_t play);  // that one alone: nothing when its copy plays for somebody else by now
  // Any copy that plays it.
  void StopEffImmediate(int32_t effId, eType type, SceneObject* parent);
  void StopEffImmediate(ParticleSystem* ps, SceneObject* parent, Callback<void()> endCallback);
  void StopAll(std::string_view exceptName);
  void StopAllByParent(const SceneObject* parent);
  void RegisterStopEff(sAniEffect& eff, SceneObject* parent);
  void RegisterStopEff(ParticleSystem* ps, SceneObject* parent, Callback<void()> endCallback);
  void RegisterStopEffByDuration(ParticleSystem* ps, SceneObject* parent, float duration,
                                 Callback<void()> endCallback);
  void RegisterStopEffAtOwnerDie(ParticleSystem* ps, BattleUnit* owner);
  void Detach(SceneObject* parent, int32_t tableId, eType type);
  void ChangeDuration(int32_t tableId, eType type, float duration);

  // Whoever loads the tables tells where they are.
  static inline HOOK(const GameClientTable*(), FindClientTable);

  void onCreated() override;

 private:
  struct Taken {
    const sEffInfo* effect = nullptr;
    sParticleInfo* info = nullptr;  // null when there is nothing to play
  };

  void LoadOwn(std::span<const BattleWorld::OwnEffect> effects);
  void AddInstances(const std::string& name, std::string_view path, int32_t count);
  void AddEffect(const GameClientTable::CommonEffect::Param& row);

  // With asHitOtherwise, an effect without that kind plays as a plain hit.
  const sEffInfo* FindShown(int32_t tableId, eType type, bool asHitOtherwise) const;
  Taken Take(int32_t tableId, eType type, bool asHitOtherwise = false);
  ParticleSystem* NextOf(int32_t tableId, eType type);
  static void Place(SceneObject& object, const sEffInfo& effect, const BattleUnit& unit);
  static void Start(const Taken& taken);
  float PlayFree(const Taken& taken);
  static void Finish(sParticleInfo& info);

  Routine Stop(Ref<BattleUnit> parent, sParticleInfo* info, bool keepOnDie);
  Routine StartStopEff(Ref<ParticleSystem> ps, Ref<SceneObject> parent);
  Routine StartStopEffByDuration(Ref<ParticleSystem> ps, Ref<SceneObject> parent, float duration,
                                 Callback<void()> endCallback);
  Routine UpdateStopEffAtOwnerDie(Ref<ParticleSystem> ps, Ref<BattleUnit> owner);
  Routine UpdateMove(sParticleInfo* info, BattleUnit* startUnit, Ref<BattleUnit> target, int32_t endEffectId,
                     eType endEffectType);

  Ref<ParticleSystem> lastPlayed_;
  uint32_t lastPlay_ = 0;
  uint32_t plays_ = 0;
  std::vector<sEffInfo> mListEffInfo_;       // the first that matches counts
  std::deque<sParticleInfo> mListParticle_;  // routines hold their addresses
};

inline constexpr auto kCommonEffects = EffectManager::eType::Common;
