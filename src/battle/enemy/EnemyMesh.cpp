/*
 * Switches one piece of a monster on or off as a whole: its colliders, its object, and the effect
 * events on nearby bones, gathered at start.
 */
#include "battle/enemy/EnemyMesh.h"

#include <set>

#include "battle/unit/Unit.h"

REGISTER_CLASS(EnemyMesh)

static void collectBones(const SceneObject& at, std::set<std::string>& names) {
  // An object with a UnitCollider gives no name, but the walk goes on below it. The set stops
  // shared bones from gathering events twice.
  for (const SceneObject* bone : at.children()) {
    if (!bone->get<UnitCollider>()) names.insert(bone->name);
    collectBones(*bone, names);
  }
}

void EnemyMesh::onStarted() {
  mListRelatedAniEvt_.clear();
  if (!mOwner || !mOwner->aniEvent) return;
  std::set<std::string> bones;
  for (const UnitCollider* collider : ListCollider)
    if (collider && collider->object()->parent()) collectBones(*collider->object()->parent(), bones);
  for (const std::string& bone : bones)
    for (AniEventPtr& evt : mOwner->aniEvent->GetAllEventByEffectsWithBoneName(bone))
      mListRelatedAniEvt_.push_back(std::move(evt));
}

void EnemyMesh::Show(bool show) {
  for (UnitCollider* collider : ListCollider)
    if (collider) collider->Enable(show);
  for (const AniEventPtr& evt : mListRelatedAniEvt_) evt->SkipCheckEvent = !show;
  object()->setActive(show);
}
