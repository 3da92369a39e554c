#pragma once
// UIMainCharSetPopup: the characters that stand in the lobby. The first place is that of the main character
// and never empty. A touch on a place lists who could stand there.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "state/records/characters.h"

class UIMainCharSetPopup : public FComponent {
  CLASS(UIMainCharSetPopup, FComponent)

  // --- One for each place
  std::vector<Ref<Picture>> ArrTexChar;
  std::vector<Ref<SceneObject>> kFavorObjList;
  std::vector<Ref<Label>> kFavorLabelList;
  std::vector<Ref<Label>> kFavorBuffLabelList;      // what its friendship brings
  std::vector<Ref<SceneObject>> kFavorLockObjList;  // from its last level on
  // --- The place that is being filled
  Ref<Sprite> SprSelect;
  Ref<SceneObject> CharListPopup;
  Ref<FList> CharSlotList;
  Ref<Button> BtnRemoveChar;
  FIELDS(ArrTexChar, kFavorObjList, kFavorLabelList, kFavorBuffLabelList, kFavorLockObjList, SprSelect,
         CharListPopup, CharSlotList, BtnRemoveChar)

  void OnBtnSelectChar1() { SelectPlace(0); }
  void OnBtnSelectChar2() { SelectPlace(1); }
  void OnBtnSelectChar3() { SelectPlace(2); }
  void OnBtnRemoveChar();
  OPERATIONS(OnBtnSelectChar1, OnBtnSelectChar2, OnBtnSelectChar3, OnBtnRemoveChar)

  void SelectLobbyBgChar(const Shared<CharData>& character);  // for the chosen place
  const SharedList<CharData>& Characters() const { return mListCharData_; }

  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;

 private:
  void SelectPlace(int32_t place);
  void HideList();
  void ShowPlace(size_t place, const CharData* character);
  void Send(const std::vector<int64_t>& places);
  void OnChangeBgChar(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  int32_t GetCharListCount() { return static_cast<int32_t>(mListCharData_.size()); }
  void UpdateCharSlotList(int32_t index, SceneObject* cell);

  SharedList<CharData> mListCharData_;  // who stands in the lobby first
  int32_t mSelectedSlotIndex_ = -1;
};
