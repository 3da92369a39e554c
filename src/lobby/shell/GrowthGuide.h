#pragma once
// GrowthGuide: tells how one character becomes stronger, topic by topic: the character itself, its cards, its
// weapon and that one's gems. A main page lists the topics, a page of its own explains each. Where the
// character can act now a button leads to its panel.
//
// The topics stand in the table HowToBeStrong. HowToBeStrongCUID on the UIValue board names the character;
// without one the guide explains all the same. Both of its screens derive from this class.

#include "assets/tables/game_client_table.h"
#include "core/FComponent.h"
#include "core/widgets/FToggle.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "state/records/characters.h"

class GrowthGuide : public FComponent {
  CLASS(GrowthGuide, FComponent)
  using Topic = GameClientTable::HowToBeStrong::Param;

  // The main page, and the topics of a group, with the group's number in the table.
  NESTED_ENUM(eSTATE, int32_t, MAIN = 0, DETAIL_CHAR = 1, DETAIL_CARD = 2, DETAIL_WEAPON = 3, DETAIL_GEM = 4,
              COUNT = 5)

  Ref<SceneObject> kHelpMain;
  Ref<SceneObject> kHelpDetail;
  Ref<SceneObject> kTitle;
  Ref<Label> kTitleLabel;
  Ref<Label> kTitleLLabel, kTitleRLabel;  // the groups beside it
  Ref<Label> kDetailLabel, kDescLabel;
  Ref<Sprite> kHelpSpr;
  Ref<FToggle> kHelpToggle;  // the description, or the items that it takes
  Ref<SceneObject> kHelpItem;
  std::vector<Ref<UIItemListSlot>> kHelpItemList;
  Ref<Button> kBackBtn, kMoveBtn;
  FIELDS(kHelpMain, kHelpDetail, kTitle, kTitleLabel, kTitleLLabel, kTitleRLabel, kDetailLabel, kDescLabel,
         kHelpSpr, kHelpToggle, kHelpItem, kHelpItemList, kBackBtn, kMoveBtn)

  virtual void SetState(eSTATE e, int32_t selete) = 0;
  eSTATE CurState() const { return state_; }
  int32_t CurSelect() const { return selete_; }  // the topic's Index

  void OnClick_BackBtn() { SetState(eSTATE::MAIN, 0); }
  void OnClick_TitleLBtn() { SetState(Neighbour(-1), 0); }
  void OnClick_TitleRBtn() { SetState(Neighbour(1), 0); }
  void OnClick_MoveBtn();
  void OnClick_CloseBtn() { OnClickClose(); }
  OPERATIONS(OnClick_BackBtn, OnClick_TitleLBtn, OnClick_TitleRBtn, OnClick_MoveBtn, OnClick_CloseBtn)
  bool OnHelpToggleSelect(int32_t nSelect, SelectEvent type);

  void InitComponent() override;
  void OnClickClose() override;
  void onCreated() override;
  void onShown() override;

  static std::vector<const Topic*> TopicsOf(eSTATE group);
  static Shared<CharData> Character();  // null without one

 protected:
  virtual bool CanAct(const Topic& topic) const = 0;
  void ShowPage(eSTATE e, int32_t selete);  // its parts; their contents come with Renewal
  const Topic* CurrentTopic() const;        // null on the main page
  void ShowTopic(const Topic& topic);

  Shared<CharData> chardata_;

 private:
  eSTATE Neighbour(int32_t way) const;
  void ShowItems(const Topic& topic);

  eSTATE state_ = eSTATE::MAIN;
  int32_t selete_ = 0;
};
