#include "battle/player/DroneUnit.h"

#include "assets/audio/SoundManager.h"
#include "assets/effects/EffectManager.h"
#include "battle/actions/ActionSystem.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "screens/Director.h"

REGISTER_CLASS(DroneUnit)

// --- Set-up

void DroneUnit::SetData(int32_t) {
  if (!withoutAniEvent) folder = "Weapon";
}

void DroneUnit::Init(int32_t id, eCharacterType type, const std::string& faceAniControllerPath) {
  Super::Init(id, type, faceAniControllerPath);
  maxHp = curHp = 1;
  charType = eCharacterType::Summons;
  ForceSetSuperArmor(eSuperArmor::Invincible);
  mEffAppear = GameSupport::CreateParticle("Effect/Supporter/prf_fx_supporter_skill_59_dron_appear", nullptr);
  SoundManager* sounds = SoundManager::Instance();
  sounds->AddAudioClip("DroneAppear", 77, 1);
  sounds->AddAudioClip("DroneAttack", 78, 0.5f);
  sounds->AddAudioClip("DroneHomingAttack", 79, 1);
}

void DroneUnit::SetDroneUnit(eDroneType type, Unit* owner, int32_t index, float lifeTime, float tick) {
  DroneType = type;
  Owner = owner;
  mIndex = index;
  mLifeTime = lifeTime;
  Tick = tick;
  SetSpeed(owner->speed);
}

void DroneUnit::SetDroneAttackPower(float power) {
  attackPower = power + power * (Owner ? Owner->IncreaseSummonsAttackPowerRate : 0);
}

// --- Into play and out of it

void DroneUnit::Activate() {
  Super::Activate();
  if (World* world = World::Instance()) world->AddPlayerSummons(this);
}

void DroneUnit::Deactivate() {
  StopBT();
  Super::Deactivate();
  if (World* world = World::Instance()) world->RemovePlayerSummons(this);
}

// Above its owner, one at each corner.
Vec3 DroneUnit::PlaceToAppear() const {
  if (mIndex < 0 || mIndex > 3) return {};
  const SceneObject& owner = *Owner->object();
  const Vec3 ahead = owner.forward(), aside = owner.right();
  return Owner->GetHeadPos(1.2f) + (mIndex < 2 ? ahead : -ahead) + (mIndex % 2 == 0 ? aside : -aside);
}

float DroneUnit::PlayAppear(const Vec3& place) {
  SoundManager::Instance()->PlaySnd(SoundManager::eSoundType::FX, "DroneAppear");
  if (!mEffAppear) return 0;
  mEffAppear->object()->setWorldPosition(place);
  mEffAppear->object()->setActive(true);
  mEffAppear->play();
  EffectManager::Instance()->RegisterStopEff(mEffAppear, nullptr, {});
  return mEffAppear->duration;
}

Routine DroneUnit::AppearForSupporter(Ref<DroneUnit> drone) {
  if (!drone->Owner) co_return;
  const Vec3 place = drone->PlaceToAppear();
  const Quat facing = drone->Owner->object()->worldRotation();
  co_await seconds(drone->PlayAppear(place));
  if (!drone) co_return;
  drone->SetInitialPosition(place, facing, 1);
  drone->Super::Activate();
  drone->StartBT();
  drone->CommandAction(eActionCommand::DroneFollowOwner);
  if (drone->mLifeTime > 0) drone->restart("UpdateLife", drone->UpdateLife());
}

Routine DroneUnit::UpdateLife() {
  const World* world = World::Instance();
  for (float lived = 0; lived < mLifeTime && world && !world->IsOver(); co_await nextFrame())
    if (!Director::IsPlaying()) lived += time::delta();
  StopBT();
  ShowMesh(false);
  if (actionSystem) actionSystem->CancelCurrentAction();
  co_await seconds(PlayAppear(object()->worldPosition()));
  ShowMesh(true);
  Deactivate();
}
