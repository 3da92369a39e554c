// The rooms of the facilities behind the lobby's door. Each is made on the first visit; one at most is shown,
// and the lobby's background is away meanwhile, so that its light doesn't fall into the room.

#include "assets/ResourceMgr.h"
#include "core/util/scene_objects.h"
#include "lobby/scene/Lobby.h"
#include "state/GameInfo.h"

// The old room goes out first, so without facility data or a loadable prefab the lobby's
// background stays on show. Rooms are kept per group: facilities with the same ParentsID share
// one. The prefab's kTableID has to equal that ParentsID, since GetLobbyFacility finds the room by
// it on the next visit.
void Lobby::MoveToFacility(int32_t tableid) {
  HideRooms();
  const auto facility = account().GetFacilityData(tableid);
  if (!facility || !facility->TableData) return;
  LobbyFacility* room = GetLobbyFacility(facility->TableData->ParentsID);
  if (!room) {
    room = ResourceMgr::CreateFromAssetBundle<LobbyFacility>("room",
                                                             "Room/Prefab/" + facility->TableData->Model);
    if (!room) return;
    room->object()->setParent(object(), false);
    LightOnlyHere(*room->object());
    _lobbyfacilitylist.push_back(room);
  }
  // HideRooms has just switched the background on again, so it has to go off here, after the last
  // early return.
  Utility::SetActive(LobbyBGRoot, false);
  room->object()->setActive(true);
  room->InitLobbyFacility(*facility);
  if (lobbyCamera) lobbyCamera->SetCameraType(LobbyCamera::eType::FixedTarget, room->kFacilityCamera, false);
}

// Rooms are only made inactive, so the next visit finds them again. The background returns with
// it; whoever shows another place next hides it afterwards, as OpenRoom does.
void Lobby::HideRooms() {
  for (const Ref<LobbyFacility>& room : _lobbyfacilitylist) room->object()->setActive(false);
  Utility::SetActive(LobbyBGRoot, true);
}

LobbyFacility* Lobby::GetLobbyFacility(int32_t group) const {
  for (const Ref<LobbyFacility>& room : _lobbyfacilitylist)
    if (room && room->kTableID == group) return room;
  return nullptr;
}

// Only the shown room is refreshed; a hidden one catches up in MoveToFacility, which initialises
// it on every visit.
void Lobby::InitLobbyFacility(const FacilityData& facility) {
  if (LobbyFacility* room = RoomOf(facility)) room->InitLobbyFacility(facility);
}
// Reaches a hidden room too, as it doesn't go through RoomOf. A group not visited yet has no room,
// and the call does nothing.
void Lobby::ShowRoomEffect(int32_t group, int32_t slot, bool on) {
  if (LobbyFacility* room = GetLobbyFacility(group))
    on ? room->ActiveFacilityEffect(slot) : room->DisableFacilityEffect(slot);
}
void Lobby::CompleteFacility(int32_t group, int32_t tableid, bool isOperation) {
  if (LobbyFacility* room = GetLobbyFacility(group))
    isOperation ? room->CompleteFacility(tableid) : room->CompleteFacility();
}
void Lobby::SetRoomSound(int32_t group, std::string_view clip) {
  if (LobbyFacility* room = GetLobbyFacility(group)) room->SetAudioClip(clip);
}

// --- Presentations. In a room that nobody sees there is nothing to wait for.

LobbyFacility* Lobby::RoomOf(const FacilityData& facility) const {
  LobbyFacility* room = facility.TableData ? GetLobbyFacility(facility.TableData->ParentsID) : nullptr;
  return room && room->object()->active() ? room : nullptr;
}

// `after` is handed on to a visible room, or else runs at once, before this method returns.
// Callers must be ready for both.
void Lobby::FacilityActivation(const FacilityData& facility, Callback<void()> after) {
  if (LobbyFacility* room = RoomOf(facility)) return room->FacilityActivation(facility, std::move(after));
  after();
}
void Lobby::SetFacilityUpGrade(const FacilityData& facility, Callback<void()> after) {
  if (LobbyFacility* room = RoomOf(facility)) return room->SetFacilityUpGrade(facility, std::move(after));
  after();
}

// True means that no presentation is running in a visible room, so it is also true before the
// first room is made.
bool Lobby::FacilityUpgreadFlag() {
  return std::ranges::none_of(_lobbyfacilitylist, [](const Ref<LobbyFacility>& room) {
    return room && room->object()->active() && room->IsPresenting();
  });
}
