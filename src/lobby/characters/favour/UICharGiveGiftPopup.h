#pragma once
// UICharGiveGiftPopup: gives presents to a character.
//
// The player picks some of the account's gifts, as many as the character takes today; the gauge already shows
// what they would bring. Then the best of them is wrapped and flies over, the character answers, and its
// favour rises before the player's eyes, with a stop at each new level.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/UIGaugeUnit.h"
#include "engine/effect/particle_system.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "rules/favour.h"

class UICharGiveGiftPopup : public FComponent, public ItemCellHost {
  CLASS(UICharGiveGiftPopup, FComponent)

  using ePreferenceType = ::ePreferenceType;
  NESTED_ENUM(SortOrder, int32_t, Descending = 0, Ascending = 1, End = 2)

  Ref<FList> charFavorRewardList;  // the gifts
  Ref<Label> kCharFavorLevelLabel;
  Ref<UIGaugeUnit> kFavorGauge;
  Ref<Label> kItemLabel;
  Ref<Button> kGiftBtn;
  Ref<Label> kFavorAddLabel, kGiftLabel;
  Ref<SceneObject> KCharTexTransform;  // the picture of the character
  Ref<Label> kMaterialnumLabel;
  Ref<Sprite> kOrderSpr;
  Ref<SceneObject> kOrderObj;  // all that belongs to picking

  // --- The presentation
  Ref<SceneObject> kAnimationObj;
  Ref<UIItemListSlot> kAnimItemSListSlot;
  Ref<ParticleSystem> kAnimDrainParticle, kAnimAppearParticle, kAnimOpenParticle, kAnimMoveParticle,
      kAnimPackageParticle;
  Ref<Button> kGiftAnimSkipBtn;
  FIELDS(charFavorRewardList, kCharFavorLevelLabel, kFavorGauge, kItemLabel, kGiftBtn, kFavorAddLabel,
         kGiftLabel, KCharTexTransform, kMaterialnumLabel, kOrderSpr, kOrderObj, kAnimationObj,
         kAnimItemSListSlot, kAnimDrainParticle, kAnimAppearParticle, kAnimOpenParticle, kAnimMoveParticle,
         kAnimPackageParticle, kGiftAnimSkipBtn)

  void SetData(const Shared<CharData>& charData, const GameSupport::GiftTaste& taste);  // before it is shown
  static int32_t Hearts(ePreferenceType type) { return toNumber(type) + 1; }  // on the cell of a gift

  const SharedList<ItemData>& SelItemDataList() const { return choice_.List(); }
  bool SetFavorMatItem(const ItemData& itemData, int32_t inputCount, bool renewal);
  int32_t SetGaugeData(int32_t level, int32_t exp, bool fake);  // gives the level that is reached
  bool FavorExit();                                             // false: it doesn't close yet

  void OnClick_GiftBtn();
  void OnClick_AutoSelect();
  void OnClick_SelectCancel();
  void OnClick_CancelSelect();
  void OnClick_ChangeOrder();
  void OnClick_SkipBtn() { SkipGiftAnimation(); }
  void OnClick_BackBtn() { FavorExit(); }
  OPERATIONS(OnClick_GiftBtn, OnClick_AutoSelect, OnClick_SelectCancel, OnClick_CancelSelect,
             OnClick_ChangeOrder, OnClick_SkipBtn, OnClick_BackBtn)

  ItemCellMarks MarksOf(const UIItemListSlot& cell) const override;
  void OnClick_Item(UIItemListSlot& cell) override;

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  bool Leave(bool isHome) override;
  void onCreated() override;
  void onShown() override;
  void onHidden() override;
  void onPhysicsStep() override;

 private:
  void FindGifts();
  void SortGifts();
  void ShowGift(int32_t index, SceneObject* cell);
  int32_t GiftCount() { return static_cast<int32_t>(gifts_.size()); }
  void ShowOrder();
  void OnNetGiftFavorItemResult(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  // --- The presentation, in gift_presentation.cpp
  Routine GiftAnimation(ePreferenceType preferenceType);
  Routine WrapGift();
  Routine EffectMoveAnimation();
  Routine CountFavour();
  void SkipGiftAnimation();
  bool LevelUpPopupCheck(int32_t favorLevel);
  void ShowPicking(bool isShown);
  void HideGift();
  void EndPresentation();
  bool IsSkippable() const { return kGiftAnimSkipBtn && kGiftAnimSkipBtn->object()->activeSelf(); }

  Shared<CharData> charData_;
  GameSupport::GiftTaste taste_;
  GameSupport::FavourCurve curve_;
  GameSupport::GiftChoice choice_;
  SharedList<ItemData> gifts_;  // of the account, in the order of the list
  SortOrder sortOrder_ = SortOrder::Descending;
  int32_t fakeFavorExp_ = -1;                              // what the gauge shows of the choice so far
  int32_t prevCharFavorLevel_ = 0, prevCharFavorExp_ = 0;  // before the last presents
  bool isPresenting_ = false;
};
