#pragma once
// UICharSeletePopup: lets the player choose one of the account's characters. The board says what for
// (CharSeletePopupType, an eCharSelectFlag) and holds what that needs: FacilityID, StageID, ArenaTeamCharSlot
// or GradeUpValue.

#include "core/FComponent.h"
#include "lobby/characters/list/CellLayouts.h"
#include "lobby/characters/list/UICharListSlot.h"
#include "state/records/places.h"
#include "state/records/server.h"

// The screen that asked for a character and goes on with it: "FacilityPanel" or "ItemInfoPopup".
class CharacterTaker {
 public:
  virtual ~CharacterTaker() = default;
  virtual void TakeCharacter(const Shared<CharData>& character) = 0;
};

class UICharSeletePopup : public FComponent, public CharCellHost {
  CLASS(UICharSeletePopup, FComponent)

  NESTED_ENUM(eCharSortType, int32_t, NONE = 0, Get = 1, Level = 2, MainStat = 3, MAX_ = 4)
  NESTED_ENUM(eCharSortOrder, int32_t, SortOrder_Up = 0, SortOrder_Down = 1)

  Ref<FList> CharListInstance, SmallCharListInstance;
  Ref<FToggle> ToggleAlignment;
  Ref<Label> kOrderLabel;  // what they are sorted by
  Ref<Sprite> kOrderSpr;
  Ref<SceneObject> kCharListNoneObj;  // instead of an empty list
  Ref<SceneObject> kSeleteBtn;
  Ref<SceneObject> kCombatPowerObj;
  Ref<Label> kCombatPowerLb;
  // Each for one purpose
  Ref<Label> kFacilitySelectDescLb;
  Ref<Button> kCharInfoBtn;
  Ref<Button> kArenaSelectBtn;  // puts into the team, or takes out
  Ref<Label> kArenaSelectLb;
  Ref<Sprite> SprGradeIcon;
  Ref<Label> LbUseCharGradeUpItem;
  Ref<SceneObject> kSecretObj;
  Ref<Label> kSecretApLabel;
  FIELDS(CharListInstance, SmallCharListInstance, ToggleAlignment, kOrderLabel, kOrderSpr, kCharListNoneObj,
         kSeleteBtn, kCombatPowerObj, kCombatPowerLb, kFacilitySelectDescLb, kCharInfoBtn, kArenaSelectBtn,
         kArenaSelectLb, SprGradeIcon, LbUseCharGradeUpItem, kSecretObj, kSecretApLabel)

  // --- Who is listed, and who of them is chosen: -1 for nobody
  const SharedList<CharData>& Characters() const { return charlist_; }
  int32_t SeleteIndex() const { return seleteindex_; }
  void SetSeleteIndex(int32_t index);
  void SetAllChar();

  void OnClick_SeleteBtn();
  void OnClick_ArenaCharSelectBtn();
  void OnClick_StartBtn();  // of a secret quest
  void OnClick_CharInfoBtn();
  void OnClick_SortBtn();
  void OnClick_OrdrtBtn();
  OPERATIONS(OnClick_SeleteBtn, OnClick_ArenaCharSelectBtn, OnClick_StartBtn, OnClick_CharInfoBtn,
             OnClick_SortBtn, OnClick_OrdrtBtn)

  int32_t SelectedChar() const override { return seleteindex_; }
  void SelectChar(int32_t index) override { SetSeleteIndex(index); }
  void OnSecretTriesBack(int32_t index) override;

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;
  void onHidden() override;

 private:
  bool IsFor(eCharSelectFlag purpose) const { return type_ == purpose; }
  Shared<CharData> Chosen() const;

  void ListCharacters();
  void Sort();
  void SortAnew();
  int32_t FirstChoice() const;
  int32_t FirstWithTries() const;
  void ShowWidgets();
  void ShowTeamButton();
  void ShowQuestCost();
  void BringIntoView();
  void StandAbove(const FComponent* opener);

  bool OnToggleAlignment(int32_t nSelect, SelectEvent type);
  void UpdateCharListSlot(int32_t index, SceneObject* cell);
  int32_t GetCharElementCount() { return static_cast<int32_t>(charlist_.size()); }

  void AskForFacility();
  void SendToFacility() { HandTo("FacilityPanel"); }
  bool HandTo(std::string_view screen);
  void TakeToStage();
  void OnNet_AckSetArenaTeam(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  bool FindQuest(int32_t stageId);
  void OnNetGameStart(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  eCharSelectFlag type_ = eCharSelectFlag::STAGE;
  SharedList<CharData> charlist_;
  int32_t seleteindex_ = -1;
  CellLayouts layouts_;
  eCharSortType sortType_ = eCharSortType::Get;  // both stay for the next opening
  eCharSortOrder sortOrder_ = eCharSortOrder::SortOrder_Up;
  int32_t arenaSelectSlotIdx_ = 0;
  Shared<FacilityData> facilitydata_;
  int32_t raised_ = 0;  // by so much its panels lie above their own depth

  // The secret quest that is about to start
  struct Quest {
    const GameTable::Stage::Param* stage = nullptr;
    const GameTable::SecretQuestLevel::Param* level = nullptr;
    int32_t optionSet = 0;
    Shared<CharData> character;
  };
  Quest quest_;
};
