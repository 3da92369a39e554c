#pragma once
// UIItemListSlot: the cell that shows one thing that can be owned, in every list and alone.
//
// Each UpdateSlot fills it anew: with the place where it stands (`ePosType`), which decides the marks that it
// gets and what a touch does; with its index in the list, or -1 for a cell alone; and with the thing itself.
// One that is missing leaves the cell empty. What is chosen there only its screen knows: it sets ParentGO
// first, and answers as an ItemCellHost.

#include <memory>

#include "assets/tables/game_client_table.h"
#include "assets/tables/game_table.h"
#include "core/enums/battle.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "lobby/inventory/ItemCellHost.h"
#include "lobby/inventory/UIItemStateUnit.h"
#include "lobby/inventory/thing_looks.h"
#include "state/records/equipment.h"
#include "state/records/server.h"

// One of them, or nothing.
struct ItemCellThing {
  Shared<::WeaponData> weapon;
  Shared<::GemData> gem;
  Shared<::CardData> card;
  Shared<::ItemData> item;
  Shared<::BadgeData> badge;
  const GameTable::Card::Param* cardRow = nullptr;  // known by their rows alone
  const GameTable::Item::Param* itemRow = nullptr;
  const GameClientTable::Book::Param* book = nullptr;
  const GameTable::Random::Param* random = nullptr;
  std::shared_ptr<RewardData> reward;
  int64_t uid() const;  // of an owned thing; else -1
};

class UIItemListSlot : public FSlot {
  CLASS(UIItemListSlot, FSlot)

  NESTED_ENUM(ePosType, int32_t, None = -1, Item_Inven = 0, Info = 1, Mat = 2, Store = 3, EquipCard = 4,
              Weapon_SeleteList = 5, Card_SeleteList = 6, Gem_SeleteList = 7, Weapon_LevelUpMatList = 8,
              Weapon_LevelUpMatItemList = 9, Weapon_SkillLevelUpMatList = 10,
              Weapon_SkillLevelUpMatItemList = 11, Card_LevelUpMatList = 12, Card_LevelUpMatItemList = 13,
              Card_SkillLevelUpMatList = 14, Card_SkillLevelUpMatItemList = 15, Gem_LevelUpMatList = 16,
              Book = 17, FacilityCard_SeleteList = 18, FacilityWeapon_SeleteList = 19, RewardTable = 20,
              Result = 21, Select_Item = 22, EquipWeapon = 23, EquipWeaponSkin = 24, ArenaStore = 25,
              ArenaReward = 26, DispatchCard_SelectList = 27, DispatchCard_RewardItem = 28,
              ArenaTower_RewardItem = 29, ArmoryWeapon_SeleteList = 30, FacilityMaterial_Card = 31,
              FacilityMaterial_Weapon = 32, RewardDataInfo = 33, Char_FavorLevelUpMatList = 34,
              Char_FavorPanelSelectItem = 35, SpecialBuyPopup_ItemInfo = 36, Dye_MatItemSlot = 37,
              Facility_Function_Select = 38, ItemInfo = 39)

  // --- Set by the template; it may lack any of them
  Ref<Sprite> kSelSpr, kBGSpr;
  Ref<Picture> kIconSpr;
  Ref<Sprite> kItemGoodsSpr;  // in place of the icon
  Ref<Sprite> kFrmGradeSpr, kLockSpr, kNewSpr, kGradeSpr;
  Ref<Sprite> kTypeSpr;  // of a card
  Ref<Sprite> kWakeSpr, kInactiveSpr;
  Ref<Label> kCountLabel, kSortLabel;
  Ref<Sprite> kCardTypeSpr;   // cards of this type count here
  Ref<Sprite> kShortFallSpr;  // and there are too few of them
  Ref<Label> kEnchantLvLabel;
  Ref<Sprite> kHeartSpr;
  Ref<Label> kHeartLabel;
  Ref<Sprite> kCardTypeChangeSpr;
  FIELDS(kSelSpr, kBGSpr, kIconSpr, kItemGoodsSpr, kFrmGradeSpr, kLockSpr, kNewSpr, kGradeSpr, kTypeSpr,
         kWakeSpr, kInactiveSpr, kCountLabel, kSortLabel, kCardTypeSpr, kShortFallSpr, kEnchantLvLabel,
         kHeartSpr, kHeartLabel, kCardTypeChangeSpr)

  // --- Filling it with something owned
  void UpdateSlot(ePosType postype, int32_t index, const Shared<::WeaponData>& weapondata);
  void UpdateSlot(ePosType postype, int32_t index, const Shared<::CardData>& carddata);
  void UpdateSlot(ePosType postype, int32_t index, const Shared<::GemData>& gemdata);
  void UpdateSlot(ePosType postype, int32_t index, const Shared<::BadgeData>& badgedata);
  void UpdateSlot(ePosType postype, int32_t index, const Shared<::ItemData>& itemdata,
                  int32_t count = -1);  // -1: all of the stack

  // --- With what can be owned
  void UpdateSlot(ePosType postype, int32_t index, const GameTable::Weapon::Param* weapon);
  void UpdateSlot(ePosType postype, int32_t index, const GameTable::Card::Param* card, bool isCovered);
  void UpdateSlot(ePosType postype, int32_t index, const GameTable::Gem::Param* gem);
  void UpdateSlot(ePosType postype, int32_t index, const GameTable::Item::Param* item);
  void UpdateSlot(ePosType postype, int32_t index, const GameTable::UserMark::Param* mark);
  void UpdateSlot(ePosType postype, int32_t index, int32_t productIndex,
                  const GameTable::BadgeOpt::Param* badge);  // product 0 without a row is any badge
  void UpdateSlot(ePosType postype, int32_t index, const GameClientTable::BookMonster::Param* monster);
  void UpdateSlot(ePosType postype, int32_t index, const GameClientTable::Book::Param* weapon,
                  bool isSelected);
  void UpdateSlot(ePosType postype, int32_t index, const GameTable::Random::Param* reward, bool isSelected);
  void UpdateSlot(ePosType postype, int32_t index, const RewardData& reward, bool isSelected = false);
  void UpdateSlot(const GameTable::CardDispatchMission::Param* mission);  // its reward
  void UpdateSlot(const GameTable::ArenaTower::Param* floor);

  // --- What screens add
  void SetBinSlot();  // empty
  void SetCountLabel(std::string_view text);
  void SetActiveNew(bool active) { ShowNew(active, "item_new"); }
  void SetActiveNotice(bool active) { ShowNew(active, "frmNotice"); }
  void SetActiveItemStateUnit(bool active);
  void SetSelectActive(bool active);
  void SetLockSprite(bool isActive);
  void SetCardTypeFlag(eSTAGE_CONDI cardCondiType, bool isMet);
  void SetHeart(int32_t number, bool isShown);
  void SetSortLabel(eItemSort sort);  // what the thing has of it; nothing for what it hasn't
  void SetSortLabelString(std::string_view text);
  void SetSortLabelMatCount(int32_t count);

  // --- What it shows
  const ItemCellThing& Thing() const { return thing_; }
  ePosType PosType() const { return postype_; }
  int32_t Index() const { return index_; }
  bool IsCovered() const;
  bool IsSelected() const;

  // --- Touches. In the pickers of equipment a long one tells all about the thing under the finger.
  void OnClick_Slot();
  void OnPressStart();
  void OnPressing_Slot();
  void OnPressed();
  OPERATIONS(OnClick_Slot, OnPressStart, OnPressing_Slot, OnPressed)

 private:
  void Init(ePosType postype, int32_t index);
  void Fill(ePosType postype, int32_t index, ItemCellThing thing, const ThingLookOrNone& look);
  void Show(const ThingLookOrNone& look);
  void ShowReward(ePosType postype, int32_t index, const RewardData& reward, bool isSelected);
  void ShowNew(bool active, const char* sprite);
  void ShowWake(int32_t wake, bool isGem);
  void ShowEnchant(int32_t level, int32_t grade);
  void ShowCardType(const GameTable::Card::Param& card, int32_t type);
  template <class Data>
  void ShowState(const Data& data);

  void ShowPlaces();  // where it is in use
  void AskHost();
  ItemCellHost* Host() const;
  UIItemStateUnit& State();
  void ShowPart(Ref<SceneObject>& part, const char* name, bool isShown);  // made when it is first needed

  ePosType postype_ = ePosType::None;
  int32_t index_ = -1;
  bool wasHeld_ = false;
  ItemCellThing thing_;
  Ref<UIItemStateUnit> state_;
  Ref<SceneObject> consumable_, glow_;
};
