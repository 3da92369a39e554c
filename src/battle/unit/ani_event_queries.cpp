/*
 * Answers questions about a unit's animations and their events, such as lengths, attack frames and
 * how far the present one has run, and builds attack events that belong to no clip. A question
 * about a given animation goes from its number to its info, then to the info that is played for it
 * and that one's event list. Questions about the present moment read curAniType, m_curAniInfo_,
 * normalizedTime and curLoopCount, which nothing here changes. Events are shared pointers, so a
 * caller gets the same event, not a copy.
 */
#include "assets/config/battle_config.h"
#include "battle/projectiles/Projectile.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/easy_evade.h"
#include "core/util/layers.h"
#include "rules/growth.h"

namespace {

bool isAttack(const AniEventPtr& event) { return Utility::IsAnyAttack(event->behaviour); }

// The first in the order of the list, which need not be the order of frames. Null when none fits.
// The tests dereference each entry, so the list must hold no null pointers.
template <class List, class Wanted>
AniEventPtr firstOf(const List& events, Wanted isWanted) {
  const auto found = std::find_if(events.begin(), events.end(), isWanted);
  return found == events.end() ? nullptr : *found;
}
AniEventPtr firstAttackOf(const AniEvent::Events& events) { return firstOf(events, isAttack); }
AniEventPtr lastAttackOf(const AniEvent::Events& events) {
  const auto found = std::find_if(events.rbegin(), events.rend(), isAttack);
  return found == events.rend() ? nullptr : *found;
}

// Puts atkRatio back to its stored original in the shared events themselves, so a ratio that was
// scaled before is lost for everyone who holds the event.
template <class Wanted>
AniEvent::Events withStoredPower(const AniEvent::Events& events, Wanted isWanted) {
  AniEvent::Events found;
  for (const AniEventPtr& event : events)
    if (isWanted(event->behaviour)) {
      event->atkRatio = event->originalAtkRatio;
      found.push_back(event);
    }
  return found;
}

// Answers 0 for a whole of 0 or less, so a clip without a frame rate or an end frame never divides
// by zero.
float ratioOf(float part, float whole) { return whole > 0 ? part / whole : 0; }

}  // namespace

// --- Where it stands

const sAniInfo* AniEvent::GetAniInfo(eAnimation aniType) const {
  const auto index = static_cast<size_t>(toNumber(aniType));
  return aniType != eAnimation::None && index < clipOf_.size() ? clipOf_[index] : nullptr;
}

// Events and the cut frame are read from info->played, while clip, length and frame rate come from
// the animation's own info. Without a motion the answer is null.
const sAniInfo* AniEvent::PlayedInfo(eAnimation aniType) const {
  const sAniInfo* info = GetAniInfo(aniType);
  return info && info->motion ? info->played : nullptr;
}

const Motion* AniEvent::GetAniClip(eAnimation aniType) const {
  const sAniInfo* info = GetAniInfo(aniType);
  return info ? info->motion.get() : nullptr;
}

const AniEvent::Events& AniEvent::EventsOf(eAnimation aniType) const {
  static const Events none;
  const sAniInfo* info = PlayedInfo(aniType);
  return info ? info->events : none;
}

const AniEvent::Events& AniEvent::CurEvents() const {
  static const Events none;
  return m_curAniInfo_ ? m_curAniInfo_->events : none;
}

// --- Lengths

float AniEvent::GetAniLength(eAnimation aniType) const {
  const Motion* clip = GetAniClip(aniType);
  return clip ? clip->length : 0;
}

float AniEvent::GetAniEndFrame(eAnimation aniType) const {
  const Motion* clip = GetAniClip(aniType);
  return clip ? clip->length * clip->frameRate : 0;
}

float AniEvent::GetFrameLength(eAnimation aniType, float frame) const {
  const Motion* clip = GetAniClip(aniType);
  return clip ? ratioOf(frame, clip->frameRate) : 0;
}

float AniEvent::GetCutFrameLength(eAnimation aniType) const {
  const sAniInfo* info = PlayedInfo(aniType);
  return info ? GetFrameLength(aniType, info->cutFrame) : 0;
}

float AniEvent::GetCutFrameNomalizedTime(eAnimation aniType) const {
  const sAniInfo* info = PlayedInfo(aniType);
  // Cut frame 45 of 60 gives 0.75. The 0 for a missing info or end frame counts as no cut in
  // IsEndCutFrame.
  return info ? ratioOf(info->cutFrame, info->endFrame) : 0;
}

// --- Events of an animation

AniEventPtr AniEvent::GetFirstAttackEvent(eAnimation ani) const { return firstAttackOf(EventsOf(ani)); }
AniEventPtr AniEvent::GetLastAttackEvent(eAnimation ani) const { return lastAttackOf(EventsOf(ani)); }

// With checkStartEvent, attacks whose startEvent is set are passed over, so the answer moves along
// the list as they start. Without it this is the first attack.
AniEventPtr AniEvent::GetNextAttackEvent(eAnimation ani, bool checkStartEvent) const {
  return firstOf(EventsOf(ani),
                 [&](const AniEventPtr& e) { return isAttack(e) && !(checkStartEvent && e->startEvent); });
}

AniEventPtr AniEvent::GetEventOnEndAction(eAnimation ani) const {
  return firstOf(EventsOf(ani), [](const AniEventPtr& e) { return isAttack(e) && e->behaviourOnEndAction; });
}

AniEvent::Events AniEvent::GetAllAttackEvent(eAnimation ani) {
  return withStoredPower(EventsOf(ani), Utility::IsAnyAttack);
}
AniEvent::Events AniEvent::GetAllMeleeAttackEvent(eAnimation ani) {
  return withStoredPower(EventsOf(ani), Utility::IsAnyMeleeAttack);
}

std::vector<Ref<Projectile>> AniEvent::GetAllProjectile(eAnimation ani) const {
  std::vector<Ref<Projectile>> found;
  for (const AniEventPtr& event : EventsOf(ani))
    for (const sProjectileInfo& slot : event->projectiles) found.push_back(slot.projectile);
  return found;
}

// Searches every clip, not only the present one. An event is added once for each matching effect,
// so two effects on the same bone list it twice.
AniEvent::Events AniEvent::GetAllEventByEffectsWithBoneName(std::string_view boneName) const {
  Events found;
  for (const auto& info : clips_)
    for (const AniEventPtr& event : info->events)
      for (const sAniEffect& effect : event->effects)
        if (effect.ps && effect.boneName == boneName) found.push_back(event);
  return found;
}

// --- What plays now

template <class IsOver>
AniEvent::eAniPlayingState AniEvent::PlayingState(eAnimation aniType, IsOver isOver) const {
  // The controller knows states by name, so the animation is found by its info's stateName. The
  // current state is asked before the next one: a state that is both counts as playing, not as
  // blending.
  const sAniInfo* info = m_ani_ ? GetAniInfo(aniType) : nullptr;
  if (!info) return eAniPlayingState::None;
  const auto isIt = [&](const Controller::State* state) { return state && state->name == info->stateName; };
  const Motion* clip = curAniClip();
  if (isIt(m_ani_->current())) {
    // isOver runs only behind this check, so its callers may use curAniClip() without a test of
    // their own.
    if (!clip) return eAniPlayingState::None;
    return isOver(Loops(), static_cast<float>(m_ani_->time())) ? eAniPlayingState::End
                                                               : eAniPlayingState::Playing;
  }
  if (isIt(m_ani_->next())) return eAniPlayingState::Blending;
  // With m_startAni_ set, the present animation counts as playing even while the controller has it
  // neither as current nor as next state.
  return clip && m_startAni_ && aniType == curAniType ? eAniPlayingState::Playing : eAniPlayingState::None;
}

AniEvent::eAniPlayingState AniEvent::IsAniPlaying(eAnimation aniType, bool checkLoop) const {
  return PlayingState(aniType, [&](bool loops, float passed) {
    // A loop ends only if checkLoop asks for it, at 0.95 of the present pass: time 2.96 with 2
    // passes counted leaves 0.96, which is End. Other clips end at 0.99, and one without length at
    // once.
    return loops ? checkLoop && passed - static_cast<float>(curLoopCount) >= 0.95f
                 : passed >= 0.99f || curAniClip()->length <= 0;
  });
}

AniEvent::eAniPlayingState AniEvent::IsEndCutFrame(eAnimation aniType) const {
  const float cut = GetCutFrameNomalizedTime(aniType);
  // A loop has no end here, and neither has an animation whose cut is 0. With a cut at 0.75 the
  // answer is End from 0.75 on.
  return PlayingState(aniType, [&](bool loops, float passed) { return !loops && cut > 0 && passed >= cut; });
}

// A motion without length has no passes.
bool AniEvent::Loops() const {
  const Motion* clip = curAniClip();
  return clip && clip->loop && clip->length > 0;
}

float AniEvent::PassedShare() const {
  // Time 2.25 with 2 passes counted is a share of 0.25. If the count is ahead of the time, the
  // share stays at 0 instead of going negative. Without a loop the time is passed on unclamped.
  return Loops() ? std::max(normalizedTime - static_cast<float>(curLoopCount), 0.0f) : normalizedTime;
}

float AniEvent::GetCurrentFrame() const {
  return m_curAniInfo_ ? PassedShare() * m_curAniInfo_->endFrame : 0;
}

float AniEvent::GetCurCutFrameLength() const { return GetCutFrameLength(curAniType); }

AniEventPtr AniEvent::GetEvent(eBehaviour behaviour) const {
  return firstOf(CurEvents(), [&](const AniEventPtr& e) { return e->behaviour == behaviour; });
}

AniEventPtr AniEvent::GetCurEventByAtkFrameOrNull() const {
  const float frame = m_curAniInfo_ ? normalizedTime * m_curAniInfo_->endFrame : 0;  // all passes together
  // At time 1.5 of 60 frames the frame is 90, so in the second pass an attack at frame 50 still
  // counts as reached. The first in the list wins, not the latest.
  return firstOf(CurEvents(), [&](const AniEventPtr& e) { return isAttack(e) && e->frame <= frame; });
}

bool AniEvent::IsAfterFirstAttackEvent(eAnimation) const {
  const AniEventPtr event = firstAttackOf(CurEvents());
  return event && event->startEvent;
}

bool AniEvent::IsAfterLastAttackEvent() const {
  const AniEventPtr event = lastAttackOf(CurEvents());
  return event && event->startEvent;
}

float AniEvent::GetFirstAttackEventFrame(eAnimation) const {
  const AniEventPtr event = firstAttackOf(CurEvents());
  return event ? event->frame : 0;
}
float AniEvent::GetLastAttackEventFrame(eAnimation) const {
  const AniEventPtr event = lastAttackOf(CurEvents());
  return event ? event->frame : 0;
}
// The frame is the present animation's and the frame rate is ani's, so the seconds fit only while
// ani is the one that plays.
float AniEvent::GetFirstAttackEventLength(eAnimation ani) const {
  return GetFrameLength(ani, GetFirstAttackEventFrame(ani));
}
float AniEvent::GetLastAttackEventLength(eAnimation ani) const {
  return GetFrameLength(ani, GetLastAttackEventFrame(ani));
}

float AniEvent::GetFirstAttackEventRange(eAnimation) const {
  const AniEventPtr event = firstAttackOf(CurEvents());
  return event ? event->atkRange : 0;
}

bool AniEvent::IsAllEventEnd(eAnimation aniType) const {
  const sAniInfo* info = GetAniInfo(aniType);
  const Controller::State* state = m_ani_ ? m_ani_->current() : nullptr;
  const Events& events = CurEvents();
  // An empty list is ruled out by itself, because all_of would be true for it.
  return info && state && state->name == info->stateName && !events.empty() &&
         std::all_of(events.begin(), events.end(), [](const AniEventPtr& e) { return e->startEvent; });
}

bool AniEvent::IsCurAnyAttackAni() const {
  const eAniPlayingState state = IsAniPlaying(curAniType);
  return firstAttackOf(CurEvents()) &&
         (state == eAniPlayingState::Blending || state == eAniPlayingState::Playing);
}

bool AniEvent::IsLyingAni() const {
  using enum eAnimation;
  constexpr eAnimation kLying[] = {FloatingHit, Floating, FloatingEnd, Down, DownHit, DownIdle, FloatingFall};
  return std::find(std::begin(kLying), std::end(kLying), curAniType) != std::end(kLying);
}

AniEventPtr AniEvent::IsPossibleToEvade(eAnimation ani) const {
  const AniEventPtr event = GetNextAttackEvent(ani, true);
  // With an event at frame 20 and a gap of 8, evading is possible from frame 12 until the event's
  // startEvent is set; then the next attack takes its place. easyEvade moves the beginning to
  // frame 0.
  const float begin =
      event && !easyEvade ? event->frame - GameSupport::CurrentBattleConfig().EvadeAtkFrameGap : 0;
  return event && GetCurrentFrame() >= begin ? event : nullptr;
}

// --- Attacks without an animation

AniEventPtr AniEvent::CreateEvent(const sEvent& evt) {
  auto event = std::make_shared<sAniEvent>();
  CopyEventForAttack(evt, *event);
  return event;
}

void AniEvent::CopyEventForAttack(const sEvent& src, sEvent& dest) {
  dest.behaviour = src.behaviour;
  dest.hitEffectId = src.hitEffectId;
  dest.hitDir = src.hitDir;
  // A size of zero means no box; the attack is then described by direction, angle and range.
  if (src.hitBoxSize != Vec3()) {
    dest.hitBoxBoneName = src.hitBoxBoneName;
    dest.hitBoxPosition = src.hitBoxPosition;
    dest.hitBoxSize = src.hitBoxSize;
    return;
  }
  dest.atkDirection = src.atkDirection;
  dest.atkDirAngle = src.atkDirAngle;
  dest.atkRange = src.atkRange;
  dest.atkRatio = src.atkRatio;
  dest.IsDragAtk = src.IsDragAtk;
  dest.DragAttackSpeed = src.DragAttackSpeed;
}

AniEventPtr AniEvent::CreateEvent(eBehaviour behaviour, int32_t hitEffId, eHitDirection hitDir,
                                  eAttackDirection atkDir, float atkDirAngle, float atkRange,
                                  float atkRatio) {
  auto event = std::make_shared<sAniEvent>();
  event->behaviour = behaviour;
  event->hitEffectId = hitEffId;
  event->hitDir = hitDir;
  event->atkDirection = atkDir;
  event->atkDirAngle = atkDirAngle;
  event->atkRange = atkRange;
  event->atkRatio = atkRatio;
  return event;
}

AniEventPtr AniEvent::CreateEvent(eBehaviour behaviour, int32_t hitEffId, eHitDirection hitDir,
                                  const std::string& hitBoxBoneName, const Vec3& hitBoxPos,
                                  const Vec3& hitBoxRot, const Vec3& hitBoxSize) {
  auto event = std::make_shared<sAniEvent>();
  event->behaviour = behaviour;
  event->hitEffectId = hitEffId;
  event->hitDir = hitDir;
  event->hitBoxBoneName = hitBoxBoneName;
  event->hitBoxPosition = hitBoxPos;
  event->hitBoxRotation = hitBoxRot;
  event->hitBoxSize = hitBoxSize;
  event->useBoneRot = hitBoxRot != Vec3();
  return event;
}

sProjectileInfo AniEvent::CreateProjectileInfo(Projectile* projectile) {
  sProjectileInfo info;
  info.projectile = projectile;
  return info;
}
