#pragma once
// GradeUpPopup: awakens a weapon, a card or a gem that has reached its highest level. It tells what the next
// awakening brings and what it takes. This is what its three screens have in common; each of them says what
// it brings, what else stands in the way, and whom to ask.

#include "core/FComponent.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "lobby/inventory/growth/growing_thing.h"
#include "requests/Request.h"
#include "rules/requirements.h"
#include "screens/UIGoodsUnit.h"
#include "state/GameInfo.h"

class GradeUpPopup : public FComponent {
  CLASS(GradeUpPopup, FComponent)

  Ref<Sprite> kGradeSpr;
  Ref<Label> kNameLabel;
  std::vector<Ref<UIItemListSlot>> kMatItemList;
  Ref<UIGoodsUnit> kGoldGoodsUnit;
  Ref<SceneObject> kLight;  // plays where there is no scene for it
  FIELDS(kGradeSpr, kNameLabel, kMatItemList, kGoldGoodsUnit, kLight)

  void OnClick_LevelUpBtn();
  void OnClick_CancleBtn() { OnClickClose(); }
  void OnClick_BackBtn() { OnClickClose(); }
  OPERATIONS(OnClick_LevelUpBtn, OnClick_CancleBtn, OnClick_BackBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void OnClickClose() override;
  bool Leave(bool /*isHome*/) override { return !IsBusy(); }
  void onCreated() override;
  void onShown() override;

 protected:
  struct Kind {
    eContentsPosKind kind;
    const char* result;  // the screen that tells what came of it
    float markApart;     // units from one awakening to the next, downward
  };
  struct Look {
    int32_t name = 0, wake = 0;
    std::string grade;
  };
  Ref<Picture> picture_;
  Ref<Label> level_;       // the highest one, then
  Ref<SceneObject> mark_;  // stands beside what the next awakening opens

  // --- What each kind says
  virtual const Kind& Its() const = 0;
  virtual bool Find() = 0;  // what the board names
  virtual Look Show() = 0;
  virtual const GameTable::ItemReqList::Param* Cost() const = 0;  // none: there is no next time
  virtual std::string Refusal() const = 0;  // why it can't be awakened; empty when it can
  virtual void OfferMaterials(const GameTable::ItemReqList::Param& cost) const;
  virtual Request Send(const OnReceiveCallBack& answer) = 0;
  virtual bool Present() = 0;  // with a scene; false where there is none

 private:
  bool IsBusy() const { return request_.IsPending() || result_; }
  void OnNetWake(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  Routine Result();

  bool isThere_ = false;
  bool hasMaterials_ = true;
  Vec3 firstMark_;
  Request request_;
  RoutineHandle result_;
};

template <class Data>
class GradeUpPopupOf : public GradeUpPopup {
 protected:
  const Data& Thing() const { return *thing_; }
  Data Next() const {  // as it will be
    Data next = *thing_;
    ++next.Wake;
    return next;
  }
  bool Find() override;
  Look Show() override {
    ShowPicture(picture_, *thing_);
    ShowNext();
    return {thing_->TableData->Name, thing_->Wake, fillIn("itemgrade_L_{0}", thing_->TableData->Grade)};
  }
  const GameTable::ItemReqList::Param* Cost() const override {
    return GameSupport::requirementAt(thing_->TableData->WakeReqGroup, thing_->Wake);
  }
  virtual void ShowNext() = 0;  // what it brings

 private:
  Shared<Data> thing_;
};
