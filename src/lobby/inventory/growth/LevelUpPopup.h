#pragma once
// LevelUpPopup: raises the level of one thing by using up others, or items.
//
// The player picks them, and the gauge already shows what they would bring. Then the thing gains its
// experience before the player's eyes. This is what the screens of weapons, cards and gems have in common;
// each of them says which thing it is about, how it looks and whom to ask.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "lobby/inventory/UIStatusUnit.h"
#include "lobby/inventory/growth/ExpPreview.h"
#include "lobby/inventory/growth/growing_thing.h"
#include "requests/Request.h"
#include "rules/campaigns.h"
#include "screens/UIGoodsUnit.h"
#include "state/GameInfo.h"

class LevelUpPopup : public FComponent, public ItemCellHost {
  CLASS(LevelUpPopup, FComponent)

  Ref<Sprite> kGradeSpr, kWakeSpr;
  Ref<Label> kNameLabel, kEnchantLabel, kLevelLabel, kExpLabel;
  Ref<UIGaugeUnit> kExpGaugeUnit;
  Ref<FList> MaterialList;
  Ref<Label> kMaterialnumLabel, kMaterialLabel, kNoneLabel;
  Ref<Sprite> kOrderSpr;
  Ref<UIGoodsUnit> kGoldGoodsUnit;

  // --- The result
  Ref<SceneObject> kLevelUpEff, kLevelUpEff_High;  // the second when it went better than ever
  Ref<SceneObject> kSuccessType;                   // how well it went; may be missing
  std::vector<Ref<SceneObject>> kSuccessList;      // by eGrowState
  FIELDS(kGradeSpr, kWakeSpr, kNameLabel, kEnchantLabel, kLevelLabel, kExpLabel, kExpGaugeUnit, MaterialList,
         kMaterialnumLabel, kMaterialLabel, kNoneLabel, kOrderSpr, kGoldGoodsUnit, kLevelUpEff,
         kLevelUpEff_High, kSuccessType, kSuccessList)

  void OnClick_ResetBtn();
  void OnClick_AutoMatBtn();
  void OnClick_OrderBtn();
  void OnClick_MaterialChangeBtn();  // things or items
  void OnClick_CancleBtn() { OnClickClose(); }
  void OnClick_LevelUpBtn();
  OPERATIONS(OnClick_ResetBtn, OnClick_AutoMatBtn, OnClick_OrderBtn, OnClick_MaterialChangeBtn,
             OnClick_CancleBtn, OnClick_LevelUpBtn)

  ItemCellMarks MarksOf(const UIItemListSlot& cell) const override;
  void OnClick_Item(UIItemListSlot& cell) override { Choose(cell.Thing().uid(), true); }
  bool Choose(int64_t uid, bool bmessage);  // takes a chosen thing back
  const GameSupport::LevelUp& Growth() const { return *growth_; }

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void OnClickClose() override;
  bool Leave(bool /*isHome*/) override { return !IsBusy(); }
  void onCreated() override;
  void onShown() override;
  void onPhysicsStep() override;

 protected:
  using LevelUp = GameSupport::LevelUp;
  using ePosType = UIItemListSlot::ePosType;
  struct Kind {
    eContentsPosKind kind;
    ePosType things, items;  // the places of their cells
    int32_t caption;         // of the things that are used up
  };
  struct Look {
    int32_t name = 0, grade = 0;
    std::string wake;  // the mark
    int32_t enchant = 0;
  };
  Ref<Picture> picture_;             // content knows them by the names that
  Ref<UIStatusUnit> stat1_, stat2_;  // the screens of each kind give them

  LevelUp* growth_ = nullptr;

  // --- What each kind says
  virtual const Kind& Its() const = 0;
  virtual int64_t Uid() const = 0;  // that the board names
  virtual Look ShowThing() = 0;
  virtual void ShowStats(int32_t before, int32_t after) = 0;  // at these levels
  virtual void Fill(UIItemListSlot& cell, int32_t index, int64_t uid) = 0;
  virtual Request Send(const OnReceiveCallBack& answer) = 0;
  virtual eGrowState StateOf(const PktMsgType* /*answer*/) const { return eGrowState::SUCC_NOR; }
  virtual bool BeginsWithItems() const;
  virtual void OnRaised() {}  // before the other screens show it
  virtual void OnEnd() {}

 private:
  bool IsBusy() const { return request_.IsPending() || result_; }
  void Offer(LevelUp::Materials kind);
  void ShowChoice();
  GameSupport::CampaignPrice Price() const;
  void UpdateCell(int32_t index, SceneObject* cell);
  int32_t Count() { return static_cast<int32_t>(growth_->List().size()); }
  void OnNetLevelUp(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  Routine Result(eGrowState state);

  ExpPreview preview_;
  bool sortUp_ = false;
  bool isThere_ = false;  // the thing is owned
  int64_t uid_ = 0;
  LevelUp::Stand sent_;  // how far it was when it was sent
  Request request_;
  RoutineHandle result_;
};

// What the three kinds of records have in common.
template <class Data>
class LevelUpPopupOf : public LevelUpPopup {
 protected:
  LevelUpPopupOf() { growth_ = &thing_; }
  const Data& Thing() const { return *thing_.Thing(); }
  int64_t Uid() const override { return UidOnBoard<Data>(); }
  Look ShowThing() override {
    ShowPicture(picture_, Thing());
    Look look{Thing().TableData->Name, Thing().TableData->Grade, WakeSprite(Thing())};
    if constexpr (requires(const Data& data) { data.EnchantLv; }) look.enchant = Thing().EnchantLv;
    return look;
  }
  void Fill(UIItemListSlot& cell, int32_t index, int64_t uid) override {
    cell.UpdateSlot(Its().things, index, (account().*GameSupport::GrowthOf<Data>().find)(uid));
  }

 private:
  GameSupport::LevelUpOf<Data> thing_;
};
