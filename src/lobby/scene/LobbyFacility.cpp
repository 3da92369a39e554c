/*
 * Runs the room of a facility: which slots are open, who works in them, and the light and sound of
 * work and of presentations. InitLobbyFacility has to come first, since it picks the Kind and
 * collects the slots in _facilitydata, whose indexes the other methods use. A room has a single
 * worker in m_Unit, one for each busy slot in _units if it is the operations room, or none.
 * Improving and building run as one routine, "presentation", whose Presentation object clears the
 * effects and calls back at the end.
 */
#include "lobby/scene/LobbyFacility.h"

#include "assets/ResourceMgr.h"
#include "assets/audio/SoundManager.h"
#include "battle/unit/AniEvent.h"
#include "core/FSaveData.h"
#include "core/util/scene_objects.h"
#include "engine/effect/particle_system.h"
#include "engine/math/random.h"
#include "engine/object/scenes.h"
#include "state/GameInfo.h"
#include "state/times.h"

REGISTER_CLASS(LobbyFacility)

struct LobbyFacility::Kind {
  std::string_view effectType;
  std::string_view sound;
  // Where it doesn't, FacilityAni_Skill plays the sound anew in each round.
  bool loops;
  eAnimation work;           // of those who work there; None where nobody does
  std::string_view effects;  // that of a presentation has its name behind this one
  bool bySlot = false;       // and then the number of the slot
};

using enum eAnimation;
static constexpr std::string_view kOperations = "FAC_OPERATION_ROOM";

// The result is static, so kind_ can keep its address. Without table data, or with an unknown
// type, it is a Kind with empty names.
const LobbyFacility::Kind& LobbyFacility::KindOf(const FacilityData& facility) {
  static constexpr Kind kKinds[] = {
      {"FAC_CHAR_EXP", "ui_facility01_loop", true, Lobby_Facility_EXP, "prf_fx_facility_01"},
      {"FAC_CHAR_SP", "ui_facility02_laser", false, Lobby_Facility_Skill, "prf_fx_facility_02"},
      {"FAC_WEAPON_EXP", "ui_facility03_loop", true, None, "prf_fx_facility_03", true},
      {"FAC_ITEM_COMBINE", "ui_facility04_laser", true, None, "prf_fx_facility_04", true},
      {"FAC_CARD_TRADE", "ui_facility05_loop", true, None, "prf_fx_facility_05"},
      {kOperations, "ui_facility06_loop", true, Lobby_Facility_Operations, ""}};
  for (const Kind& kind : kKinds)
    if (facility.TableData && facility.TableData->EffectType == kind.effectType) return kind;
  static constexpr Kind kNone{};
  return kNone;
}

// The objects come from the scene and the slots from the account, so their numbers can differ; a
// slot without an object gives null.
static SceneObject* at(const std::vector<Ref<SceneObject>>& objects, int32_t slot) {
  return slot >= 0 && slot < std::ssize(objects) ? objects[static_cast<size_t>(slot)].get() : nullptr;
}

static bool hasJob(const FacilityData& facility) { return facility.Stats != toNumber(eFACILITYSTATS::WAIT); }

// --- The room

void LobbyFacility::onCreated() {
  SoundManager& sounds = *SoundManager::Instance();
  sound_ = object()->getOrAdd<AudioSource>();
  sound_->output = sounds.GetAudioMixer(SoundManager::eSoundType::UI);
  // Read once here; later changes arrive through the action added below.
  sound_->volume = FSaveData::Instance()->GetSEVolume();
  sounds.AddSeVolumeChangeAction({this, &LobbyFacility::SeVolumeChange});
}

void LobbyFacility::SetAudioClip(std::string_view path) {
  sound_->setClip(ResourceMgr::LoadFromAssetBundle<AudioClip>("sound", path));
}

void LobbyFacility::InitLobbyFacility(const FacilityData& facility) {
  if (!facility.TableData) return;
  kind_ = &KindOf(facility);
  // A clip that somebody has set before the visit is kept.
  if (!sound_->clip()) SetAudioClip(kind_->sound);
  sound_->loop = kind_->loops;
  _facilitydata.clear();
  // The order in FacilityList becomes the slot number, so it has to match that of kFacilityObj,
  // kEffects and kPlayPosList.
  for (const auto& other : account().FacilityList)
    if (other->TableData && other->TableData->ParentsID == facility.TableData->ParentsID)
      _facilitydata.push_back(other);

  const bool isOperations = kind_->effectType == kOperations;
  bool isBusy = false;
  for (int32_t slot = 0; slot < std::ssize(_facilitydata); ++slot) {
    const FacilityData& place = *_facilitydata[static_cast<size_t>(slot)];
    // At least level 1 is asked for, even where the table says 0, so at level 0 no slot is open.
    const bool isOpen = facility.Level >= std::max(place.TableData->SlotOpenFacilityLv, 1);
    const bool works = isOpen && hasJob(place);
    isBusy = isBusy || works;
    Utility::SetActive(at(kFacilityObj, slot), isOpen);
    if (isOperations)
      works ? Create_FacilityChars(slot) : Delete_FacilityChars(slot);
    else
      works ? ActiveFacilityEffect(slot) : DisableFacilityEffect(slot);
  }
  // Here the effects don't belong to slots: the one at 1 is on while at least one slot works, and
  // AddEffect uses the one at 0 for presentations.
  if (isOperations) isBusy ? ActiveFacilityEffect(1) : DisableFacilityEffect(1);
}

void LobbyFacility::ActiveFacilityEffect(int32_t slot) {
  // A room without effects gets neither the sound nor the single worker from here.
  if (kEffects.empty()) return;
  if (!sound_->isPlaying()) sound_->play();
  Utility::SetActive(at(kEffects, slot), true);
  if (kind_ && (kind_->work == Lobby_Facility_EXP || kind_->work == Lobby_Facility_Skill))
    Create_FacilityChar();
}

void LobbyFacility::DisableFacilityEffect(int32_t slot) {
  // Comes before the check, because the routine would otherwise go on playing animation and sound
  // for a worker who is to be hidden.
  stop("practice");
  if (kEffects.empty()) return;
  Utility::SetActive(at(kEffects, slot), false);
  // The slots share one sound, which ends with the last effect: with 0 and 1 on, turning off 0
  // leaves it playing.
  if (std::ranges::none_of(kEffects, [](const auto& effect) { return effect && effect->activeSelf(); }))
    sound_->stop();
  if (m_Unit) m_Unit->object()->setActive(false);
}

// --- Who works there

LobbyPlayer* LobbyFacility::Employ(const CharData* character, const SceneObject* place) {
  // Null without a character or when no hero could be made, so callers have to check.
  LobbyPlayer* hero = character ? GameSupport::CreateLobbyPlayer(character->TableID, character) : nullptr;
  if (!hero) return nullptr;
  hero->object()->setParent(object(), false);
  if (place) hero->object()->setPlace(place->position(), place->rotation(), place->scale());
  hero->CharLight_On();
  hero->DressFor(false);
  return hero;
}

void LobbyFacility::Create_FacilityChar() {
  if (m_Unit) destroy(m_Unit->object());
  if (_facilitydata.empty()) return;
  // A single worker stands for the whole room and comes from the first slot, whichever slot was
  // turned on.
  const FacilityData& job = *_facilitydata.front();
  m_Unit = Employ(account().GetCharData(job.Selete).get(), kPlayPos);
  if (!m_Unit) return;
  // RemainTime is compared with the server's clock, so it is the moment of the end and not a span.
  // When it has passed, the hero is still placed, but at rest, and CompleteFacility takes back the
  // effect and sound that ActiveFacilityEffect has just started.
  if (job.RemainTime <= GameSupport::GetCurrentServerTime()) return CompleteFacility();
  if (kind_->work == Lobby_Facility_Skill) {
    restart("practice", FacilityAni_Skill());
    return;
  }
  m_Unit->ShowShadow(false);
  m_Unit->PlayAniImmediate(kind_->work, eFaceAnimation::Facility, 0);
}

// Each round tries a skill twice, and light and sound follow.
Routine LobbyFacility::FacilityAni_Skill() {
  // Looked at again in each round, because the worker can go away during the waits.
  while (m_Unit) {
    const float length = m_Unit->PlayAniImmediate(Lobby_Facility_Skill, eFaceAnimation::Facility, 0);
    sound_->play();
    if (SceneObject* effect = at(kEffects, 0))
      for (ParticleSystem* particles : effect->getAllInChildren<ParticleSystem>()) {
        // Cleared first, so that nothing of the last round is still in the air.
        particles->clear();
        particles->play();
      }
    float told = 0;
    // The moments count from the start of the round, the waits from the moment before. An
    // animation of 4 seconds waits 2.1, then 1.0, then 0.9, and so the round ends with it; one of
    // 3 seconds leaves out the second moment.
    for (const float moment : {2.1f, 3.1f}) {
      if (moment >= length) break;
      co_await seconds(moment - std::exchange(told, moment));
      sound_->playOneShot(sound_->clip());
    }
    co_await seconds(length - told);
  }
}

// Whoever of those sent there was seen in a place stays in it.
void LobbyFacility::Create_FacilityChars(int32_t slot) {
  const int32_t tableId = _facilitydata[static_cast<size_t>(slot)]->TableID;
  std::vector<Shared<CharData>> sent;
  for (const auto& character : account().CharList)
    if (character->OperationRoomTID == tableId) sent.push_back(character);
  if (sent.empty()) return;
  // Drawn at random, which matters only if the hero seen so far isn't among those sent.
  Shared<CharData> chosen = sent[static_cast<size_t>(random::below(0, static_cast<int32_t>(sent.size())))];
  if (const Ref<LobbyPlayer> before = _units[slot])
    for (const auto& character : sent)
      if (character->CUID == before->Uid) chosen = character;
  // Only now, since the loop above still needs the Uid of the former hero.
  Delete_FacilityChars(slot);

  LobbyPlayer* hero = Employ(chosen.get(), at(kPlayPosList, slot));
  if (!hero) return;
  // Each slot has its own layer, so that a hero's light leaves the others alone. Slot 2 gets the
  // second layer after Player, so the layers that follow Player have to have room for the slots.
  const int32_t layer = toNumber(eLayer::Player) + slot;
  if (hero->CharLight) hero->CharLight->layers = {layer};
  Utility::ChangeLayersRecursively(hero->object(), layer);
  hero->PlayAniImmediate(Lobby_Facility_Operations, eFaceAnimation::Facility, 0);
  _units[slot] = hero;
}

void LobbyFacility::Delete_FacilityChars(int32_t slot) {
  // Asking for a slot that has nobody adds an empty entry, which the erase below removes again.
  const Ref<LobbyPlayer> hero = _units[slot];
  if (hero) destroy(hero->object());
  _units.erase(slot);
}

// --- The end of a job. Screens tell of it in each step, until it is collected.

static void rest(LobbyPlayer* hero) {
  // Somebody who idles already is left alone, or each repeated call would start the animation from
  // its beginning.
  if (hero && hero->aniEvent && hero->aniEvent->curAniType != Idle01) hero->PlayAniImmediate(Idle01);
}

void LobbyFacility::CompleteFacility() {
  stop("practice");
  if (sound_->isPlaying()) sound_->stop();
  Utility::SetActive(at(kEffects, 0), false);
  rest(m_Unit);
}

// Only the hero of the finished slot rests; effect and sound go on for the others.
void LobbyFacility::CompleteFacility(int32_t tableId) {
  for (const auto& [slot, hero] : _units)
    if (slot < std::ssize(_facilitydata) && _facilitydata[static_cast<size_t>(slot)]->TableID == tableId)
      rest(hero);
}

// --- Presentations

// The screens are away meanwhile.
struct LobbyFacility::Presentation {
  Ref<LobbyFacility> room;
  Callback<void()> after;
  // Being a destructor, this also runs when the routine is stopped midway, so whoever waits for
  // `after` isn't left waiting. The room can be gone by then, hence the check.
  ~Presentation() {
    if (room) room->EndEffects();
    if (!Lifecycle::isTearingDown() && !Lifecycle::isQuitting()) after();
  }
};

void LobbyFacility::SetFacilityUpGrade(const FacilityData& facility, Callback<void()> after) {
  presentation_ = restart("presentation", Improve(facility, std::move(after)));
}
void LobbyFacility::FacilityActivation(const FacilityData& facility, Callback<void()> after) {
  presentation_ = restart("presentation", Build(facility, std::move(after)));
}

// Takes its arguments by value, because the routine runs on after the caller's own are gone.
Routine LobbyFacility::Improve(FacilityData facility, Callback<void()> after) {
  constexpr int32_t kImproved = 18;
  const Presentation presentation{this, std::move(after)};
  const Kind& kind = KindOf(facility);
  SoundManager::Instance()->PlayUISnd(kImproved);
  if (kind.bySlot) {
    // Only slots in view show the improvement; one that this level opens has its own effect in
    // ShowBuilt.
    for (int32_t slot = 0; slot < std::ssize(kFacilityObj); ++slot)
      if (kFacilityObj[static_cast<size_t>(slot)]->activeSelf()) AddEffect(kind, "levelup", slot);
  } else {
    AddEffect(kind, "levelup", 0);
  }
  if (!shown_.empty()) co_await seconds(PresentationTime(kind));
  // The old effects go before ShowBuilt adds its own. The operations room uses the same object for
  // both, which has to be off to start anew.
  EndEffects();
  co_await ShowBuilt(std::move(facility));
}

Routine LobbyFacility::Build(FacilityData facility, Callback<void()> after) {
  const Presentation presentation{this, std::move(after)};
  co_await ShowBuilt(std::move(facility));
}

Routine LobbyFacility::ShowBuilt(FacilityData facility) {
  constexpr int32_t kBuilt = 17;
  SoundManager::Instance()->PlayUISnd(kBuilt);
  sound_->play();
  hasJob(facility) ? ActiveFacilityEffect(0) : DisableFacilityEffect(0);
  const Kind& kind = KindOf(facility);
  const int32_t slot = OpenedSlot(facility);
  // A level that opens no slot ends here, after the sound.
  if (slot < 0 || !AddEffect(kind, "appear", slot)) co_return;
  const float half = PresentationTime(kind) / 2;
  co_await seconds(half);
  // The new slot shows up in the middle of its effect: of 2 seconds, after the first.
  Utility::SetActive(at(kFacilityObj, slot), true);
  co_await seconds(half);
}

// Level 1 opens slot 0 in each kind of room. Later levels open one only where bySlot is set: if
// slot 2 alone asks for level 5, then 5 gives 2 and 6 gives -1.
int32_t LobbyFacility::OpenedSlot(const FacilityData& facility) const {
  if (facility.Level == 1) return 0;
  for (int32_t slot = 1; KindOf(facility).bySlot && slot < std::ssize(_facilitydata); ++slot)
    if (_facilitydata[static_cast<size_t>(slot)]->TableData->SlotOpenFacilityLv == facility.Level)
      return slot;
  return -1;
}

// Over the slot; false where there is none. That of the operations room lies in it already.
bool LobbyFacility::AddEffect(const Kind& kind, std::string_view what, int32_t slot) {
  SceneObject* effect = nullptr;
  if (kind.effectType == kOperations) {
    effect = at(kEffects, 0);
  } else {
    std::string name = fillIn("Effect/Background/{0}_{1}", kind.effects, what);
    // The names count from 1: "levelup" in slot 0 of FAC_WEAPON_EXP is
    // Effect/Background/prf_fx_facility_03_levelup_01.
    if (kind.bySlot) name += fillIn("_0{0}", slot + 1);
    const SceneObject* place = at(kFacilityObj, slot);
    effect = ResourceMgr::CreateFromAssetBundle("effect", name);
    // Beside the slot's object and not below it, so that it is seen while that object is still
    // hidden.
    if (effect) effect->setParent(place ? place->parent() : object());
    if (effect) Utility::InitTransform(effect);
  }
  if (!effect) return false;
  effect->setActive(true);
  shown_.push_back(effect);
  return true;
}

// For the operations room this also plays the sound whose length it returns, so each call is
// heard. ShowBuilt therefore asks once and keeps half of the answer.
float LobbyFacility::PresentationTime(const Kind& kind) {
  constexpr float kUsual = 2;  // seconds
  if (kind.effectType != kOperations) return kUsual;
  auto* sound = ResourceMgr::LoadFromAssetBundle<AudioClip>("sound", "Sound/UI/ui_facility06_laser.wav");
  if (!sound) return 0;
  sound_->playOneShot(sound);
  return sound->length();
}

void LobbyFacility::EndEffects() {
  // The effect at 0 belongs to the scene and is only turned off, to be used again; those that
  // AddEffect has created are destroyed.
  for (const Ref<SceneObject>& effect : shown_)
    if (effect && effect == at(kEffects, 0))
      effect->setActive(false);
    else
      destroy(effect);
  // Emptied, so that the call from ~Presentation meets only what was added after Improve's own.
  shown_.clear();
}
