/*
 * Works out what the lobby has to announce: new book entries, finished achievements, red dots, the
 * notice board and campaign marks. Init() runs all the checks in a fixed order, and the results
 * stay in the public counters and flags until the next run. Book entries count as new either by a
 * key in the settings or by a flag on the entry, depending on the book. For campaign marks, being
 * shown doubles as being taken.
 */
#include "lobby/shell/NotificationManager.h"

#include "engine/store/settings.h"
#include "rules/campaigns.h"
#include "rules/character_growth.h"
#include "rules/growth_checks.h"
#include "rules/progress_checks.h"
#include "state/GameInfo.h"

REGISTER_CLASS(NotificationManager)

void NotificationManager::InitAll() {
  if (NotificationManager* notices = Instance()) notices->Init();
}

void NotificationManager::Init() {
  // The book counters and IsAchievementComplete are set before the dots and the board are worked
  // out, so that whatever these read of them is from this run.
  GameSupport::CheckAllRedDotCard();
  GameSupport::CheckAllRedDotWeapon();
  CountNewBookEntries();
  CheckAchievement();
  CheckNotification();
  CheckSituationBoard();
  CheckCampaignMark();
}

// --- Collection books. What is new stands in the settings until the player has seen it, or in the entry.

template <class List, class Condition>
static int32_t count(const List& list, Condition&& condition) {
  return static_cast<int32_t>(std::count_if(list.begin(), list.end(), condition));
}

// For books whose entries carry the state themselves: NEW_CHK is set once an entry has been seen,
// so a missing flag means new.
template <class Book>
static int32_t countUnseen(const SharedList<Book>& book) {
  return count(book, [](const auto& entry) { return !entry->IsOnFlag(eBookStateFlag::NEW_CHK); });
}

void NotificationManager::CountNewBookEntries() {
  // Only the presence of the key counts, not its value: character 12 is new while "NCharBook_12"
  // exists.
  const auto isMarked = [](std::string_view mark, int32_t tableId) {
    return settings::has(fillIn("{0}{1}", mark, tableId));
  };
  NewCharBookCount =
      count(account().CharList, [&](const auto& c) { return isMarked("NCharBook_", c->TableID); });
  NewCostumeBookCount =
      count(account().CostumeList, [&](int32_t costume) { return isMarked("NCostumeBook_", costume); });
  NewCardBookCount = countUnseen(account().CardBookList);
  NewWeaponBookCount = countUnseen(account().WeaponBookList);
  NewMonsterBookCount = countUnseen(account().MonsterBookList);
  // Needs both the opened favor terms and the mark. The same character may also be in
  // NewCharBookCount, so NewBookTotal() adds up news, not distinct characters; cards work
  // likewise.
  NewFavorCharBookCount = count(account().CharList, [&](const auto& c) {
    return GameSupport::IsCharOpenTerms_Favor(*c) && isMarked("NCharBook_Favor_", c->TableID);
  });
  NewFavorCardBookCount = count(account().CardBookList, [&](const auto& card) {
    return card->IsOnFlag(eBookStateFlag::MAX_FAVOR_LV) && isMarked("NCardBook_Favor_", card->TableID);
  });
}

int32_t NotificationManager::NewBookTotal() const {
  return NewCharBookCount + NewCostumeBookCount + NewCardBookCount + NewWeaponBookCount +
         NewMonsterBookCount + NewFavorCharBookCount + NewFavorCardBookCount;
}

bool NotificationManager::CheckAchievement() {
  const auto& achievements = account().AchieveList;
  IsAchievementComplete = std::any_of(achievements.begin(), achievements.end(), [](const auto& achievement) {
    return GameSupport::IsAchievementComplete(*achievement);
  });
  return IsAchievementComplete;
}

// --- Campaign marks. The first campaign that concerns a mark keeps it.

void NotificationManager::CheckCampaignMark() {
  // All marks are hidden first, because the loop below takes a shown one as already given to an
  // earlier campaign. One campaign may still fill several marks of its type.
  for (const Ref<UICampaignMarkUnit>& mark : kCampaignMarkUnitList) setActive(mark, false);
  for (const auto& campaign : account().ServerData->GuerrillaCampList) {
    if (!GameSupport::IsGuerrillaCampaign(*campaign)) continue;
    const eGuerrillaCampaignType type = GameSupport::GetGuerrillaCampaignType(campaign->Type);
    for (const Ref<UICampaignMarkUnit>& mark : kCampaignMarkUnitList)
      if (mark && !mark->object()->activeSelf() && mark->IsCampaignType(type))
        mark->UpdateSlot(*campaign, false);
  }
}

// The same rule for a single mark: once UpdateSlot has shown it, later campaigns in the list are
// passed over.
void NotificationManager::CheckCampaignMark(UICampaignMarkUnit* markunit, int32_t condi) const {
  if (!markunit) return;
  markunit->SetActive(false);
  for (const auto& campaign : account().ServerData->GuerrillaCampList)
    if (!markunit->object()->activeSelf() && GameSupport::IsGuerrillaCampaign(*campaign) &&
        markunit->IsCampaignTypeCondition(*campaign, condi))
      markunit->UpdateSlot(*campaign, true);
}
