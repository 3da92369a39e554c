#pragma once
// EnemyMesh: a piece of a monster that can come off. While it is gone, nobody hits it there, and its effects
// don't play.

#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"

class EnemyMesh : public Component {
  CLASS(EnemyMesh, Component)

  std::vector<Ref<UnitCollider>> ListCollider;
  FIELDS(ListCollider)

  Ref<Unit> mOwner;
  void Activate() { Show(true); }
  void Deactivate() { Show(false); }
  bool IsActivate() const { return object()->activeSelf(); }

  void onStarted() override;

 private:
  void Show(bool show);
  AniEvent::Events mListRelatedAniEvt_;  // on its bones
};
