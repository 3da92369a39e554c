#pragma once
// UIBikeRaceModePanel: the play screen of the bike race. It keeps life and coins, and it decides: the race is
// won when the bike has come far enough, and lost with the last life.
//
// Whenever it is shown, all of that begins anew, and nothing counts before StartRaceMode or after the end.
// The race is seen from where the camera stands at its first InitComponent.

#include "battle/hud/UISpecialModePanel.h"
#include "engine/ui/slider.h"
#include "minigames/race/race_parts.h"

class WorldBike;

// How long a boost or a magnet still lasts.
class UIBikeRace_BuffGaugeUnit : public Component {
  CLASS(UIBikeRace_BuffGaugeUnit, Component)

  Ref<Panel> kUIPanel;
  Ref<Sprite> kGaugeBgSpr, kGaugeSpr;
  FIELDS(kUIPanel, kGaugeBgSpr, kGaugeSpr)

  void SetBuffGaugeUnit(float duration);  // full, for so many seconds
  void StopBuffGaugeUnit();

  void onStarted() override { StopBuffGaugeUnit(); }

 private:
  void Show(float alpha, float fill);
  Routine PlayBuffGaugeUnit(float duration);
};

class UIBikeRaceModePanel : public UISpecialModePanel {
  CLASS(UIBikeRaceModePanel, UISpecialModePanel)

  Ref<ProgressBar> kgaugeSlider;  // the way to the goal
  Ref<Label> kgoldLabel;
  Ref<UIButton> kBtnLeftArrowBtn, kBtnRightArrowBtn;
  std::vector<Ref<RaceHP>> kRaceHpObjs;  // as many lives as there are
  Ref<UIBikeRace_BuffGaugeUnit> kBoostGauge, kMagnetGauge;
  FIELDS(kgaugeSlider, kgoldLabel, kBtnLeftArrowBtn, kBtnRightArrowBtn, kRaceHpObjs, kBoostGauge,
         kMagnetGauge)

  void OnClick_BtnLeftArrowBtn() { Steer(-1); }
  void OnClick_BtnRightArrowBtn() { Steer(1); }
  OPERATIONS(OnClick_BtnLeftArrowBtn, OnClick_BtnRightArrowBtn)

  int32_t ClearConditionValue = 0;  // how far the goal is along z
  int32_t CurHp() const { return _curHp; }
  int32_t CurCoins() const { return _coins; }

  void StartRaceMode();
  void AddCoin();
  void AddRiderHP();
  bool DamageRiderHP();  // false when that was the last one, and the race is over

  void InitComponent() override;
  void onShown() override;
  void onFrame() override;

 protected:
  void OnLeft() override { OnClick_BtnLeftArrowBtn(); }
  void OnRight() override { OnClick_BtnRightArrowBtn(); }

 private:
  static WorldBike* Race();  // null when there is none
  bool IsRacing() const;
  void Steer(int32_t dir);
  void ShowLife();
  void ShowCoins();

  int32_t _curHp = 0;
  int32_t _coins = 0;
  bool _started = false;
  struct View {
    Vec3 position;
    Quat rotation;
  };
  std::optional<View> view_;  // where the race is seen from
};
