#pragma once
// Steps of a cut-scene: each does its deed while an activation track of the timeline shows its object, and
// takes it back when the track hides it. In the template they are inactive children of the scene.

#include "battle/cutscene/TimelineDirector.h"
#include "core/LayerHook.h"
#include "core/enums/items.h"
#include "screens/UICinematicPopup.h"

class DirectorStep : public Component {
  CLASS(DirectorStep, Component)

  void onFirstShown() override { mDirector = getInParents<Director>(); }

 protected:
  UICinematicPopup* Overlay();  // what lies over the scene, opened for it. None where it is missing
  UICinematicPopup* OpenOverlay() const { return mUICinematic_; }  // none before
  Ref<Director> mDirector;

 private:
  Ref<UICinematicPopup> mUICinematic_;
};

// --- On the overlay

class ActiveBossName : public DirectorStep {  // of the scene's owner, if it is a monster
  CLASS(ActiveBossName, DirectorStep)
  UICinematicPopup::EAnchorBossName Anchor = UICinematicPopup::EAnchorBossName::BOTTOM_RIGHT;
  FIELDS(Anchor)
  void onShown() override;
  void onHidden() override;
};

class ActiveDialog : public DirectorStep {  // one spoken line
  CLASS(ActiveDialog, DirectorStep)
  int32_t GroupId = 0;
  int32_t Num = 0;
  FIELDS(GroupId, Num)
  void onShown() override;
  void onHidden() override;
};

class ActiveSkipButton : public DirectorStep {
  CLASS(ActiveSkipButton, DirectorStep)
  void onShown() override;
  void onHidden() override;
};

class ActiveJumpSection : public DirectorStep {  // a button that leads to a later moment
  CLASS(ActiveJumpSection, DirectorStep)
  float Time = 0;
  FIELDS(Time)
  void onShown() override;
  void onHidden() override;
};

class ActiveUIPrefab : public DirectorStep {  // a piece of the overlay, by its name
  CLASS(ActiveUIPrefab, DirectorStep)
  std::string kActiveUIName;
  bool kDisableOff = true;  // else it stays until the overlay is opened anew
  FIELDS(kActiveUIName, kDisableOff)
  void onShown() override;
  void onHidden() override;
};

// --- On the scene

class ActiveJumpSectionImmediate : public DirectorStep {  // goes on at a later moment
  CLASS(ActiveJumpSectionImmediate, DirectorStep)
  float Time = 0;
  FIELDS(Time)
  void onShown() override;
};

// What a presentation shows. It lies above the steps that depend on it.
class PresentedItem : public Component {
  CLASS(PresentedItem, Component)
  eContentsPosKind ItemType = eContentsPosKind::NONE_;
};

class ActiveItemByType : public Component {  // shows some objects for one kind of item alone
  CLASS(ActiveItemByType, Component)
  eContentsPosKind ItemType = eContentsPosKind::NONE_;
  std::vector<Ref<SceneObject>> ActiveObjects;
  FIELDS(ItemType, ActiveObjects)
  void onFirstShown() override;
  void onShown() override;
  void onHidden() override { Show(false); }

 private:
  void Show(bool shown);
};

// A story runs over the scene, which meanwhile stands still or goes round. Who tells the story ends it.
class ActiveVisualNovel : public DirectorStep {
  CLASS(ActiveVisualNovel, DirectorStep)

  NESTED_ENUM(eDirectorPauseType, int32_t, None = 0, Pause = 1, Looping = 2)
  eDirectorPauseType pauseDirector = eDirectorPauseType::None;  // with None there is no story
  float loopStartTime = 0;
  float loopEndTime = 0;
  int32_t ScenarioGroupID = -1;
  bool enableCavansOnEnd = true;  // the scene's own interface comes back
  bool enableBlur = false;
  float blurStartTime = 0;  // seconds until it is whole
  FIELDS(pauseDirector, loopStartTime, loopEndTime, ScenarioGroupID, enableCavansOnEnd, enableBlur,
         blurStartTime)

  Director* director() const { return mDirector; }
  void EndVisualNovel();

  // The screens of the story: they run the group of this step, and a tap leads to its next line.
  static inline HOOK(bool(ActiveVisualNovel* step), OpenStory);  // false without any line
  static inline HOOK(void(), AdvanceStory);

  void onShown() override;
  void onFrame() override;

 private:
  void EnableBlur() const;
  void DisableBlur() const;
  bool isTelling_ = false;
};
