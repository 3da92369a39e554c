#pragma once
// UICardTypeChangePopup: makes the card that the board names one of the two types that it isn't, for gold or
// for cash. UIResultCardTypeChangePopup shows the card afterwards.

#include <array>

#include "core/FComponent.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "screens/UIGoodsUnit.h"
#include "state/records/equipment.h"

class UICardTypeChangePopup : public FComponent {
  CLASS(UICardTypeChangePopup, FComponent)

  static constexpr const char* TYPE_SPR_NAME = "SupporterType_";    // and the type
  static constexpr int32_t CARD_TYPE_STRING_TABLE_ID_OFFSET = 451;  // the text of the first one

  struct sUICardAttr {
    Ref<Button> BtnSelect;
    Ref<Sprite> SprAttr;
    Ref<Label> LbAttr;
    FIELDS(BtnSelect, SprAttr, LbAttr)
  };
  Ref<Picture> TexCard;
  Ref<SceneObject> SprSelectText, SprSelectLine;  // mark the chosen one
  std::vector<sUICardAttr> ArrCardAttr;           // one each for the other types
  Ref<UIGoodsUnit> GUGold, GUCash;
  FIELDS(TexCard, SprSelectText, SprSelectLine, ArrCardAttr, GUGold, GUCash)

  void OnBtnTypeSelect1() { Select(0); }
  void OnBtnTypeSelect2() { Select(1); }
  void OnBtnGoldConfirm() { ShowConfirmMessagePopup(eGOODSTYPE::GOLD); }
  void OnBtnCashConfirm() { ShowConfirmMessagePopup(eGOODSTYPE::CASH); }
  OPERATIONS(OnBtnTypeSelect1, OnBtnTypeSelect2, OnBtnGoldConfirm, OnBtnCashConfirm)

  void OnConfirm();  // the player agrees

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onShown() override;

 private:
  void Select(int32_t index);
  int32_t ChosenType() const { return types_[static_cast<size_t>(selected_)]; }
  void ShowConfirmMessagePopup(eGOODSTYPE confirmGoodsType);
  void OnCardTypeChanged(int32_t result, std::shared_ptr<PktMsgType> pktMsg);

  Shared<CardData> card_;
  int32_t originalType_ = 0;
  std::array<int32_t, 2> types_{};  // that it can become
  int32_t selected_ = 0;
  eGOODSTYPE goods_ = eGOODSTYPE::GOLD;
};

class UIResultCardTypeChangePopup : public FComponent {
  CLASS(UIResultCardTypeChangePopup, FComponent)

  Ref<Picture> TexCard;
  Ref<Sprite> SprBeforeType, SprCurrentType;
  FIELDS(TexCard, SprBeforeType, SprCurrentType)

  void SetResultInfo(const Shared<CardData>& cardData, int32_t beforeCardType);  // before it is shown

  void InitComponent() override;
  void onShown() override;

 private:
  Shared<CardData> card_;
  int32_t beforeType_ = 0;
};
