#pragma once
// ThrowingManager: what happens in the shooting gallery. Two throwers send targets along their curves, as the
// timetable says, and the player turns to where she shoots. When the time is up, what still flies counts,
// too; then the WorldThrowShooting judges.
//
// All targets are made at the beginning and used again and again.

#include <map>

#include "core/Singleton.h"
#include "minigames/gallery/ThrowObj.h"
#include "minigames/gallery/ThrowScope.h"
#include "minigames/gallery/ThrowTimetable.h"

class FigureUnit;
class Player;
class UIShootingModePanel;

class ThrowingManager : public MonoSingleton<ThrowingManager> {
  CLASS(ThrowingManager, MonoSingleton<ThrowingManager>)
  static constexpr bool kMadeOnDemand = false;

  // --- Set in the scene
  Ref<SceneObject> kThrowBeziersRoot;  // its children are the curves, called as the timetable calls them
  Ref<SceneObject> kLeftThrowerPos, kRightThrowerPos;
  float kSpeed = 0.1f;                         // of targets, times that of their rows
  float _EndTimeFlag = 65;                     // seconds of a game
  float kEndTimeDelay = 2;                     // and until it is judged
  float kLeftYAngle = 45, kRightYangle = 135;  // where the player looks when she shoots
  FIELDS(kThrowBeziersRoot, kLeftThrowerPos, kRightThrowerPos, kSpeed, _EndTimeFlag, kEndTimeDelay,
         kLeftYAngle, kRightYangle)

  void Init();
  void ThrowMiniGameStart(Player* player, UIShootingModePanel* panel);  // all take their places
  void GameStart();                                                     // the first target comes
  float RemainTime() const;

  ThrowTimetable timetable;
  void ShotThrowObj(const ThrowObj::Row& row);  // throws it now, or shows it; the row must outlive its flight

  ThrowObj* GetThrowObj(eScopeDir scopeDir) const;  // the next one on that side of the screen; may be missing
  void PlayShooting(eScopeDir dir);
  void AddScore(const Vec3& pos, int32_t score);
  void DamageHp();  // one got through

 private:
  FigureUnit* MakeThrower(const char* name, const char* face, const SceneObject* place) const;
  void FillPool(const std::string& model);
  void LoadSounds() const;

  Routine ThrowAll();
  ThrowObj* FreeTarget(const std::string& model, bool isShown) const;
  Routine TurnBack(float seconds);

  std::map<std::string, Ref<ThrowBezier>, std::less<>> _dicThrowBeziers;
  std::vector<Ref<ThrowObj>> targets_;  // of all models
  Ref<FigureUnit> _leftThrower, _rightThrower;
  Ref<Player> _player;
  Ref<UIShootingModePanel> _uiShootingModePanel;
  int32_t _comboCnt = 0;  // hits since the last miss
};
