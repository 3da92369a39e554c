/*
 * Finds out for twelve topics, three from each of four groups, whether the character can act on
 * them, and marks buttons and tabs accordingly. InitComponent stores the answers and CanAct only
 * reads them, so a change of the character shows after the next InitComponent. SetState and a
 * click on a tab both switch the page and then renew it.
 */
#include "lobby/shell/UIHowToBeStrongPopup.h"

#include "core/FLocalizeString.h"
#include "rules/character_growth.h"
#include "rules/growth_guide.h"

REGISTER_CLASS(UIHowToBeStrongPopup)
SCREEN_LAYOUT(UIHowToBeStrongPopup,
              {.scenes = {"Lobby"},
               .values = {{"Type", "Popup"}},
               .counts = {{"kHelpItemList", 5}, {"kNoticeList", 12}, {"kBTabNoticeList", 3}},
               .tabs = {{"kHelpTab", {.buttons = {"1", "2", "3"}}}}})

void UIHowToBeStrongPopup::onCreated() {
  Super::onCreated();
  if (kHelpTab) kHelpTab->EventCallBack = {this, &UIHowToBeStrongPopup::OnHelpTabSelect};
}

void UIHowToBeStrongPopup::InitComponent() {
  const Shared<CharData> character = Character();
  for (int32_t i = 0; i < std::ssize(notices_); ++i) {
    // Place 7 gives group 7 / 3 + 1 = 3 and index 7 % 3 = 1; CanAct goes back by (3 - 1) * 3 + 1 =
    // 7.
    const Topic topic{.Group = i / kTopics + 1, .Index = i % kTopics};
    const bool isGradeUp = i == toNumber(eNOTICETYPE::CharGradeUp);  // also by awakening
    const bool canAct = character && (isGradeUp ? GameSupport::IsCharGradeUp(*character, true)
                                                : GameSupport::IsHowToBeStrongNotice(character, topic));
    notices_[static_cast<size_t>(i)] = canAct;
    if (i < std::ssize(kNoticeList)) setActive(kNoticeList[static_cast<size_t>(i)], canAct);
  }
  Super::InitComponent();
}

bool UIHowToBeStrongPopup::CanAct(const Topic& topic) const {
  const int32_t notice = (topic.Group - 1) * kTopics + topic.Index;
  // The index is checked by itself because a fourth topic would read the next group's answer:
  // group 1, index 3 gives place 3, the first of group 2.
  return topic.Index < kTopics && notice >= 0 && notice < std::ssize(notices_) &&
         notices_[static_cast<size_t>(notice)];
}

void UIHowToBeStrongPopup::SetState(eSTATE e, int32_t selete) {
  ShowPage(e, selete);
  setActive(kHelpTab, e != eSTATE::MAIN);
  if (e != eSTATE::MAIN) {
    // SelectEvent::Code keeps OnHelpTabSelect from showing and renewing the page a second time.
    if (kHelpTab) kHelpTab->SetTab(selete, SelectEvent::Code);
    if (kHelpToggle) kHelpToggle->SetToggle(0, SelectEvent::Code);  // back to the description
  }
  Renewal(true);
}

bool UIHowToBeStrongPopup::OnHelpTabSelect(int32_t nSelect, SelectEvent type) {
  if (type == SelectEvent::Click) {
    ShowPage(CurState(), nSelect);
    if (kHelpToggle) kHelpToggle->SetToggle(0, SelectEvent::Code);
    Renewal(true);
  }
  return type != SelectEvent::Enable;
}

void UIHowToBeStrongPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const Topic* current = CurrentTopic();
  if (!current) return;
  ShowTopic(*current);
  // Marks beyond the group's topics are hidden: with two topics, the third mark goes off.
  const std::vector<const Topic*> topics = TopicsOf(CurState());
  for (size_t i = 0; i < kBTabNoticeList.size(); ++i)
    setActive(kBTabNoticeList[i], i < topics.size() && CanAct(*topics[i]));
  if (!kHelpTab) return;
  for (int32_t i = 0; i < std::ssize(topics); ++i)
    kHelpTab->SetTabLabel(i, FLocalizeString::Instance()->GetText(topics[static_cast<size_t>(i)]->BtnText));
}
