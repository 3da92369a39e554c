/*
 * Keeps one model, a character or a figure, on a stage with its own camera and layer. Each way of
 * putting someone there starts with Clear, then creates the model and puts it under the stage;
 * characters share Build for this. The remaining methods change what stands there: camera
 * distance, costume and weapons. Attaching something new is followed by setting the layer again,
 * and a change of weapon also by renaming it for the clips and rebinding them.
 */
#include "lobby/characters/RenderTargetChar.h"

#include "battle/player/costume/CostumeUnit.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/factory.h"
#include "core/util/scene_objects.h"
#include "engine/model/renderer.h"
#include "state/GameInfo.h"

REGISTER_CLASS(RenderTargetChar)

static constexpr std::string_view kLayer = "RenderTarget";

// --- Who stands there

template <class T>
static void remove(Ref<T>& model) {
  // The reference is nulled after destroying, so clearing an empty stage is harmless.
  if (model) destroy(model->object());
  model = nullptr;
}

void RenderTargetChar::Clear() {
  // Comes before the player is removed, because StandBack needs its camera size to undo an earlier
  // distance.
  StandBack(1);
  remove(player_);
  remove(figure_);
  remove(addedWeapon_);
  addedWeaponId_ = -1;
}

void RenderTargetChar::DestroyRenderTarget() {
  Clear();
  // Clear alone keeps the ids; they are reset here because nobody follows.
  tableid_ = -1;
  uid_ = -1;
}

void RenderTargetChar::InitRenderTargetChar(int32_t tableid, int64_t uid) {
  Clear();
  // An unknown uid gives no record, and the character is then dressed as one that isn't owned.
  const auto owned = account().GetCharData(uid);
  Build(tableid, uid, GameSupport::CreateLobbyPlayer(tableid, owned.get()));
  Stand();
}

void RenderTargetChar::TryOn(const CharData& record) {
  Clear();
  // A copy is kept on the stage, so the pointer handed to the factory doesn't depend on how long
  // the caller's record lives.
  tried_ = record;
  Build(tried_.TableID, tried_.CUID, GameSupport::CreateLobbyPlayer(tried_.TableID, &tried_));
  Stand();
}

void RenderTargetChar::Stand() {
  if (!player_) return;
  player_->SetInitialPosition({0, 0, player_->LobbyPos.z}, {}, 1);
  if (player_->aniEvent) player_->aniEvent->PlayFaceAni(eFaceAnimation::Idle01, 0);
}

void RenderTargetChar::InitRenderTargetChar(int32_t tableid, int64_t uid, int32_t costumeId, bool isBook) {
  Clear();
  const auto owned = account().GetCharData(uid);
  Build(tableid, uid, GameSupport::CreateLobbyPlayer(tableid, costumeId, owned.get(), isBook));
  if (player_) player_->SetInitialPosition({0, 0, player_->LobbyPos.z}, {}, 1);
}

void RenderTargetChar::InitRenderTargetChar(int32_t tableid, int64_t uid, const CharData* charData) {
  Clear();
  // This overload sets neither position nor face, unlike the other ways to show a character.
  Build(tableid, uid, GameSupport::CreateLobbyPlayer(tableid, charData));
}

void RenderTargetChar::Build(int32_t tableid, int64_t uid, LobbyPlayer* player) {
  tableid_ = tableid;
  uid_ = uid;
  player_ = player;
  if (!player) return;
  player->object()->setParent(object());
  if (player->CharLight) player->CharLight->layers = {toNumber(eLayer::RenderTarget)};
  player->CharLight_On();
  // None hands the posing to the screen; the character won't idle or answer taps by itself.
  player->Init(eAnimation::None);
  OnStage();
  // Clear has already put the distance at 1, so the camera doesn't move here. The call is needed
  // for its size, which can only be taken from the player once player_ is set.
  StandBack(1);
  DressFor(false);
}

void RenderTargetChar::InitRenderTargetFigure(int32_t tableid) {
  constexpr float kCameraSize = 0.88f;
  // The same monster is kept as it stands, not built again. figure_ is checked too, since tableid_
  // may hold a character's id.
  if (figure_ && tableid == tableid_) return;
  Clear();
  // Set after Clear, whose StandBack would otherwise overwrite it with the size of the character
  // just leaving.
  if (kRenderTargetCharCamera) kRenderTargetCharCamera->size = kCameraSize;
  tableid_ = tableid;
  const auto* row = account().GameClientTable->FindBookMonster(tableid);
  figure_ = row ? GameSupport::CreateFigure(row->RoomFigureID) : nullptr;
  if (!figure_) return;
  SceneObject& model = *figure_->object();
  model.setParent(object());
  model.setScale({row->Scale, row->Scale, row->Scale});
  model.setPosition({0, row->Height, 0});
  figure_->PlayAniImmediate(eAnimation::Idle02);
  OnStage();
  if (kRenderTargetDirectionalLight) kRenderTargetDirectionalLight->object()->setActive(true);
}

void RenderTargetChar::OnStage() {
  // Run again after each change of costume or weapon, so that newly attached objects get the layer
  // too.
  if (const Unit* model = Model()) Utility::ChangeLayersRecursively(model->object(), kLayer);
}

LobbyPlayer* RenderTargetChar::Character() {
  const RenderTargetChar* stage = Instance();
  return stage ? stage->RenderPlayer() : nullptr;
}

// --- How much is seen

void RenderTargetChar::StandBack(float times) {
  // The height is scaled by new over old distance, so no original has to be stored. From 1 to 1.45
  // a height of 0.5 becomes 0.725 and a size of 1.05 becomes 1.5225; going back to 1 restores
  // both.
  const float before = std::exchange(wayBack_, times);
  if (!kRenderTargetCharCamera) return;
  SceneObject& camera = *kRenderTargetCharCamera->object();
  const Vec3 place = camera.position();
  camera.setPosition({place.x, place.y * times / before, place.z});  // the ground stays where it is
  if (player_) kRenderTargetCharCamera->size = player_->LobbyRenderCamSize * times;
}

float RenderTargetChar::WayBackForAll() const {
  constexpr float kFree = 0.77f, kFarthest = 1.45f;  // of the picture: its top lies below the screen's edge
  if (!kRenderTargetCharCamera || !player_) return 1;
  float top = 0;
  // Takes the highest point of all the renderers, measured from the stage's own height.
  for (const Renderer* part : player_->object()->getAllInChildren<Renderer>(true))
    top = std::max(top, part->bounds().max.y - object()->worldPosition().y);
  // Twice the camera size is the height of the picture, of which 0.77 may be filled. With a size
  // of 1.05, a top of 2 gives about 1.24; a top of 3 would give 1.86 and is held at 1.45. The
  // result never goes below 1, so the camera doesn't come closer than usual.
  return clamp(top / (2 * player_->LobbyRenderCamSize * kFree), 1, kFarthest);
}

// --- What the character wears

void RenderTargetChar::DressFor(bool battle) {
  if (player_) player_->DressFor(battle);
}

void RenderTargetChar::SetCostumeBody(int32_t costumeid, int32_t costumecolor, int32_t costumestateflag,
                                      const DyeingData* dyeingData) {
  if (!player_ || !player_->costumeUnit) return;
  player_->costumeUnit->SetCostumeBody(costumeid, costumecolor, costumestateflag, dyeingData);
  OnStage();
}

// Clips find the weapon by the name that they know.
void RenderTargetChar::Rearm() {
  // Relies on its callers to have checked player_ and costumeUnit. The rename comes first, so that
  // Rebind finds the weapon under its new name.
  player_->costumeUnit->ChangeAttachWeaponName(player_->ChangeWeaponName);
  if (player_->aniEvent) player_->aniEvent->Rebind();
}

void RenderTargetChar::SetCostumeWeapon(const CharData* chardata, bool bweaponshow) {
  if (!player_ || !player_->costumeUnit || !chardata) return;
  player_->costumeUnit->SetWeaponAttach(*chardata, bweaponshow);
  OnStage();
  const auto weapon = account().GetWeaponData(chardata->EquipWeaponUID);
  // A weapon skin takes precedence over the equipped weapon. With neither, null is passed, which
  // removes an added weapon left from before.
  AddWeapon(chardata->EquipWeaponSkinTID != 0 ? Rows().FindWeapon(chardata->EquipWeaponSkinTID)
            : weapon                          ? weapon->TableData
                                              : nullptr,
            bweaponshow);
  Rearm();
}

void RenderTargetChar::SetWeaponAttachTableData(int32_t weapontableid, bool isFullyGrown, bool bweaponshow) {
  if (!player_ || !player_->costumeUnit) return;
  player_->costumeUnit->SetWeaponAttachTableData(weapontableid, isFullyGrown, bweaponshow);
  OnStage();
  Rearm();
}

void RenderTargetChar::ShowAttachedObject(bool bweaponshow) {
  if (!player_ || !player_->costumeUnit) return;
  player_->costumeUnit->ShowAttachedObject(bweaponshow);
  if (addedWeapon_) addedWeapon_->object()->setActive(bweaponshow);
}

void RenderTargetChar::AddWeapon(const GameTable::Weapon::Param* row, bool show) {
  const bool has = row && !row->AddedUnitWeapon.empty();
  // The object is kept while the row stays the same, so a repeated call only changes whether it is
  // shown.
  if (!has || row->ID != addedWeaponId_) remove(addedWeapon_);
  addedWeaponId_ = has ? row->ID : -1;
  if (!has) return;
  if (!addedWeapon_) {
    addedWeapon_ = GameSupport::CreateUnitWeapon(row->AddedUnitWeapon, false);
    // The id is already noted, but with no object kept the next call for the same row tries to
    // create it again.
    if (!addedWeapon_) return;
    Utility::ChangeLayersRecursively(addedWeapon_->object(), kLayer);
    if (SceneObject* place = player_->object()->findInTree("AddedUnitWeaponPos")) {
      addedWeapon_->object()->setParent(place);
      // Done after setParent, so that the reset transform applies relative to the new parent.
      Utility::InitTransform(addedWeapon_->object());
    }
  }
  addedWeapon_->object()->setActive(show);
}
