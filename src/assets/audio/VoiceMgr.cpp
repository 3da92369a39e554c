/*
 * Turns a speaker, an occasion and a version into the path of a recording and has SoundManager
 * play it. The usual route is versionOf() for the version, speak() for the path and play() for the
 * start; arena, passive-skill and story lines enter it further down. Lines of PlayChar() and
 * PlaySupporter() must also pass TakesTheWord(), which in a battle compares them with the last
 * passing call and silences whoever is speaking.
 */
#include "assets/audio/VoiceMgr.h"

#include "assets/effects/battle.h"
#include "core/AppMgr.h"
#include "engine/math/random.h"
#include "engine/time/time.h"

REGISTER_CLASS(VoiceMgr)

namespace {

using eVoiceType = SoundManager::eVoiceType;
using SoundInfo = VoiceMgr::SoundInfo;

constexpr int32_t kAnyVersion = -1;
constexpr float kTalkingPart = 0.7f;  // of a line's length

// The group must match Group in the table's VoiceRndCounts, or no version can be drawn by chance.
struct Speaker {
  int32_t group;  // of the table with the numbers of versions
  eVoiceType type;
  const char* bundle;
  const char* path;  // of speaker, occasion and version
};
constexpr Speaker kCharacter{1, eVoiceType::Character, "voicechar01", "VoiceChar01/C_{0}_{1}_{2}.ogg"};
constexpr Speaker kSupporter{2, eVoiceType::Supporter, "voicesupporter01",
                             "VoiceSupporter01/S_{0}_{1}_{2}.ogg"};
constexpr Speaker kMonster{3, eVoiceType::Monster, "voicemonster01", "VoiceMonster01/M_{0}_{1}_{2}.ogg"};

// None when a version is to be taken by chance and there is none. The last one isn't taken while there are
// others.
template <class Kind>
std::optional<int32_t> versionOf(const Speaker& speaker, Kind kind, int32_t index, int32_t last = 0) {
  // A given index is taken as it is, without a look at the table.
  if (index != kAnyVersion) return index;
  const SoundManager* sounds = SoundManager::Instance();
  const SoundTable* table = sounds ? sounds->GetSoundTable() : nullptr;
  const auto* row = table ? table->FindVoiceRndCount([&](const SoundTable::VoiceRndCount::Param& r) {
    return r.Group == speaker.group && r.ID == toNumber(kind);
  })
                          : nullptr;
  if (!row) return std::nullopt;
  const int32_t version = random::inclusive(1, row->Count);
  // A repeat moves on to the next version and wraps at the end: of 3 versions, 2 becomes 3 and 3
  // becomes 1. A single version stays 1. The default last of 0 never matches, as versions start at
  // 1.
  return version == last ? version % row->Count + 1 : version;
}

// `how` is whether as a one-shot, or the volume.
template <class How>
SoundInfo play(eVoiceType type, std::string_view bundle, const std::string& path, How how) {
  SoundManager* sounds = SoundManager::Instance();
  return sounds ? sounds->PlayVoice(type, bundle, path, how) : std::nullopt;
}

template <class Kind>
SoundInfo speak(const Speaker& speaker, int32_t id, Kind kind, int32_t version, bool playOneShot = false) {
  return play(speaker.type, speaker.bundle, fillIn(speaker.path, id, enumMember(kind), version), playOneShot);
}

}  // namespace

bool VoiceMgr::TakesTheWord(const std::optional<PassingCall>& passing) {
  constexpr double kPause = 8;  // seconds from one passing call to the next
  SoundManager* sounds = SoundManager::Instance();
  // Outside a battle everyone may speak, and nothing is stopped.
  if (!sounds || !BattleWorld::Current()) return true;
  using enum SoundManager::eSoundType;
  AudioSource* speakers[] = {sounds->GetAudioSource(Voice), sounds->GetAudioSource(SupporterVoice)};
  if (passing) {
    const bool isQuiet =
        std::none_of(std::begin(speakers), std::end(speakers), [](AudioSource* s) { return s->isPlaying(); });
    const double now = engine::time::unscaledNow();
    if (!isQuiet || passing == lastCall_ || now < nextCallAt_) return false;
    // Noted before the recording is started, so the pause runs even if none is found.
    lastCall_ = *passing;
    nextCallAt_ = now + kPause;
  }
  for (AudioSource* speaker : speakers) speaker->stop();
  return true;
}

SoundInfo VoiceMgr::PlayChar(eVOICECHAR kind, int32_t id, int32_t index) {
  // Relies on the passing calls lying next to each other in eVOICECHAR.
  const bool isPassing = kind >= eVOICECHAR::AttackWeakness && kind <= eVOICECHAR::BeAttackedS;
  // Drawing another version keeps TakesTheWord() from refusing the call as a repeat. A call with
  // just one version is still refused until a different passing call has come between.
  const bool isLikeLast = isPassing && lastCall_.hero == id && lastCall_.kind == kind;
  const auto version = versionOf(kCharacter, kind, index, isLikeLast ? lastCall_.version : 0);
  if (!version) return std::nullopt;
  if (!TakesTheWord(isPassing ? std::optional(PassingCall{id, kind, *version}) : std::nullopt))
    return std::nullopt;
  CurVoicePlayingCharTableId = id;
  return speak(kCharacter, id, kind, *version);
}

// The caller brings the number of versions. As a one-shot that doesn't ask TakesTheWord(), the
// line stops no other voice.
SoundInfo VoiceMgr::PlayPVPChar(int32_t tableId, eVOICEARENATYPE, eVOICEARENATYPENAME typeName, int32_t index,
                                int32_t rndCount) {
  if (index == kAnyVersion) index = random::inclusive(1, rndCount);
  return speak(kCharacter, tableId, typeName, index, /*playOneShot=*/true);
}

SoundInfo VoiceMgr::PlaySupporter(eVOICESUPPORTER kind, int32_t id, int32_t index) {
  const AppMgr* app = AppMgr::Instance();
  BattleWorld* world = app ? BattleWorld::Current() : nullptr;
  const bool showsTalking = world && (app->SceneType == AppMgr::eSceneType::Stage || world->IsTest());
  // Once the battle has ended or a cutscene runs, the supporter is silent and any talking display
  // is taken down.
  if (world && app->IsInGameScene() && (world->HasEnded() || world->IsCutScene())) {
    if (showsTalking) world->HideSupporterTalking();
    return std::nullopt;
  }
  const auto version = versionOf(kSupporter, kind, index);
  // The version comes first: TakesTheWord() cuts off the current speaker, which would be for
  // nothing without a line to play.
  if (!version || !TakesTheWord()) return std::nullopt;
  SoundInfo started = speak(kSupporter, id, kind, *version);
  // A clip of 2 seconds shows the supporter talking for 1.4.
  if (started && showsTalking) world->ShowSupporterTalking(started->clip->length() * kTalkingPart);
  return started;
}

// Doesn't ask TakesTheWord(), so monsters neither wait for heroes and supporters nor interrupt
// them.
SoundInfo VoiceMgr::PlayMonster(eVOICEMONSTER kind, int32_t id, int32_t index) {
  const auto version = versionOf(kMonster, kind, index);
  return version ? speak(kMonster, id, kind, *version) : std::nullopt;
}

// These lines have no versions and lie in the characters' bundle, but play as type Passive.
// Character 101 with id 3 gives "VoiceChar01/P_101_3.ogg".
SoundInfo VoiceMgr::PlayPassiveSkill(int32_t charTableId, int32_t id) {
  return play(eVoiceType::Passive, kCharacter.bundle, fillIn("VoiceChar01/P_{0}_{1}.ogg", charTableId, id),
              /*playOneShot=*/false);
}

// The bundle's name is also the folder of the file within it.
SoundInfo VoiceMgr::PlayStory(const std::string& bundlePath, const std::string& file) {
  return play(eVoiceType::Story, bundlePath, bundlePath + "/" + file, /*playOneShot=*/false);
}

SoundInfo VoiceMgr::PlayStory(const std::string& bundlePath, const std::string& file, float volume) {
  return play(eVoiceType::Story, bundlePath, bundlePath + "/" + file, volume);
}
