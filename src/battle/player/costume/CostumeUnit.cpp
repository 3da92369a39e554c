/*
 * Swaps a character's plain model for that of its costume and loads weapon models onto its bones.
 * Weapons are kept in two separate stores: the calls for use outside of battles fill _attachobj,
 * those for battles fill mWeaponItem, and neither touches the other. Both get their pieces from
 * Load, which asks the Unit for bones, so the costume's body has to be in place before. Dressing
 * is passed on to the CostumeBody and does nothing in plain clothes.
 */
#include "battle/player/costume/CostumeUnit.h"

#include "assets/ResourceMgr.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/Unit.h"
#include "battle/world/factory.h"
#include "core/util/scene_objects.h"
#include "rules/weapon_growth.h"
#include "state/GameInfo.h"

REGISTER_CLASS(CostumeUnit)

namespace {

using WeaponRow = GameTable::Weapon::Param;

// The models of a weapon, and where its item keeps them.
struct Piece {
  std::string WeaponRow::*model;
  Ref<AttachObject> sWeaponItem::*place;
};
// Loading, showing, renaming and destroying all go through this table, so a weapon's model and the
// place that holds it must stay paired here.
constexpr std::array<Piece, 6> kPieces = {{{&WeaponRow::ModelL, &sWeaponItem::LeftObj},
                                           {&WeaponRow::ModelR, &sWeaponItem::RightObj},
                                           {&WeaponRow::SubModelL, &sWeaponItem::LeftSubObj},
                                           {&WeaponRow::SubModelR, &sWeaponItem::RightSubObj},
                                           {&WeaponRow::Sub2ModelL, &sWeaponItem::LeftSub2Obj},
                                           {&WeaponRow::Sub2ModelR, &sWeaponItem::RightSub2Obj}}};

// What a weapon looks like: itself, or the one whose look it has been given.
const WeaponRow* lookOf(const WeaponData& weapon, int32_t skinTableId) {
  // Without a skin, or with one that has no row, the weapon keeps its own look.
  const WeaponRow* skin = skinTableId != 0 ? Rows().FindWeapon(skinTableId) : nullptr;
  return skin ? skin : weapon.TableData;
}

}  // namespace

// --- The costume

void CostumeUnit::InitCostumeChar(const CharData* chardata) {
  if (!chardata) return;
  // Only the pointer is kept, so the data must live as long as charData is used.
  charData = chardata;
  InitCostumeChar(chardata->EquipCostumeID);
}

void CostumeUnit::InitCostumeChar(int32_t tableid) {
  if (tableid == 0) return;
  Param = Rows().FindCostume(tableid);
  const auto* plain = getInChildren<AniEvent>();
  // The plain model is destroyed at the end. If its AniEvent sat on this very object, that would
  // destroy the character itself, so such a template is left as it is. Param stays set even when
  // the model is not changed.
  if (!Param || Param->Model.empty() || !plain || plain->object() == object()) return;
  const SceneObject* model = ::CostumeBody::FindModel(Param->Model);
  // Checked on the template, before anything is made: a model that cannot be dressed leaves the
  // character in plain clothes.
  if (!model || !model->get<::CostumeBody>()) return;

  SceneObject* body = ResourceMgr::Instantiate(model);
  if (!body) return;
  body->setParent(object());
  Utility::InitTransform(body);
  Utility::SetLayer(body, object()->layer(), true, eLayer::TransparentFX);
  CostumeBody = body->get<::CostumeBody>();
  // Goes last, when the new body is in place, so no earlier return leaves the character without a
  // model.
  destroy(plain->object());
}

void CostumeUnit::DressBody(const CharData& chardata) {
  if (CostumeBody) CostumeBody->InitCostumeBody(chardata);
}

void CostumeUnit::SetCostumeBody(int32_t costumeid, int32_t costumecolor, int32_t costumestateflag,
                                 const DyeingData* dyeingData) {
  if (CostumeBody) CostumeBody->SetCostumeBody(costumeid, costumecolor, costumestateflag, dyeingData);
}

void CostumeUnit::ShowObject(std::string_view objName, bool show) {
  if (objName.empty() || !CostumeBody) return;
  if (const auto* mesh =
          Utility::GetComponentInChildrenByName<SkinnedRenderer>(CostumeBody->object(), objName))
    mesh->object()->setActive(show);
}

// --- Outside of battles

void CostumeUnit::SetCostume(const CharData* chardata, bool bweaponshow) {
  if (!chardata) return;
  SetWeaponAttach(*chardata, bweaponshow);
  DressBody(*chardata);
}

void CostumeUnit::SetWeaponAttach(const CharData& chardata, bool bweaponshow) {
  // If the account does not have the weapon, the pieces that already hang here stay and are only
  // shown or hidden.
  if (const auto weapon = account().GetWeaponData(chardata.EquipWeaponUID))
    if (const WeaponRow* row = lookOf(*weapon, chardata.EquipWeaponSkinTID))
      AttachWeapon(*row, GameSupport::IsWeaponOpenTerms_Effect(*weapon));
  ShowAttachedObject(bweaponshow);
}

void CostumeUnit::SetWeaponAttachTableData(int32_t weapontableid, bool wake, bool bweaponshow) {
  const WeaponRow* row = Rows().FindWeapon(weapontableid);
  if (!row) return;
  AttachWeapon(*row, wake);
  ShowAttachedObject(bweaponshow);
}

void CostumeUnit::AttachWeapon(const WeaponRow& row, bool isFullyGrown) {
  // Both hands are emptied once, before the loop. Its pieces are then added without removal,
  // because several of them can have the same slot type and would otherwise throw each other out.
  RemoveAttachItem(AttachObject::eTYPE::WEAPON_R);
  RemoveAttachItem(AttachObject::eTYPE::WEAPON_L);
  for (const Piece& piece : kPieces)
    if (const std::string& model = row.*piece.model; !model.empty()) AttachItem(model, isFullyGrown, true);
}

AttachObject* CostumeUnit::AttachItem(const std::string& strmodel, bool bmaxwake, bool skipRemoveAttachItem) {
  AttachObject* piece = Load(strmodel, bmaxwake);
  if (!piece) return nullptr;
  // The old piece goes only when the new one has loaded, so a missing model changes nothing. It
  // also has to go before the new one joins the list, or the new one would be removed with it.
  if (!skipRemoveAttachItem) RemoveAttachItem(piece->kSlotType);
  _attachobj.push_back(piece);
  return piece;
}

AttachObject* CostumeUnit::Load(const std::string& model, bool isFullyGrown) {
  auto* piece = ResourceMgr::CreateFromAssetBundle<AttachObject>("item", "Item/" + model);
  if (!piece) return nullptr;
  const auto* unit = get<Unit>();
  SceneObject* bone = unit ? unit->GetBone(piece->kBoneName) : nullptr;
  // Without a Unit or the named bone, the piece hangs on the character's own object.
  piece->HangOn(bone ? bone : object());
  piece->ActiveEffect(isFullyGrown);
  return piece;
}

void CostumeUnit::RemoveAttachItem(AttachObject::eTYPE slottype) {
  // Goes over a copy, so that the list may change while pieces are destroyed. The erase below
  // counts on references to destroyed pieces being null, and drops those of pieces destroyed
  // elsewhere too.
  for (AttachObject* piece : std::vector(_attachobj))
    if (piece && piece->kSlotType == slottype) destroy(piece->object());
  std::erase(_attachobj, nullptr);
}

AttachObject* CostumeUnit::GetAttachObject(AttachObject::eTYPE type) const {
  for (AttachObject* piece : _attachobj)
    if (piece && piece->kSlotType == type) return piece;
  return nullptr;
}

void CostumeUnit::ShowAttachedObject(bool show) {
  for (AttachObject* piece : std::vector(_attachobj))
    if (piece) piece->object()->setActive(show);
}

void CostumeUnit::ChangeAttachWeaponName(const std::string& name) {
  using enum AttachObject::eTYPE;
  for (AttachObject* piece : _attachobj)
    if (piece && (piece->kSlotType == WEAPON_R || piece->kSlotType == WEAPON_L)) piece->object()->name = name;
}

// --- In a battle

void CostumeUnit::SetCostume(const CharData* chardata) {
  if (!chardata) return;
  const auto main = account().GetWeaponData(chardata->EquipWeaponUID),
             sub = account().GetWeaponData(chardata->EquipWeapon2UID);
  SetCostume(chardata, main.get(), sub.get());
  // main and sub hold the weapon data only until this function returns, so the items must not keep
  // pointers to it. Their UID remains to find it by.
  for (auto& item : mWeaponItem)
    if (item) item->Data = nullptr;
}

void CostumeUnit::SetCostume(const CharData* chardata, const WeaponData* mainWeaponData,
                             const WeaponData* subWeaponData) {
  if (!chardata) return;
  DressBody(*chardata);
  // The items only refer to their objects, so these must be destroyed before the items are
  // replaced, or the old weapons would stay in the scene.
  for (auto& item : mWeaponItem)
    if (item) item->Destroy();
  // A missing weapon leaves its place empty and does not move the other one: the second weapon
  // keeps index 1.
  mWeaponItem = {Carry(mainWeaponData, chardata->EquipWeaponSkinTID),
                 Carry(subWeaponData, chardata->EquipWeapon2SkinTID)};
  ShowWeaponByIndex(0, "");
}

std::optional<sWeaponItem> CostumeUnit::Carry(const WeaponData* weapon, int32_t skinTableId) {
  const WeaponRow* row = weapon ? lookOf(*weapon, skinTableId) : nullptr;
  if (!row) return {};
  sWeaponItem item{.UID = weapon->WeaponUID, .Data = weapon};
  for (const Piece& piece : kPieces) {
    const std::string& model = row->*piece.model;
    AttachObject* made =
        model.empty() ? nullptr : Load(model, GameSupport::IsWeaponOpenTerms_Effect(*weapon));
    if (!made) continue;
    if (auto* box = made->get<BoxCollider>()) destroy(box);
    // Pieces start hidden, and ShowWeaponByIndex brings out those of the weapon in hand.
    made->object()->setActive(false);
    item.*piece.place = made;
    // The last piece made gives the name for all. With a left and a right model, both bear the
    // right one's name once they are put away. A unit weapon, if there is one, overrides it below.
    item.OriginalName = made->object()->name;
  }
  if (!row->AddedUnitWeapon.empty())
    item.AddedUnitWeapon = GameSupport::CreateUnitWeapon(row->AddedUnitWeapon, true);
  if (item.AddedUnitWeapon) item.OriginalName = item.AddedUnitWeapon->object()->name;
  return item;
}

sWeaponItem* CostumeUnit::GetWeaponItemOrNull(int32_t index) {
  // An index of -1 becomes huge as an unsigned number, so it gives null like any other index out
  // of range.
  const auto slot = static_cast<size_t>(index);
  return slot < mWeaponItem.size() && mWeaponItem[slot] ? &*mWeaponItem[slot] : nullptr;
}

void CostumeUnit::ShowWeaponByWeaponUID(int64_t weaponUID) {
  // All weapons are put away first, so an unknown UID leaves the hands empty.
  HideWeapon();
  for (auto& item : mWeaponItem)
    if (item && item->UID == weaponUID) return item->Show(true, "");
}

void CostumeUnit::ShowWeaponByIndex(int32_t index, const std::string& changeWeaponName) {
  HideWeapon();
  if (sWeaponItem* item = GetWeaponItemOrNull(index)) item->Show(true, changeWeaponName);
}

void CostumeUnit::HideWeapon() {
  for (auto& item : mWeaponItem)
    if (item) item->Show(false, "");
}

void CostumeUnit::ChangeAllWeaponName(const std::string& name) {
  for (auto& item : mWeaponItem)
    if (item) item->ChangeName(name);
}

void sWeaponItem::Show(bool show, const std::string& changeName) {
  for (const Piece& piece : kPieces)
    if (AttachObject* own = this->*piece.place) own->object()->setActive(show);
  if (AddedUnitWeapon && show) AddedUnitWeapon->Activate();
  if (AddedUnitWeapon && !show) AddedUnitWeapon->Deactivate();
  // Putting away brings back OriginalName, so a name given for a cut-scene does not stay on a
  // hidden weapon. Showing with "" leaves the name as it is.
  ChangeName(show ? changeName : OriginalName);
}

void sWeaponItem::Destroy() {
  for (const Piece& piece : kPieces)
    if (AttachObject* own = this->*piece.place) destroy(own->object());
  if (AddedUnitWeapon) destroy(AddedUnitWeapon->object());
}

void sWeaponItem::ChangeName(const std::string& name) {
  if (name.empty()) return;
  for (const Piece& piece : kPieces)
    if (AttachObject* own = this->*piece.place) own->object()->name = name;
  if (AddedUnitWeapon) AddedUnitWeapon->object()->name = name;
}
