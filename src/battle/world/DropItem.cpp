/*
 * Carries a dropped item from the throw to the pick-up. Drop shows and throws it, contacts with
 * floor and walls push it on more and more weakly, and when it lies still onPhysicsStep lets
 * BeTaken look for the player. MoveToPlayer skips the bouncing and flies it to the player, ready
 * to be taken on the way. Get ends both paths by hiding the item, which frees it for another Drop.
 * What it collides with is set for the whole DropItem layer, not for a single item.
 */
#include "battle/world/DropItem.h"

#include "assets/audio/SoundManager.h"
#include "assets/effects/EffectManager.h"
#include "battle/buffs/options/option_sources.h"
#include "battle/player/Player.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "core/util/layers.h"
#include "core/util/scene_objects.h"
#include "engine/effect/particle_system.h"
#include "engine/math/random.h"
#include "engine/physics/physics.h"

REGISTER_CLASS(DropItem)

static void letMeet(std::initializer_list<eLayer> layers, bool meet) {
  for (const eLayer layer : layers)
    meet ? Utility::SetPhysicsLayerCollision(eLayer::DropItem, layer)
         : Utility::IgnorePhysics(eLayer::DropItem, layer);
}

void DropItem::onCreated() {
  mRigidBody_ = get<RigidBody>();
  mBoxCol_ = get<BoxCollider>();
}

void DropItem::Init(const sheets::DropItem::Param& row) {
  // Only the address is kept, so the table must outlive the item.
  data = &row;
  type = static_cast<eType>(row.Type);
  // It has no sender yet; Get names the player just before it takes effect.
  boItem_ = std::make_shared<BOItem>(row.ItemAddBOSetID1, nullptr);
  mEffGet_ = GameSupport::CreateParticle("Effect/Character/prf_fx_item_get", nullptr);
  Utility::SetLayer(object(), eLayer::DropItem, true);
}

// --- Thrown

void DropItem::Launch() {
  mPrepare_ = false;
  mReduce_ = 1;
  // The sideways parts may point anywhere or be 0, but the upward part is at least 5, so it leaves
  // the ground.
  mForce_ = Vec3(static_cast<float>(random::inclusive(-4, 4)), static_cast<float>(random::inclusive(5, 8)),
                 static_cast<float>(random::inclusive(-4, 4)));
  letMeet({eLayer::Player}, false);
  // Has to be switched on again here, because MoveToPlayer switches it off.
  letMeet({eLayer::Floor, eLayer::Wall}, true);
  if (mRigidBody_) mRigidBody_->useGravity = true;
}

void DropItem::Drop(const Vec3& position) {
  object()->setActive(true);
  object()->setWorldPosition(position);
  mReForce_ = false;
  Launch();
  const World* world = World::Instance();
  if (const InGameCamera* camera = world ? world->InGameCamera.get() : nullptr;
      camera && camera->Mode == InGameCamera::EMode::SIDE) {
    // With a camera from the side, the item mustn't leave the plane of play. This comes after
    // Launch, which draws mForce_, and before the impulse that uses it.
    if (camera->SideSetting.LockAxis == Unit::eAxisType::Z) mForce_.z = 0;
    if (camera->SideSetting.LockAxis == Unit::eAxisType::X) mForce_.x = 0;
  }
  if (mRigidBody_) {
    // An item that is used again may still carry speed, which would add to the new throw.
    mRigidBody_->velocity = {};
    mRigidBody_->addImpulse(mForce_);
  }
  if (world && world->EnemyMgr) world->EnemyMgr->AddDropItem(this);
}

static bool isBodyOfEnemy(const SceneObject* object) {
  // Part of an enemy can lie on the Wall layer, so the topmost parent decides whose body it is.
  if (object->layer() != toNumber(eLayer::Wall)) return false;
  while (object->parent()) object = object->parent();
  return object->layer() == toNumber(eLayer::Enemy);
}

void DropItem::onContactBegin(const Contact& contact) {
  if (!mRigidBody_) return;
  const SceneObject* other = contact.other.object();
  if (other->tag == "Floor" || other->tag == "Wall") {
    // The strength goes from 1 to 0.7, 0.4 and 0.1, and the fourth contact stops the item. The
    // speed is then set to exactly 0, which is what onPhysicsStep waits for.
    mReduce_ = std::max(0.0f, mReduce_ - 0.3f);
    if (mReduce_ <= 0.01f) return void(mRigidBody_->velocity = {});
    const Vec3 normal = contact.points.empty() ? Vec3{0, 1, 0} : contact.points.front().normal;
    // With an upward force of 5 on level ground, the first bounce gets (5 * 0.4 + 1) * 0.7 = 2.1
    // upward.
    mRigidBody_->addImpulse((mForce_ * 0.4f + normal) * mReduce_);
  } else if (!mReForce_ && isBodyOfEnemy(other)) {
    // Once per drop, or it could go on jumping on an enemy. Launch draws a new force and gives
    // back the full strength to bounce.
    mReForce_ = true;
    Launch();
    mRigidBody_->addImpulse(mForce_);
  }
}

// --- Taken

void DropItem::onPhysicsStep() {
  if (!mRigidBody_) return;
  // An item in flight to the player has no gravity and is prepared already, so this concerns
  // thrown ones that have come to rest.
  if (!mPrepare_ && mRigidBody_->useGravity && mRigidBody_->velocity == Vec3{}) {
    mPrepare_ = true;
    letMeet({eLayer::Player}, true);
  }
  if (mPrepare_) BeTaken();
  object()->setWorldRotation(Quat::angleAxis(time::kPhysicsStep * 70, {0, 1, 0}) * object()->worldRotation());
}

void DropItem::BeTaken() {
  const Vec3 reach = mBoxCol_ ? mBoxCol_->size() : Vec3{0.5f, 0.5f, 0.5f};
  for (const Collider* found : physics::inBox(object()->worldPosition(), reach, object()->worldRotation(),
                                              Utility::bit(eLayer::Player))) {
    Player* player = found->object()->tag == "Player" ? found->object()->get<Player>() : nullptr;
    if (!player) continue;
    player->GetItem(this);
    // Ends the search, since a second collider of the player would take the same item again.
    return Get();
  }
}

void DropItem::Get() {
  const World* world = World::Instance();
  if (boItem_ && world && world->Player) {
    boItem_->ChangeSender(world->Player);
    boItem_->Execute(eBOTimingType::GetItem, 0, false, false);
  }
  SoundManager::Instance()->PlaySnd(SoundManager::eSoundType::FX, fxSndGet, 0.5f);
  if (mEffGet_) {
    const float up = mBoxCol_ ? mBoxCol_->size().y / 2 : 0;
    mEffGet_->object()->setWorldPosition(object()->worldPosition() + Vec3{0, up, 0});
    mEffGet_->object()->setActive(true);
    EffectManager::Instance()->RegisterStopEff(mEffGet_, nullptr, {});
  }
  // DropItemMgr takes hidden items as free, so this also gives the item back.
  object()->setActive(false);
}

void DropItem::MoveToPlayer() {
  // Hidden items are passed over, so this may be called for the whole stock.
  if (!IsActive()) return;
  letMeet({eLayer::Player}, true);
  // Floor and walls would hold it up on the straight way to the player.
  letMeet({eLayer::Floor, eLayer::Wall}, false);
  if (mRigidBody_) mRigidBody_->useGravity = false;
  // In flight it doesn't come to rest, so it is made ready to be taken now.
  mPrepare_ = true;
  restart("FlyToPlayer", FlyToPlayer());
}

// Off and upward at first, then ever more towards the player.
Routine DropItem::FlyToPlayer() {
  if (!BattlePlayer()) co_return;
  const Vec3 off =
      normalized(object()->worldPosition() - BattlePlayer()->object()->worldPosition() + object()->up()) *
      0.1f;
  for (float t = 0; BattlePlayer();) {
    // Runs at double speed: the turn towards the player is complete after half a second.
    t += 2 * time::kPhysicsStep;
    const float share = smoothStep(0, 1, t);
    const Vec3 way = normalized(BattlePlayer()->GetCenterPos() - object()->worldPosition());
    // Normalizing keeps the speed at 32 units a second, whatever the mixture. As off is just 0.1
    // long, the player's direction soon prevails: at a share of 0.5 the parts are 0.05 and 0.5
    // long.
    object()->setWorldPosition(object()->worldPosition() +
                               normalized(off * (1 - share) + way * share) * (32 * time::kPhysicsStep));
    // Otherwise the body's own speed would move it as well.
    if (mRigidBody_) mRigidBody_->velocity = {};
    co_await nextPhysicsStep();
  }
}
