/*
 * Turns the passing of animation time into events. PlayAni picks the record of an animation and
 * starts its state. onLateFrame then advances normalizedTime, and onPhysicsStep compares the frame
 * reached with those of the events and passes attacks, steps or effects on. Init and LoadEvent
 * come first, since without an animator or clips PlayAni gives 0. Listeners may start or stop
 * animations in the middle of a check; run_ changes whenever that happens, so that CheckEvents can
 * tell.
 */
#include "battle/unit/AniEvent.h"

#include "assets/ResourceMgr.h"
#include "battle/unit/Unit.h"
#include "core/util/layers.h"
#include "core/util/scene_objects.h"

REGISTER_CLASS(AniEvent)

namespace {

constexpr float kLoopEnd = 0.99f;  // of a pass: from here on the next one counts
constexpr float kPauseFrameSpeed = 0.001f;

}  // namespace

// --- Set-up

// "Velsa_G(Clone)" is the copy of a template whose files are called "Velsa_G".
std::string AniEvent::ModelName(const SceneObject& unit) {
  // The name ends at the first space, so "Velsa_G_aos(Clone) 1" gives "Velsa_G". Without a space,
  // find gives npos and substr takes the whole name.
  const std::string name = unit.name.substr(0, unit.name.find(' '));
  return replaceAll(replaceAll(name, "(Clone)", ""), "_aos", "");
}

void AniEvent::Init(Unit* owner, const std::string& folder, const std::string& faceAniControllerPath) {
  m_owner = owner;
  // The order in the model decides: the first animator moves the body, the second the face. A
  // model with just one has no face of its own.
  const std::vector<Animator*> animators = object()->getAllInChildren<Animator>();
  m_ani_ = animators.empty() ? nullptr : animators[0];
  m_faceAni_ = animators.size() < 2 ? nullptr : animators[1];

  const auto give = [](Animator* animator, const std::string& path) {
    // An animator keeps the controller it had when none is found at the path.
    if (auto* controller = ResourceMgr::LoadFromAssetBundle<Controller>("unit", path))
      animator->controller = controller;
  };
  const std::string model = ModelName(*owner->object());
  if (m_ani_) give(m_ani_, fillIn("Unit/{0}/{1}/{1}", folder, model));
  if (m_faceAni_) {
    // The last letter gives way to H: "Velsa_G" has its face in "Velsa_H". An empty name is caught
    // first, since size() - 1 would wrap around.
    const std::string face = model.substr(0, model.empty() ? 0 : model.size() - 1) + 'H';
    give(m_faceAni_, faceAniControllerPath.empty() ? fillIn("Unit/{0}/{1}/{2}", folder, model, face)
                                                   : faceAniControllerPath);
    m_faceAni_->setLayerWeight(1, 0);
  }

  isPauseFrame = false;
  m_aniSpeed_ = 1;
  m_startAni_ = false;
  normalizedTime = 0;
  root = object()->findInTree("root");
  if (!root) root = object()->findInTree("Bip001");
  // Kept for EndRootMotion, which turns the root back to it.
  if (root) m_originalRootRot_ = root->rotation();
}

void AniEvent::InitTransform(bool transformOnly) {
  object()->setPosition({});
  object()->setRotation({});
  if (transformOnly) return;
  for (const auto& info : clips_)
    for (const AniEventPtr& event : info->events) {
      // An event that is marked doesn't happen again, so the marks must go before the unit is used
      // anew.
      event->startEvent = false;
      PlayEventParticles(event->effects, false);
    }
}

void AniEvent::onHidden() {
  // If a listener hides the unit during CheckEvents, the new number keeps the remaining events
  // from happening.
  ++run_;
  following_.clear();
}

void AniEvent::onDestroyed() { ReleaseEvents(); }

// --- Playing

float AniEvent::PlayAni(eAnimation aniType, bool crossFade, float duration, float from, int32_t layer) {
  if (!m_ani_ || clips_.empty()) return 0;
  // Asking again for what already plays doesn't restart it, so callers may repeat the call. One
  // that is held at speed 0 does begin anew.
  if (m_ani_->speed > 0 && aniType == curAniType && IsAniPlaying(aniType) == eAniPlayingState::Playing)
    return GetAniLength(aniType);

  // This must come before m_curAniInfo_ changes, since the events to stop are those of the old
  // animation. Clear leaves the animator at speed 0, which is why the speed is set again below.
  StopAni(curAniType);
  m_ani_->speed = m_aniSpeed_;
  curAniType = aniType;
  m_curAniInfo_ = PlayedInfo(aniType);
  if (!m_curAniInfo_) return 0;

  ++run_;
  m_startAni_ = true;
  normalizedTime = from;
  curLoopCount = 0;
  // Who starts in the middle skips what lies before: begun at frame 15, an event of frame 10 or 15
  // counts as done, and one of 20 is still to come.
  if (from > 0)
    for (const AniEventPtr& event : CurEvents()) event->startEvent = event->frame <= GetCurrentFrame();

  // The state is taken from the type's own record. m_curAniInfo_ may be another one that shares
  // the motion and holds the events for both.
  const std::string& state = GetAniInfo(aniType)->stateName;
  const auto play = [&](Animator& animator, int32_t on) {
    if (crossFade)
      animator.crossFade(state, m_aniSpeed_ * duration, on, from);
    else
      animator.play(state, on, from);
  };
  play(*m_ani_, layer);
  if (AniAcc) play(*AniAcc, 0);
  // Else the first step of the new animation would be measured from where the old one left the
  // root.
  mOffset_ = {};
  rootPass_ = 0;
  return GetAniLength(aniType);
}

// Stops what plays now, whichever type is given; None only restores the colour.
void AniEvent::StopAni(eAnimation aniType) {
  RestoreOriginalColor("_Color");
  if (!m_ani_ || aniType == eAnimation::None || !m_curAniInfo_) return;
  // Clear forgets the current record, so its events are stopped first.
  StopCurEvent(false);
  Clear(false);
}

void AniEvent::Clear(bool clearAllEvent) {
  if (clearAllEvent)
    for (const auto& info : clips_) StopEvent(info->events, false, true);
  ++run_;
  curAniType = eAnimation::None;
  m_curAniInfo_ = nullptr;
  m_startAni_ = false;
  normalizedTime = 0;
  // m_aniSpeed_ keeps its value, and the next PlayAni gives it back to the animator.
  if (m_ani_) m_ani_->speed = 0;
}

void AniEvent::PlayFaceAni(eFaceAnimation faceAni, int32_t layer) {
  if (m_faceAni_ && faceAni != eFaceAnimation::None) m_faceAni_->play(enumName(faceAni), layer);
}

// Neither curAniType nor the marks of events change, so a sampled pose sets off nothing.
void AniEvent::SampleAnimation(eAnimation aniType, float time) {
  const Motion* clip = GetAniClip(aniType);
  if (m_ani_ && clip) m_ani_->sample(*clip, time);
}

void AniEvent::Rebind() {
  if (!m_ani_) return;
  m_ani_->rebind();
  // It goes on at the share it had reached, say 0.4, and events that have happened keep their
  // marks.
  if (const sAniInfo* info = GetAniInfo(curAniType)) m_ani_->play(info->stateName, 0, normalizedTime);
}

// --- Speed

float AniEvent::aniSpeed() const { return m_ani_ ? m_ani_->speed : 1; }

void AniEvent::SetAniSpeed(float speed, bool changeEffectSpeed) {
  // This is the speed that Resume returns to. As the animator takes it at once, a speed above 0
  // also ends a Pause.
  m_aniSpeed_ = speed;
  if (m_ani_) m_ani_->speed = speed;
  if (!changeEffectSpeed) return;
  for (const auto& info : clips_)
    for (const AniEventPtr& event : info->events)
      for (const sAniEffect& effect : event->effects)
        if (effect.ps) effect.ps->speed = speed;
}

void AniEvent::Pause() {
  if (m_ani_) m_ani_->speed = 0;
}

void AniEvent::PauseFrame() {
  isPauseFrame = true;
  // Slow but not 0, so IsPause stays false; one second of it moves the animation by a thousandth
  // of a second. isPauseFrame is what holds the events back.
  if (m_ani_) m_ani_->speed = kPauseFrameSpeed;
}

void AniEvent::Resume() {
  isPauseFrame = false;
  if (m_ani_) m_ani_->speed = m_aniSpeed_;
}

// A player that was cleared stands still, too, but whatever comes may begin.
bool AniEvent::IsPause() const {
  return m_ani_ && !isPauseFrame && m_ani_->speed == 0 && curAniType != eAnimation::None;
}

// --- Events

void AniEvent::onPhysicsStep() {
  // Events that fall due while it is held aren't lost: frames are compared with "reached or
  // passed", so the first step after Resume finds them.
  if (m_curAniInfo_ && m_ani_ && m_ani_->speed > 0 && !isPauseFrame) CheckEvents();
}

void AniEvent::CheckEvents() {
  // With endFrame 30 and frame 29.7 reached at share 0.99, an event of frame 30 still happens in
  // this pass. A motion that doesn't loop has no such end, so its events stay marked until it is
  // stopped.
  const bool isPassOver = Loops() && PassedShare() >= kLoopEnd;
  // What lies behind the end of a pass belongs to it, too.
  const float frame = isPassOver ? std::max(GetCurrentFrame(), m_curAniInfo_->endFrame) : GetCurrentFrame();
  const uint32_t run = run_;
  for (size_t i = 0; i < CurEvents().size(); ++i) {
    // The copy keeps the event alive while listeners run, even if they replace the list.
    const AniEventPtr event = CurEvents()[i];
    if (event->startEvent || event->SkipCheckEvent || event->frame > frame) continue;
    Happen(event, frame);
    if (run != run_) return;  // another animation plays now, or none
  }
  if (!isPassOver) return;
  ++curLoopCount;
  // Takes the marks away so that the events can happen in the next pass.
  StopCurEvent(true);
}

void AniEvent::Happen(const AniEventPtr& evt, float frame) {
  // An event with an atkEndFrame stays unmarked until that frame: from frame 10 to 14 it happens
  // in every physics step between, the last time in the one that reaches 14. The mark is set
  // before listeners are told, so that one who stops the event has the last word.
  evt->startEvent = evt->atkEndFrame <= 0 || frame >= evt->atkEndFrame;
  if (evt->UseCameraSetting) {
    evt->PlayCameraSetting = true;
    OnUseCameraSetting(evt->CameraDistance, evt->CameraLookAt, evt->LookAtPlayerBack, evt->SmoothTimeRatio,
                       evt->FOV, evt->KeepCameraSetting);
  }
  // The shake starts once, even for an event that lasts over several steps, whereas the camera
  // setting above is sent again in each.
  if (evt->CameraShakingDuration > 0 && !std::exchange(evt->PlayCameraShake, true))
    OnCameraShake(evt->CameraShakingDuration, evt->CameraShakingPower, evt->CameraShakingSpeed);
  PlayEventParticles(evt->effects, true);
  PlaySound(evt->soundEffs);
  PlayVoice(evt->ArrVoice);
  PlayBehaviour(evt);
}

void AniEvent::PlayBehaviour(const AniEventPtr& evt) {
  // Its effects and sounds have been played by now; only the behaviour is held back.
  if (evt->behaviourOnEndAction) return;
  // The span counts in either direction: frame 20 with endFrame 12 lasts 8 frames, turned into
  // seconds.
  const float duration = GetFrameLength(curAniType, std::abs(evt->endFrame - evt->frame));
  if (Utility::IsAnyMeleeAttack(evt->behaviour))
    OnAttack(evt, 1, false);
  else if (evt->behaviour == eBehaviour::Projectile)
    OnFire(evt);
  else if (evt->behaviour == eBehaviour::StepForward)
    OnStepForward(duration, evt->stepForwardDist, evt->ignoreTarget, GetCurCutFrameLength(), false);
  else if (evt->behaviour == eBehaviour::ChangeColor)
    OnChangeColor(duration, evt->startColor, evt->endColor);
  else if (evt->behaviour == eBehaviour::Jump)
    OnJump(evt->jumpPower, evt->dirJump, evt->fastFall);
}

void AniEvent::StopCurEvent(bool inLoop) { StopEvent(CurEvents(), inLoop, false); }

void AniEvent::StopEvent(const Events& listEvent, bool inLoop, bool clear) {
  // A part marked "once" stays played from pass to pass. Stopping the animation or clearing the
  // events frees it again.
  const auto comesAgain = [&](const auto& part) { return clear || !inLoop || !part.once; };
  const Events events = listEvent;  // whoever hears of the camera may load others
  for (const AniEventPtr& event : events) {
    event->startEvent = false;
    // Only an event that had set the camera ends the setting. The mark is gone before listeners
    // hear of it, so a nested stop doesn't end it twice.
    if (std::exchange(event->PlayCameraSetting, false) && !event->KeepCameraSetting) OnEndCameraSetting();
    event->PlayCameraShake = false;
    for (sAniEffect& effect : event->effects)
      if (comesAgain(effect)) {
        effect.playAtOnce = false;
        if (!effect.keep) PutBack(effect);
      }
    for (sSndEffect& sound : event->soundEffs)
      if (comesAgain(sound)) sound.playAtOnce = false;
    for (sVoice& voice : event->ArrVoice) voice.playAtOnce = false;
  }
}

// --- After the poses of a frame

void AniEvent::onLateFrame() {
  if (m_startAni_ && m_ani_) {
    const float length = GetAniLength(curAniType);
    // With a length of 2 seconds, speed 0.5 and a frame of 0.02 seconds, 0.005 is added. Without a
    // length the animation counts as over at once, which also avoids dividing by 0.
    normalizedTime =
        length > 0 ? normalizedTime + time::delta() * m_ani_->speed / length : std::max(normalizedTime, 1.0f);
  }
  // Must come before the loop below, which uses the particle systems without asking whether they
  // still exist.
  std::erase_if(following_, [](const Following& f) { return !f.ps || !f.ps->object()->activeSelf(); });
  for (const Following& f : following_) SetParticlePos(*f.ps->object(), f.info, f.bone);
  // An attached effect may have been switched on since the meshes were hidden, so this is repeated
  // in every late frame.
  if (!mIsShowMesh)
    for (const Ref<ParticleSystem>& ps : ListAttachedParticle)
      if (ps) ps->object()->setActive(false);
  if (m_startRootMotion_) MoveByRoot();
}

// --- The way of the root

void AniEvent::StartRootMotion(bool /*rootAni*/) {
  if (!useRootMotion) return;
  m_startRootMotion_ = true;
  mOffset_ = {};
}

void AniEvent::EndRootMotion() {
  m_startRootMotion_ = false;
  mOffset_ = {};
  if (root) root->setPlace({}, m_originalRootRot_, {1, 1, 1});
}

void AniEvent::MoveByRoot() {
  if (!useRootMotion || !root || !m_owner || root->position() == Vec3()) return;
  // Each pass begins at its own start; a motion that doesn't loop stays at its end instead.
  const double pass = m_ani_ ? std::floor(m_ani_->time()) : 0;
  // If the root was at 1.9 and a new pass puts it at 0.1, the unit would jump back by 1.8;
  // measured from 0 it moves on by 0.1. A root that is no nearer than before keeps its offset.
  if (std::exchange(rootPass_, pass) != pass && length(root->position()) < length(mOffset_)) mOffset_ = {};
  const Vec3 way = root->position() - std::exchange(mOffset_, root->position());
  SceneObject& unit = *m_owner->object();
  // The way is measured in the axes of the root's parent and must be turned into those of the
  // world.
  unit.setWorldPosition(unit.worldPosition() + root->parent()->toWorld().direction(way));
  // The unit has taken over the movement; left in place, the root would show it a second time.
  root->setPosition({});
}
