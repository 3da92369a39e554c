#pragma once
// Beginner: somebody who plays for the first time, with keys and mouse, a pad, or fingers, as people do.
// Fights a stage, rides the race, shoots in the gallery (with a pad or keys); does nothing elsewhere. Scripts
// and benchmarks let a beginner play where keys pressed at fixed times would lose.

#include <map>
#include <random>
#include <set>

#include "dev/PlayDevice.h"

class BaseEnemyMgr;
class Enemy;
class RaceRider;
class Unit;
class World;

class Beginner : public engine::Hands {
 public:
  // One who doesn't evade knows the attack button only, and goes for whoever is nearest; the other one first
  // for thieves, and for those who would put out a light. The seed decides how fast and when keys are
  // pressed.
  explicit Beginner(bool evades, uint32_t seed = 1, engine::PlayedWith with = engine::PlayedWith::Keys)
      : evades_(evades), device_(PlayDevice::Make(with)), chance_(seed) {}
  ~Beginner() override { LetGo(); }

  void play() override;

 private:
  void PutAway();

  // --- Fights
  void Fight(const World& world);
  void GoOn(const BaseEnemyMgr& level, const engine::Vec3& here);
  bool HelpsItself(const World& world);  // with skills and friends
  bool SeesABlow(const BaseEnemyMgr& level, const engine::Vec3& here);

  // --- Mini-games
  void Ride(const RaceRider& rider);
  void Shoot();

  // --- Keys
  void Walk(const engine::Vec3& way);  // in the world; none stands still
  using eKeyKind = PlayDevice::eKeyKind;
  void Hold(eKeyKind key, bool down);
  // For so many seconds; none other is pressed before the pause is over.
  void Press(eKeyKind key, double pause, double seconds = 0.06);
  void LetGo();
  // People also press between two pictures, and the game takes that as the beginning of the next one.
  static bool IsTime(double moment) { return moment <= engine::time::now() + engine::time::delta() / 2; }
  double Between(double low, double high) { return std::uniform_real_distribution(low, high)(chance_); }

  bool evades_;
  std::unique_ptr<PlayDevice> device_;
  bool triesDash_ = true;
  std::minstd_rand chance_;
  std::set<eKeyKind> held_;
  std::map<eKeyKind, double> pressed_;  // keys, and until when
  double nextPress_ = 0;
  std::map<const Unit*, double> evadeAt_;
};
