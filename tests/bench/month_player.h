#pragma once
// MonthPlayer: somebody who plays on this device for half an hour or two a day, by the device's own answers.
// What was never won is really fought, by a beginner with the growth that the account has then; what was won
// once counts as won again. Whatever there is gets used: gold for growth, crystals for heroes.

#include <map>
#include <set>
#include <string>

#include "bench/fights.h"
#include "offline/NetLocalSvr.h"
#include "requests/NetSession.h"

class MonthPlayer {
 public:
  MonthPlayer(int32_t firstHero, int32_t fightsOfADay);

  void Day();

  // --- What has come of it
  int32_t Power() const;  // of the hero who plays now
  static int32_t WonStages();
  static int32_t OpenStages();  // that were never won
  static int32_t WonFloors() { return account().TowerClearID; }
  const CharData& Hero() const { return *account().GetCharData(hero_); }
  int32_t Lost() const { return lost_; }  // fights of that day
  double Minutes() const { return seconds_ / 60; }
  const std::map<std::string, int64_t>& Crystals() const { return crystals_; }  // by source
  const std::set<std::string>& PaidForNothing() const { return paidForNothing_; }

 private:
  using Stage = GameTable::Stage::Param;
  using Holdings = std::map<std::pair<const char*, int64_t>, int64_t>;

  void Session(int32_t fights);

  // Asks the device. What was done and took something without giving anything is noted.
  template <class... Parameters, class... Arguments>
  bool Ask(const char* what, void (NetLocalSvr::*operation)(Parameters...), const Arguments&... arguments);
  static Holdings Owned();

  // --- Fights
  const Stage* Next() const;  // what can be won for the first time, else what brings what is needed
  const Stage* Source() const;
  bool PayFor(const Stage& stage);
  void Play(int32_t fights);
  void Climb();  // the arena's tower, with the three strongest
  void Tell(const std::string& what, const FightResult& end) const;
  template <class Fight>
  FightResult Really(Fight fight);  // keeps the account from noticing that its scene was loaded

  // --- Growth, each as long as it can be paid
  void Grow();
  bool GrowHero();
  bool GrowWeapon();
  bool GrowCards();
  bool Feed(int32_t item, int32_t expLeft, int32_t price, const char* what,
            void (NetLocalSvr::*raise)(int64_t, bool, const IOfflineServer::Uids&,
                                       const IOfflineServer::Materials&, const IOfflineServer::Done&),
            int64_t uid);
  int64_t Spare() const;  // gold that the next grade of the hero doesn't need

  // --- What else there is to do
  void Claim();
  void Shop();
  void Town();
  void SendCards();
  void Befriend();
  void Arena();
  void Games();
  void ChooseHero();

  int64_t hero_ = 0;
  int32_t fightsOfADay_;
  int32_t day_ = 0, lost_ = 0, runs_ = 0;
  double seconds_ = 0;
  uint32_t fights_ = 0;
  std::map<int32_t, int32_t> lostAt_;  // the power with which a stage was lost
  int32_t fellAt_ = 0;                 // the same for the next floor of the tower
  std::map<int32_t, double> secondsOf_;
  std::map<std::string, int64_t> crystals_;
  std::set<std::string> paidForNothing_;
};
