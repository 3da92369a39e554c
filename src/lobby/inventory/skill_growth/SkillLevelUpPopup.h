#pragma once
// SkillLevelUpPopup: raises the skill of a weapon or a card by using up one more of its kind, or an item.
//
// The player picks one material and sees what it would bring, and what it costs. This is what both screens
// have in common; each says which thing it is about, how it looks and whom to ask.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "lobby/inventory/UIStatusUnit.h"
#include "lobby/inventory/growth/growing_thing.h"
#include "requests/Request.h"
#include "rules/skill_materials.h"
#include "rules/thing_growth.h"
#include "screens/UIGoodsUnit.h"
#include "state/GameInfo.h"

class SkillLevelUpPopup : public FComponent, public ItemCellHost {
  CLASS(SkillLevelUpPopup, FComponent)

  Ref<Sprite> kGradeSpr;
  Ref<Label> kNameLabel, kSkillNameLabel, kSkillLevelLabel, kSkillDescLabel;
  Ref<UIItemListSlot> kItemListSlot;
  Ref<FList> ItemListInstance;
  Ref<Label> kNoneLabel;  // there is nothing to use up
  Ref<UIItemListSlot> kMatItemListSlot;
  Ref<Sprite> kMatEmptySpr;  // in its place until one is chosen
  Ref<UIGoodsUnit> kGoldGoodsUnit;
  Ref<Button> kLevelUpBtn;
  FIELDS(kGradeSpr, kNameLabel, kSkillNameLabel, kSkillLevelLabel, kSkillDescLabel, kItemListSlot,
         (ItemListInstance, "_ItemListInstance"), kNoneLabel, kMatItemListSlot, kMatEmptySpr, kGoldGoodsUnit,
         kLevelUpBtn)

  void OnClick_ItemSlot();  // takes the choice back
  void OnClick_BackBtn() { OnClickClose(); }
  void OnClick_CancleBtn() { OnClickClose(); }
  void OnClick_LevelUpBtn();
  OPERATIONS(OnClick_ItemSlot, OnClick_BackBtn, OnClick_CancleBtn, OnClick_LevelUpBtn)

  ItemCellMarks MarksOf(const UIItemListSlot& cell) const override;
  void OnClick_Item(UIItemListSlot& cell) override;

  const std::vector<MatSkillData>& Materials() const { return materials_; }
  const MatSkillData* Chosen() const;

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;

 protected:
  using ePosType = UIItemListSlot::ePosType;
  struct Kind {
    eContentsPosKind kind;
    ePosType copies, items;  // the places of their cells
    const char* result;      // the screen that shows what came of it
  };
  Ref<Picture> picture_;             // content knows them by the names that
  Ref<UIStatusUnit> stat1_, stat2_;  // the screens of each kind give them

  // --- What each kind says
  virtual const Kind& Its() const = 0;
  virtual bool Find() = 0;  // the thing that the board names, and its materials
  virtual int32_t SkillLevel() const = 0;
  virtual int32_t MaxSkillLevel() const = 0;
  virtual int32_t Cost() const = 0;
  virtual void Show(int32_t skillLevel) = 0;  // the thing as it is, and as it would be with that level
  virtual Request Send(const MatSkillData& material, const OnReceiveCallBack& answer) = 0;

  std::vector<MatSkillData> materials_;

 private:
  bool IsFull() const { return SkillLevel() >= MaxSkillLevel(); }
  void ShowMaterial(UIItemListSlot& cell, int32_t index, const MatSkillData& material);
  void UpdateCell(int32_t index, SceneObject* cell);
  int32_t Count() { return static_cast<int32_t>(materials_.size()); }
  void OnNetSkillLvUp(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  int32_t chosen_ = -1;  // its place among the materials
  bool isThere_ = false;
  Request request_;
};

// What the records of both kinds have in common.
template <class Data>
class SkillLevelUpPopupOf : public SkillLevelUpPopup {
 protected:
  bool Find() override {
    thing_ = (account().*GameSupport::GrowthOf<Data>().find)(UidOnBoard<Data>());
    if (!thing_ || !thing_->TableData) return false;
    materials_ = GameSupport::SkillMaterials(*thing_);
    return true;
  }
  int32_t SkillLevel() const override { return thing_->SkillLv; }
  int32_t MaxSkillLevel() const override { return GameSupport::GrowthOf<Data>().maxSkillLevel(); }
  int32_t Cost() const override { return GameSupport::GrowthOf<Data>().skillCostOf(*thing_, 1); }

  using Row = std::remove_pointer_t<decltype(Data::TableData)>;
  using Stat = int32_t(int32_t level, int32_t wake, int32_t skillLv, int32_t enchantLv, const Row& row);
  void ShowStat(UIStatusUnit* line, int32_t text, Stat* stat, int32_t skillLevel,
                const std::vector<float>& rates) {
    if (!line) return;
    const auto with = [&](int32_t skill) {
      return stat(thing_->Level, thing_->Wake, skill, thing_->EnchantLv, *thing_->TableData);
    };
    const auto rate = [&](int32_t skill) {
      return skill >= 0 && skill < std::ssize(rates) ? rates[static_cast<size_t>(skill)] : 0.0f;
    };
    const int32_t now = thing_->SkillLv;
    if (skillLevel == now) return line->InitStatusUnit(text, with(now));
    line->InitStatusUnit(text, with(now), with(skillLevel), (rate(skillLevel) - rate(now)) * 100);
  }

  Shared<Data> thing_;
};
