/*
 * Draws one position of a mission and opens the choice of cards on a tap. SetData asks the mission
 * which type it wants at Index, hides the unit if there is none, and otherwise shows the card or
 * the wanted type. A tap works with the dispatch and the flag from the last SetData.
 */
#include "lobby/facility/dispatch/UICardDispatchUnit.h"

#include "core/util/scene_objects.h"
#include "lobby/facility/dispatch/UIDispatchCardSelectPopup.h"
#include "lobby/icons.h"
#include "rules/card_growth.h"
#include "rules/dispatches.h"

REGISTER_CLASS(UICardDispatchUnit)

void UICardDispatchUnit::SetData(const Shared<Dispatch>& dispatch, bool isChange) {
  dispatch_ = dispatch;
  isChange_ = isChange;
  const auto* mission = dispatch ? dispatch->TableData : nullptr;
  const int32_t wanted = mission ? GameSupport::GetDispatchType(*mission, Index) : 0;
  SetActive(wanted > 0);
  // This also guards the line below: without a dispatch wanted is 0, so the null pointer isn't
  // followed.
  if (wanted < 1) return;
  const auto card = GameSupport::GetDispatchCard(*dispatch, Index);
  GameSupport::ShowCardIn(texSupport, sprSupportBG, card ? card->TableData : nullptr);
  setActive(sprEmptyIcon, !card);
  setActive(sprEmptyBG, !card);
  Utility::SetActive(goChange, isChange);
  if (card && card->TableData)
    ShowCard(*card);
  else
    ShowWanted(wanted);
}

void UICardDispatchUnit::ShowCard(const CardData& card) {
  if (sprCardType) sprCardType->setSpriteName(fillIn("SupporterType_{0}", GameSupport::GetCardType(card)));
}

void UICardDispatchUnit::ShowWanted(int32_t type) {
  // A position for any card uses the sign with number 0.
  if (sprCardType)
    sprCardType->setSpriteName(fillIn("SupporterType_{0}", GameSupport::IsForAnyCard(type) ? 0 : type));
}

void UICardDispatchUnit::OnClick_ChangeSupporter() {
  if (isChange_) DispatchCardSelectPopup::Show(*this);
}
