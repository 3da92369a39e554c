/*
 * Sets up the open room and keeps what stands in it. Init copies the room's record into
 * RoomSlotData, which the functions, the lights and the saving of figures then read, so it has to
 * run first. LoadFigures fills ListFigureInfo from the account's slots, and PlacementFigure adds
 * to it or switches its entries on and off. SaveFigures turns the placed ones back into slots of
 * the same kind.
 */
#include "lobby/room/figure/FigureRoomScene.h"

#include "assets/ResourceMgr.h"
#include "assets/audio/SoundManager.h"
#include "core/util/scene_objects.h"
#include "rules/friends.h"
#include "state/GameInfo.h"
#include "state/analytics.h"
#include "state/times.h"

REGISTER_CLASS(FigureRoomScene)

// --- The room

void FigureRoomScene::Init() {
  s_instance = this;
  // A deep copy, so what is changed in the room doesn't reach the account's record.
  RoomSlotData =
      (GameSupport::IsFriendRoom() ? account().FriendRoomSlotData : account().UseRoomThemeData)->DeepCopy();
  mStartDateTime = GameSupport::GetCurrentServerTime();
  if (auto* shots = get<GameScreenShot>()) shots->onScreenShot.add(this, &FigureRoomScene::OnPicture);
  InitFunctions();
  CreateLights();

  if (const auto* theme = RoomSlotData->TableData) SoundManager::Instance()->PlayBgm(theme->Bgm, 1, true);
}

// The server knows them by their place in the theme, so all of them must be there. One that nobody has
// switched yet is as the scene has it.
void FigureRoomScene::InitFunctions() {
  // The list is rebuilt in table order. A row found in the old list keeps its switch, another
  // takes the state of its scene object, or off if there is none; old entries without a row of
  // this theme drop out.
  const auto chosen = std::exchange(RoomSlotData->RoomThemeFuncList, {});
  for (const auto& row : Rows().RoomFuncs) {
    if (row.RoomTheme != RoomSlotData->TableID) continue;
    auto function = std::make_shared<RoomThemeFuncData>(row.ID);
    RoomSlotData->RoomThemeFuncList.push_back(function);
    const SceneObject* object = RoomFuncs ? RoomFuncs->child(row.Function) : nullptr;
    const auto before = firstOf(chosen, &RoomThemeFuncData::TableID, row.ID);
    function->On = before ? before->On : object && object->activeSelf();
  }
  // Those that are off go first, so none of them can hide an object that one switched on has just
  // shown. If two of a group are on, the later one wins.
  for (const auto& function : RoomSlotData->RoomThemeFuncList)
    if (!function->On) ActiveRoomFunc(*function);
  for (const auto& function : RoomSlotData->RoomThemeFuncList)
    if (function->On) ActiveRoomFunc(*function);
}

// Switching one on hides the whole group within its theme, itself included, so its own object must
// be set last. Group 0 means no group. Only objects change here; the On flags are left to the
// caller.
void FigureRoomScene::ActiveRoomFunc(const RoomThemeFuncData& data) {
  const auto* function = data.TableData;
  SceneObject* object = function && RoomFuncs ? RoomFuncs->child(function->Function) : nullptr;
  if (!object) return;
  for (const auto& other : Rows().RoomFuncs)
    if (data.On && function->GroupID > 0 && other.GroupID == function->GroupID &&
        other.RoomTheme == function->RoomTheme)
      Utility::SetActive(RoomFuncs->child(other.Function), false);
  object->setActive(data.On);
}

void FigureRoomScene::ResetRoomCamera() {
  if (RoomCamera) RoomCamera->InitCameraTransform();
}

void FigureRoomScene::onDestroyed() {
  // Without a start time Init never ran, and there is no stay to report.
  if (mStartDateTime.isNone()) return;
  GameSupport::AnalyticsLogEvent("FigureRoomOut", "FigureRoomTickTime",
                                 fillIn("{0}", GameSupport::GetCurrentServerTime() - mStartDateTime));
}

// --- Its lights

void FigureRoomScene::CreateLights() {
  LightPose usual;
  if (RoomDefaultLight) {
    const SceneObject& light = *RoomDefaultLight->object();
    usual = {light.worldPosition(), light.worldRotation().toEuler(), RoomDefaultLight->color,
             RoomDefaultLight->intensity};
    RoomDefaultLight->object()->setActive(false);
  }
  const Block& stored = RoomSlotData->ArrLightInfo;
  std::vector<LightPose> poses = stored ? LightPose::FromBytes(*stored) : std::vector<LightPose>();
  // With nothing stored, the room gets one light, posed like the scene's own, which was switched
  // off above.
  if (poses.empty()) poses.push_back(usual);
  for (const LightPose& pose : poses) {
    auto* light = ResourceMgr::CreateFromAssetBundle<RoomLight>("unit", "Unit/FigureLight");
    if (!light) return;
    light->object()->setParent(object());
    light->Init(usual);
    light->Shine(pose);
    light->Show(false);
    mListLightObj.push_back(light);
  }
}

Block FigureRoomScene::SaveLights() const {
  std::vector<LightPose> poses;
  for (const RoomLight* light : mListLightObj) poses.push_back(light->Pose());
  return std::make_shared<std::vector<uint8_t>>(LightPose::ToBytes(poses));
}

// --- Its figures

// One a frame, so that a full room doesn't stop the door.
Routine FigureRoomScene::LoadFigures() {
  // The routine pauses between figures and the account's list can be replaced meanwhile, so it
  // walks a copy.
  const SharedList<RoomThemeFigureSlotData> slots =
      GameSupport::IsFriendRoom() ? account().FriendRoomFigureSlotList : account().UseRoomThemeFigureList;
  for (const auto& slot : slots)
    if (Add(FigureData(*slot))) co_await nextFrame();
  if (RoomCamera) RoomCamera->SetCameraType(LobbyCamera::eType::Normal, nullptr, true);
}

FigureRoomScene::FigureInfo FigureRoomScene::Add(const FigureData& data) {
  PosableFigure* figure = PosableFigure::Make(data, object());
  if (!figure) return nullptr;
  auto info = std::make_shared<sFigureInfo>(sFigureInfo{data, figure});
  // Saved at once, so saveData holds the figure's real state even when the slot brought none.
  figure->Save(info->data.saveData);
  ListFigureInfo.push_back(info);
  return info;
}

// A figure taken out is hidden, not destroyed: its entry stays in the list and is found again by
// its table number when it is placed once more.
void FigureRoomScene::PlacementFigure(int32_t tableId, bool placement) {
  const auto known = std::ranges::find_if(
      ListFigureInfo, [&](const FigureInfo& info) { return info->data.tableId == tableId; });
  FigureInfo info = known != ListFigureInfo.end() ? *known : nullptr;
  if (!info && placement) info = Add(FigureData(tableId));
  // An entry just made from the table number has placement false, so it passes here and is placed
  // below.
  if (!info || info->data.placement == placement) return;
  if (placement)
    info->figure->object()->setWorldPosition(FreePlace(*info));
  else
    Reset(*info);
  info->data.placement = placement;
  info->figure->object()->setActive(placement);
  // Comes after the move or the reset, so that the saved state matches what the figure now is.
  info->figure->Save(info->data.saveData);
}

// The middle, or else beside whoever else stands there.
Vec3 FigureRoomScene::FreePlace(const sFigureInfo& whose) const {
  constexpr float kApart = 0.8f;
  const std::vector<FigureInfo> placed = PlacedFigures();
  // Tries x = 0, -0.8, 0.8, -1.6 and 1.6 in turn. A spot is taken if another figure is less than
  // 0.4 away: one at x = 0.3 blocks the middle, and the newcomer goes to -0.8. If all five are
  // taken, it gets the default position.
  for (const float x : {0.0f, -kApart, kApart, -2 * kApart, 2 * kApart})
    if (std::ranges::none_of(placed, [&](const FigureInfo& info) {
          return info.get() != &whose &&
                 length(info->figure->object()->worldPosition() - Vec3{x, 0, 0}) < kApart / 2;
        }))
      return {x, 0, 0};
  return {};
}

void FigureRoomScene::Reset(sFigureInfo& info) {
  info.data.ChangeFigureActionData(0);
  info.figure->PlayFigureFaceAni(nullptr);
  info.figure->ResetFigure();
}

// The entries are shared, not copied, so a change made through this list, as in SaveFigures,
// reaches the room's own data.
std::vector<FigureRoomScene::FigureInfo> FigureRoomScene::PlacedFigures() const {
  std::vector<FigureInfo> placed;
  std::ranges::copy_if(ListFigureInfo, std::back_inserter(placed),
                       [](const FigureInfo& info) { return info->data.placement; });
  return placed;
}

SharedList<RoomThemeFigureSlotData> FigureRoomScene::SaveFigures() {
  SharedList<RoomThemeFigureSlotData> slots;
  for (const FigureInfo& info : PlacedFigures()) {
    FigureData& data = info->data;
    // The pose is read from the figure before ToBytes below; otherwise the slot would store the
    // one saved earlier.
    info->figure->Save(data.saveData);
    auto slot = std::make_shared<RoomThemeFigureSlotData>(data.tableId);
    // Counted before the slot is added, so three placed figures get 0, 1 and 2, without gaps for
    // hidden ones.
    slot->SlotNum = static_cast<int32_t>(slots.size());
    slot->RoomThemeSlotNum = RoomSlotData->SlotNum;
    slot->Action1 = data.actionData.tableId;
    slot->detailarry = std::make_shared<std::vector<uint8_t>>(data.saveData.ToBytes());
    slot->CostumeStateFlag = data.CostumeStateFlag;
    slot->CostumeColor = data.CostumeColor;
    slots.push_back(std::move(slot));
  }
  return slots;
}
