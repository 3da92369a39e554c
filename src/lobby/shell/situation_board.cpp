// What the notice board of the home panel tells: a line for everything that can be done now, and the jobs
// that run.

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "engine/store/settings.h"
#include "lobby/shell/NotificationManager.h"
#include "rules/card_growth.h"
#include "rules/character_growth.h"
#include "rules/growth_checks.h"
#include "rules/missions.h"
#include "rules/progress_checks.h"
#include "rules/requirements.h"
#include "state/GameInfo.h"
#include "state/times.h"

using enum NoticeBaseData::eTYPE;

static std::string textOf(int32_t id) { return FLocalizeString::Instance()->GetText(id); }
// A missing row gives an empty name, so the line still appears, without its text.
template <class Row>
static std::string nameOf(const Row* row) {
  return row ? textOf(row->Name) : "";
}

// Builds the list anew from the account each time, so lines whose reason is gone drop out by
// themselves. The order of the calls is the order of the lines. One GrowthChecks is handed through
// both passes over the characters.
void NotificationManager::CheckSituationBoard() {
  NoticeBaseList.clear();
  if (IsAchievementComplete) AddAchievements();
  GameSupport::GrowthChecks checks;
  for (const auto& character : account().CharList) AddCharacter(*character, checks);
  // A pass of its own, so that the lines about equipment follow those of all characters instead of
  // mixing with them.
  for (const auto& character : account().CharList) AddEquipment(*character, checks);
  AddFacilities();
  AddDispatchSlots();
  AddWeeklyMissions();
  AddBooks();
  if (account().MailTotalCount > 0) Add({MAIL, fillIn("{0:#,##0}", account().MailTotalCount), -1, -1});
  AddRunningJobs();
}

// Takes the notice by value, so the uuid can be written into it without touching what the caller
// holds. The uuid tells which single character, card or weapon a line means, where the table id
// alone names just its kind.
void NotificationManager::Add(NoticeBaseData notice, int64_t uuid) {
  notice.uuid = uuid;
  NoticeBaseList.push_back(std::move(notice));
}

// The achievement's name is a pattern that its GroupOrder is filled into, and the line carries
// GroupID and GroupOrder to identify it.
void NotificationManager::AddAchievements() {
  for (const auto& achievement : account().AchieveList)
    if (GameSupport::IsAchievementComplete(*achievement))
      Add({USER_ACHIEVEMENT, fillIn(nameOf(achievement->TableData), achievement->GroupOrder),
           achievement->GroupID, achievement->GroupOrder});
}

// --- Characters and what they carry

void NotificationManager::AddCharacter(const CharData& character, GameSupport::GrowthChecks& checks) {
  constexpr int32_t kToCallName = 10000;  // from a character's name to the one it is called by
  const std::string name = nameOf(character.TableData);
  const auto add = [&](NoticeBaseData::eTYPE type) {
    Add({type, name, character.TableID, -1}, character.CUID);
  };
  // Two things must hold: the favor terms are met, and the settings have a key for this character.
  // Once that key is removed, the line is gone at the next rebuild. Unlike the lines made by
  // `add`, this one goes without the CUID.
  if (GameSupport::IsCharOpenTerms_Favor(character) &&
      settings::has(fillIn("NCharBook_Favor_{0}", character.TableID)))
    Add({CHAR_FAVOR, name, character.TableID, -1});
  // One check covers both kinds of rise, and the present grade decides the line. If
  // CharStartAwakenGrade were 5, grade 4 would give CHAR_GRADEUP and grade 5 CHAR_AWAKEN.
  if (GameSupport::IsCharGradeUp(character, checks))
    add(character.Grade < CurrentGameConfig().CharStartAwakenGrade ? CHAR_GRADEUP : CHAR_AWAKEN);

  // The check is the gate for the whole search; behind it each skill gets a line of its own if it
  // belongs to this character, is of the SELECT_NORMAL type and isn't in PassvieList yet. The text
  // id of the called name is the Name plus the offset, so 120 leads to 10120.
  if (GameSupport::IsCharSkillUp(character, true)) {
    const std::string called = character.TableData ? textOf(character.TableData->Name + kToCallName) : "";
    for (const auto& skill : Rows().CharacterSkillPassives) {
      if (skill.CharacterID != character.TableID ||
          skill.Type != toNumber(eCHARSKILLPASSIVETYPE::SELECT_NORMAL) ||
          firstOf(character.PassvieList, &PassiveData::SkillID, skill.ID))
        continue;
      // A skill without a requirement row is left out rather than taken as free. Reaching
      // LimitLevel exactly is enough.
      const auto* needed = Rows().FindItemReqList(skill.ItemReqListID);
      if (needed && character.Level >= needed->LimitLevel)
        Add({CHAR_SKILLOPEN, called, textOf(skill.Name), character.TableID, -1}, character.CUID);
    }
  }

  // Slot 0 is passed over, and the loop ends with the shorter of the two lists, so the index fits
  // both. With limits of 1, 10 and 20, a character of level 15 can get a line for slot 1 but not
  // for slot 2. The slot's key in the settings must exist too.
  const auto& limits = CurrentGameConfig().CharSkillSlotLimitLevel;
  for (int32_t slot = 1; slot < std::ssize(character.EquipSkill) && slot < std::ssize(limits); ++slot)
    if (character.Level >= limits[static_cast<size_t>(slot)] &&
        settings::has(GameSupport::SlotEffectKey(character.TableID, slot)))
      add(CHAR_SkLLSLOTOPEN);
}

// Uids that find no card are skipped, and without a weapon the method ends after the cards.
void NotificationManager::AddEquipment(const CharData& character, GameSupport::GrowthChecks& checks) {
  for (const int64_t uid : character.EquipCard)
    if (const auto card = account().GetCardData(uid)) AddCard(*card, checks);

  const auto weapon = account().GetWeaponData(character.EquipWeaponUID);
  if (!weapon) return;
  const NoticeBaseData wake(WEAPON_WAKE, nameOf(weapon->TableData), weapon->TableID, -1);
  const NoticeBaseData skill(WEAPON_SKILLLEVELUP, nameOf(weapon->TableData), weapon->TableID, -1);
  if (checks.CanWake(*weapon, true)) Add(wake, weapon->WeaponUID);
  if (checks.CanRaiseSkill(*weapon, false)) Add(skill, weapon->WeaponUID);
}

// Favor is read from the book entry of the card's kind, while waking and skills are checked on the
// card itself. The favor line therefore carries the book group and the table id; the other two
// carry the table id and -1.
void NotificationManager::AddCard(const CardData& card, GameSupport::GrowthChecks& checks) {
  const std::string name = nameOf(card.TableData);
  const auto entry = account().GetCardBookData(card.TableID);
  if (entry && entry->IsOnFlag(eBookStateFlag::MAX_FAVOR_LV) &&
      settings::has(fillIn("NCardBook_Favor_{0}", entry->TableID)))
    Add({CARD_FAVOR, name, toNumber(eBookGroup::Supporter), card.TableID}, card.CardUID);
  if (checks.CanWake(card, true)) Add({CARD_WAKE, name, card.TableID, -1}, card.CardUID);
  if (checks.CanRaiseSkill(card, false)) Add({CARD_SKILLLEVELUP, name, card.TableID, -1}, card.CardUID);
}

// --- Places

void NotificationManager::AddFacilities() {
  for (const auto& facility : account().FacilityList) {
    // Facilities of a group share a ParentsID, and the one whose own id equals it speaks for the
    // group, which keeps the board to one line per group. The line carries the id less one, so
    // facility 3 is passed on as 2.
    const bool isFirstOfGroup = facility->TableData && facility->TableID == facility->TableData->ParentsID;
    if (isFirstOfGroup && GameSupport::IsFacilityActive(*facility))
      Add({FACILITY_OPEN, nameOf(facility->TableData), facility->TableID - 1, -1});
  }
}

// The dispatches the account has are taken to fill the first rows of the table, so the search
// starts behind them: with 2 dispatches and 5 rows it looks at indexes 2 to 4. This needs the rows
// to be in the order in which slots are opened.
void NotificationManager::AddDispatchSlots() {
  const auto& slots = Rows().CardDispatchSlots.rows();
  for (size_t i = account().Dispatches.size(); i < slots.size(); ++i)
    if (account().UserData->Level >= slots[i].NeedRank)
      Add({DISPATCH_OPEN, std::to_string(slots[i].Index), -1, -1});
}

// --- Missions and books

void NotificationManager::AddWeeklyMissions() {
  const WeekMissionData& week = *account().WeekMissionData;
  const auto* set = Rows().FindWeeklyMissionSet(static_cast<int32_t>(week.fWeekMissionSetID));
  if (!set) return;
  const auto missions = GameSupport::GetWeeklyMissions(*set);
  for (size_t i = 0; i < missions.size(); ++i) {
    const bool isReceived =
        GameSupport::IsComplateMissionRecive(week.fMissionRewardFlag, static_cast<int32_t>(i));
    // A remaining count of 0 means the mission is done; the reward flag at the same position then
    // tells whether it still has something to collect.
    if (isReceived || week.fMissionRemainCntSlot[i] != 0) continue;
    const auto& [type, count] = missions[i];
    // The text is found by offset: a type numbered 3 uses the id three behind
    // DAILY_MISSION_TEXT_START. New mission types need their texts at the matching place.
    Add({WMISSION_COMPLATE,
         fillIn(textOf(toNumber(eTEXTID::DAILY_MISSION_TEXT_START) + toNumber(type)), count), -1, -1});
  }
}

// The counts are just read here, so they must be up to date before the board is built. A count of
// 0 gives no line.
void NotificationManager::AddBooks() {
  const std::pair<NoticeBaseData::eTYPE, int32_t> books[] = {{BOOK_OPEN_COUNT_CHAR, NewCharBookCount},
                                                             {BOOK_OPEN_COUNT_CARD, NewCardBookCount},
                                                             {BOOK_OPEN_COUNT_WEAPON, NewWeaponBookCount},
                                                             {BOOK_OPEN_COUNT_MONSTER, NewMonsterBookCount},
                                                             {BOOK_OPEN_COUNT_COSTUME, NewCostumeBookCount}};
  for (const auto& [type, count] : books)
    if (count != 0) Add({type, fillIn("{0:#,##0}", count), 0, 0});
}

// --- Jobs that run. Their times left are those of this moment.

void NotificationManager::AddRunningJobs() {
  // One moment serves both lists, so all times left can be compared with each other.
  const DateTime now = GameSupport::GetCurrentServerTime();
  // Both kinds of job have a static CompareFuncTick; stripping const and reference from the
  // parameter's type lets one lambda reach either.
  const auto byTime = [](const auto& a, const auto& b) {
    return std::remove_cvref_t<decltype(a)>::CompareFuncTick(a, b) < 0;
  };
  NoticeFailityList.clear();
  for (const auto& facility : account().FacilityList)
    if (facility->Stats != toNumber(eFACILITYSTATS::WAIT))
      NoticeFailityList.push_back({facility->TableID, (facility->RemainTime - now).ticks()});
  std::stable_sort(NoticeFailityList.begin(), NoticeFailityList.end(), byTime);
  // Looking at the front alone relies on the sort putting the least time left first. A job whose
  // end has come has 0 ticks or fewer left, and so counts as complete.
  IsFailityComplete = !NoticeFailityList.empty() && NoticeFailityList.front().RemainTimeTick < 1;

  NoticeDispatchList.clear();
  // An end that is none or lies at the greatest tick means that the dispatch isn't running. One
  // whose end has passed stays in the list, with 0 ticks or fewer.
  for (const auto& dispatch : account().Dispatches)
    if (!dispatch->EndTime.isNone() && dispatch->EndTime < DateTime(DateTime::kMaxTicks))
      NoticeDispatchList.push_back(
          {dispatch->TableID, dispatch->MissionID, (dispatch->EndTime - now).ticks()});
  std::stable_sort(NoticeDispatchList.begin(), NoticeDispatchList.end(), byTime);
}
