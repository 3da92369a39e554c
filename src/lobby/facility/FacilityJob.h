#pragma once
// FacilityJob: the work of one facility, as screens show and steer it.
//
// A facility is idle, works until a point in time, or is done and waits for the player to collect; only the
// clock tells the last two apart. What the player asks for is checked, asked back where that is due, and
// sent. The answer shows in the facility's room and on whichever facility screen is open by then.

#include <span>

#include "core/prelude.h"
#include "state/records/equipment.h"
#include "state/records/places.h"

class FacilityJob {
 public:
  using After = Callback<void()>;

  explicit FacilityJob(Shared<FacilityData> facility) : facility_(std::move(facility)) {}

  // --- As it stands now
  bool IsFree() const;     // built and idle
  bool IsDone() const;     // over, but not collected
  TimeSpan Left() const;   // of a job that was started; below 0 when it is over
  float Length() const;    // seconds that all of it takes; a card that helps makes it shorter
  float Progress() const;  // of it, from 0 to 1
  Shared<CardData> Helper() const;
  std::string TimeText() const;  // as a clock: what is left, or else what it will take; or that it is done

  // --- What the player does. `after` follows when it was done, a toast tells why not.
  void Start(int64_t worksOn, int32_t count, std::span<const int64_t> workers = {}, After after = {}) const;
  void StartItemJob(int64_t weaponOrRecipe, int32_t count, After after = {}) const;
  void Collect() const;
  void Cancel() const;                             // asks first
  void SpeedUp() const;                            // tells the price first
  void ChooseHelper() const;                       // opens the choice of cards
  static constexpr int32_t kChooseText = 1016139;  // on its buttons, while nobody helps

  static void AskToStop(int32_t text, After stop);  // what is lost by it
  static void RenewScreens();                       // all that tell of facilities and what they cost

 private:
  void Pay() const;

  Shared<FacilityData> facility_;  // may be none; then nothing happens
};
