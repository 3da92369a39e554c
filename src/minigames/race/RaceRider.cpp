/*
 * Moves the bike step by step and turns what it touches into jumps, damage and pickups. While
 * isRiding_ is set, onPhysicsStep asks ride for speed and x, finds the height with a ray, moves
 * the body once and then stretches the trigger box backwards. onTriggerBegin passes touches on to
 * ride, to timers and to _raceUI. Boost, magnet and landing effect end by timers, which a repeat
 * sets anew. StartRaceMode has to come before all this, since it sets _raceUI.
 */
#include "minigames/race/RaceRider.h"

#include "assets/audio/SoundManager.h"
#include "assets/effects/EffectManager.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "core/util/layers.h"
#include "core/util/scene_objects.h"
#include "engine/model/renderer.h"
#include "engine/physics/physics.h"
#include "minigames/race/UIBikeRaceModePanel.h"
#include "minigames/race/WorldBike.h"

REGISTER_CLASS(RaceRider)

using enum eAnimation;

RaceRider* RaceRider::Current() {
  const auto* world = dynamic_cast<const WorldBike*>(World::Instance());
  return world ? world->kRider.get() : nullptr;
}

static bool isOver() { return !World::Instance() || World::Instance()->IsEndGame; }

// --- From the start to the end

void RaceRider::onCreated() {
  LoadRaceSounds();
  touch_ = get<BoxCollider>();
  if (touch_) {
    touchSize_ = touch_->size();
    touchCenter_ = touch_->center();
  }
  for (const char* effect : {"Booster_Effect", "Magnet_Effect", "Landing_Effect"}) ShowEffect(effect, false);
}

void RaceRider::Seat(Player* player) {
  kPlayer = player;
  if (!player || !kPlayerPos) return;
  player->object()->setActive(true);
  player->object()->setParent(kPlayerPos, false);
  player->object()->setPlace({}, {}, {1, 1, 1});
}

void RaceRider::StartRaceMode(UIBikeRaceModePanel* panel) {
  _raceUI = panel;
  ride.Start();
  isRiding_ = true;
  if (kRadialBlur) kRadialBlur->setEnabled(true);
  TargetPlayAniImmediate(Race_Idle);
}

void RaceRider::EndGame() {
  isRiding_ = false;
  stopRoutines();
  // The blinking may have been stopped in a hidden moment, so this has to follow stopRoutines.
  SetRenderersEnable(true);
  ShowEffect("Run_Effect", false);
  PlayMoveAudio(true);
  if (kTargetAnimator) kTargetAnimator->speed = 0;
  if (kRadialBlur) kRadialBlur->setEnabled(false);
  const Vec3 place = object()->worldPosition();
  // A race that ends in mid-jump puts the bike down at the last floor height it had.
  object()->setWorldPosition({place.x, ground_, place.z});
}

void RaceRider::onHidden() { PlayMoveAudio(true); }

// --- Its place

void RaceRider::onPhysicsStep() {
  const World* world = World::Instance();
  // A pause holds the bike, but not during the first push, which runs to its end.
  const bool waits = world && world->IsPause && !ride.IsStarting();
  if (!isRiding_ || waits) return;
  Ride(time::kPhysicsStep);
  ShowSpeed();
}

void RaceRider::Ride(float seconds) {
  ride.Step(seconds);
  const float way = ride.kSpeed * seconds;
  Vec3 place = object()->worldPosition();
  place.z += way;
  if (ride.IsSliding()) place.x = ride.Slide(seconds);
  place.y = HeightAt(place, seconds);
  object()->setWorldPosition(place);
  ReachBack(way);
}

float RaceRider::HeightAt(Vec3 place, float seconds) {
  // With the defaults, a ramp's 7 m/s are used up after 7 / 14 = 0.5 s, about 1.75 m up.
  rise_ -= kGravity * seconds;
  place.y += rise_ * seconds;
  const Vec3 above = place + Vec3{0, _groundCheckHeight};
  const auto ground = physics::ray(above, {0, -1, 0}, _groundCheckDistance, Utility::bit(eLayer::Floor));
  // While it still rises, floor within reach does not count, or a jump could end in the step it
  // began.
  if (!ground || rise_ > 0) {
    if (std::exchange(kIsGround, false)) PlayRaceFXSound(eRaceSound::jump);
    return place.y;
  }
  // Without this the pull would add up while the bike rolls, and it would plunge at the next edge.
  rise_ = 0;
  ground_ = ground->point.y;
  if (!std::exchange(kIsGround, true)) OnLanded();
  return ground_;
}

void RaceRider::ReachBack(float way) {
  if (!touch_) return;
  // The front stays where it was and only the back moves: 4 m of way add 4 to the length and shift
  // the centre back by 2. Both start from the stored values, so the box does not grow from step to
  // step.
  touch_->setSize(touchSize_ + Vec3{0, 0, way});
  touch_->setCenter(touchCenter_ - Vec3{0, 0, way / 2});
}

void RaceRider::ShowSpeed() {
  PlayMoveAudio(false);
  for (SceneObject* wheel : {kBackWheel.get(), kFrontWheel.get()})
    if (wheel) wheel->turn({ride.kSpeed, 0, 0});
  if (kRadialBlur) kRadialBlur->distance = std::clamp(ride.kSpeed / ride.kMaxSpeed, 0.0f, 2.0f);
}

void RaceRider::PlayMoveAudio(bool pause) {
  SoundManager* sounds = SoundManager::Instance();
  if (sounds) sounds->PlayFxLoopSnd("move", std::max(ride.kSpeed * 0.01f, 0.5f), pause);
}

// --- Lanes

void RaceRider::BikeMoveHorizontal(int32_t dir) {
  // Steer also sets the animation speed that PlayAnimation and BeginSlide read, so it has to come
  // first. The slide starts at the present x, so a change in the middle of another goes on from
  // there.
  if (!isRiding_ || !ride.Steer(dir, time::now())) return;
  PlayRaceFXSound(eRaceSound::move_line, std::max(ride.kSpeed * 0.01f, 0.5f));
  const eAnimation plain = dir > 0 ? Race_RightMove : Race_LeftMove;
  const eAnimation boosted = dir > 0 ? Race_BoostRightMove : Race_BoostLeftMove;
  ride.BeginSlide(object()->worldPosition().x, TargetPlayAnim(ride.IsBoosting() ? boosted : plain));
}

// --- What it meets

void RaceRider::onTriggerBegin(Collider& other) {
  if (!isRiding_ || !_raceUI) return;
  const SceneObject& met = *other.object();
  if (met.tag == "Wall") return HitWall(other);
  if (met.name.find("jump") != std::string::npos) return TakeOff();
  if (auto* item = met.get<RaceItem>()) Take(*item);
}

void RaceRider::HitWall(Collider& wall) {
  constexpr float kBlink = 0.2f;
  constexpr int32_t kBursts = 1;
  PlayRaceFXSound(eRaceSound::obj_crash);
  PlayRaceFXSound(eRaceSound::obj_destruction);
  EffectManager::Instance()->Play(wall.worldCenter(), kBursts, EffectManager::eType::Each_Monster_Normal_Hit);
  SceneObject* parent = wall.object()->parent();
  // The parts of a barricade vanish together, so that none of them is left to be hit.
  const bool isPart = parent && parent->name.find("barricade") != std::string::npos;
  (isPart ? parent : wall.object())->setActive(false);
  // The order matters: Crash says first whether it hurts at all, and the last life ends the race
  // inside DamageRiderHP, after which no blinking may begin.
  if (!ride.Crash() || !_raceUI->DamageRiderHP()) return;
  callLater(&RaceRider::StopDamageBlink, kDamageBlinkDuration);
  // 2 / 0.2 gives 10 rounds, and a round of WallTriggerBlink waits 0.1 + 0.1 s, so it lasts about
  // as long as the bike is spared. kBlink has to match those two waits.
  restart("blink", WallTriggerBlink(toInt(kDamageBlinkDuration / kBlink)));
}

void RaceRider::Take(RaceItem& item) {
  using enum RaceItem::eRaceItemType;
  item.Take();
  switch (item.kRaceItemType) {
    case coin: return _raceUI->AddCoin();
    case hprecovery: return _raceUI->AddRiderHP();
    case magnet: return SetMagnet();
    case booster: return SetBoost();
  }
}

void RaceRider::TakeOff() {
  ride.TakeOff();
  // A ramp met in the air lifts the bike again, while ride ignores it until the landing.
  rise_ = kJumpSpeed;
}

void RaceRider::OnLanded() {
  TargetPlayAniImmediate(ride.IsBoosting() ? Race_BoostJumpEnd : Race_Jump);
  ride.Land();
  ShowEffect("Landing_Effect", true);
  cancelLater(&RaceRider::LandingEffectOff);
  callLater(&RaceRider::LandingEffectOff, 1);
}

// --- Boost and magnet

// 0 seconds: it is over.
static void showBuff(UIBikeRace_BuffGaugeUnit* gauge, float seconds) {
  if (gauge) seconds > 0 ? gauge->SetBuffGaugeUnit(seconds) : gauge->StopBuffGaugeUnit();
}

void RaceRider::SetBoost() {
  PlayRaceFXSound(eRaceSound::effect_boost);
  // Asked before Boost, which would make it true in any case.
  const bool wasBoosting = ride.IsBoosting();
  ride.Boost();
  ShowEffect("Booster_Effect", true);
  showBuff(_raceUI->kBoostGauge, kBoostDuration);
  // Old timers would end the new boost early: with 5 s each, a second one taken after 3 s lasts
  // until 8, not 5.
  cancelLater(&RaceRider::StopBoost);
  cancelLater(&RaceRider::SetBoostAnim);
  callLater(&RaceRider::StopBoost, kBoostDuration);
  const float begins = TargetPlayAniImmediate(wasBoosting ? Race_Boosting : Race_BoostStart);
  // A fresh boost goes over to the running animation when its opening clip is over.
  callLater(&RaceRider::SetBoostAnim, wasBoosting ? kBoostDuration : begins);
}

void RaceRider::StopBoost() {
  showBuff(_raceUI->kBoostGauge, 0);
  // This has to come before SetBoostAnim, which would otherwise choose the running animation
  // again.
  ride.EndBoost();
  ShowEffect("Booster_Effect", false);
  SetBoostAnim();
}

void RaceRider::SetBoostAnim() {
  if (ride.IsBoosting()) {
    TargetPlayAniImmediate(Race_Boosting);
    return;
  }
  cancelLater(&RaceRider::TargetPlayAniWithIdle);
  callLater(&RaceRider::TargetPlayAniWithIdle, TargetPlayAniImmediate(Race_BoostEnd));
}

void RaceRider::SetMagnet() {
  PlayRaceFXSound(eRaceSound::effect_magnet);
  showBuff(_raceUI->kMagnetGauge, kMagnetDuration);
  ShowEffect("Magnet_Effect", true);
  _bisMagnet = true;
  cancelLater(&RaceRider::StopMagnet);
  callLater(&RaceRider::StopMagnet, kMagnetDuration);
}

void RaceRider::StopMagnet() {
  showBuff(_raceUI->kMagnetGauge, 0);
  _bisMagnet = false;
  ShowEffect("Magnet_Effect", false);
}

// --- What is seen

void RaceRider::ShowEffect(std::string_view name, bool show) {
  Utility::SetActive(kTargetObj ? kTargetObj->findInTree(name) : nullptr, show);
}

Routine RaceRider::WallTriggerBlink(int32_t times) {
  for (int32_t i = 0; i < times; ++i) {
    SetRenderersEnable(false);
    co_await seconds(0.1f);
    SetRenderersEnable(true);
    co_await seconds(0.1f);
  }
}

void RaceRider::SetRenderersEnable(bool enable) {
  if (!kTargetObj) return;
  // Meshes of the hero, who may sit below the bike in the tree, are left to ShowMesh.
  for (Renderer* part : kTargetObj->getAllInChildren<Renderer>())
    if (!kPlayer || !part->object()->isBelow(kPlayer->object())) part->setEnabled(enable);
  if (kPlayer) kPlayer->ShowMesh(enable);
}

float RaceRider::PlayAnimation(eAnimation anim, bool immediate) {
  constexpr float kFade = 0.15f;  // of what plays now
  // Callers use the result as a delay or as the length of a slide, so they have to cope with 0.
  if (!kPlayer || isOver()) return 0;
  if (kTargetAnimator) {
    // The animator's states have to be named like the members of eAnimation.
    const std::string_view state = enumMember(anim);
    kTargetAnimator->speed = ride.AnimSpeed();
    immediate ? kTargetAnimator->play(state) : kTargetAnimator->crossFade(state, kFade);
  }
  if (kPlayer->aniEvent) kPlayer->aniEvent->SetAniSpeed(ride.AnimSpeed(), true);
  return immediate ? kPlayer->PlayAniImmediate(anim) : kPlayer->PlayAni(anim);
}
