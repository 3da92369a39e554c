/*
 * Queues sets of names and plays them one after the other in a single routine, which ShowSkillName
 * starts when none runs and which ends once the queue is empty.
 */
#include "battle/hud/skill_captions.h"

#include "engine/ui/label.h"

REGISTER_CLASS(SkillCaptions)

void SkillCaptions::ShowSkillName(const std::vector<std::string>& names) {
  if (names.empty() || aniSkills.empty() || !isShown()) return;
  queue_.push_back(names);
  if (!showing_) showing_ = start(ShowAll());
}

float SkillCaptions::Length(size_t clip) const {
  return aniSkills.front() ? aniSkills.front()->length(clip) : 0;
}

void SkillCaptions::Play(size_t clip) const {
  for (ClipPlayer* slot : aniSkills)
    if (slot && slot->object()->activeSelf()) slot->play(clip);
}

Routine SkillCaptions::ShowAll() {
  while (!queue_.empty()) {
    const std::vector<std::string> names = std::move(queue_.front());
    queue_.pop_front();
    for (size_t i = 0; i < std::min(names.size(), aniSkills.size()); ++i) {
      if (auto* label = aniSkills[i] ? aniSkills[i]->getInChildren<Label>() : nullptr)
        label->setText(names[i]);
      setActive(aniSkills[i], true);
    }
    Play(0);
    const float hold = Length(0) + 1;
    // The queue is looked at on every step, so a newcomer cuts the extra second short: with a clip
    // of 0.5 s, a lone caption holds for 1.5 s.
    for (float passed = 0; passed < (queue_.empty() ? hold : Length(0)); passed += time::kPhysicsStep)
      co_await nextPhysicsStep();
    Play(1);
    // Half the leaving clip when nobody waits, a quarter when one does.
    co_await seconds(Length(1) / static_cast<float>(2 * (queue_.size() + 1)));
    // Without this a shorter set would leave old names in the slots it doesn't fill.
    HideSlots();
  }
}

void SkillCaptions::HideSlots() {
  for (ClipPlayer* slot : aniSkills) setActive(slot, false);
}

void SkillCaptions::onHidden() {
  queue_.clear();
  HideSlots();
}
