/*
 * Loads the models that a weapon row names and hangs them on two places, index 0 for the right
 * hand and 1 for the left. Build clears the former set first, so one object can be reused for row
 * after row. MoveTo only changes the parents of what is loaded.
 */
#include "lobby/inventory/WeaponModel.h"

#include "assets/ResourceMgr.h"
#include "battle/world/factory.h"
#include "core/util/scene_objects.h"

static void put(Component* model, SceneObject* place) {
  if (!model) return;
  model->object()->setParent(place);
  Utility::InitTransform(model->object());
}

static AttachObject* load(const std::string& name, SceneObject* place, bool isFullyGrown) {
  auto* model =
      name.empty() ? nullptr : ResourceMgr::CreateFromAssetBundle<AttachObject>("item", "Item/" + name);
  // An empty name or a failed load gives null here, and put passes over it, so a row may leave a
  // hand empty.
  if (model) model->ActiveEffect(isFullyGrown);
  put(model, place);
  return model;
}

void WeaponModel::Build(const Row& row, const PositionList& places, std::string_view layer,
                        bool isFullyGrown) {
  Clear();
  const auto hold = [&](const std::string& main, const std::string& sub, const std::string& sub2,
                        bool isLeft) {
    AttachObject* model = load(main, places.GetGameObject(isLeft ? 1 : 0), isFullyGrown);
    // Smaller pieces hang on bones of the hand's model, 1 for the first and 2 for the second.
    // Without that model or the bone they aren't loaded.
    for (const auto& [name, bone] : {std::pair(&sub, 1), std::pair(&sub2, 2)})
      if (SceneObject* on =
              model ? GameSupport::GetSubWeaponBoneOrNull(model->object(), isLeft, bone) : nullptr)
        load(*name, on, isFullyGrown);
    return model;
  };
  right_ = hold(row.ModelR, row.SubModelR, row.Sub2ModelR, false);
  left_ = hold(row.ModelL, row.SubModelL, row.Sub2ModelL, true);
  if (!row.AddedUnitWeapon.empty()) added_ = GameSupport::CreateUnitWeapon(row.AddedUnitWeapon, false);
  // The added unit shares the left hand's place.
  put(added_, places.GetGameObject(1));
  // Comes last, when the smaller pieces already hang below the hands, so the recursion reaches
  // them too.
  for (const Component* model : std::initializer_list<const Component*>{right_, left_, added_})
    if (model) Utility::ChangeLayersRecursively(model->object(), layer);
}

void WeaponModel::MoveTo(const PositionList& places) {
  put(right_, places.GetGameObject(0));
  put(left_, places.GetGameObject(1));
  put(added_, places.GetGameObject(1));
}

void WeaponModel::Clear() {
  for (const Component* model : std::initializer_list<const Component*>{right_, left_, added_})
    if (model) destroy(model->object());
  // Emptied so that a second Clear or a MoveTo finds nothing to touch.
  right_ = left_ = nullptr;
  added_ = nullptr;
}
