/*
 * Keeps the score of a race and reads its progress off the bike's z. WorldBike calls InitComponent
 * early, and StartRaceMode once the panel is shown. From then on onFrame reads the keys, moves the
 * bar and reports the win, while RaceRider calls in for coins, lives and damage. Steering, coins
 * and lives ask IsRacing first, so they change nothing during a pause.
 */
#include "minigames/race/UIBikeRaceModePanel.h"

#include "battle/world/InGameCamera.h"
#include "core/FLocalizeString.h"
#include "minigames/race/RaceRider.h"
#include "minigames/race/WorldBike.h"

REGISTER_CLASS(UIBikeRace_BuffGaugeUnit)
REGISTER_CLASS(UIBikeRaceModePanel)
SCREEN_LAYOUT(UIBikeRaceModePanel,
              {.scenes = {"StageRace"}, .values = {{"Type", "Fixed"}}, .counts = {{"kRaceHpObjs", 5}}})

// --- A buff

void UIBikeRace_BuffGaugeUnit::Show(float alpha, float fill) {
  if (kUIPanel) kUIPanel->setAlpha(alpha);
  if (kGaugeSpr) kGaugeSpr->setFill(fill);
}

void UIBikeRace_BuffGaugeUnit::SetBuffGaugeUnit(float duration) {
  if (kGaugeBgSpr) kGaugeBgSpr->setFill(1);
  restart("run", PlayBuffGaugeUnit(duration));
}

void UIBikeRace_BuffGaugeUnit::StopBuffGaugeUnit() {
  constexpr float kDim = 0.2f;
  stop("run");
  Show(kDim, 0);
}

Routine UIBikeRace_BuffGaugeUnit::PlayBuffGaugeUnit(float duration) {
  // The end is fixed once by the clock, so uneven frames add no error: of 5 s, 3 are left after 2,
  // which shows 0.6.
  const double end = time::now() + duration;
  for (float left = 1; left > 0; co_await nextFrame()) {
    left = clamp01(static_cast<float>(end - time::now()) / duration);
    Show(1, left);
  }
}

// --- The race

WorldBike* UIBikeRaceModePanel::Race() { return dynamic_cast<WorldBike*>(World::Instance()); }

bool UIBikeRaceModePanel::IsRacing() const {
  const WorldBike* race = Race();
  return _started && race && race->kRider && !race->IsPause && !race->IsEndGame;
}

void UIBikeRaceModePanel::InitComponent() {
  Super::InitComponent();
  // Taken only once, since after StartRaceMode the camera goes along with the rig.
  if (const Camera* camera = view_ ? nullptr : Camera::main())
    view_ = {camera->object()->worldPosition(), camera->object()->worldRotation()};
  _started = false;
  _coins = 0;
  _curHp = static_cast<int32_t>(kRaceHpObjs.size());
  ShowCoins();
  ShowLife();
  BindKeys(kBtnLeftArrowBtn, kBtnRightArrowBtn);
}

void UIBikeRaceModePanel::onShown() {
  InitComponent();
  Super::onShown();
}

void UIBikeRaceModePanel::StartRaceMode() {
  WorldBike* race = Race();
  if (!race || !race->kRider) return;
  // The rig goes along without turning, and the view keeps its place on it.
  constexpr Vec3 kSeen{0, 1.2f, 1};
  if (InGameCamera* rig = race->InGameCamera) {
    rig->setEnabled(true);
    rig->SetPlayer(race->Player);
    rig->SetSimpleMode(kSeen);
    rig->object()->setWorldRotation({});
    rig->object()->setWorldPosition(race->kRider->object()->worldPosition() - kSeen);
  }
  // The camera comes after the rig, because moving the rig would carry it out of its view.
  if (const Camera* camera = view_ ? Camera::main() : nullptr) {
    camera->object()->setWorldPosition(view_->position);
    camera->object()->setWorldRotation(view_->rotation);
  }
  race->kRider->StartRaceMode(this);
  _started = true;
}

void UIBikeRaceModePanel::onFrame() {
  if (!IsRacing()) return;
  ReadKeys();
  if (!kgaugeSlider) return;
  WorldBike& race = *Race();
  // At z = 1500 with the goal at 2000 the bar stands at 0.75. WorldBike gives up on a goal below 1
  // before it sets one here, so a running race does not divide by zero.
  kgaugeSlider->set(race.kRider->object()->worldPosition().z / static_cast<float>(ClearConditionValue));
  if (kgaugeSlider->value() >= 1) race.OnRaceSuccess();
}

void UIBikeRaceModePanel::Steer(int32_t dir) {
  if (IsRacing()) Race()->kRider->BikeMoveHorizontal(dir);
}

// --- Life and coins

void UIBikeRaceModePanel::ShowCoins() { FLocalizeString::SetLabel(kgoldLabel, "x{0:#,##0}", _coins); }

void UIBikeRaceModePanel::ShowLife() {
  for (int32_t i = 0; i < std::ssize(kRaceHpObjs); ++i)
    if (RaceHP* life = kRaceHpObjs[static_cast<size_t>(i)]) life->SetHpState(i < _curHp);
}

void UIBikeRaceModePanel::AddCoin() {
  if (!IsRacing()) return;
  ++_coins;
  ShowCoins();
}

void UIBikeRaceModePanel::AddRiderHP() {
  if (!IsRacing()) return;
  _curHp = std::min(_curHp + 1, static_cast<int32_t>(kRaceHpObjs.size()));
  ShowLife();
}

bool UIBikeRaceModePanel::DamageRiderHP() {
  // Outside a running race nothing is taken, and the answer only says whether a life is left.
  if (!IsRacing()) return _curHp > 0;
  --_curHp;
  ShowLife();
  if (_curHp > 0) return true;
  // This stops the bike before it returns, so a caller that gets false must not start anything
  // more on it.
  Race()->OnRaceFailed();
  return false;
}
