#pragma once
// UIArenaBattleListSlot: the card of a team, the player's own or an opponent's: whose it is, what it is
// worth, who stands in it, their badges, and its team of cards. All screens of the arena and its tower show
// it.

#include "core/widgets/FSlot.h"
#include "engine/ui/button.h"
#include "lobby/characters/pickers/UIUserCharListSlot.h"
#include "lobby/inventory/badges/UIBadgeTooltipPopup.h"
#include "lobby/inventory/badges/UIBatchListSlotSlot.h"
#include "lobby/inventory/teams/UICardTeamTooltipPopup.h"

class UIArenaBattleListSlot : public FSlot, public BadgeTeamRow {
  CLASS(UIArenaBattleListSlot, FSlot)

  struct ArenaGradeUpSpr {  // of a match in a promotion series
    Ref<Sprite> winSpr, loseSpr;
    FIELDS(winSpr, loseSpr)
  };

  Ref<Picture> kIconTex;
  Ref<Label> kNameLabel, kLevelLabel, kCombatPowerLabel;
  Ref<Button> kFirstCharChangeBtn, kSecondCharChangeBtn, kThirdCharChangeBtn;
  std::vector<Ref<UIUserCharListSlot>> kArenaUserCharSlotList;
  std::vector<Ref<UIBatchListSlotSlot>> kBadgeSlotList;
  Ref<SceneObject> kBadgeInfoTarget;
  BadgeToolTipPopup::eToolTipDir kInfoPopupDir = BadgeToolTipPopup::eToolTipDir::NONE;  // no tooltip
  Ref<SceneObject> kArenaGradeObj;
  Ref<Label> kArenaGradeLabel;
  Ref<Sprite> kArenaGradeIcoSpr;
  Ref<SceneObject> kArenaRankingObj;
  Ref<Label> kArenaRankingLabel;
  Ref<SceneObject> kArenaGradeUpObj;  // in place of the two
  std::vector<ArenaGradeUpSpr> kArenaGradeUpSprList;
  Ref<SceneObject> kCardTeamInfoObj;
  Ref<Label> kCardTeamInfoNameLabel;
  Ref<Button> kCardTeamChangeBtn;
  CardTeamToolTipPopup::eCardToolTipDir kCardTeamInfoPopupDir = CardTeamToolTipPopup::eCardToolTipDir::NONE;
  FIELDS(kIconTex, kNameLabel, kLevelLabel, kCombatPowerLabel, kFirstCharChangeBtn, kSecondCharChangeBtn,
         kThirdCharChangeBtn, kArenaUserCharSlotList, kBadgeSlotList, kBadgeInfoTarget, kInfoPopupDir,
         kArenaGradeObj, kArenaGradeLabel, kArenaGradeIcoSpr, kArenaRankingObj, kArenaRankingLabel,
         kArenaGradeUpObj, kArenaGradeUpSprList, kCardTeamInfoObj, kCardTeamInfoNameLabel, kCardTeamChangeBtn,
         kCardTeamInfoPopupDir)

  // --- Filling it
  void UpdateSlot(bool bFriendPVP, const Shared<TeamData>& team, bool bEnemy);  // own: the arena's team
  void Update_TowerMainPanel(eCharSelectFlag mode);  // own: the tower's team, on one of its two panels
  void SetSynastryTeam(bool bEnemy);                 // who has the upper hand against the other side
  void SetUserTeamPower(bool bAtkBuff, bool bDefBuff);

  // --- Touches
  void OnClick_CharChangeBtn(int32_t place);
  void OnClick_BatchDetailBtn();
  void OnClick_CardTeamInfoBtn();
  void OnClick_CardTeamChangeBtn();
  void OnClick_CardFormation();
  OPERATIONS(OnClick_CharChangeBtn, OnClick_BatchDetailBtn, OnClick_CardTeamInfoBtn,
             OnClick_CardTeamChangeBtn, OnClick_CardFormation)
  void OnShowBadgeToolTip() override { OnClick_BatchDetailBtn(); }

 private:
  struct Owner {
    Texture* mark = nullptr;
    std::string name;
    int32_t level = 0;
  };
  static Owner Myself();
  void ShowOwner(const Owner& owner);
  void SetUserSlot();
  void SetEnemySlot(const TeamData& team);
  void ShowOwnTeam(const SharedList<CharData>& members);  // with its badges and cards
  void ShowBadges(const SharedList<BadgeData>& owned, UIBatchListSlotSlot::eBadgeSlotType layout);
  void ShowGrade(int32_t gradeId, int64_t score, int32_t rank);  // rank 0 for none
  void ShowPromotion(bool isShown);
  void ShowCardTeam(int32_t cardTeam);
  bool IsForTower() const { return mode_ != eCharSelectFlag::ARENA; }
  eCharSelectFlag Content() const { return IsForTower() ? eCharSelectFlag::ARENATOWER : mode_; }
  eContentsPosKind PosKind() const {
    return IsForTower() ? eContentsPosKind::ARENA_TOWER : eContentsPosKind::ARENA;
  }

  eCharSelectFlag mode_ = eCharSelectFlag::ARENA;
  bool isOwn_ = true;
  SharedList<BadgeData> badges_;
  int32_t cardTeam_ = 0;
};
