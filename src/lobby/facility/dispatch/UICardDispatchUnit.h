#pragma once
// UICardDispatchUnit: a position of a mission: the card that goes, or the type of card that is wanted.

#include "core/widgets/FSlot.h"
#include "engine/ui/sprite.h"
#include "state/records/places.h"

class UICardDispatchUnit : public FUnit {
  CLASS(UICardDispatchUnit, FUnit)

  // --- Set by the template
  int32_t Index = 0;  // the position, 0 to 4
  Ref<Sprite> sprCardType;
  Ref<Picture> texSupport;
  Ref<Sprite> sprSupportBG, sprEmptyIcon, sprEmptyBG;
  Ref<SceneObject> goChange;  // while the player may choose
  FIELDS(Index, sprCardType, texSupport, sprSupportBG, sprEmptyIcon, sprEmptyBG, goChange)

  void SetData(const Shared<Dispatch>& dispatch, bool isChange);  // hidden where the mission has no such one
  const Shared<Dispatch>& DispatchData() const { return dispatch_; }

  void OnClick_ChangeSupporter();
  OPERATIONS(OnClick_ChangeSupporter)

 private:
  void ShowCard(const CardData& card);
  void ShowWanted(int32_t type);

  Shared<Dispatch> dispatch_;
  bool isChange_ = true;
};
