/*
 * Moves and sounds the things around the bike in a race. Pickups and road tiles ask for the
 * current rider anew on each frame and stay put without one, while a follower keeps to its own
 * target. Taking a pickup plays its sound, shows its effect if it has one and switches it off.
 */
#include "minigames/race/race_parts.h"

#include "assets/audio/SoundManager.h"
#include "assets/effects/EffectManager.h"
#include "battle/world/World.h"
#include "minigames/race/RaceRider.h"

REGISTER_CLASS(RaceItem)
REGISTER_CLASS(RaceFollowBike)
REGISTER_CLASS(RaceRoad)
REGISTER_CLASS(RaceHP)
REGISTER_CLASS(RacePlayPanel)

// --- Sounds

void LoadRaceSounds() {
  // The enumerator's name is both the clip's key and part of its file name: jump loads
  // snd_racemode_jump.wav, and PlayRaceFXSound asks for it by the same name.
  for (const auto& sound : enumEntries<eRaceSound>())
    SoundManager::Instance()->AddAudioClip(std::string(sound.name),
                                           fillIn("Sound/FX/RaceMode/snd_racemode_{0}.wav", sound.name), 1);
}

void PlayRaceFXSound(eRaceSound raceSnd) {
  SoundManager::Instance()->PlaySnd(SoundManager::eSoundType::FX, enumMember(raceSnd));
}

void PlayRaceFXSound(eRaceSound raceSnd, float volume) {
  SoundManager::Instance()->PlaySnd(SoundManager::eSoundType::FX, enumMember(raceSnd), volume);
}

// --- Pickups

void RaceItem::Take() {
  // Rows stand in the order of eRaceItemType, whose number is the index below, so a new kind needs
  // its row at its own number.
  constexpr struct {
    eRaceSound sound;
    int32_t effect;  // -1 for none
  } kTaken[] = {{eRaceSound::get_coin, 0},
                {eRaceSound::get_magnet, -1},
                {eRaceSound::get_boost, -1},
                {eRaceSound::get_hp, 2}};
  const auto& [sound, effect] = kTaken[toNumber(kRaceItemType)];
  PlayRaceFXSound(sound);
  if (effect >= 0)
    EffectManager::Instance()->Play(object()->worldPosition(), effect,
                                    EffectManager::eType::Each_Monster_Normal_Hit);
  object()->setActive(false);
}

void RaceItem::onFrame() {
  constexpr float kFaster = 2.5f;  // than the bike
  const RaceRider* rider = RaceRider::Current();
  if (!rider || !rider->HasMagnet()) return;
  const Vec3 here = object()->worldPosition(), seat = rider->kPlayerPos->worldPosition();
  const float distance = length(seat - here);
  if (distance > rider->kMagnetDistance) return;
  const float way = rider->ride.kSpeed * kFaster * time::delta();
  // The share of the way covered in this frame: with a step of 1 and the seat 4 away, a quarter.
  // The floor of 0.01 keeps a pickup that has reached the seat from dividing by zero.
  object()->setWorldPosition(lerp(here, seat, way / std::max(distance, 0.01f)));
}

// --- What goes along

void RaceFollowBike::onStarted() {
  if (kTarget) m_localTargetPosition = object()->toWorld().inverse() * kTarget->worldPosition();
}

void RaceFollowBike::onFrame() {
  if (!kTarget) return;
  // Where the target would be if the distance were still right; the object then moves by the
  // difference. With the target first 10 ahead and now 13, it moves 3. kTargetSpeed is a fixed
  // extra distance that doesn't add up over the frames.
  const Vec3 kept = object()->toWorld() * (m_localTargetPosition + kTargetSpeed);
  object()->setWorldPosition(object()->worldPosition() + kTarget->worldPosition() - kept);
}

void RaceRoad::onFrame() {
  constexpr float kBehind = 20;  // that the camera still sees
  const RaceRider* rider = RaceRider::Current();
  if (!rider) return;
  const float passed = rider->object()->worldPosition().z - kBehind - kTileLength;
  const float whole = kTileLength * static_cast<float>(object()->childCount());
  for (size_t i = 0; i < object()->childCount(); ++i) {
    SceneObject& tile = *object()->childAt(i);
    // Moving by the length of the whole row keeps the tiles joined: of three tiles of 100, the one
    // at 0 goes to 300, behind those at 100 and 200, once the rider is past 120.
    if (tile.worldPosition().z < passed) tile.setPosition(tile.position() + Vec3{0, 0, whole});
  }
}
