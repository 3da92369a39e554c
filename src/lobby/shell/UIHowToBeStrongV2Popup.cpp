/*
 * Shows the topics of the growth guide in lists, one for each group on the main page and one with
 * the current group's topics beside an open topic. onCreated collects the topics and binds the
 * lists, whose callbacks fill the rows from topics_. A tap on a row goes through its ParentGO to
 * the guide's SetState, which switches the page and updates the lists. The same rows also serve as
 * tabs of the trade popup, with a title in place of a topic.
 */
#include "lobby/shell/UIHowToBeStrongV2Popup.h"

#include "core/FLocalizeAtlas.h"
#include "core/FLocalizeString.h"
#include "lobby/facility/trade/UIFacilityTradeDetailPopup.h"
#include "rules/growth_guide.h"

REGISTER_CLASS(UIHowToBeStrongV2Popup)
REGISTER_CLASS(UIHowToBeStrongListSlot)
SCREEN_LAYOUT(UIHowToBeStrongV2Popup, {.scenes = {"Lobby"}})

std::array<FList*, 4> UIHowToBeStrongV2Popup::GroupLists() const {
  return {HelpCharacterList, HelpSupporterList, HelpWeaponList, HelpGemList};
}

void UIHowToBeStrongV2Popup::onCreated() {
  Super::onCreated();
  for (int32_t group = 1; group < toNumber(eSTATE::COUNT); ++group) {
    const auto place = static_cast<size_t>(group);
    // Groups count from 1 and the lists from 0: group 3 has its topics at place 3 and its list at
    // place 2, HelpWeaponList. The topics are stored before the list is checked, as the detail
    // list needs them even if the group's own list is missing.
    topics_[place] = TopicsOf(static_cast<eSTATE>(group));
    FList* list = GroupLists()[place - 1];
    if (!list) continue;
    list->EventUpdate = {this, &UIHowToBeStrongV2Popup::UpdateGroupSlot, group};
    list->EventGetItemCount = {this, &UIHowToBeStrongV2Popup::GetGroupCount, group};
  }
  if (!HelpDetailList) return;
  HelpDetailList->EventUpdate = {this, &UIHowToBeStrongV2Popup::UpdateDetailListSlot};
  HelpDetailList->EventGetItemCount = {this, &UIHowToBeStrongV2Popup::GetDetailCount};
}

bool UIHowToBeStrongV2Popup::CanAct(const Topic& topic) const {
  // Asked anew on each call, so the answer follows the character's present state; without a
  // character it is no.
  return chardata_ && GameSupport::IsHowToBeStrongNotice(chardata_, topic);
}

void UIHowToBeStrongV2Popup::SetState(eSTATE e, int32_t selete) {
  // Read before ShowPage, which changes the current state.
  const eSTATE before = CurState();
  ShowPage(e, selete);
  setActive(HelpDetailList, e != eSTATE::MAIN);
  if (kHelpToggle) kHelpToggle->OnClickToggle(1);  // back to the description
  Renewal(true);
  if (!HelpDetailList) return;
  // Within one group the rows stay the same and only the marked one changes, so the list keeps its
  // position. Another group brings other rows, and the list is built anew.
  if (e == before)
    HelpDetailList->RefreshNotMove();
  else
    HelpDetailList->UpdateList();
}

// Pictures without text need no variant for each language.
static Atlas* atlasOf(std::string_view name) {
  FLocalizeAtlas& atlases = *FLocalizeAtlas::Instance();
  Atlas* atlas = atlases.GetUIAtlas(name);
  return atlas ? atlas : atlases.GetLocalizeAtlas(name);
}

void UIHowToBeStrongV2Popup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (const Topic* topic = CurrentTopic()) {
    if (kHelpSpr) kHelpSpr->setAtlas(atlasOf(topic->Atlas));
    return ShowTopic(*topic);
  }
  if (CurState() != eSTATE::MAIN) return;
  for (FList* list : GroupLists())
    if (list) list->UpdateList();
}

// --- Lists

const std::vector<const GrowthGuide::Topic*>& UIHowToBeStrongV2Popup::Topics(int32_t group) const {
  return topics_[static_cast<size_t>(group)];
}

void UIHowToBeStrongV2Popup::UpdateGroupSlot(int32_t index, SceneObject* slot, int32_t group) {
  auto* row = slot->get<UIHowToBeStrongListSlot>();
  if (!row || index < 0 || index >= GetGroupCount(group)) return;
  row->ParentGO = object();
  row->UpdateSlot(index, Topics(group)[static_cast<size_t>(index)]);
}

void UIHowToBeStrongV2Popup::UpdateDetailListSlot(int32_t index, SceneObject* slot) {
  auto* row = slot->get<UIHowToBeStrongListSlot>();
  if (!row || index < 0 || index >= GetDetailCount()) return;
  // ParentGO has to be set before the update: UpdateDetailSlot finds the guide through it, and
  // without a guide it hides both sprites.
  row->ParentGO = object();
  row->UpdateDetailSlot(index, Topics(toNumber(CurState()))[static_cast<size_t>(index)]);
}

void UIHowToBeStrongListSlot::UpdateSlot(int32_t index, const GrowthGuide::Topic* topic) {
  index_ = index;
  topic_ = topic;
  FLocalizeString::SetLabel(kNameLabel, topic->BtnText);
  SetNotice();
}

void UIHowToBeStrongListSlot::UpdateDetailSlot(int32_t index, const GrowthGuide::Topic* topic) {
  UpdateSlot(index, topic);
  const GrowthGuide* guide = Guide();
  const bool isShown =
      guide && topic->Group == toNumber(guide->CurState()) && topic->Index == guide->CurSelect();
  setActive(kEnableSpr, isShown);
  setActive(kDisableSpr, guide && !isShown);
}

void UIHowToBeStrongListSlot::UpdateSlot(int32_t index, int32_t selectIndex, const std::string& title) {
  index_ = index;
  // Clearing the topic keeps a later tap or SetNotice from acting on one that the row held before.
  topic_ = nullptr;
  const bool isSelected = index == selectIndex;
  setActive(kNameLabel, !isSelected);
  setActive(kEnableSpr, isSelected);
  setActive(kEnableLabel, isSelected);
  setActive(kNoticeSpr, false);
  FLocalizeString::SetLabel(kNameLabel, std::string_view(title));
  FLocalizeString::SetLabel(kEnableLabel, std::string_view(title));
}

void UIHowToBeStrongListSlot::SetNotice() {
  // The row looks up the character itself, so the mark doesn't depend on ParentGO.
  const Shared<CharData> character = GrowthGuide::Character();
  setActive(kNoticeSpr, character && topic_ && GameSupport::IsHowToBeStrongNotice(character, *topic_));
}

void UIHowToBeStrongListSlot::OnClick_Slot() {
  // The trade popup is asked only if the owner is no guide; a guide's row without a topic ignores
  // the tap.
  if (GrowthGuide* guide = Guide()) {
    if (topic_) guide->SetState(static_cast<GrowthGuide::eSTATE>(topic_->Group), topic_->Index);
  } else if (auto* trades = ParentGO ? ParentGO->get<UIFacilityTradeDetailPopup>() : nullptr) {
    trades->SelectTabList(index_);
  }
}
