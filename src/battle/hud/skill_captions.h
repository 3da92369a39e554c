#pragma once
// SkillCaptions: the names of skills as the hero uses them. A skill may have several; they show together.
// While others wait, none stays longer than it takes to come and go.

#include <deque>

#include "engine/object/component.h"
#include "engine/ui/clip_player.h"

class SkillCaptions : public Component {
  CLASS(SkillCaptions, Component)

  std::vector<Ref<ClipPlayer>> aniSkills;  // each with a label; clip 0 brings it, clip 1 takes it away
  FIELDS(aniSkills)

  void ShowSkillName(const std::vector<std::string>& names);
  void ClearSkillNameQueue() { queue_.clear(); }  // the present one stays for its time

  void onHidden() override;

 private:
  Routine ShowAll();
  void HideSlots();
  void Play(size_t clip) const;
  float Length(size_t clip) const;

  std::deque<std::vector<std::string>> queue_;
  RoutineHandle showing_;
};
