#pragma once
// ExpBar: a level and its bar of experience, which rises by what a stage has brought: that of the account, of
// the character, and of the favour of each card. Experience is a running total.

#include <functional>
#include <optional>

#include "core/widgets/UIGaugeUnit.h"

class ExpBar {
 public:
  struct Widgets {
    Label* level = nullptr;
    Label* gained = nullptr;
    UIGaugeUnit* gauge = nullptr;
    SceneObject* levelUp = nullptr;  // the mark of a new level
    int32_t levelText = 0;           // what the level is written in; 0: the number alone
  };
  struct Growth {
    int32_t beforeLevel = 0, afterLevel = 0, beforeExp = 0, afterExp = 0;
    bool isChanged() const { return beforeLevel != afterLevel || beforeExp != afterExp; }
    bool isLevelUp() const { return beforeLevel != afterLevel; }
    int32_t gained() const { return afterExp - beforeExp; }
  };
  struct Rules {
    std::function<int32_t(int32_t exp)> levelAt;
    std::function<float(int32_t level, int32_t exp)> fill;  // 0 to 1
    std::function<bool(int32_t level)> isHighest;           // none: the bar has no text
  };

  ExpBar() = default;
  ExpBar(const Widgets& widgets, const Growth& growth, Rules rules);

  const Growth& growth() const { return growth_; }
  int32_t ShownLevel() const { return shownLevel_; }

  void ShowBefore();
  // With so much of what was gained. When that reaches a new level, the seconds for which its mark moves; the
  // level's number follows the next time.
  std::optional<float> ShowGained(int32_t gained);
  void ShowAfter();
  void ShowFill(float fill);

 private:
  void Show(int32_t level, int32_t exp);
  void ShowText(int32_t level, float fill);
  void ShowLevel();

  Ref<Label> level_, gained_;
  Ref<UIGaugeUnit> gauge_;
  Ref<SceneObject> levelUp_;
  int32_t levelText_ = 0;
  Growth growth_;
  Rules rules_;
  int32_t shownLevel_ = -1;
};
