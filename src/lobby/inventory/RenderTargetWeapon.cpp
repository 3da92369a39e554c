#include "lobby/inventory/RenderTargetWeapon.h"

#include <algorithm>

#include "assets/ResourceMgr.h"
#include "battle/world/factory.h"
#include "core/util/scene_objects.h"
#include "lobby/characters/viewer/CharViewer.h"
#include "rules/weapon_growth.h"
#include "state/GameInfo.h"

REGISTER_CLASS(RenderTargetWeapon)

static constexpr std::string_view kLayer = "RenderTargetWeapon";

// What a hand holds: a model, and perhaps two more on bones of that one.
struct RenderTargetWeapon::Hand {
  const std::string &model, &sub, &sub2;
  bool isLeft;
};

static void put(SceneObject* model, SceneObject* place) {
  model->setParent(place);
  Utility::InitTransform(model);
  Utility::ChangeLayersRecursively(model, kLayer);
}

static AttachObject* load(const std::string& model, SceneObject* place, bool isFullyGrown) {
  auto* made = ResourceMgr::CreateFromAssetBundle<AttachObject>("item", "Item/" + model);
  if (!made) return nullptr;
  made->ActiveEffect(isFullyGrown);
  put(made->object(), place);
  return made;
}

void RenderTargetWeapon::onCreated() {
  if (camDefault) defaultSize_ = camDefault->size;
  CharViewer::WeaponStage = {this, [this] { return ViewedStage{camDefault, kWeaponPosistionObj}; }};
}

// --- Building

void RenderTargetWeapon::Clear() {
  for (Component* model : std::initializer_list<Component*>{right_, left_, added_})
    if (model) destroy(model->object());
  right_ = left_ = nullptr;
  added_ = nullptr;
}

const PositionList* RenderTargetWeapon::ViewOf(const Row* row, int32_t type) const {
  if (!row) return nullptr;
  for (const PositionList* places : WeaponPositionList)
    if (places && places->kIndex == row->CharacterID) return places->GetPosition(type);
  return nullptr;
}

AttachObject* RenderTargetWeapon::Build(const Hand& hand, SceneObject* place, bool isFullyGrown) const {
  AttachObject* made = load(hand.model, place, isFullyGrown);
  if (!made) return nullptr;
  for (const auto& [model, bone] : {std::pair(&hand.sub, 1), std::pair(&hand.sub2, 2)})
    if (!model->empty())
      if (SceneObject* on = GameSupport::GetSubWeaponBoneOrNull(made->object(), hand.isLeft, bone))
        load(*model, on, isFullyGrown);
  return made;
}

void RenderTargetWeapon::InitRenderTargetWeapon(int32_t tableid, int64_t uid, bool bchangecostume) {
  if (!bchangecostume && tableid == tableid_ && uid == uid_ && type_ == 0) return;
  tableid_ = tableid;
  uid_ = uid;
  type_ = 0;
  Clear();
  const auto owned = GameInfo::Instance()->GetWeaponData(uid);
  const Row* row = owned ? owned->TableData : Rows().FindWeapon(tableid);
  const PositionList* view = ViewOf(row, type_);
  if (camDefault) camDefault->size = view ? view->kSize : defaultSize_;
  if (!view) return;

  const bool isFullyGrown = owned && GameSupport::IsWeaponOpenTerms_Effect(*owned);
  const Hand right{row->ModelR, row->SubModelR, row->Sub2ModelR, false};
  const Hand left{row->ModelL, row->SubModelL, row->Sub2ModelL, true};
  if (!right.model.empty() && !(right_ = Build(right, view->GetGameObject(0), isFullyGrown))) return;
  if (!left.model.empty() && !(left_ = Build(left, view->GetGameObject(1), isFullyGrown))) return;
  if (row->AddedUnitWeapon.empty()) return;
  added_ = GameSupport::CreateUnitWeapon(row->AddedUnitWeapon, false);
  if (added_) put(added_->object(), view->GetGameObject(1));
}

// --- What screens change about it

void RenderTargetWeapon::ShowWeaponEffect(bool bshow) {
  if (!right_) return;
  right_->ActiveEffect(bshow);
  if (left_) left_->ActiveEffect(bshow);
}

void RenderTargetWeapon::MoveType(int32_t type) {
  const PositionList* view = ViewOf(Rows().FindWeapon(tableid_), type);
  if (!view) return;
  type_ = type;
  if (right_) put(right_->object(), view->GetGameObject(0));
  if (left_) put(left_->object(), view->GetGameObject(1));
  if (added_) put(added_->object(), view->GetGameObject(1));
}
