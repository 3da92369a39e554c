/*
 * Keeps copies of particle effects in one list and the descriptions of what can be played in
 * another, joined by the template's name. Loading makes the copies first and then keeps just those
 * descriptions whose template has one. A play looks up its description, takes a copy, places it,
 * starts it with its sound, camera and screen effects, and usually leaves a routine behind that
 * ends it. Pooled copies go back to idle through Finish(), apart from the immediate stop, which
 * restores the duration itself. The stops for particle systems handed in by callers work without
 * the pool's records.
 */
#include "assets/effects/EffectManager.h"

#include <set>

#include "assets/ResourceMgr.h"
#include "assets/audio/SoundManager.h"
#include "core/AppMgr.h"
#include "core/FSaveData.h"
#include "core/util/numbers.h"
#include "core/util/texts.h"
#include "engine/math/random.h"

REGISTER_CLASS(BattleUnit)
REGISTER_CLASS(EffectManager)

namespace {

using eType = EffectManager::eType;
using CommonEffect = GameClientTable::CommonEffect::Param;

enum UnitType { kCharacterEffect = 1, kSupporterEffect = 3 };  // of a row; others are for everybody

// Hits of these kinds cost too much at a graphics level and show as plain ones there.
bool isTooFine(eType type) {
  const int32_t graphic = FSaveData::Instance()->Graphic;
  // At level 1 damage-only hits count as too fine while critical ones still show; at level 0 both
  // do.
  return (type == eType::Each_Monster_DamageOnly_Hit && graphic <= 1) ||
         (type == eType::Each_Monster_Critical_Hit && graphic <= 0);
}

// LoadEffs() leaves out the rows that are too fine, so a lookup has to ask for the plain kind in
// their place.
eType shownAs(eType type) { return isTooFine(type) ? eType::Each_Monster_Normal_Hit : type; }

bool contains(const std::vector<int32_t>& ids, int32_t id) {
  return std::find(ids.begin(), ids.end(), id) != ids.end();
}

// Those who fight, by their table ids.
struct Presence {
  std::vector<int32_t> characters;
  std::vector<int32_t> supporters;

  explicit Presence(const BattleWorld& world) {
    for (const BattleWorld::Character& character : world.GetCharacters()) {
      characters.push_back(character.tableId);
      supporters.insert(supporters.end(), character.cardIds.begin(), character.cardIds.end());
    }
    // Without characters, ids 1 to 3 stand in, except in the arena and the tower. There the list
    // stays empty, and needs() then accepts the rows of every character.
    if (characters.empty() && !world.IsArena() && world.GetStageType() != eSTAGETYPE::STAGE_TOWER)
      characters = {1, 2, 3};
  }
  bool needs(const CommonEffect& row) const {
    if (row.UnitType == kCharacterEffect) return characters.empty() || contains(characters, row.UnitTableId);
    // An empty supporter list, unlike an empty character list, lets no supporter row through. Rows
    // of neither kind pass.
    return row.UnitType != kSupporterEffect || contains(supporters, row.UnitTableId);
  }
};

int32_t instancesOf(const CommonEffect& row, const BattleWorld& world) {
  const int32_t single = world.IsArena() ? 2 : 1;
  // Kinds from Common on need one copy, or two in the arena. The kinds below it need one for each
  // monster that can be there at once: a group of 12 with at most 8 alive gives 8. Without enemy
  // counts the result is 0, and the row asks for no copies.
  if (row.Type >= toNumber(eType::Common)) return single;
  const int32_t monsters = world.GetEnemyCounts().value_or(BattleWorld::EnemyCounts()).AtOnce();
  return monsters == 1 ? single : std::max(monsters, 0);
}

void resetPlace(SceneObject& object, const Vec3& position, const Vec3& rotation) {
  object.setPosition(position);
  object.setRotation(Quat::euler(rotation));
  object.setScale({1, 1, 1});
}

bool isGone(const BattleUnit* unit) { return !unit || unit->GetHp() <= 0 || !unit->IsActivate(); }

}  // namespace

void EffectManager::onCreated() {
  DontDestroyOnLoad();
  // The manager outlives the scene but its pool does not, so the pool is emptied at the switch.
  AppMgr::SceneSwitching.add(this, &EffectManager::Release);
}

// --- The pool

void EffectManager::LoadEffs() {
  using enum AppMgr::eSceneType;
  const AppMgr* app = AppMgr::Instance();
  const BattleWorld* world = BattleWorld::Current();
  if (!app || !world || (app->SceneType != None && !app->IsInGameScene())) return;
  // This comes after the checks, so a refused call leaves the present pool alone.
  Release();
  if (const auto own = world->GetOwnEffects(); !own.empty()) return LoadOwn(own);

  const GameClientTable* table = FindClientTable();
  if (!table) return;
  const auto rows = table->FindAllCommonEffect([](const CommonEffect& row) {
    return row.ID > 0 && !row.EffectPrefab.empty() && !isTooFine(static_cast<eType>(row.Type));
  });
  const Presence presence(*world);
  std::set<std::string_view> pooled;  // templates; the first row of each says how many it takes
  for (const CommonEffect* row : rows) {
    const int32_t count = instancesOf(*row, *world);
    // The insertion stands last so that a row with no copies to ask for, or one nobody here needs,
    // does not claim the template. A later row that shares it can then still set the number.
    if (count > 0 && presence.needs(*row) && pooled.insert(row->EffectPrefab).second)
      AddInstances(row->EffectPrefab, row->EffectPrefab + ".prefab", count);
  }
  // This needs the finished pool, because AddEffect() drops a row whose template has no copy. A
  // row that was passed over above is still added when it shares a template that another row
  // brought in.
  for (const CommonEffect* row : rows) AddEffect(*row);
}

void EffectManager::LoadOwn(std::span<const BattleWorld::OwnEffect> effects) {
  for (const auto& [id, path, instances] : effects) {
    AddInstances(path, path, instances);
    // The path doubles as the template's name. As plain hits, these effects are also what a play
    // on a unit falls back to when it asks for another kind.
    if (FindParticleInfoOrNull(path))
      mListEffInfo_.push_back({.name = path, .id = id, .type = eType::Each_Monster_Normal_Hit});
  }
}

void EffectManager::AddInstances(const std::string& name, std::string_view path, int32_t count) {
  const SceneObject* original = ResourceMgr::LoadFromAssetBundle<SceneObject>("effect", path);
  if (!original) return;
  for (int32_t i = 0; i < count; ++i) {
    SceneObject* copy = instantiate(original, nullptr, /*active=*/false);
    ParticleSystem* particle = copy ? copy->get<ParticleSystem>() : nullptr;
    // The duration is noted here because a play may overwrite it; Finish() puts this value back.
    if (particle) mListParticle_.push_back({name, particle, {}, particle->duration});
  }
}

void EffectManager::AddEffect(const CommonEffect& row) {
  const sParticleInfo* instance = FindParticleInfoOrNull(row.EffectPrefab);
  if (!instance) return;
  // Nothing has played since the copies were made, so this one still has the position and rotation
  // of its template.
  const SceneObject& object = *instance->Particle->object();
  // The values go by the order of the fields in sEffInfo; a field added in between there must be
  // added here too.
  sEffInfo effect{row.EffectPrefab,
                  row.ID,
                  static_cast<eType>(row.Type),
                  row.Attach,
                  row.Follow == 1,
                  object.position(),
                  object.rotation().toEuler(),
                  {row.PosX, row.PosY, row.PosZ},
                  {row.RotX, row.RotY, row.RotZ}};
  if (!row.Sound.empty()) {
    // The clip is registered under its bare name, and Start() plays it by that same name.
    effect.sndName = Utility::GetNameFromPath(row.Sound);
    effect.sndMixerIndex = row.MixerIndex;
    if (SoundManager* sounds = SoundManager::Instance())
      sounds->AddAudioClip(effect.sndName, row.Sound, FSaveData::Instance()->GetSEVolume());
  }
  if (!row.CameraAni.empty())
    effect.CameraAni = ResourceMgr::LoadFromAssetBundle<Clip>(
        "animation_char", fillIn("Animation_Char/Camera/{0}.anim", row.CameraAni));
  mListEffInfo_.push_back(std::move(effect));
}

void EffectManager::Release() {
  for (sParticleInfo& info : mListParticle_) {
    // The routines hold the addresses of these entries, so they must end before the list is
    // cleared.
    info.CrStop.stop();
    if (info.Particle) destroy(info.Particle->object());
  }
  mListParticle_.clear();
  mListEffInfo_.clear();
}

const EffectManager::sEffInfo* EffectManager::GetEffectInfoOrNull(int32_t tableId, eType type) const {
  const auto found = std::find_if(mListEffInfo_.begin(), mListEffInfo_.end(), [&](const sEffInfo& effect) {
    // Both must match, as one id may have several kinds. The pointer given back leads into the
    // list and holds only until the next load or release.
    return effect.id == tableId && effect.type == type;
  });
  return found == mListEffInfo_.end() ? nullptr : &*found;
}

ParticleSystem* EffectManager::GetEffectOrNull(int32_t tableId, eType type) {
  const sEffInfo* effect = GetEffectInfoOrNull(tableId, type);
  // This only looks: the copy is not marked as taken, and it may be a busy one when none is idle.
  const sParticleInfo* info =
      effect ? GetParticleInfoOrNull(effect->name, eParticleFindType::Deactive) : nullptr;
  return info ? info->Particle.get() : nullptr;
}

EffectManager::sParticleInfo* EffectManager::GetParticleInfoOrNull(std::string_view name,
                                                                   eParticleFindType findType) {
  std::vector<sParticleInfo*> busy;
  for (sParticleInfo& info : mListParticle_) {
    if (info.Name != name || !info.Particle) continue;
    const bool isBusy = info.Particle->object()->activeSelf();
    // For Deactive the right side is false, so the first inactive copy is returned; for Active it
    // is the first active one.
    if (findType == eParticleFindType::None || isBusy == (findType == eParticleFindType::Active))
      return &info;
    busy.push_back(&info);
  }
  // Only a search for an idle copy may settle for a busy one. For Active, what was gathered here
  // are inactive copies, so the answer is null.
  if (findType != eParticleFindType::Deactive || busy.empty()) return nullptr;
  return busy[random::below(0, static_cast<int32_t>(busy.size()))];
}

// --- Playing

const EffectManager::sEffInfo* EffectManager::FindShown(int32_t tableId, eType type,
                                                        bool asHitOtherwise) const {
  const sEffInfo* effect = GetEffectInfoOrNull(tableId, shownAs(type));
  return effect || !asHitOtherwise ? effect : GetEffectInfoOrNull(tableId, eType::Each_Monster_Normal_Hit);
}

// An idle instance, or a busy one that first ends what it played.
EffectManager::Taken EffectManager::Take(int32_t tableId, eType type, bool asHitOtherwise) {
  const sEffInfo* effect = FindShown(tableId, type, asHitOtherwise);
  sParticleInfo* info = effect ? GetParticleInfoOrNull(effect->name, eParticleFindType::Deactive) : nullptr;
  lastPlayed_ = info ? info->Particle : nullptr;
  // The count goes up before it is used, so the first play is 1 and 0 remains free to mean none. A
  // failed take resets both values.
  lastPlay_ = info ? ++plays_ : 0;
  if (!info) return {};
  // This also restores the duration, so it has to come before the caller sets one for the new
  // play.
  if (info->Particle->object()->activeSelf()) Finish(*info);
  // An inactive copy can still have its routine waiting, since StopEffImmediate() switches the
  // copy off without ending it. Left alone, it would cut the new play short.
  info->CrStop.stop();
  info->Particle->object()->setParent(nullptr);
  info->play = lastPlay_;
  info->movesCamera = effect->CameraAni != nullptr;
  return {effect, info};
}

void EffectManager::Start(const Taken& taken) {
  BattleWorld* world = BattleWorld::Current();
  const sEffInfo& effect = *taken.effect;
  if (effect.CameraAni && world) world->PlayCameraAnimation(effect.CameraAni);
  ParticleSystem& particle = *taken.info->Particle;
  // Callers place the copy before this, so that it does not appear at its old place first.
  particle.object()->setActive(true);
  particle.play();
  SoundManager* sounds = effect.sndName.empty() ? nullptr : SoundManager::Instance();
  if (sounds) sounds->PlaySnd(static_cast<SoundManager::eSoundType>(effect.sndMixerIndex), effect.sndName);
  if (world) world->PlayScreenEffect(effect.id);
}

float EffectManager::Play(BattleUnit* parent, int32_t tableId, eType type, float endTime, bool skipRegistStop,
                          bool keepOnDie) {
  const Taken taken = parent ? Take(tableId, type, /*asHitOtherwise=*/true) : Taken();
  if (!taken.info) return 0;
  ParticleSystem& particle = *taken.info->Particle;
  // The stop routine and the result both read this field, so it is set before either. With a
  // duration of 2 and an endTime of 5 the effect runs for 5 seconds, and Finish() brings back the
  // 2.
  if (endTime > 0) particle.duration = endTime;
  Place(*particle.object(), *taken.effect, *parent);
  Start(taken);
  // Without the routine the copy stays busy until somebody stops it or another play takes it over.
  if (!skipRegistStop) taken.info->CrStop = start(Stop(parent, taken.info, keepOnDie));
  return particle.duration;
}

void EffectManager::Place(SceneObject& object, const sEffInfo& effect, const BattleUnit& unit) {
  const BattleWorld* world = BattleWorld::Current();
  SceneObject* point = nullptr;
  // A missing panel or bone leaves the point null, and the unit itself is used instead.
  if (effect.attach == "UI")
    point = world ? world->GetPlayPanel() : nullptr;
  else if (!effect.attach.empty())
    point = unit.GetBone(effect.attach);

  if (effect.follow) {
    object.setParent(point ? point : unit.object());
    resetPlace(object, effect.addedPos, effect.addedRot);
    return;
  }
  // The template's own offset counts only without a point. For a unit at height 10, a template
  // offset of 1 and a row offset of 0.5, the effect stands at 11.5; on a bone at height 12 it
  // stands at 12.5.
  object.setWorldPosition(
      (point ? point->worldPosition() : unit.object()->worldPosition() + effect.originalPos) +
      effect.addedPos);
  object.setWorldRotation(
      Quat::euler(unit.object()->rotation().toEuler() + effect.originalRot + effect.addedRot));
}

float EffectManager::Play(const Vec3& pos, int32_t tableId, eType type) {
  const Taken taken = Take(tableId, type);
  if (!taken.info) return 0;
  taken.info->Particle->object()->setWorldPosition(pos);
  return PlayFree(taken);
}

float EffectManager::Play(int32_t tableId, eType type) {
  const Taken taken = Take(tableId, type);
  return taken.info ? PlayFree(taken) : 0;
}

float EffectManager::Play(SceneObject* parent, int32_t tableId, eType type) {
  const Taken taken = parent ? Take(tableId, type) : Taken();
  if (!taken.info) return 0;
  SceneObject& object = *taken.info->Particle->object();
  object.setParent(parent);
  // The effect sits exactly on its parent; the offsets of its row are not used here.
  resetPlace(object, {}, {});
  return PlayFree(taken);
}

float EffectManager::PlayFree(const Taken& taken) {
  Start(taken);
  // With no unit given, the routine just waits out the duration, whoever dies meanwhile.
  taken.info->CrStop = start(Stop(nullptr, taken.info, /*keepOnDie=*/false));
  return taken.info->Particle->duration;
}

float EffectManager::Play(BattleUnit* startUnit, BattleUnit* target, int32_t tableId, eType type,
                          int32_t endEffectId, eType endEffectType) {
  constexpr float kFlightSeconds = 0.5f;
  const Taken taken = startUnit && target ? Take(tableId, type) : Taken();
  if (!taken.info) return 0;
  taken.info->Particle->object()->setWorldPosition(startUnit->GetColliderCenter());
  Start(taken);
  taken.info->CrStop = start(UpdateMove(taken.info, startUnit, target, endEffectId, endEffectType));
  return kFlightSeconds;
}

// Leaves backward, upward and to one side, and bends onto the target within half a second.
Routine EffectManager::UpdateMove(sParticleInfo* info, BattleUnit* startUnit, Ref<BattleUnit> target,
                                  int32_t endEffectId, eType endEffectType) {
  constexpr float kSpeed = 25;
  const SceneObject& from = *startUnit->object();
  const Vec3 side = random::below(0, 3) == 1 ? from.right() : -from.right();
  const float rise = Utility::GetRandom(0.3f, 1, 10);
  // The vector from the target to the start points away from the target; the rise and the side are
  // added to it.
  const Vec3 launch = normalized(from.worldPosition() - target->object()->worldPosition() + Vec3(0, rise, 0) +
                                 side * Utility::GetRandom(0.3f, 1, 10));
  // The wait is in the loop's header, so the continue below passes through it too. Target and
  // particle may be gone after it and are tested anew; startUnit is read only before the loop.
  for (float t = 0;; co_await nextPhysicsStep()) {
    const Ref<SceneObject> object = info->Particle ? info->Particle->object() : nullptr;
    if (!target || !object || !object->activeSelf()) break;  // or it was stopped
    // Counting double time brings t to 1 after half a second.
    t += 2 * time::kPhysicsStep;
    const float u = clamp01(t);
    // A smooth curve from 0 to 1: a u of 0.25 gives about 0.16, and 0.5 gives 0.5. Because u is
    // clamped, bend ends at exactly 1.
    const float bend = u * u * (3 - 2 * u);
    const Vec3 way = target->GetCenterPos() - object->worldPosition();
    // The mix is normalized again so that the speed stays the same throughout the bend.
    const Vec3 heading = normalized(launch * (1 - bend) + normalized(way) * bend);
    object->setWorldPosition(object->worldPosition() + heading * (kSpeed * time::kPhysicsStep));
    // A hit counts only once the bend is complete, so passing the target early does not end the
    // flight.
    if (bend < 1 || length(target->GetCenterPos() - object->worldPosition()) > target->GetColliderRadius())
      continue;
    // Finishing first frees this copy, which the second effect may then take.
    Finish(*info);
    if (endEffectId > 0) Play(target, endEffectId, endEffectType, 0, false, false);
    // Breaking out instead would run the Finish() below, which could end the second effect if it
    // took this copy.
    co_return;
  }
  Finish(*info);
}

// --- Stopping

void EffectManager::Finish(sParticleInfo& info) {
  info.CrStop.stop();
  if (!info.Particle) return;
  info.Particle->object()->setParent(nullptr);
  info.Particle->object()->setActive(false);
  // Undoes an endTime or a changed duration, so that the next play starts from the template's
  // value.
  info.Particle->duration = info.originalPSDuration;
}

// Looping effects go on until somebody stops them.
Routine EffectManager::Stop(Ref<BattleUnit> parent, sParticleInfo* info, bool keepOnDie) {
  if (info->Particle->loop) co_return;
  if (!parent) {
    // The duration is read once here, while the branch below reads it at each step and so follows
    // later changes.
    co_await seconds(info->Particle->duration);
  } else {
    const auto isOver = [&](float elapsed) {
      const BattleWorld* world = BattleWorld::Current();
      return !info->Particle || elapsed >= info->Particle->duration || (world && world->HasEnded()) ||
             (!keepOnDie && isGone(parent));
    };
    float elapsed = 0;
    // The first test comes after a step and one more step follows the last, so even a duration of
    // 0 shows for two steps.
    do {
      co_await nextPhysicsStep();
      elapsed += time::delta();
    } while (!isOver(elapsed));
    co_await nextPhysicsStep();
  }
  Finish(*info);
}

void EffectManager::StopPlay(uint32_t play) {
  const auto found = std::ranges::find(mListParticle_, play, &sParticleInfo::play);
  // Copies that never played have the number 0, so the search may find one for 0. An ended copy
  // keeps its number, hence the test for being active; one taken over has a new number and is not
  // found.
  if (play == 0 || found == mListParticle_.end() || !found->Particle ||
      !found->Particle->object()->activeSelf())
    return;
  Finish(*found);
  BattleWorld* world = BattleWorld::Current();
  if (found->movesCamera && world) world->StopCameraAnimation();
}

void EffectManager::StopEffImmediate(int32_t effId, eType type, SceneObject* parent) {
  const sEffInfo* effect = GetEffectInfoOrNull(effId, shownAs(type));
  // The search goes by template, so the copy found may be playing another row that shares it.
  sParticleInfo* info = effect ? GetParticleInfoOrNull(effect->name, eParticleFindType::Active) : nullptr;
  if (!info) return;
  StopEffImmediate(info->Particle, parent, nullptr);
  BattleWorld* world = BattleWorld::Current();
  if (effect->CameraAni && world) world->StopCameraAnimation();
  // Finish() is not used on this way, so the duration is restored here.
  info->Particle->duration = info->originalPSDuration;
}

void EffectManager::StopEffImmediate(ParticleSystem* ps, SceneObject* parent, Callback<void()> endCallback) {
  if (ps) {
    ps->object()->setParent(parent);
    ps->object()->setActive(false);
  }
  // Called even when the particle system is gone, so that whoever waits for the end still hears of
  // it.
  endCallback();
}

void EffectManager::StopAll(std::string_view exceptName) {
  for (sParticleInfo& info : mListParticle_)
    if (exceptName.empty() || info.Name != exceptName) Finish(info);
}

void EffectManager::StopAllByParent(const SceneObject* parent) {
  // Only direct children match: an effect on a bone is not found through the unit's own object.
  for (sParticleInfo& info : mListParticle_)
    if (info.Particle && info.Particle->object()->parent() == parent) Finish(info);
}

void EffectManager::RegisterStopEff(sAniEffect& eff, SceneObject* parent) {
  if (!eff.ps) return;
  // An earlier timer would otherwise stop the effect in the middle of its new run.
  eff.cr.stop();
  eff.cr = start(StartStopEff(eff.ps, parent));
}

// In the time of the unit that the effect belongs to, which may be slower.
Routine EffectManager::StartStopEff(Ref<ParticleSystem> ps, Ref<SceneObject> parent) {
  const Ref<BattleUnit> unit = parent ? parent->getInParents<BattleUnit>() : nullptr;
  if (!unit) {
    co_await seconds(ps->duration);
  } else {
    for (float elapsed = 0; ps && elapsed < ps->duration;) {
      co_await nextPhysicsStep();
      // A unit whose step is half as long needs twice as many steps for the same duration. If it
      // is inactive or gone by now, ordinary steps count.
      elapsed += unit && unit->IsActivate() ? unit->GetStep() : time::kPhysicsStep;
    }
  }
  StopEffImmediate(ps, parent, nullptr);
}

void EffectManager::RegisterStopEff(ParticleSystem* ps, SceneObject* parent, Callback<void()> endCallback) {
  if (ps) RegisterStopEffByDuration(ps, parent, ps->duration, std::move(endCallback));
}

void EffectManager::RegisterStopEffByDuration(ParticleSystem* ps, SceneObject* parent, float duration,
                                              Callback<void()> endCallback) {
  if (ps) start(StartStopEffByDuration(ps, parent, duration, std::move(endCallback)));
}

Routine EffectManager::StartStopEffByDuration(Ref<ParticleSystem> ps, Ref<SceneObject> parent, float duration,
                                              Callback<void()> endCallback) {
  co_await seconds(duration);
  // By now the particle system may be gone; the callback runs all the same.
  StopEffImmediate(ps, parent, std::move(endCallback));
}

void EffectManager::RegisterStopEffAtOwnerDie(ParticleSystem* ps, BattleUnit* owner) {
  if (ps) start(UpdateStopEffAtOwnerDie(ps, owner));
}

Routine EffectManager::UpdateStopEffAtOwnerDie(Ref<ParticleSystem> ps, Ref<BattleUnit> owner) {
  for (; ps && owner && owner->GetHp() > 0; co_await nextPhysicsStep())
    ps->object()->setActive(owner->IsMeshShown());
  if (ps) ps->object()->setActive(false);
}

void EffectManager::Detach(SceneObject*, int32_t tableId, eType type) {
  if (const ParticleSystem* particle = NextOf(tableId, type)) particle->object()->setParent(nullptr);
}

void EffectManager::ChangeDuration(int32_t tableId, eType type, float duration) {
  // On an idle copy the value lasts through the next play, as Take() finishes only busy ones.
  if (ParticleSystem* particle = NextOf(tableId, type)) particle->duration = duration;
}

// What the next play of an effect will take.
ParticleSystem* EffectManager::NextOf(int32_t tableId, eType type) {
  // The same lookup as for a play on a unit, fallback included, so both arrive at the same
  // template.
  const sEffInfo* effect = FindShown(tableId, type, /*asHitOtherwise=*/true);
  const sParticleInfo* info =
      effect ? GetParticleInfoOrNull(effect->name, eParticleFindType::Deactive) : nullptr;
  return info ? info->Particle.get() : nullptr;
}
