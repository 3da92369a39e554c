#pragma once
// WorldBike: the bike race. Velsa rides along the harbour, and all that the player does is change lanes.
//
// Its place lies in the scene, with the bike; the track is the stage's level, see RaceGameManager. The play
// screen decides when it is won or lost. Every coin counts once for each life that is left.

#include "minigames/MiniGameWorld.h"

class RaceGameManager;
class RaceRider;
class UIBikeRaceModePanel;

class WorldBike : public MiniGameWorld {
  CLASS(WorldBike, MiniGameWorld)

  Ref<RaceRider> kRider;
  FIELDS(kRider)

  void Init(int32_t tableId, eSTAGETYPE stageType) override;
  void EndIntro() override;
  void Pause(bool pause, bool withTimeScale, Unit* exceptUnit, bool withoutUIPlayWidgetAlpha) override;

  std::span<const OwnEffect> GetOwnEffects() const override;

  void OnRaceSuccess();
  void OnRaceFailed();

 protected:
  void ShowResult(bool won, const GamePrize& prize) override;

 private:
  bool LoadTrack();
  void Stop(const char* cutScene);
  UIBikeRaceModePanel* Panel() const;

  Ref<RaceGameManager> mRaceMgr;
  int32_t livesLeft_ = 0;
};
