#pragma once
// UICardFormationPopup: all teams of cards. One can be chosen for the content that the opener has put on the
// board (CardFormationType).

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "lobby/inventory/bag/FilterHost.h"
#include "rules/card_teams.h"

class UICardFormationPopup : public FComponent, public FilterHost {
  CLASS(UICardFormationPopup, FComponent)

  Ref<FList> CardTeamListInstance;
  Ref<Label> kFavorLimitLabel;        // favourites, and how many there can be
  Ref<SceneObject> kCardListNoneObj;  // the filter leaves nothing
  FIELDS((CardTeamListInstance, "_CardTeamListInstance"), kFavorLimitLabel, kCardListNoneObj)

  // To choose one for that content; by way of the armory, where there is one.
  static void Open(eCharSelectFlag content);

  void SetFilter(int32_t flagFilter, int32_t optFilter, int32_t favorFilter);  // see CardTeamFilter
  eContentsPosKind Kind() const override { return kTeamsOfCards; }
  GameSupport::BagFilter Filter() const override;
  void SetFilter(const GameSupport::BagFilter& filter) override;

  void OnClick_BackBtn() { OnClickClose(); }
  void OnClick_CardFormationInfoBtn();
  void OnClick_FilterBtn();
  OPERATIONS(OnClick_BackBtn, OnClick_CardFormationInfoBtn, OnClick_FilterBtn)

  void OnClickClose() override;
  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;

 private:
  void UpdateRow(int32_t index, SceneObject* row);
  int32_t Count() { return static_cast<int32_t>(teams_.size()); }

  eCharSelectFlag content_ = eCharSelectFlag::USER_INFO;
  CardTeamFilter filter_;
  std::vector<const CardTeam*> teams_;
};

// What teams are good for.
class UICardFormationinfoPopup : public FComponent {
  CLASS(UICardFormationinfoPopup, FComponent)
};
