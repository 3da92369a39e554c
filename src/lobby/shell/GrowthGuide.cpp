/*
 * Runs the guide's pages from two values, the group in state_ and the topic's index in selete_.
 * The buttons and each new showing change the page through SetState, which the derived screens
 * implement. ShowPage stores the pair and switches the parts, CurrentTopic finds the table row
 * that belongs to it, and ShowTopic fills in texts, picture and items. The character is read anew
 * from the UIValue board at each showing, and OnClick_MoveBtn leads from a topic to its panel.
 */
#include "lobby/shell/GrowthGuide.h"

#include "core/FLocalizeString.h"
#include "lobby/LobbyView.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/lobby_panels.h"
#include "rules/growth_guide.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(GrowthGuide)

using eSTATE = GrowthGuide::eSTATE;
using Topic = GrowthGuide::Topic;

// --- Life

void GrowthGuide::onCreated() {
  Super::onCreated();
  if (kHelpToggle) kHelpToggle->EventCallBack = {this, &GrowthGuide::OnHelpToggleSelect};
}

void GrowthGuide::onShown() {
  InitComponent();
  Super::onShown();
}

Shared<CharData> GrowthGuide::Character() {
  const auto uid = UIValue::Instance()->GetValue<EParamType::HowToBeStrongCUID>();
  return uid ? account().GetCharData(*uid) : nullptr;
}

void GrowthGuide::InitComponent() {
  chardata_ = Character();
  SetState(eSTATE::MAIN, 0);
}

void GrowthGuide::OnClickClose() {
  account().bStageFailure = false;
  Super::OnClickClose();
}

// --- Topics

static const auto& topics() {
  // Without a table the answer refers to this empty sheet, which must be static to outlive the
  // call.
  static const Sheet<Topic> kNone;
  const auto& table = account().GameClientTable;
  return table ? table->HowToBeStrongs : kNone;
}

std::vector<const Topic*> GrowthGuide::TopicsOf(eSTATE group) {
  return topics().findAll([group](const Topic& topic) { return topic.Group == toNumber(group); });
}

static const Topic* topicAt(eSTATE group, int32_t index) {
  return topics().findIf(
      [=](const Topic& topic) { return topic.Group == toNumber(group) && topic.Index == index; });
}
const Topic* GrowthGuide::CurrentTopic() const { return topicAt(state_, selete_); }

// The groups form a ring.
eSTATE GrowthGuide::Neighbour(int32_t way) const {
  // Groups 1 to 4 are counted from 0 for the modulo, and kGroups is added so that a step to the
  // left does not go below zero. From DETAIL_CHAR by -1: (0 - 1 + 4) % 4 + 1 = 4, DETAIL_GEM. From
  // DETAIL_GEM by 1: (3 + 1 + 4) % 4 + 1 = 1, DETAIL_CHAR. MAIN counts as group 1.
  constexpr int32_t kGroups = toNumber(eSTATE::COUNT) - 1;
  const int32_t group = std::max(toNumber(state_), 1) - 1;
  return static_cast<eSTATE>((group + way + kGroups) % kGroups + 1);
}

// --- The page of a topic

void GrowthGuide::ShowPage(eSTATE e, int32_t selete) {
  state_ = e;
  selete_ = selete;
  const bool isTopic = e != eSTATE::MAIN;
  if (kHelpMain) kHelpMain->setActive(!isTopic);
  for (SceneObject* part : {kHelpDetail.get(), kTitle.get()})
    if (part) part->setActive(isTopic);
  setActive(kBackBtn, isTopic);
}

void GrowthGuide::ShowTopic(const Topic& topic) {
  FLocalizeString::SetLabel(kTitleLabel, topic.Name);
  FLocalizeString::SetLabel(kDetailLabel, topic.Detail);
  FLocalizeString::SetLabel(kDescLabel, topic.Desc);
  // The topic with Index 0 lends its name to the whole group; a group without one gets text number
  // 0.
  for (const auto& [label, way] : {std::pair(kTitleLLabel, -1), std::pair(kTitleRLabel, 1)}) {
    const Topic* first = topicAt(Neighbour(way), 0);
    FLocalizeString::SetLabel(label, first ? first->Name : 0);
  }
  if (kHelpSpr) kHelpSpr->setSpriteName(topic.Icon);
  setActive(kMoveBtn, chardata_ && CanAct(topic));
  ShowItems(topic);
}

void GrowthGuide::ShowItems(const Topic& topic) {
  const bool showsItems = kHelpToggle && kHelpToggle->kSelect == 1;
  setActive(kDescLabel, !showsItems);
  if (kHelpItem) kHelpItem->setActive(showsItems);

  for (UIItemListSlot* cell : kHelpItemList) setActive(cell, false);
  size_t count = 0;
  for (const int32_t id : {topic.ItemID1, topic.ItemID2, topic.ItemID3, topic.ItemID4, topic.ItemID5}) {
    // Gaps close up: with ItemID1 101, ItemID2 -1 and ItemID3 205 the items stand in cells 0 and
    // 1. Items beyond the last cell are counted but not shown.
    if (id == -1) continue;
    UIItemListSlot* cell = count < kHelpItemList.size() ? kHelpItemList[count].get() : nullptr;
    ++count;
    if (!cell) continue;
    const int32_t owned = account().GetItemIDCount(id);
    cell->SetActive(true);
    cell->ParentGO = object();
    cell->UpdateSlot(UIItemListSlot::ePosType::Mat, static_cast<int32_t>(count) - 1, Rows().FindItem(id));
    cell->SetCountLabel(FLocalizeString::Instance()->GetText(
        owned >= 1 ? eTEXTID::GOODSTEXT_W : eTEXTID::GOODSTEXT_R, owned));
  }
  setActive(kHelpToggle, count > 0);
}

bool GrowthGuide::OnHelpToggleSelect(int32_t, SelectEvent type) {
  if (type == SelectEvent::Click) Renewal(true);
  return type != SelectEvent::Enable;
}

// --- To the character

static int32_t charInfoTabOf(const Topic& topic) {
  // Groups other than Character and Cards end on the weapon tab; within Character only the topic
  // with Index 2 opens the skill tab.
  enum { kStatus = 0, kWeapon = 1, kSkill = 2, kSupporter = 3 };
  switch (static_cast<GameSupport::GuideGroup>(topic.Group)) {
    case GameSupport::GuideGroup::Character: return topic.Index == 2 ? kSkill : kStatus;
    case GameSupport::GuideGroup::Cards: return kSupporter;
    default: return kWeapon;
  }
}

void GrowthGuide::OnClick_MoveBtn() {
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  const Topic* topic = CurrentTopic();
  if (!lobby || !chardata_ || !topic || !CanAct(*topic) || !lobby_panels::IsReady(ePANELTYPE::CHARINFO))
    return;
  // If the character panel is already open, closing the guide is enough and the board is left
  // alone. Otherwise the values are set before SetPanelType, so that they are there when the panel
  // opens.
  const bool isThere = lobby->PanelType == ePANELTYPE::CHARINFO;
  if (!isThere) {
    UIValue& values = *UIValue::Instance();
    values.SetValue<EParamType::CharSelUID>(chardata_->CUID);
    values.SetValue<EParamType::CharSelTableID>(chardata_->TableID);
    values.SetValue<EParamType::CharInfoTab>(charInfoTabOf(*topic));
  }
  OnClickClose();
  if (lobby->IsActiveUI("MenuPopup")) lobby->HideUI("MenuPopup", true);
  if (isThere) return;
  lobby->SetPanelType(ePANELTYPE::CHARINFO, false);
  LobbyView::Instance().MoveToLobby();
}
