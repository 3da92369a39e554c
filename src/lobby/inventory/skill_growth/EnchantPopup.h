#pragma once
// EnchantPopup: puts light into a weapon or a card, one step at a time, which makes it stronger. It may fail.
//
// The answer is played out: light gathers, then it stays or goes out, and a touch leads on. This is what both
// screens have in common; each says which thing it is about and whom to ask.

#include "core/FComponent.h"
#include "economy/enchanting.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "requests/Request.h"
#include "state/GameInfo.h"

class EnchantPopup : public FComponent {
  CLASS(EnchantPopup, FComponent)

  Ref<Sprite> kGradeSpr;
  Ref<Label> kNameLabel, kEnchantLabel;  // the level stands behind the name
  Ref<Label> kLevelLabel;
  Ref<Sprite> kWakeSpr;
  Ref<Sprite> kLevelArrowSpr;
  Ref<Label> kBeforeLvLabel, kAfterLvLabel, kSuccessRateLabel, kAbilityLabel;
  Ref<Label> kLastLabel;  // it can't be enchanted any more
  std::vector<Ref<UIItemListSlot>> kMaterialItemList;
  Ref<Label> kNeedGoldLabel;

  // --- The answer: their clips play when they are shown
  Ref<SceneObject> kDirectSuccess, kDirectFail;
  Ref<Label> kSuccessLvLabel, kFailLvLabel;
  std::vector<Ref<Picture>> kResultTextures;  // the thing once more
  Ref<SceneObject> startFX, successFX, failFX;
  FIELDS(kGradeSpr, kNameLabel, kEnchantLabel, kLevelLabel, kWakeSpr, kLevelArrowSpr, kBeforeLvLabel,
         kAfterLvLabel, kSuccessRateLabel, kAbilityLabel, kLastLabel, kMaterialItemList, kNeedGoldLabel,
         kDirectSuccess, kDirectFail, kSuccessLvLabel, kFailLvLabel, kResultTextures, startFX, successFX,
         failFX)

  void OnClick_Enchant();
  void OnClick_CloseFX();  // a touch on the result
  OPERATIONS(OnClick_Enchant, OnClick_CloseFX)

  void OnNetAckEnchant(int32_t result, std::shared_ptr<PktMsgType> msg);

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void OnClickClose() override;
  bool Leave(bool /*isHome*/) override { return !IsBusy(); }
  void onShown() override;

 protected:
  struct Thing {
    int32_t group = 0;  // of its steps
    int32_t level = 0, maxLevel = 0, wake = 0, enchant = 0;
  };
  struct Kind {
    eContentsPosKind kind;
    int32_t ability;  // text: what rises
  };
  Ref<Picture> picture_;  // content knows it by the name that the screen of each kind gives it

  // --- What each kind says
  virtual const Kind& Its() const = 0;
  virtual bool Find(int64_t uid) = 0;
  virtual Thing Show() = 0;  // its picture, and the rest
  virtual Request Send(const OnReceiveCallBack& answer) = 0;

 private:
  bool IsBusy() const { return request_.IsPending() || result_; }
  bool ShowMaterials();  // false when the account lacks some
  void ShowStep();
  Routine Result(eGrowState state, int32_t level);
  Routine ShowOutcome(SceneObject* direct, SceneObject* effect, int32_t sound);

  bool isThere_ = false, hasMaterials_ = true;
  Thing thing_;
  economy::EnchantStep step_;
  Request request_;
  RoutineHandle result_;
  enum class Touch { Ignored, Awaited, Done } touch_ = Touch::Ignored;
};

class UIWeaponEnchantPopup : public EnchantPopup {
  CLASS(UIWeaponEnchantPopup, EnchantPopup)
  FIELDS((picture_, "kWeaponTexture"))

 protected:
  const Kind& Its() const override;
  bool Find(int64_t uid) override;
  Thing Show() override;
  Request Send(const OnReceiveCallBack& answer) override;

 private:
  Shared<WeaponData> weapon_;
};

class UICardEnchantPopup : public EnchantPopup {
  CLASS(UICardEnchantPopup, EnchantPopup)
  FIELDS((picture_, "kCardTexture"))

 protected:
  const Kind& Its() const override;
  bool Find(int64_t uid) override;
  Thing Show() override;
  Request Send(const OnReceiveCallBack& answer) override;

 private:
  Shared<CardData> card_;
};
