#include "lobby/store/presentation/GachaDirector.h"

#include "assets/audio/SoundManager.h"
#include "core/util/scene_objects.h"
#include "state/GameInfo.h"

REGISTER_CLASS(GachaDirector)

// Lights without a prize stay away.
void GachaDirector::Init(Component* owner) {
  Super::Init(owner);
  const auto& rewards = account().RewardList;
  const auto lights = object()->getAllInChildren<GachaItem>();
  items_.clear();
  marked_ = nullptr;
  isChanging_ = false;
  Utility::SetActive(psChangeGrade, false);
  for (size_t i = 0; i < lights.size(); ++i) {
    lights[i]->object()->setActive(i < rewards.size());
    if (i >= rewards.size()) continue;
    lights[i]->Init(*rewards[i]);
    items_.push_back(lights[i]);
    if (rewards[i]->ChangeGrade) marked_ = lights[i];
  }
}

std::vector<int32_t> GachaDirector::listGrade() const {
  std::vector<int32_t> grades;
  for (const GachaItem* light : items_) grades.push_back(light ? light->grade() : 0);
  return grades;
}

void GachaDirector::onFrame() {
  Utility::SetActive(psTabToNext, m_loopSection && !isChanging_ && GetTime() >= loopStartTime);
  if (isChanging_ || !IsTapped()) return;
  marked_ ? static_cast<void>(start(Change())) : EndLoop();
}

Routine GachaDirector::Change() {
  constexpr int32_t kStirs = 100, kSwells = 101;
  constexpr auto kEffect = SoundManager::eSoundType::FX;
  isChanging_ = true;
  if (const auto stirs = SoundManager::Instance()->PlaySnd(kEffect, kStirs, 1); stirs && stirs->clip)
    SoundManager::Instance()->PlayDelayedSnd(kEffect, stirs->clip->length(), kSwells, 1);
  Utility::SetActive(psChangeGrade, true);
  marked_->ChangeGrade(changeItemDuration);
  co_await seconds(changeItemDuration);
  EndLoop();
}
