#pragma once
// NotificationManager: tells the player what waits: the lobby's red dots, the campaign marks on its buttons,
// and the lines of the notice board.
//
// Nothing is kept up to date by itself. Init() works out everything anew; whoever changes one thing asks for
// the dots of its kind. A dot is on exactly when its sprite is shown. The scene of the lobby places it.

#include <array>
#include <optional>

#include "core/Singleton.h"
#include "engine/ui/sprite.h"
#include "lobby/stages/UICampaignMarkUnit.h"
#include "state/records/characters.h"
#include "state/records/places.h"

namespace GameSupport {
class GrowthChecks;
}

class NotificationManager : public FMonoSingleton<NotificationManager> {
  CLASS(NotificationManager, FMonoSingleton<NotificationManager>)
  static constexpr bool kMadeOnDemand = false;

  NESTED_ENUM(eTYPE, int32_t, MENU = 0, CHAR = 1, ITEM = 2, GACHA = 3, SHOP = 4, BATTLE = 5, MAIL = 6,
              WMISSION = 7, FACILITY = 8, FAC_WEAPON_EXP = 9, FAC_ITEM_COMBINE = 10, FAC_CHAR_EXP = 11,
              FAC_CHAR_SP = 12, PRIVATEROOM = 13, ITEM_TAB_WEAPON = 14, ITEM_TAB_GEM = 15, ITEM_TAB_CARD = 16,
              ITEM_TAB_ITEM = 17, SHOP_MPOINT = 18, USERMARK = 19, ACHIEVEMENT = 20, ARENA = 21,
              CAMPAIGN = 22, ITEM_TAB_BADGE = 23, PASS = 24, PASS_TAB_REWARD = 25, PASS_TAB_MISSION = 26,
              FRIEND = 27, FRIEND_LIST = 28, FRIEND_ADD = 29, FRIEND_APPLY = 30, FRIEND_ALL_CONFIRM = 31,
              FRIEND_ALL_GIVE = 32, DISPATCH = 33, INFLUENCE = 34, FAC_TRADE = 35, WELCOME_EVENT = 36,
              COMEBACK_EVENT = 37, PUBLIC_EVENT = 38, ITEM_TAB_FAVOR = 39, BOOK = 41, FAC_OPERATION_ROOM = 42,
              PASS_TAB_GOLD = 43, PASS_TAB_RANK = 44, PASS_TAB_STORY = 45, NOTICE = 46)

  std::vector<Ref<Sprite>> kNoticeSprList;  // by eTYPE; a kind may have none
  std::vector<Ref<UICampaignMarkUnit>> kCampaignMarkUnitList;
  FIELDS(kNoticeSprList, kCampaignMarkUnitList)

  void Init();            // everything of the following
  static void InitAll();  // the same, if the scene has one

  // --- Red dots
  void CheckNotification();            // all of them
  void CheckNotification(eTYPE type);  // one, and those that belong to it; some only change with the others
  void CheckALLFriend();
  bool CheckAchievement();  // whether a reward waits; the dots follow when they are checked
  bool CheckFreeStroe(int32_t paneltype) const;
  void SetActiveNoticeSpr(int32_t type, bool show);

  // --- Campaign marks
  void CheckCampaignMark();
  // Of one screen, for campaigns that are limited to `condi`, a kind of stage.
  void CheckCampaignMark(UICampaignMarkUnit* markunit, int32_t condi) const;

  // --- New entries of the collection books, as Init() found them
  int32_t NewCharBookCount = 0, NewCostumeBookCount = 0, NewCardBookCount = 0, NewWeaponBookCount = 0,
          NewMonsterBookCount = 0, NewFavorCharBookCount = 0, NewFavorCardBookCount = 0;
  int32_t NewBookTotal() const;

  // --- The notice board, as Init() found it
  void CheckSituationBoard();
  std::vector<NoticeBaseData> NoticeBaseList;         // what can be done now
  std::vector<NoticeFacilityData> NoticeFailityList;  // jobs that run, the first to end in front
  std::vector<NoticeDispatchData> NoticeDispatchList;
  bool IsFailityComplete = false;  // some job of a facility is over
  bool IsAchievementComplete = false;

 private:
  bool IsDue(eTYPE type) const;
  void Check(eTYPE type) { SetActiveNoticeSpr(toNumber(type), IsDue(type)); }
  void CountNewBookEntries();

  void Add(NoticeBaseData notice, int64_t uuid = 0);
  void AddAchievements();
  void AddCharacter(const CharData& character, GameSupport::GrowthChecks& checks);
  void AddEquipment(const CharData& character, GameSupport::GrowthChecks& checks);
  void AddCard(const CardData& card, GameSupport::GrowthChecks& checks);
  void AddFacilities();
  void AddDispatchSlots();
  void AddWeeklyMissions();
  void AddBooks();
  void AddRunningJobs();
};
