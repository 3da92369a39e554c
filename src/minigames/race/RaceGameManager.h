#pragma once
// RaceGameManager: lays out the track of the race, once, from pieces that are drawn from a few templates, and
// shows those near the rider. It lies on top of the level; the track runs along its z.

#include "core/prelude.h"
#include "engine/asset/assets.h"

class RaceRider;

class RaceGameManager : public Component {
  CLASS(RaceGameManager, Component)

  // --- Set in its template. Metres.
  float kFirstDistance = 100;                    // to the first piece, and 50 to 100 more
  int32_t kLevelCnt = 3;                         // pieces
  float kLevel_Length = 200;                     // of each of them
  float kLevel_Interval = 50;                    // between two
  std::vector<Ref<SceneObject>> kLevel_Prefabs;  // none twice in a row, unless there is only one
  FIELDS(kFirstDistance, kLevelCnt, kLevel_Length, kLevel_Interval, kLevel_Prefabs)

  void Init();
  void SetPlayer(RaceRider* rider) { _player = rider; }
  const std::vector<Ref<SceneObject>>& Levels() const { return levels; }

  void onStarted() override { Init(); }
  void onFrame() override;

 private:
  static constexpr size_t kAlwaysShown = 3;
  bool bIsInit = false;
  std::vector<Ref<SceneObject>> levels;  // as they follow each other
  Ref<RaceRider> _player;
};
