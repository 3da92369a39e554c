/*
 * Runs a round of the gallery: it makes throwers and targets beforehand, throws what the timetable
 * has due, and tells the world when the round is over. Init has to come first, then
 * ThrowMiniGameStart, which hands over the player and the panel, then GameStart, which starts the
 * ThrowAll routine. Targets report back through AddScore and DamageHp; a hit goes on to the panel
 * with its combo, a miss sets the timetable back. The rings ask GetThrowObj each frame which
 * target to follow.
 */
#include "minigames/gallery/ThrowingManager.h"

#include "assets/ResourceMgr.h"
#include "assets/audio/SoundManager.h"
#include "battle/player/Player.h"
#include "battle/unit/FigureUnit.h"
#include "core/util/scene_objects.h"
#include "minigames/gallery/UIShootingModePanel.h"
#include "minigames/gallery/WorldThrowShooting.h"
#include "state/GameInfo.h"

REGISTER_CLASS(ThrowingManager)

static WorldThrowShooting* world() { return dynamic_cast<WorldThrowShooting*>(World::Instance()); }

// --- Set-up

void ThrowingManager::Init() {
  const auto& rows = account().GameClientTable->MiniGameShoots;
  // Flying targets keep pointers to the rows in this list, so the timetable must not be replaced
  // while one of them is in use.
  timetable = ThrowTimetable({rows.begin(), rows.end()});
  _leftThrower = MakeThrower("Murtle", "murtle_H", kLeftThrowerPos);
  _rightThrower = MakeThrower("Pabrindo", "pabrindo_H", kRightThrowerPos);
  // Nothing flies yet, so FreeTarget finds none only when the model has no pool. Many rows can
  // thus share one model and fill its pool once.
  for (const auto& row : timetable.Rows())
    if (!row.ModelPb.empty() && !FreeTarget(row.ModelPb, /*isShown=*/false)) FillPool(row.ModelPb);
  const auto curves = kThrowBeziersRoot->getAllInChildren<ThrowBezier>();
  // GetPoint reads all three places unchecked, so an incomplete curve is left out here and a row
  // that names it is reported when it is due.
  for (ThrowBezier* curve : curves)
    if (curve->kStartPos && curve->kHeightPos && curve->kEndPos)
      _dicThrowBeziers[curve->object()->name] = curve;
  LoadSounds();
}

FigureUnit* ThrowingManager::MakeThrower(const char* name, const char* face, const SceneObject* place) const {
  FigureUnit* thrower =
      GameSupport::CreateFigure(fillIn("Figure/{0}", name), fillIn("Unit/Figure/{0}_F/{1}", name, face));
  // The game goes on without this thrower; whatever uses one checks for null.
  if (!thrower) return nullptr;
  if (place) {
    thrower->object()->setWorldPosition(place->worldPosition());
    thrower->object()->setWorldRotation(place->worldRotation());
  }
  Utility::SetLayer(thrower->object(), eLayer::Default, /*recursively=*/true);
  thrower->PlayAniImmediate(eAnimation::ThrowIdle);
  return thrower;
}

void ThrowingManager::FillPool(const std::string& model) {
  // If all ten of a model are in the air, a further row of it throws nothing, though its thrower
  // still moves.
  constexpr int32_t kEach = 10;
  const auto* original = ResourceMgr::LoadFromAssetBundle<SceneObject>(
      "background", "BackGround/event_obj/" + model + ".prefab");
  if (!original) return log::error("The gallery has no target {0}", model);
  SceneObject* pool = create(model, object());
  for (int32_t i = 0; i < kEach; ++i) {
    SceneObject* copy = instantiate(original, pool, /*active=*/false);
    auto* target = copy ? copy->get<ThrowObj>() : nullptr;
    if (!target) return log::error("The target {0} can't be thrown", model);
    copy->name = fillIn("{0}_{1}", model, i);
    // Aiming doesn't go by this tag: SetBaxCast looks for colliders on the Enemy layer.
    copy->tag = "Enemy";
    target->Model = model;
    targets_.push_back(target);
  }
}

void ThrowingManager::LoadSounds() const {
  for (const auto& kind : enumEntries<eThrowSoundType>()) {
    // The first row with this EffectType decides the clip for all of its kind. The names
    // registered below have to match those that ThrowObj::PlaySound builds, such as Balloon and
    // Balloon_Failed.
    const auto row = std::ranges::find(timetable.Rows(), toNumber(kind.value), &ThrowObj::Row::EffectType);
    if (row == timetable.Rows().end()) continue;
    for (const char* suffix : {"", "_Failed"})
      SoundManager::Instance()->AddAudioClip(fillIn("{0}{1}", kind.name, suffix),
                                             fillIn("Sound/{0}{1}", row->Hitsnd, suffix), 1);
  }
}

// --- The game

void ThrowingManager::ThrowMiniGameStart(Player* player, UIShootingModePanel* panel) {
  _comboCnt = 0;
  _player = player;
  _uiShootingModePanel = panel;
  for (FigureUnit* thrower : {_leftThrower.get(), _rightThrower.get()})
    if (thrower) thrower->LookAtTarget(player->object()->worldPosition());
}

void ThrowingManager::GameStart() {
  timetable.Begin();
  restart("throw", ThrowAll());
}

// With 65 seconds for a game and 10 played, 55 remain. It reads the world's clock, so the world
// must be a WorldThrowShooting.
float ThrowingManager::RemainTime() const { return std::max(0.0f, _EndTimeFlag - world()->ProgressTime); }

// Throws at most one row a frame until the time is up, then waits until the last target is hit or
// missed, so that its points still count. A miss in that wait sets the timetable back, but nothing
// steps it any more. Targets that were shown and never thrown are hidden at the end, before the
// world judges.
Routine ThrowingManager::ThrowAll() {
  while (RemainTime() > 0) {
    if (const auto* row = timetable.Step(time::delta())) ShotThrowObj(*row);
    co_await nextFrame();
  }
  while (std::ranges::any_of(targets_, &ThrowObj::IsThrowing, &Ref<ThrowObj>::get)) co_await nextFrame();
  co_await seconds(kEndTimeDelay);
  for (const Ref<ThrowObj>& target : targets_) setActive(target, false);
  world()->OnTimeUp();
}

namespace {

constexpr int32_t kThrow = 0, kHold = 2, kTread = 3;  // ThrowAniType; others kick

void animate(FigureUnit* thrower, int32_t aniType, bool isWaiting) {
  if (!thrower) return;
  if (isWaiting)
    thrower->PlayAniImmediate(aniType == kHold ? eAnimation::ThrowIdle : eAnimation::KickIdle);
  else if (aniType == kThrow)
    thrower->PlayAniImmediateToBackAni(eAnimation::ThrowShot, 0, true, eAnimation::ThrowIdle);
  else
    thrower->PlayAniImmediateToBackAni(eAnimation::KickShot, 0, true, eAnimation::Idle02);
}

// A curve that isn't listed belongs to the right thrower, so a new one on the left needs its name
// here.
bool isLeft(std::string_view curve) {
  constexpr std::string_view kLeft[] = {"T_1", "T_2", "T_3", "T_7", "T_8", "T_9"};
  return std::ranges::find(kLeft, curve) != std::end(kLeft);
}

}  // namespace

// A row with a real speed throws at once: 5 becomes 0.5 with a kSpeed of 0.1. A row with a speed
// of -1 and type 2 or 3 only puts a target beside the thrower, to be thrown by a later row of the
// same model. With -1 and another type the target is shown and sent off in the same call.
void ThrowingManager::ShotThrowObj(const ThrowObj::Row& row) {
  constexpr float kShown = -1;  // as its speed: the target waits, unless the thrower moves at once
  const auto curve = _dicThrowBeziers.find(row.TagetPattern);
  if (curve == _dicThrowBeziers.end()) return log::error("The gallery has no curve {0}", row.TagetPattern);

  ThrowObj* target = FreeTarget(row.ModelPb, /*isShown=*/false);
  if (target && row.MoveSpeed == kShown) {
    // Placed before it is made visible, so it doesn't appear for a moment where its last flight
    // ended.
    target->ShowThrow(*curve->second);
    target->object()->setActive(true);
  }
  const bool isWaiting = row.MoveSpeed == kShown && (row.ThrowAniType == kHold || row.ThrowAniType == kTread);
  if (target && !isWaiting) {
    // The free target found above may be a hidden one from earlier in the list. Taking the shown
    // one first keeps it from being left hanging beside the thrower.
    if (ThrowObj* shown = FreeTarget(row.ModelPb, /*isShown=*/true)) target = shown;
    target->ShotThrow(*curve->second, row, kSpeed);
    target->object()->setActive(true);
  }
  animate(isLeft(row.TagetPattern) ? _leftThrower : _rightThrower, row.ThrowAniType, isWaiting);
}

ThrowObj* ThrowingManager::FreeTarget(const std::string& model, bool isShown) const {
  const auto free = [&](const Ref<ThrowObj>& target) {
    return target->Model == model && !target->IsThrowing() && (!isShown || target->object()->activeSelf());
  };
  const auto found = std::ranges::find_if(targets_, free);
  return found == targets_.end() ? nullptr : found->get();
}

// --- Aiming and shooting

ThrowObj* ThrowingManager::GetThrowObj(eScopeDir scopeDir) const {
  const Camera* camera = Camera::main();
  ThrowObj* next = nullptr;
  float nearest = 0;  // to the middle of the screen, where the player stands
  for (const Ref<ThrowObj>& target : targets_) {
    if (!camera || !target->IsThrowing()) continue;
    // At 0.3 across the screen this is -0.2, which is 0.2 away for the left ring and no target for
    // the right one. One exactly in the middle counts for both sides.
    const float beside = camera->worldToViewport(target->object()->worldPosition()).x - 0.5f;
    const float distance = scopeDir == eScopeDir::Left ? -beside : beside;
    if (distance < 0 || (next && distance >= nearest)) continue;
    next = target;
    nearest = distance;
  }
  return next;
}

void ThrowingManager::PlayShooting(eScopeDir dir) {
  if (!_player) return;
  if (dir != eScopeDir::None)
    _player->object()->setWorldRotation(
        Quat::euler({0, dir == eScopeDir::Left ? kLeftYAngle : kRightYangle, 0}));
  // Restarting drops the turn still pending from an earlier shot, which would otherwise turn her
  // away in the middle of this one.
  restart("turn back", TurnBack(_player->PlayAniImmediateToBackAniWithAlpha(eAnimation::ThrowShot, 0, 1, true,
                                                                            eAnimation::ThrowIdle)));
}

Routine ThrowingManager::TurnBack(float length) {
  constexpr float kAhead = 90;
  co_await seconds(length);
  if (_player) _player->object()->setWorldRotation(Quat::euler({0, kAhead, 0}));
}

void ThrowingManager::AddScore(const Vec3& pos, int32_t score) {
  ++_comboCnt;
  if (_uiShootingModePanel) _uiShootingModePanel->AddScore(pos, score, _comboCnt);
}

// A miss costs no points: it ends the combo and lets the rows come again from the first, which is
// due a second later than its Time says. Targets already in the air fly on.
void ThrowingManager::DamageHp() {
  _comboCnt = 0;
  timetable.Restart();
}
