#pragma once
// DropItem: something that defeated enemies leave behind, for whoever touches it. It pops out, bounces a few
// times, and can be taken once it lies still; when a part of the stage is won, all of it flies to the player.
// What is hidden is free for the next drop.

#include "assets/tables/battle_sheets.h"
#include "core/prelude.h"
#include "engine/audio/audio_clip.h"
#include "engine/effect/particle_system.h"
#include "engine/physics/collider.h"
#include "engine/physics/rigid_body.h"

class BOItem;

class DropItem : public Component {
  CLASS(DropItem, Component)
  NESTED_ENUM(eType, int32_t, None = 0, Coin = 1, HP = 2, SP = 3, SuperArmor = 4)

  Ref<AudioClip> fxSndGet;
  FIELDS(fxSndGet)

  eType type = eType::None;
  const sheets::DropItem::Param* data = nullptr;
  bool IsActive() const { return object()->activeSelf(); }

  void Init(const sheets::DropItem::Param& row);
  void Drop(const Vec3& position);
  void MoveToPlayer();
  void Get();

  void onCreated() override;
  void onPhysicsStep() override;
  void onContactBegin(const Contact& contact) override;

 private:
  void Launch();
  void BeTaken();  // by whoever touches it
  Routine FlyToPlayer();

  std::shared_ptr<BOItem> boItem_;
  Ref<RigidBody> mRigidBody_;
  Ref<BoxCollider> mBoxCol_;
  Ref<ParticleSystem> mEffGet_;
  Vec3 mForce_;
  bool mReForce_ = false;  // it was thrown on by an enemy's body, once
  float mReduce_ = 1;      // how strongly it still bounces
  bool mPrepare_ = false;  // it can be taken
};
