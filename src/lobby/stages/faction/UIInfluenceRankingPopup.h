/*
 * Declares the ranking popup and the slot for one of its rows. The popup stores no entries of its
 * own; it tells the list how many there are and fills a slot through UpdateData when the list asks
 * for it.
 */
#pragma once
// UIInfluenceRankingPopup: who has the most points in the faction event, as the server told it last.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "state/records/missions.h"

class UIInfluenceRankingListSlot : public FSlot {
  CLASS(UIInfluenceRankingListSlot, FSlot)

  Ref<Sprite> k1stDeco;
  Ref<Label> kLeftTopLabel;     // points
  Ref<Label> kLeftBottomLabel;  // place
  Ref<Sprite> kLeftBG, kOutLineSpr;
  Ref<Label> kRightTopLabel;     // level
  Ref<Label> kRightBottomLabel;  // name
  Ref<Picture> kUserBadgeTexture;
  Ref<SceneObject> MeObj;
  // For place 1. The same colour goes to kLeftBG and kOutLineSpr.
  Color FirstLeftBGColor{0.7843f, 0.5529f, 0, 1};
  // For the places after the first.
  Color CommonLeftBGColor{0.298f, 0, 0, 1};
  FIELDS(k1stDeco, kLeftTopLabel, kLeftBottomLabel, kLeftBG, kOutLineSpr, kRightTopLabel, kRightBottomLabel,
         kUserBadgeTexture, MeObj, (FirstLeftBGColor, "_1stLeftBGColor"),
         (CommonLeftBGColor, "_commonLeftBGColor"))

  void UpdateData(const InfluenceRankData::Piece& user);
};

class UIInfluenceRankingPopup : public FComponent {
  CLASS(UIInfluenceRankingPopup, FComponent)

  Ref<FList> kRankingList;
  FIELDS(kRankingList)

  void Renewal(bool bChildren = false) override;
  void onCreated() override;

 private:
  // Asks the account at each call, so it follows a new ranking without a stored size to keep in
  // step.
  int32_t Count();
  void UpdateListSlot(int32_t index, SceneObject* row);
};
