#pragma once
// Event files tell what happens at which frame of a unit's animations. The packer writes them, AniEvent reads
// them, and both do it with the lists below: a field's place in the file, its type and the version that
// brought it are said once, its default stands in its record. What a file lacks isn't visited and keeps its
// default.
//
// A `file` has a `version` and takes any number of fields in stored order, `file(a, b, c)`:
//   int32_t, float, enumerations   4 bytes, little-endian
//   bool                           1 byte
//   std::string                    its number of bytes in 4, then UTF-8
//   Vec3                           such a text, "1|0.5|-2"
//   Color                          such a text, "#RRGGBBAA"; old files have #RGB, #RGBA, #RRGGBB and names,
//   too std::vector<std::string>       their number in 4 bytes, then the texts
// A `text` has a number of `parts`, which lie between commas, and takes fields in the same way; a bool is
// "True" or something else there.
//
// Frames count at the clip's own rate. Bones go by name, "None" is the unit itself. FIELDS lists what people
// write into "Velsa_G.events.json", with the word that it has there.
//
//   "Velsa_G.bytes"      version, number of clips; for each: kClipSize, AniClipFields, number of events, and
//   those "Velsa_G_snd.bytes"  the same, with the sounds of the events in place of the events. No clip has
//   more of them
//                        here than there; they find their event by its frame when it has no behaviour of its
//                        own.

#include <string>
#include <vector>

#include "core/enums/attacks.h"
#include "core/enums/battle.h"
#include "core/enums/voices.h"
#include "core/prelude.h"

namespace aniEvents {

constexpr int32_t kVersion = 111;
constexpr int32_t kOldestVersion = 100;
constexpr int32_t kClipSize = 144;  // two names, ended by a zero, and four numbers
constexpr size_t kNameSize = 64;

}  // namespace aniEvents

struct AniClipFields {
  std::string stateName;  // a member of eAnimation
  std::string clipName;   // what the controller plays in that state
  float endFrame = 0;
  float cutFrame = 0;         // from here on the next action may begin; 0: only at the end
  float timingHoldFrame = 0;  // from here on a held attack is ready; 0: never
  bool rotateToTarget = false;

  // name() takes kNameSize bytes each; a bool has 4 bytes in this record.
  template <class File, class Clip>
  static void transfer(File& file, Clip& clip) {
    file.name(clip.stateName);
    file.name(clip.clipName);
    int32_t turns = clip.rotateToTarget;
    file(clip.endFrame, clip.cutFrame, clip.timingHoldFrame, turns);
    clip.rotateToTarget = turns != 0;
  }
};

struct AniEventFields {
  int32_t id = -1;
  float frame = 0;
  float endFrame = 0;     // of a step forward or a change of colour
  float atkEndFrame = 0;  // above 0: strikes in each step until then or its first hit
  float skipFrame = 0;
  eBehaviour behaviour = eBehaviour::None;
  bool behaviourOnEndAction = false;  // the action fires it at its end

  // --- Attacks
  EAttackAttr atkAttr = EAttackAttr::NONE;
  bool isRangeAttack = false;
  eAttackDirection atkDirection = eAttackDirection::Around;
  float atkDirAngle = 0;  // of eAttackDirection::Angle
  float atkRange = 0;
  float visionRange = 0;  // from how far enemies begin it
  float atkRatio = 1;
  bool lastQTEAttack = false;
  bool blockEmergencyEvade = false;
  bool IsOnlyDamage = false;
  bool IsDragAtk = false;
  float DragAttackSpeed = 15;
  float pauseFrame = 0;  // how long a hit holds both
  eHitDirection hitDir = eHitDirection::None;
  int32_t hitEffectId = 0;
  std::string hitBoxBoneName;
  Vec3 hitBoxPosition;
  Vec3 hitBoxRotation;
  Vec3 hitBoxSize;  // all 0: no box, but direction and range
  bool useBoneRot = false;

  // --- Moves and colours
  float stepForwardDist = 0;
  bool ignoreTarget = false;
  float jumpPower = 0;
  bool fastFall = false;
  bool dirJump = false;
  Color startColor;
  Color endColor;

  // --- The camera
  bool UseCameraSetting = false;
  Vec3 CameraDistance;
  Vec2 CameraLookAt;
  bool LookAtPlayerBack = false;
  float SmoothTimeRatio = 1;
  bool KeepCameraSetting = false;
  float FOV = 55;
  bool shaking = false;  // by a hit of this attack; the three below shake at its frame
  float CameraShakingDuration = 0;
  float CameraShakingPower = 1;
  float CameraShakingSpeed = 1;

  FIELDS((behaviour, "do"), (behaviourOnEndAction, "atActionEnd"), (atkAttr, "attribute"),
         (isRangeAttack, "ranged"), (atkDirection, "direction"), (atkDirAngle, "angle"), (atkRange, "range"),
         (visionRange, "vision"), (atkRatio, "ratio"), (blockEmergencyEvade, "noEvade"),
         (IsOnlyDamage, "onlyDamage"), (IsDragAtk, "drags"), (DragAttackSpeed, "dragSpeed"),
         (hitDir, "hitDirection"), (hitEffectId, "hitEffect"), (hitBoxBoneName, "boxBone"),
         (hitBoxPosition, "boxPosition"), (hitBoxRotation, "boxRotation"), (hitBoxSize, "boxSize"),
         (useBoneRot, "boxTurns"), (stepForwardDist, "distance"), ignoreTarget, jumpPower, fastFall,
         (dirJump, "jumpsForward"), startColor, endColor, (CameraDistance, "cameraDistance"),
         (CameraLookAt, "cameraLookAt"), (LookAtPlayerBack, "cameraBehind"),
         (SmoothTimeRatio, "cameraSmooth"), (KeepCameraSetting, "cameraStays"), (FOV, "cameraAngle"),
         (shaking, "hitShakes"), (CameraShakingDuration, "shakes"), (CameraShakingPower, "shakePower"),
         (CameraShakingSpeed, "shakeSpeed"))

  // Projectiles and effects are texts, see below.
  using Texts = std::vector<std::string>;
  template <class File, class Event>
  static void transfer(File& file, Event& event, Texts& projectiles, Texts& effects) {
    file(event.id, event.frame, event.endFrame, event.atkEndFrame, event.skipFrame, event.stepForwardDist,
         event.ignoreTarget, event.behaviour, event.behaviourOnEndAction, event.lastQTEAttack, event.shaking,
         event.blockEmergencyEvade);
    if (file.version >= 101) file(event.atkAttr);
    if (file.version >= 102) file(event.isRangeAttack);
    file(event.atkDirection, event.atkDirAngle, event.atkRange, event.visionRange, event.atkRatio);
    if (file.version >= 111) file(event.IsDragAtk, event.DragAttackSpeed);
    file(event.pauseFrame, event.hitDir, event.hitEffectId, event.hitBoxBoneName, event.hitBoxPosition);
    if (file.version >= 104) file(event.useBoneRot, event.hitBoxRotation);
    file(event.hitBoxSize, event.startColor, event.endColor, event.jumpPower, event.fastFall, event.dirJump);
    if (file.version >= 103) transferCamera(file, event);
    file(projectiles, effects);
  }

 private:
  template <class File, class Event>
  static void transferCamera(File& file, Event& event) {
    if (file.version <= 104) {
      std::string oldSetting;
      file(oldSetting);
    } else {
      file(event.UseCameraSetting);
      if (event.UseCameraSetting) {
        file(event.CameraDistance.y, event.CameraDistance.z, event.CameraLookAt.x, event.CameraLookAt.y,
             event.LookAtPlayerBack, event.SmoothTimeRatio);
        if (file.version >= 106) file(event.KeepCameraSetting);
        if (file.version >= 107) file(event.FOV);
      }
    }
    file(event.CameraShakingDuration, event.CameraShakingPower, event.CameraShakingSpeed);
    if (file.version >= 110) file(event.IsOnlyDamage);
  }
};

// The text of a projectile has values of its event, too.
struct AniProjectileFields {
  std::string path;  // in the bundle "projectile"
  std::string boneName = "None";
  Vec3 addedPosition;
  Vec3 addedRotation;
  bool attach = false;
  bool followParentRot = false;
  bool ignoreYAxis = false;
  bool useAddRotOnFire = false;
  Vec3 addedRotOnFire;
  FIELDS((path, "name"), (boneName, "bone"), (addedPosition, "position"), (addedRotation, "rotation"),
         (attach, "attached"), (followParentRot, "turnsWithUnit"), (ignoreYAxis, "level"),
         (addedRotOnFire, "fireRotation"))

  static constexpr size_t kParts = 13;
  template <class Text, class Projectile, class Event>
  static void transfer(Text& text, Projectile& projectile, Event& event) {
    text(projectile.path, projectile.boneName, projectile.addedPosition, projectile.addedRotation,
         projectile.attach, projectile.followParentRot, projectile.ignoreYAxis, event.visionRange,
         event.atkRatio);
    if (text.parts >= 11) text(event.pauseFrame);
    text(event.hitEffectId);
    if (text.parts >= 12) text(projectile.useAddRotOnFire, projectile.addedRotOnFire);
  }
};

struct AniEffectFields {
  std::string path;  // in the bundle "effect"
  std::string boneName = "None";
  Vec3 addedPosition;
  Vec3 addedRotation;
  bool attach = false;           // follows its bone
  bool followParentRot = false;  // turns with the unit
  bool keep = false;             // outlives its event
  bool ignoreY = false;          // lies on the ground
  bool once = false;             // not again when the clip loops
  bool useBoneRot = false;
  FIELDS((path, "name"), (boneName, "bone"), (addedPosition, "position"), (addedRotation, "rotation"),
         (attach, "follows"), (followParentRot, "turnsWithUnit"), (useBoneRot, "turnsWithBone"), keep,
         (ignoreY, "onGround"), once)

  static constexpr size_t kParts = 10;  // old texts end after the fifth or later
  template <class Text, class Effect>
  static void transfer(Text& text, Effect& effect) {
    text(effect.path, effect.boneName, effect.addedPosition, effect.addedRotation, effect.attach,
         effect.followParentRot, effect.keep, effect.ignoreY, effect.once, effect.useBoneRot);
  }
};

// --- The file of sounds

struct AniSoundFields {
  std::string path;  // in the bundle "sound"
  float volume = 1;
  bool once = false;
  FIELDS((path, "name"), volume, once)

  static constexpr size_t kParts = 3;  // old texts end after any
  template <class Text, class Sound>
  static void transfer(Text& text, Sound& sound) {
    text(sound.path, sound.volume, sound.once);
  }
};

struct AniVoiceFields {
  eCharacterType CharType = eCharacterType::Character;
  eVOICECHAR VoiceChar = eVOICECHAR::None;  // which of the three counts, the type tells
  eVOICESUPPORTER VoiceSupporter = eVOICESUPPORTER::None;
  eVOICEMONSTER VoiceMonster = eVOICEMONSTER::None;
  int32_t VoiceId = -1;  // any
  FIELDS((VoiceChar, "character"), (VoiceSupporter, "supporter"), (VoiceMonster, "monster"), (VoiceId, "id"))

  static constexpr size_t kParts = 3;
  template <class Text, class Voice>
  static void transfer(Text& text, Voice& voice) {
    text(voice.CharType);
    int32_t other = 0;
    if (voice.CharType == eCharacterType::Character)
      text(voice.VoiceChar);
    else if (voice.CharType == eCharacterType::Supporter)
      text(voice.VoiceSupporter);
    else if (voice.CharType == eCharacterType::Monster)
      text(voice.VoiceMonster);
    else
      text(other);
    text(voice.VoiceId);
  }
};

// What sounds at a frame. Both numbers stand before the first text, so that texts(number, list) takes them
// apart.
struct AniSoundsFields {
  int32_t id = -1;
  float frame = 0;

  template <class File, class Event>
  static void transfer(File& file, Event& event, std::vector<std::string>& sounds,
                       std::vector<std::string>& voices) {
    auto soundCount = static_cast<int32_t>(sounds.size()), voiceCount = static_cast<int32_t>(voices.size());
    file(event.id, event.frame, soundCount, voiceCount);
    file.texts(soundCount, sounds);
    file.texts(voiceCount, voices);
  }
};
