#pragma once
// LobbyFacility: the room of a group of facilities. It shows those of them that are open, each in a place of
// its own, who works there, and what happens when one is built or improved.
//
// The kinds of rooms differ in what they sound like, who works there and their effects: kKinds has all of it.
// A slot is the place of a facility in its group.

#include <map>

#include "engine/audio/audio_source.h"
#include "lobby/characters/LobbyPlayer.h"
#include "state/records/places.h"

class LobbyFacility : public Component {
  CLASS(LobbyFacility, Component)

  int32_t kTableID = 0;                        // the facility that heads the group
  Ref<SceneObject> kPlayPos;                   // where somebody trains
  std::vector<Ref<SceneObject>> kPlayPosList;  // where those of the operations room stand, by slot
  Ref<SceneObject> kFacilityCamera;            // where the lobby's camera stands
  std::vector<Ref<SceneObject>> kFacilityObj;  // what is built, by slot
  // That somebody works there, by slot. The operations room has its presentation and then its work.
  std::vector<Ref<SceneObject>> kEffects;
  FIELDS(kTableID, kPlayPos, kPlayPosList, kFacilityCamera, kFacilityObj, kEffects)

  void InitLobbyFacility(const FacilityData& facility);  // shows all of the group as it is now
  void ActiveFacilityEffect(int32_t slot);
  void DisableFacilityEffect(int32_t slot);
  void CompleteFacility();                 // the training is over
  void CompleteFacility(int32_t tableId);  // that operation is
  void SetAudioClip(std::string_view path);

  // --- Presentations. `after` follows however they end.
  void SetFacilityUpGrade(const FacilityData& facility, Callback<void()> after);  // from level 2 on
  void FacilityActivation(const FacilityData& facility, Callback<void()> after);  // at level 1
  bool IsPresenting() const { return static_cast<bool>(presentation_); }

  void onCreated() override;

 private:
  struct Kind;
  static const Kind& KindOf(const FacilityData& facility);
  struct Presentation;

  // --- Who works there
  LobbyPlayer* Employ(const CharData* character, const SceneObject* place);
  void Create_FacilityChar();
  Routine FacilityAni_Skill();
  void Create_FacilityChars(int32_t slot);
  void Delete_FacilityChars(int32_t slot);

  // --- Presentations
  Routine Improve(FacilityData facility, Callback<void()> after);
  Routine Build(FacilityData facility, Callback<void()> after);
  Routine ShowBuilt(FacilityData facility);
  int32_t OpenedSlot(const FacilityData& facility) const;  // -1: this level opens none
  bool AddEffect(const Kind& kind, std::string_view what, int32_t slot);
  float PresentationTime(const Kind& kind);
  void EndEffects();

  void SeVolumeChange(float volume) { sound_->volume = volume; }

  const Kind* kind_ = nullptr;
  SharedList<FacilityData> _facilitydata;      // of the group, by slot
  Ref<LobbyPlayer> m_Unit;                     // who trains
  std::map<int32_t, Ref<LobbyPlayer>> _units;  // who works in the operations room
  Ref<AudioSource> sound_;
  RoutineHandle presentation_;
  std::vector<Ref<SceneObject>> shown_;  // effects of the presentation
};
