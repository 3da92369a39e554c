/*
 * Turns a progress value and a reward group into a filled gauge with marks for its targets. Show
 * rebuilds everything from the Progress it is given. Taking one mark or all of them only calls
 * OnTake with bits and rewards; the gauge changes once its owner calls Show again with new flags.
 */
#include "lobby/stages/faction/RewardGauge.h"

#include "core/util/scene_objects.h"
#include "rules/missions.h"
#include "rules/rewards.h"
#include "state/GameInfo.h"

REGISTER_CLASS(RewardGauge)

// 0 to 1; a way without length hasn't begun.
static float shareOf(uint64_t part, uint64_t whole) {
  return whole == 0 ? 0 : clamp01(static_cast<float>(part) / static_cast<float>(whole));
}

// A negative Value becomes 0 first, since the cast to unsigned would turn it into a huge place.
static uint64_t placeOf(const GameTable::Random::Param& row) {
  return static_cast<uint64_t>(std::max(row.Value, 0));
}

void RewardGauge::onCreated() { setActive(kTarget, false); }

bool RewardGauge::CanBeTaken(const Target& target) const {
  return progress_.reached >= placeOf(*target.row) &&
         !GameSupport::IsComplateMissionRecive(progress_.taken, target.bit);
}

void RewardGauge::Show(const Progress& progress) {
  Clear();
  progress_ = progress;
  auto rows = Rows().FindAllRandom([&](const auto& row) { return row.GroupID == progress.rewards; });
  std::ranges::stable_sort(rows, {}, [](const auto* row) { return row->Value; });
  // Cuts after sorting, so the highest targets are the ones that drop out.
  if (rows.size() > kMostTargets) rows.resize(kMostTargets);

  // The highest target left is the full gauge: with targets at 100, 200 and 400 and 300 reached,
  // the fill is 0.75 and the marks lie at 0.25, 0.5 and 1.
  const uint64_t end = rows.empty() ? 0 : placeOf(*rows.back());
  const float fill = shareOf(progress.reached, end);
  if (kGauge) kGauge->InitGaugeUnit(fill, 1);
  if (kGauge) kGauge->SetText(rows.empty() ? "" : fillIn("{0:#,##0}", progress.reached));

  for (const auto* row : rows) {
    // Computed before the target is added, so bits follow the sorted order: a firstBit of 4 gives
    // 4, 5, 6.
    const auto bit = static_cast<uint8_t>(progress.firstBit + targets_.size());
    AddTarget(targets_.emplace_back(row, bit), shareOf(placeOf(*row), end));
  }
  const bool canTake =
      std::ranges::any_of(targets_, [this](const Target& target) { return CanBeTaken(target); });
  Utility::SetActive(kAllReceiveEffect, canTake);
  Utility::SetActive(kAllReceiveDisable, !canTake && !targets_.empty());
}

void RewardGauge::AddTarget(const Target& target, float place) {
  if (!kTarget || !kGauge || !kGauge->kGaugeSpr) return;
  const auto width = static_cast<float>(kGauge->kGaugeSpr->width());
  SceneObject* mark = instantiate(kTarget->object(), kGauge->kGaugeSpr->object(), true);
  marks_.push_back(mark);
  mark->name = toText(marks_.size() - 1);
  // The place is measured from the middle of the sprite: at a width of 400, a share of 0.25 gives
  // -100 and a share of 1 gives 200.
  mark->setPlace({width * (place - 0.5f), 0, 0}, {}, {1, 1, 1});
  auto* unit = mark->get<UIGaugeRewardUnit>();
  unit->SetData(*target.row, progress_.taken, target.bit, progress_.reached >= placeOf(*target.row));
  unit->SetCallBack({this, &RewardGauge::TakeOne});
}

void RewardGauge::Clear() {
  for (const Ref<SceneObject>& mark : std::exchange(marks_, {})) destroy(mark);
  targets_.clear();
}

void RewardGauge::TakeOne(const GameTable::Random::Param* reward, uint8_t bit) {
  OnTake({bit}, {GameSupport::MakeReward(*reward)});
}

void RewardGauge::OnClick_AllReceive() {
  Targets bits;
  SharedList<RewardData> rewards;
  for (const Target& target : targets_) {
    if (!CanBeTaken(target)) continue;
    bits.push_back(target.bit);
    rewards.push_back(GameSupport::MakeReward(*target.row));
  }
  if (!bits.empty()) OnTake(bits, rewards);
}
