// What AniEvent shows and lets sound at the frames of an animation.

#include "assets/audio/SoundManager.h"
#include "assets/audio/VoiceMgr.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/Unit.h"
#include "battle/world/World.h"
#include "core/util/scene_objects.h"
#include "engine/ui/clip_player.h"

// --- Effects. They play at the top of the scene, since most of them stay where they began.

void AniEvent::PlayEventParticles(std::vector<sAniEffect>& effects, bool play) {
  for (sAniEffect& effect : effects) {
    // PlayEffect sets playAtOnce, so an effect that has begun is neither started again nor put
    // back here, whatever play says.
    if (!effect.ps || effect.playAtOnce) continue;
    if (play)
      PlayEffect(effect);
    else
      PutBack(effect);
  }
}

// Only hides them: their parent, playAtOnce and the entries in following_ stay as they are.
void AniEvent::StopEffects() {
  for (const AniEventPtr& event : CurEvents())
    for (const sAniEffect& effect : event->effects)
      if (effect.ps) effect.ps->object()->setActive(false);
}

void AniEvent::PutBack(const sAniEffect& effect) {
  if (!effect.ps) return;
  SceneObject* shown = effect.ps->object();
  shown->setActive(false);
  if (shown->parent() != object()) shown->setParent(object());
}

// The effect must have its particle system, which PlayEventParticles checks. Without an owner this
// returns before playAtOnce is set, so a later call can still start the effect.
void AniEvent::PlayEffect(sAniEffect& effect) {
  if (!m_owner) return;
  effect.playAtOnce = true;
  SceneObject& shown = *effect.ps->object();
  const SceneObject& unit = *m_owner->object();
  // Off the unit, so that what is placed just once below stays behind when the unit moves on.
  shown.setParent(nullptr);
  if (shown.layer() != unit.layer()) Utility::SetLayer(&shown, unit.layer(), /*recursively=*/true);
  effect.ps->speed = m_aniSpeed_;

  if (effect.attach) {
    Follow(effect);
  } else if (effect.boneName != "None") {
    SetParticlePos(shown, effect, GetBoneByName(effect.boneName));
  } else {
    Vec3 place = unit.worldPosition();
    // Only this branch heeds ignoreY. addedPosition comes on top afterwards: ground at 2 and an
    // unturned offset of 0.5 give a height of 2.51.
    if (effect.ignoreY) place.y = m_owner->posOnGround.y + 0.01f;
    const bool turns = effect.followParentRot;
    shown.setWorldPosition(place +
                           (turns ? unit.worldRotation() * effect.addedPosition : effect.addedPosition));
    shown.setWorldRotation(Quat::euler(effect.addedRotation + (turns ? unit.rotation().toEuler() : Vec3())));
  }

  // Shown only once it has its place, or it could flash where it last was.
  shown.setActive(true);
  effect.ps->play();
  if (auto* clips = shown.getInChildren<ClipPlayer>()) clips->play(0);
  if (effect.keep)
    if (EffectManager* effects = EffectManager::Instance()) effects->RegisterStopEff(effect, object());
}

void AniEvent::Follow(const sAniEffect& effect) {
  // One entry for each particle system: an effect that starts again replaces its old entry, so two
  // entries can't pull at it.
  std::erase_if(following_, [&](const Following& f) { return f.ps == effect.ps; });
  following_.push_back({effect.ps, GetBoneByName(effect.boneName), effect});
  SetParticlePos(*effect.ps->object(), effect, following_.back().bone);
}

// The bone may be null, and the unit's own place counts then; m_owner may not. The offset turns
// with the unit in either case, while followParentRot decides only about the angles.
void AniEvent::SetParticlePos(SceneObject& effect, const AniEffectFields& info,
                              const SceneObject* bone) const {
  const SceneObject& unit = *m_owner->object();
  const Quat turn = unit.worldRotation();
  Vec3 angles = info.followParentRot ? turn.toEuler() : Vec3();
  // The bone's angles replace the unit's. addedRotation is added axis by axis: 90 about y and 30
  // more give 120.
  if (bone && info.useBoneRot) angles = bone->worldRotation().toEuler();
  effect.setWorldPosition((bone ? bone : &unit)->worldPosition() + turn * info.addedPosition);
  effect.setWorldRotation(Quat::euler(angles + info.addedRotation));
}

// --- Sounds

void AniEvent::PlaySound(std::vector<sSndEffect>& soundEffs) {
  using Channel = SoundManager::eSoundType;
  static constexpr std::pair<eCharacterType, Channel> kChannels[] = {
      {eCharacterType::Character, Channel::Player},
      {eCharacterType::Monster, Channel::Monster},
      {eCharacterType::Figure, Channel::FX}};
  for (sSndEffect& sound : soundEffs) {
    if (sound.playAtOnce || sound.name.empty()) continue;
    // Marked before a channel is looked for, so a type outside the table, such as Supporter, stays
    // silent and still counts as played.
    sound.playAtOnce = true;
    for (const auto& [type, channel] : kChannels)
      if (m_owner && m_owner->charType == type)
        if (SoundManager* sounds = SoundManager::Instance())
          sounds->PlaySnd(channel, sound.name, sound.volume);
  }
}

// In a stage, enemies have no voice of a hero unless they stand for one.
static int32_t heroWhoSpeaks(const Unit& unit) {
  const World* world = World::Instance();
  const bool isInStage = world && world->StageType != eSTAGETYPE::STAGE_NONE && !world->IsArena();
  const bool isEnemy = unit.object()->layer() == toNumber(eLayer::Enemy);
  return isInStage && isEnemy ? unit.BaseVorhalTableId : unit.tableId;
}

void AniEvent::PlayVoice(std::vector<sVoice>& voices) {
  // Without an owner or a VoiceMgr no voice gets marked, so a later call can still speak them.
  VoiceMgr* speaker = voices.empty() || !m_owner ? nullptr : VoiceMgr::Instance();
  if (!speaker) return;
  for (sVoice& voice : voices) {
    if (std::exchange(voice.playAtOnce, true)) continue;
    if (voice.CharType == eCharacterType::Character) {
      if (const int32_t hero = heroWhoSpeaks(*m_owner); hero > 0)
        speaker->PlayChar(voice.VoiceChar, hero, voice.VoiceId);
    } else if (m_owner->charType == eCharacterType::Supporter) {
      speaker->PlaySupporter(voice.VoiceSupporter, m_owner->tableId, voice.VoiceId);
    } else if (m_owner->charType == eCharacterType::Monster) {
      speaker->PlayMonster(voice.VoiceMonster, m_owner->tableId, voice.VoiceId);
    }
  }
}
