/*
 * Runs a cut-scene on top of a battle and puts the battle back afterwards. Play saves the places
 * of camera, owner and actors, holds the battle, fills the roles and moves everybody onto the
 * scene; End undoes these steps from what was saved, so a change to one half needs its counterpart
 * in the other. In between, EndDirector watches the timeline at each physics step, while taps,
 * loops and pauses change only its time and speed. isRunning_ spans all of it and keeps Play and
 * End from running twice. Init has to come first, since it finds the timeline player and records
 * the cameras.
 */
#include "battle/cutscene/TimelineDirector.h"

#include "assets/audio/SoundManager.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/Player.h"
#include "battle/projectiles/ProjectileMgr.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "core/AppMgr.h"
#include "core/FManager.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/scene_objects.h"
#include "engine/model/spring_bones.h"

REGISTER_CLASS(TimelineDirector)

void TimelineDirector::onCreated() {
  m_canvas = getInChildren<Panel>();
  // Named with its class, so the call is not virtual and an override of Init in a derived class
  // does not run here.
  TimelineDirector::Init(nullptr);  // scenes of a place have no owner that would
}

void TimelineDirector::Init(Component* owner) {
  // Becomes null for no owner as well as for one that is not a Unit; the steps for the owner are
  // then skipped.
  Owner = dynamic_cast<Unit*>(owner);
  if (!m_playableDirector) m_playableDirector = get<TimelinePlayer>();
  m_listVirtualCamInfo.clear();
  // What the cameras show at this moment becomes their original, to which PutCamerasBack returns.
  // Init therefore belongs before a play, not into one.
  for (VirtualCamera* camera : object()->getAllInChildren<VirtualCamera>())
    m_listVirtualCamInfo.push_back({camera, camera->object()->position(), camera->object()->rotation(),
                                    camera->fieldOfView, camera->fieldOfView});
  isPause = isEnd = m_lockInput = false;
}

// --- From its beginning to its end

void TimelineDirector::Play() {
  if (isRunning_ || (m_playableDirector && m_playableDirector->isPlaying())) return;
  mbSkip = m_lockInput = false;
  // GetDuration is also 0 without a player, so beyond this block m_playableDirector is set. The
  // code below and End use it unchecked.
  if (GetDuration() <= 0) {  // nothing to see, but somebody may wait for its end
    Begun(false);
    return Ended();
  }
  isRunning_ = true;
  Begun(m_playableDirector->wrap() == TimelineWrap::None);
  m_playableDirector->speed = 1;
  // The loop is copied from the template for each play. A SetLoop made before Play is overwritten
  // here; one made during the play leaves the template as it was.
  m_loopSection = loopEndTime > 0;
  loopFrom_ = loopStartTime;
  loopTo_ = loopEndTime;
  object()->setActive(true);
  TakeCamera();
  HoldBattle();
  Cast();
  // Has to stand after Cast, which fills the list, and before TakeOwner and EnterActors, which
  // change parents, places and scales. LeaveMark returns the actors to these values.
  for (sActorInfo* actor : m_listActor)
    if (const SceneObject* who = actor->parent ? actor->Object() : nullptr) {
      actor->originalPos = who->worldPosition();
      actor->originalRot = who->worldRotation();
      actor->originalScale = who->scale();
    }
  TakeOwner();
  EnterActors();
  // After the actors have come in, so that those on marks below this object change their layer
  // with it.
  if (ChangeAllLayerToDirector) Utility::SetLayer(object(), eLayer::Director, true);
  Started();
  // Frame 90 is 1.5 seconds.
  if (StartFrame > 0) SetTime(StartFrame / 60);
  // End stops the routine by the same name.
  restart("end", EndDirector());
}

// Rules wait in physics steps, and the last picture of a timeline stays until they have gone on.
Routine TimelineDirector::EndDirector() {
  for (; isRunning_; co_await nextPhysicsStep()) {
    const TimelinePlayer& player = *m_playableDirector;
    const bool isHeld = player.wrap() == TimelineWrap::Hold && player.endCount() > 0;
    if (!player.isPlaying() || (isHeld && onHeld_)) {
      End();
      co_return;
    }
    if (m_loopSection && player.time() >= loopTo_) {
      // The callback is taken out before it is called, so it runs on the first round only.
      // Afterwards both flags are asked again, because it may have changed them.
      std::exchange(onLoopedOnce_, {})();  // it may end the loop, or all of it
      if (isRunning_ && m_loopSection) m_playableDirector->setTime(loopFrom_);
    }
    if (isRunning_ && Owner && Owner->object()->parent() == object() &&
        Owner->object()->rotation().toEuler().y > 0)
      Owner->object()->setRotation({});  // it keeps to the way that the scene faces
  }
}

void TimelineDirector::ForceQuit(bool isSkipBtn) {
  if (!isRunning_) return;
  // Set before End, which hands it on to Ended.
  mbSkip = isSkipBtn;
  m_playableDirector->stop();
  End();
}

void TimelineDirector::End() {
  // Whoever comes first clears the flag, and a second call, even from within the steps below,
  // returns here.
  if (!std::exchange(isRunning_, false)) return;
  stop("end");
  Release();
  isPause = false;
  // Owner and actors leave the scene before its object is switched off, or they would vanish with
  // it as its children. If the owner also stands on a mark as an actor, LeaveActors has the last
  // word on its place.
  GiveOwnerBack();
  GiveCameraBack();
  LeaveActors();
  if (m_playableDirector->wrap() == TimelineWrap::None) object()->setActive(false);
  // What the timeline has hidden or turned is as before by now.
  if (!holdCamPosition) PutCamerasBack();
  // Activation tracks may have hidden those on marks. Clones are left as they are.
  for (const sActorInfo* actor : m_listActor)
    if (actor->parent && actor->unit && !actor->unit->isClone) actor->unit->object()->setActive(true);
  LetBattleGoOn();
  // Comes last, so whoever waits for the end finds camera, actors and battle already given back.
  Ended(mbSkip);
}

// --- Time

float TimelineDirector::GetTime() const { return m_playableDirector ? m_playableDirector->time() : 0; }
float TimelineDirector::GetDuration() const {
  return m_playableDirector ? m_playableDirector->duration() : 0;
}

void TimelineDirector::SetTime(float seconds) {
  // Goes forward only: at 5 seconds, SetTime(3) does nothing. For this reason EndDirector sets the
  // player's time itself when it goes back to the start of a loop.
  if (m_playableDirector && m_playableDirector->time() < seconds) m_playableDirector->setTime(seconds);
}

void TimelineDirector::SetLoop(float startTime, float endTime) {
  loopFrom_ = startTime;
  loopTo_ = endTime;
  m_loopSection = true;
}

void TimelineDirector::EndLoop() {
  // The flag falls first, or EndDirector would send the timeline back as soon as it stands at
  // loopTo_. In a loop from 2 to 5, a tap at 3.4 jumps to 5 and the scene goes on from there.
  if (std::exchange(m_loopSection, false)) SetTime(loopTo_);
}

void TimelineDirector::Pause() {
  // A second Pause must not get through: the search below takes active panels only, so it would
  // miss the hidden one and pausedCanvas_ would lose it.
  if (!m_playableDirector || isPause) return;
  const auto* canvas = object()->getInChildren<Panel>(/*activeOnly=*/true);
  pausedCanvas_ = canvas ? canvas->object() : nullptr;
  Utility::SetActive(pausedCanvas_, false);
  isPause = true;
  // Slowed to 0 and not stopped, because EndDirector takes a player that no longer plays for the
  // end of the scene.
  m_playableDirector->speed = 0;
}

void TimelineDirector::Resume() {
  if (!m_playableDirector) return;
  Utility::SetActive(pausedCanvas_, true);
  pausedCanvas_ = nullptr;
  isPause = false;
  m_playableDirector->speed = 1;
}

void TimelineDirector::ActiveCanvas(bool active) {
  if (m_canvas) m_canvas->object()->setActive(active);
}

bool TimelineDirector::IsTapped() const {
  const BaseCustomInput* input = AppMgr::Instance()->CustomInput;
  const bool takesTaps = isRunning_ && !m_lockInput && !isPause && GetTime() >= clickStartTime;
  return takesTaps && input && input->GetButtonUp(BaseCustomInput::eKeyKind::Select);
}

void TimelineDirector::onFrame() {
  if (!IsTapped()) return;
  // A tap before the loop has begun does not cancel it. With forceQuit the same tap then ends the
  // scene, loop or not.
  if (m_loopSection && GetTime() >= loopFrom_) EndLoop();
  if (forceQuit) ForceQuit(false);
}

// --- Cameras

// A higher picture needs a wider angle to show as much from side to side.
void TimelineDirector::FitToScreen(sVirtualCameraInfo& camera) {
  const float ratio = AppMgr::Instance()->FieldOfViewRatio;
  // Multiplies the present angle and remembers the result: 40 at a ratio of 1.2 becomes 48 in both
  // fields. A ratio of 0 or less leaves the angle alone.
  camera.PrevFOV = camera.vCam->fieldOfView *= ratio > 0 ? ratio : 1;
}

void TimelineDirector::onLateFrame() {
  // An angle that differs from PrevFOV was written since the last fitting and needs a new one.
  // Without the comparison the ratio would be applied again each frame: 40, 48, 57.6.
  for (sVirtualCameraInfo& camera : m_listVirtualCamInfo)
    if (camera.vCam && camera.vCam->fieldOfView != camera.PrevFOV) FitToScreen(camera);
}

void TimelineDirector::PutCamerasBack() {
  for (sVirtualCameraInfo& camera : m_listVirtualCamInfo) {
    if (!camera.vCam) continue;
    camera.vCam->object()->setPosition(camera.originalVitualCameraLocalPos);
    camera.vCam->object()->setRotation(camera.originalVitualCameraLocalRot);
    // PrevFOV takes the unfitted angle too, so onLateFrame regards the camera as fitted and leaves
    // it alone. TakeCamera fits it openly at the next play.
    camera.vCam->fieldOfView = camera.PrevFOV = camera.originalFieldOfView;
  }
}

void TimelineDirector::TakeCamera() {
  InGameCamera* battle = BattleCamera();
  if (battle) {
    rigPosition_ = battle->object()->worldPosition();
    rigRotation_ = battle->object()->worldRotation();
    battle->EnableCamera(true);
    battle->ActivePlayerLight(false);
    battle->ResetPostProcess();
    uint32_t layers = 0;
    // One bit for each layer: numbers 3 and 5 give 8 + 32 = 40. An empty list gives 0, and the
    // battle's mask stays.
    for (const eLayer layer : camLayer) layers |= 1u << toNumber(layer);
    if (layers != 0) battle->SetCullingMask(layers);
  }
  if (!holdCamPosition) PutCamerasBack();  // one that stayed in the picture was still turned by its timeline
  for (sVirtualCameraInfo& camera : m_listVirtualCamInfo)
    if (camera.vCam) FitToScreen(camera);

  // Cleared first, so that without a main camera GiveCameraBack finds no lens from an earlier
  // play.
  lens_.reset();
  Camera* camera = Camera::main();
  if (!camera) return;
  // The near plane is saved as at least 0.1, so a camera that had 0.05 gets 0.1 back.
  lens_ = {camera->fieldOfView, std::max(camera->nearPlane, 0.1f), camera->farPlane};
  hadFog_ = std::exchange(camera->fog, false);
  camera->culls = false;
}

void TimelineDirector::GiveCameraBack() {
  Camera* camera = Camera::main();
  InGameCamera* battle = BattleCamera();
  if (camera) {
    if (auto* shots = camera->get<ShotTaker>()) shots->giveBack();
    camera->culls = true;
    // Fog is switched on again only if it was on; a camera without it is not touched.
    if (hadFog_) camera->fog = true;
    if (battle) camera->object()->setPlace({}, {}, camera->object()->scale());
  }
  if (!battle) return;
  battle->RestoreCullingMask();
  if (m_playableDirector->wrap() == TimelineWrap::None)
    battle->ActivePlayerLight(true);  // else it still shows
  const VirtualCamera* last = m_listVirtualCamInfo.empty() ? nullptr : m_listVirtualCamInfo.back().vCam.get();
  // The held shot is that of the last camera in the list. The return skips the old rig place and
  // lens, which would undo it.
  if (holdCamPosition && last) {
    battle->SetFixedMode(last->object()->worldPosition(), last->object()->worldRotation().toEuler(),
                         last->fieldOfView, /*immediate=*/true);
    return;
  }
  battle->object()->setWorldPosition(rigPosition_);
  battle->object()->setWorldRotation(rigRotation_);
  if (camera && lens_) {
    camera->fieldOfView = lens_->fieldOfView;
    camera->nearPlane = lens_->nearPlane;
    camera->farPlane = lens_->farPlane;
  }
}

// --- The battle

void TimelineDirector::HoldBattle() {
  World* world = World::Instance();
  if (!world) return;
  if (PauseGameBGM) SoundManager::Instance()->PauseBgm();
  if (world->UIPlay) world->UIPlay->ClearSkillNames();
  if (world->ProjectileMgr) world->ProjectileMgr->DestroyAllProjectile(true);
  world->Pause(true, false, Owner, false);
  if (world->Player) {
    if (world->Player->Input) world->Player->Input->LockPause = true;
    world->Player->SetMainTarget(nullptr);
  }
  FManager* screens = FManager::Current();
  for (const std::string& screen : {std::string("GamePlayPanel"), world->OwnScreen()})
    if (screens && !screen.empty()) screens->HideUI(screens->GetActiveUI(screen));
}

void TimelineDirector::LetBattleGoOn() {
  World* world = World::Instance();
  if (!world) return;
  FManager* screens = FManager::Current();
  BaseCustomInput* input = AppMgr::Instance()->CustomInput;
  // The arena keeps its cursor.
  if (input && !world->IsArena()) input->ShowCursor(false);
  if (world->Player) {
    if (!world->Player->object()->activeSelf()) world->Player->object()->setActive(true);
    if (world->Player->Input) world->Player->Input->LockPause = false;
  }
  if (PauseGameBGM) SoundManager::Instance()->ResumeBgm();
  // Outside the arena ShowGamePlayUI brings the fight's screen back. In the other cases the pause
  // is lifted right here, and the own screen returns only if showUIAfterEnd asks for it.
  if (showUIAfterEnd && !world->IsArena()) {
    world->ShowGamePlayUI(showUIAniIndex, Owner);
  } else {
    if (showUIAfterEnd && screens) screens->ShowUI(world->OwnScreen(), false);
    world->Pause(false, true, nullptr, false);
  }
  if (world->StageType == eSTAGETYPE::STAGE_TRAINING && screens) screens->ShowUI(world->OwnScreen());
}

// --- The cast

void TimelineDirector::Cast() {
  // Holds pointers into the two role lists of the template, so those must not grow or shrink while
  // a scene plays.
  m_listActor.clear();
  // Made anew for each play, because it counts the clones and unit weapons that it has already
  // given out.
  Casting casting(Owner);
  const SoundManager* sounds =
      AppMgr::Instance()->SceneType == AppMgr::eSceneType::Title ? nullptr : SoundManager::Instance();
  const auto roleOf = [](std::vector<sActorInfo>& roles, std::string_view kind,
                         const std::string& track) -> sActorInfo* {
    // The number is put straight behind the kind: "0" stands for the bare "Animation Track", "2"
    // for "Animation Track2". The first role that fits decides, and one without a prefabName
    // leaves the track uncast.
    for (sActorInfo& role : roles)
      if (track == std::string(kind) + (role.trackNumber == "0" ? "" : role.trackNumber))
        return role.prefabName.empty() ? nullptr : &role;
    return nullptr;
  };
  const std::vector<TimelineTrack>& tracks = m_playableDirector->timeline->tracks;
  for (size_t i = 0; i < tracks.size(); ++i) {
    const TimelineTrack& track = tracks[i];
    if (track.kind == TrackKind::Audio && sounds)
      m_playableDirector->bindSound(i, track.isMusic() ? sounds->DirectorBGMSrc() : sounds->DirectorFXSrc());
    const bool isMoved = track.kind == TrackKind::Animation;
    if (!isMoved && track.kind != TrackKind::Activation) continue;
    sActorInfo* actor = isMoved ? roleOf(listAnimationActorInfo, "Animation Track", track.name)
                                : roleOf(listActivationActorInfo, "Activation Track", track.name);
    if (!actor) continue;
    m_playableDirector->bind(i, isMoved ? casting.ForAnimation(*actor) : casting.ForActivation(*actor));
    // Listed even if nobody was found for the role, so users of m_listActor have to check unit and
    // Object() for null.
    m_listActor.push_back(actor);
  }
}

Unit* TimelineDirector::GetUnitOrNullByName(std::string_view name) const {
  // The first role of that name decides, even when its unit is null.
  for (const sActorInfo* actor : m_listActor)
    if (actor->prefabName == name) return actor->unit;
  return nullptr;
}

// Called after each jump to another place, so that hair and cloth do not swing from it.
static void settle(const SceneObject& actor) {
  for (SpringBones* springs : actor.getAllInChildren<SpringBones>()) springs->rest();
}

void TimelineDirector::TakeOwner() {
  if (!Owner) return;
  SceneObject& owner = *Owner->object();
  OwnerScale = owner.scale();
  OwnerStartPos = owner.worldPosition();
  OwnerStartRot = owner.worldRotation();
  // A startPos of zero counts as not set, and startRot is then ignored as well.
  if (startPos != Vec3()) {
    object()->setWorldPosition(startPos);
    if (startRot != Vec3()) object()->setWorldRotation(Quat::euler(startRot));
  } else {
    // An owner in mid-air has the scene laid on the ground below: standing at height 3 over ground
    // at 0, it plays at 0.
    const float ground = Owner->isGrounded ? OwnerStartPos.y : Owner->posOnGround.y;
    object()->setWorldPosition({OwnerStartPos.x, ground, OwnerStartPos.z});
    object()->setWorldRotation(OwnerStartRot);
  }
  // The scene is in its place by now. The owner is hung into it without keeping its world place
  // and starts at the scene's origin in scale 1.
  owner.setParent(object(), false);
  owner.setPlace({}, {}, {1, 1, 1});
  settle(owner);
}

void TimelineDirector::GiveOwnerBack() {
  if (!Owner) return;
  SceneObject& owner = *Owner->object();
  owner.setParent(nullptr);
  owner.setScale(OwnerScale);
  // Only a scene with a place of its own sends the owner back to where it stood. Otherwise the
  // owner stays where the scene has left it.
  if (startPos != Vec3()) {
    owner.setWorldPosition(OwnerStartPos);
    owner.setWorldRotation(OwnerStartRot);
  }
  if (auto* player = dynamic_cast<Player*>(Owner.get())) player->HideCurrentUnitWeaponClone();
}

// What of an actor goes to its mark.
static SceneObject* onMark(const sActorInfo& actor, bool onlyModel) {
  const AniEvent* model = actor.unit ? actor.unit->aniEvent.get() : nullptr;
  return onlyModel && model ? model->object() : actor.Object();
}

void TimelineDirector::EnterActors() {
  for (const sActorInfo* actor : m_listActor) {
    // Units without a mark are taken out of physics as well, so that it does not work against the
    // tracks that move them.
    if (actor->unit) {
      actor->unit->SetKinematicRigidBody(true, false);
      actor->unit->IgnoreCollision();
    }
    SceneObject* comes = actor->parent ? onMark(*actor, moveToParentOnlyAniEvent) : nullptr;
    if (!comes) continue;
    comes->setParent(actor->parent, false);
    comes->setPlace({}, {}, {1, 1, 1});
    settle(*comes);
  }
}

void TimelineDirector::LeaveActors() {
  const World* world = World::Instance();
  for (const sActorInfo* actor : m_listActor) {
    LeaveMark(*actor);
    Unit* unit = actor->unit;
    // Undoes what Casting::Enemy did to shadow and layer. Roles that move only a face have isEnemy
    // unset and are passed over.
    if (unit && actor->isEnemy) {
      unit->ShowShadow(true);
      Utility::SetLayer(unit->object(), eLayer::Enemy, true, toNumber(eLayer::Wall));
    }
    // After LeaveMark, so physics takes hold of the unit at its final place. Once the game is
    // over, units keep their state from the scene.
    if (unit && world && !world->IsEndGame) {
      unit->SetGroundedRigidBody();
      unit->RestoreCollision();
    }
  }
}

void TimelineDirector::LeaveMark(const sActorInfo& actor) const {
  Unit* unit = actor.unit;
  SceneObject* goes = actor.parent ? onMark(actor, moveToParentOnlyAniEvent) : nullptr;
  if (!goes) return;
  const bool isWhole = goes == actor.Object();
  if (isWhole) {
    // Units return to the top of the world, a weapon to the parent that held it.
    goes->setParent(unit ? nullptr : actor.originalParent.get());
    goes->setScale(actor.originalScale);
  } else {
    // Only the model was away, so it goes back to the origin of its unit.
    goes->setParent(unit->object(), false);
    goes->setPlace({}, {}, goes->scale());
  }
  if (isWhole && backToActorOriginalPos) {
    goes->setWorldPosition(actor.originalPos);
    goes->setWorldRotation(actor.originalRot);
  }
  // Read only now that the unit has its final place.
  if (unit)
    unit->SetInitialPosition(unit->object()->worldPosition(), unit->object()->worldRotation(),
                             unit->object()->scale().x);
  settle(*goes);
}
