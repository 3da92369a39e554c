#pragma once
// StoryPlayer: runs the rows of a story, one after the other, until one waits: for its time, for the player
// or for a choice. The screens that tell stories derive from it and say what each command does; when the
// story goes on is decided here alone.
//
// A command may end the story, and whoever hears of that may begin the next one on the same screen: after
// End() touch nothing of the old one.

#include <map>
#include <optional>

#include "core/FComponent.h"
#include "lobby/scenario/ScenarioParam.h"

class ActiveVisualNovel;

// How the story goes on after a row. It begins as the row says, and the command may change it.
struct StoryStep {
  enum Next : int32_t { AtOnce = 0, AfterTime = 1, OnPress = 2 };  // with any other number it stands still
  int32_t next = AtOnce;
  float time = 0;         // seconds; in auto mode also what OnPress waits
  float buttonDelay = 0;  // seconds until the Next button comes
  bool ends = false;      // the story is over, or a choice leads on
};

// What a player does at each command; it passes over all others.
template <class Player>
using StoryCommands = std::map<eScenarioType, void (Player::*)(const ScenarioParam&, StoryStep&)>;

// Rows of the story from one to another, both included, by their place.
struct StorySelectItemValue {
  int32_t kStartIdx = 0;
  int32_t kEndIdx = 0;
};

class StoryPlayer : public FComponent {
  CLASS(StoryPlayer, FComponent)

  Ref<Button> kNextBtn;       // shown while the story waits for the player
  float TakeWaitTime = 1.5f;  // seconds that a line stays which had to be completed, or was looked away from
  FIELDS(kNextBtn, TakeWaitTime)

  // Before ScenarioMgr shows it. The story that it still tells ends first.
  void Prepare(ActiveVisualNovel* step);

  virtual void OnClick_NextBtn();  // completes the line that types, or leads on
  virtual void OnClick_ExitBtn() { OnClickClose(); }
  OPERATIONS(OnClick_NextBtn, OnClick_ExitBtn)

  void OnTap();  // anywhere; leads on, too, unless the Next button is there to take it
  bool IsTelling() const { return isTelling_; }

  void onShown() override;  // InitComponent begins the story
  void onHidden() override;
  void onFrame() override;
  void OnClickClose() override;
  void OnClose() override;

 protected:
  // --- The course of a story
  void Begin(int32_t group, float delay);  // loads it; seconds until its first row, a frame at the least
  void End();                              // however it ends; once

  virtual void Run(const ScenarioParam& row, StoryStep& step) = 0;
  template <class Player>  // whether it is one of these commands
  bool Run(const StoryCommands<Player>& commands, const ScenarioParam& row, StoryStep& step) {
    const auto found = commands.find(row.Command);
    if (found == commands.end()) return false;
    (static_cast<Player*>(this)->*found->second)(row, step);
    return true;
  }
  virtual bool CompleteLine() { return false; }  // whether one was still typing
  virtual void LeaveLine() {}                    // the story goes on: its voices and marks go
  virtual void Clear() {}                        // the story is over: all that belongs to it goes
  // Hides the screen. In a stage a cover stays, unless a cut-scene goes on behind it.
  virtual void Leave();

  // --- Modes. One at the most; a change leads on, as a press does.
  bool bAuto() const { return auto_; }
  bool bSkip() const { return skip_; }  // all rows run through, without transitions, up to a choice
  void SetAuto(bool on);
  void SetSkip(bool on);
  float TimeOf(float seconds) const { return skip_ ? 0 : seconds; }  // of a transition

  // --- The player looks at something else, and the story waits. Afterwards auto mode goes on by itself, else
  // the Next button comes.
  void Hold();
  void Release(float buttonDelay = 0);
  bool IsHeld() const { return wait_.what == Wait::Holding; }

  // --- Choices
  void Choose();  // the story waits until one is taken
  bool IsChoosing() const { return wait_.what == Wait::Choice; }
  void Take(const StorySelectItemValue& branch, int32_t goesOnAt);

  void GoOn();     // from where it stands, once the line is complete, to the next row that waits
  void Advance();  // the same, whether the line is complete or not
  const ScenarioParam* CurrentRow() const;
  int32_t Group() const { return group_; }
  ActiveVisualNovel* Step() const;  // of the cut-scene that the story belongs to; null for none

 private:
  struct Wait {
    enum What : uint8_t { Nothing, Time, Press, Choice, Holding } what = Nothing;
    float seconds = 0;     // left, until it goes on or the Next button comes
    bool isFixed = false;  // no press shortens it
  };
  bool IsWaiting() const { return wait_.what == Wait::Time || wait_.what == Wait::Press; }  // and goes on
  void WaitFor(Wait wait);
  void WaitAfter(const StoryStep& step);
  void RunRows();
  void Finish();

  int32_t group_ = 0;
  int32_t index_ = 0;  // of the row that ran last
  Wait wait_;
  bool isTelling_ = false;
  bool isEnding_ = false;  // the screen may still close with a clip
  bool auto_ = false, skip_ = false;
  struct Branch {
    int32_t end, goesOnAt;
  };
  std::optional<Branch> branch_;
  Ref<ActiveVisualNovel> activevn_;
  bool isInCutScene_ = false;
};
