/*
 * Lists the ranking from the account's copy, in the order in which that copy holds it. Nothing is
 * requested here: the list widget gets its length from Count and its rows from UpdateListSlot, and
 * both read InfluenceRankData, which therefore has to be filled before the popup is shown.
 */
#include "lobby/stages/faction/UIInfluenceRankingPopup.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/icons.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIInfluenceRankingListSlot)
REGISTER_CLASS(UIInfluenceRankingPopup)
SCREEN_LAYOUT(UIInfluenceRankingPopup, {.depth = 450,
                                        .scenes = {"Lobby"},
                                        .values = {{"Type", "Popup"}},
                                        .rows = {{"kRankingList", "UIInfluenceRankingListSlot"}}})

static const SharedList<InfluenceRankData::Piece>& rankList() { return account().InfluenceRankData->Infos; }

void UIInfluenceRankingPopup::onCreated() {
  Super::onCreated();
  if (!kRankingList) return;
  kRankingList->EventUpdate = {this, &UIInfluenceRankingPopup::UpdateListSlot};
  kRankingList->EventGetItemCount = {this, &UIInfluenceRankingPopup::Count};
  kRankingList->InitBottomFixing();
}

void UIInfluenceRankingPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (kRankingList) kRankingList->UpdateList();
}

int32_t UIInfluenceRankingPopup::Count() { return static_cast<int32_t>(rankList().size()); }

void UIInfluenceRankingPopup::UpdateListSlot(int32_t index, SceneObject* row) {
  auto* slot = row->get<UIInfluenceRankingListSlot>();
  // The range is checked before the cast, since a negative index would become a huge size_t.
  if (slot && index >= 0 && index < Count()) slot->UpdateData(*rankList()[static_cast<size_t>(index)]);
}

void UIInfluenceRankingListSlot::UpdateData(const InfluenceRankData::Piece& user) {
  const bool isFirst = user.Rank == 1;
  FLocalizeString::SetLabel(kLeftTopLabel, "{0:#,#}", user.InfluencePoint);
  FLocalizeString::SetLabel(kLeftBottomLabel, eTEXTID::PLACE_TEXT, user.Rank);
  FLocalizeString::SetLabel(kRightTopLabel, toText(user.Level));
  FLocalizeString::SetLabel(kRightBottomLabel, user.Name);
  if (kUserBadgeTexture)
    kUserBadgeTexture->setTexture(GameSupport::GetUserMarkIconTexture(static_cast<int32_t>(user.MarkID)));
  // The player's own row is recognised by UUID, not by name or place.
  Utility::SetActive(MeObj, static_cast<int64_t>(user.UUID) == account().UserData->UUID);
  setActive(k1stDeco, isFirst);
  // The colour is set in both cases, so a slot that showed the first place before doesn't keep its
  // look when it is filled with another user.
  for (Sprite* edge : {kLeftBG.get(), kOutLineSpr.get()})
    if (edge) edge->setColor(isFirst ? FirstLeftBGColor : CommonLeftBGColor);
}
