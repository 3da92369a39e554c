/*
 * Fills the rows of a story's log and of its answers, and acts on taps on them. Each row keeps
 * what UpdateSlot was last given, and its tap methods work from that alone, so UpdateSlot has to
 * come first.
 */
#include "lobby/scenario/story_slots.h"

#include "core/FLocalizeString.h"
#include "core/util/texts.h"
#include "lobby/scenario/ScenarioMgr.h"
#include "lobby/scenario/StoryScreen.h"
#include "screens/MessagePopup.h"

REGISTER_CLASS(UIStoryTalkLogSlot)
REGISTER_CLASS(UIStorySelectListSlot)

void UIStoryTalkLogSlot::UpdateSlot(const ScenarioParam& param) {
  _param = param;
  FLocalizeString::SetLabel(kCharNameLabel, param.Value1);
  FLocalizeString::SetLabel(kTalkTextLabel, param.Value2);
  // Both buttons are set either way, so a row that is filled again keeps none from its former
  // line.
  setActive(kVoiceBtn, !param.Voice.empty());
  setActive(kStoryword, !param.Words().empty());
}

std::string UIStoryTalkLogSlot::GetTrem(const std::string& ids) {
  std::string text;
  // Ids without an entry are left out of the text.
  for (const int32_t id : Utility::SplitToInts(ids))
    if (const TremParam* word = ScenarioMgr::Instance()->GetScenarioTremParam(id))
      text += word->Title + "\n\n" + word->Desc + "\n\n\n";
  return text;
}

void UIStoryTalkLogSlot::OnClick_Slot() {
  SoundManager::Instance()->StopVoice();
  for (const std::string& file : story::KeysIn(_param.Voice)) StorySounds::Say(_param, file);
}

void UIStoryTalkLogSlot::OnClick_StoryWord() {
  MessagePopup::TextLong(StoryScreen::kWordsTitle, GetTrem(_param.Words()));
}

void UIStorySelectListSlot::UpdateSlot(const StorySelectItemValue& value) {
  _selectValue = value;
  // An index without a row leaves the label empty.
  const ScenarioParam* first = ScenarioMgr::Instance()->GetScenarioParam(value.kStartIdx);
  FLocalizeString::SetLabel(kSelectLabel, first ? first->Value2 : "");
}

void UIStorySelectListSlot::OnClick_Slot() {
  if (auto* screen = ParentGO ? ParentGO->get<StoryScreen>() : nullptr)
    screen->OnClick_SelectSlot(_selectValue);
}
