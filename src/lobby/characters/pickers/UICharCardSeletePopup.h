/*
 * Holds the state of the card choice: the character, the place being edited, the type filter, the
 * listed cards and the one chosen among them. As an ItemCellHost the popup answers its cells,
 * which ask it for their marks and hand it their touches. A new filter replaces both the list and
 * the choice, while a touch replaces the choice alone.
 */
#pragma once
// UICharCardSeletePopup: all cards for one of the character's three places, and what the chosen one would
// change.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/FTab.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "lobby/inventory/UIStatusUnit.h"
#include "state/records/characters.h"

class UICharCardSeletePopup : public FComponent, public ItemCellHost {
  CLASS(UICharCardSeletePopup, FComponent)

  Ref<UIStatusUnit> kCharStatusUnit_HP, kCharStatusUnit_DEF;  // the character, now and with the chosen one
  Ref<Sprite> kGradeSpr;
  Ref<Label> kNameLabel, kLevelLabel;
  Ref<Sprite> kWakeSpr;
  // Hidden for a card that has no entry in the account's card book.
  Ref<SceneObject> kFavor;
  Ref<Label> kFavorLevelLabel;
  Ref<Sprite> kFavorGaugeSpr;
  Ref<Label> kSlotDescLabel;
  Ref<Sprite> kSlotSpr, kTypeSpr;
  Ref<Label> kTypeLabel, kSkillNameLabel, kSkillLevelLabel, kSkillDesceLabel;
  Ref<SceneObject> kMainSkill;
  Ref<Label> kMainSkillNameLabel, kMainSkillLevelLabel, kMainSkillTimeLabel, kMainSkillDesceLabel;
  // One of the two is active at a time, depending on whether the chosen card already sits in
  // slot_.
  Ref<Button> kChangeBtn, kRemoveBtn;
  Ref<UIStatusUnit> kSupporterStatusUnit_HP, kSupporterStatusUnit_DEF;
  Ref<FList> ItemListInstance;
  Ref<FTab> kFilterTab;       // all, then by type
  Ref<SceneObject> kNoneObj;  // there is no card of that type
  // The counterpart of kNoneObj: shown exactly when a card is chosen.
  Ref<SceneObject> kDetails;
  FIELDS(kCharStatusUnit_HP, kCharStatusUnit_DEF, kGradeSpr, kNameLabel, kLevelLabel, kWakeSpr, kFavor,
         kFavorLevelLabel, kFavorGaugeSpr, kSlotDescLabel, kSlotSpr, kTypeSpr, kTypeLabel, kSkillNameLabel,
         kSkillLevelLabel, kSkillDesceLabel, kMainSkill, kMainSkillNameLabel, kMainSkillLevelLabel,
         kMainSkillTimeLabel, kMainSkillDesceLabel, kChangeBtn, kRemoveBtn, kSupporterStatusUnit_HP,
         kSupporterStatusUnit_DEF, (ItemListInstance, "_ItemListInstance"), kFilterTab, kNoneObj, kDetails)

  int64_t SeleteCardUID() const { return chosen_ ? chosen_->CardUID : -1; }
  void SetSeleteCardUID(int64_t uid);
  // A reference to the live list, whose contents change whenever the filter or the character does.
  const SharedList<CardData>& Cards() const { return cards_; }  // as they are listed

  void OnClick_BackBtn() { OnClickClose(); }
  void OnClick_ChangeBtn();
  void OnClick_RemoveBtn();
  OPERATIONS(OnClick_BackBtn, OnClick_ChangeBtn, OnClick_RemoveBtn)

  ItemCellMarks MarksOf(const UIItemListSlot& cell) const override;
  // Choosing only previews the change; nothing is sent before OnClick_ChangeBtn.
  void OnClick_Item(UIItemListSlot& cell) override { SetSeleteCardUID(cell.Thing().uid()); }

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;

 private:
  using Places = decltype(CharData::EquipCard);

  // Also resets the choice to the first card listed, so callers have to redraw afterwards.
  void SetCardList();
  bool OnFilterTabSelect(int32_t nSelect, SelectEvent type);
  // The places as they would be after the change, for comparison with the present totals.
  Places WithChosen() const;
  void ShowChange();
  void ShowChosen();
  void ShowFavour();
  void AskToMove(const std::string& holder);
  // Reached directly or by way of AskToMove, and sends the request in both cases.
  void OnMsg_ChangeCardPos();
  void OnNetCardCharEquip(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnNetCardCharRemove(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void UpdateCell(int32_t index, SceneObject* cell);
  int32_t Count() { return static_cast<int32_t>(cards_.size()); }

  // Null when the board names no character that the account has; the list is empty then.
  Shared<CharData> chardata_;
  Shared<CardData> chosen_;
  SharedList<CardData> cards_;
  int32_t filter_ = 0;  // 0: all, else a type
  // Index into EquipCard, counted from 0, taken from the board and 0 by default.
  int32_t slot_ = 0;
};
