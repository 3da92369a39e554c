#pragma once
// The rows of a story's two lists: what was said, and what can be answered.

#include "core/widgets/FSlot.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "lobby/scenario/ScenarioParam.h"
#include "lobby/scenario/StoryPlayer.h"

class UIStoryTalkLogSlot : public FSlot {
  CLASS(UIStoryTalkLogSlot, FSlot)

  Ref<Label> kCharNameLabel, kTalkTextLabel;
  Ref<Button> kVoiceBtn;
  Ref<Button> kStoryword;  // explains its words
  FIELDS(kCharNameLabel, kTalkTextLabel, kVoiceBtn, kStoryword)

  void UpdateSlot(const ScenarioParam& param);
  static std::string GetTrem(const std::string& ids);  // what a text box says to these words

  void OnClick_Slot();  // says it again
  void OnClick_StoryWord();
  OPERATIONS(OnClick_Slot, OnClick_StoryWord)

 private:
  ScenarioParam _param;
};

class UIStorySelectListSlot : public FSlot {
  CLASS(UIStorySelectListSlot, FSlot)

  Ref<Label> kSelectLabel;
  FIELDS(kSelectLabel)

  void UpdateSlot(const StorySelectItemValue& value);  // called like the first line of its branch

  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)

 private:
  StorySelectItemValue _selectValue;
};
