/*
 * Drives an account through simulated days by calling the operations of the local device directly,
 * with fixed rules for every choice. Day moves the manual clock and runs the sessions; a session
 * logs in, collects and spends, then fights, and collects and spends again. Ask sends a request
 * and compares what the account holds before and after it, which fills the notes on crystals and
 * on things paid for nothing. Stages and floors that were never won go through Really, and the
 * powers and times kept from them decide when a lost one is tried again and how long a repeated
 * one counts. The growth methods go on until the device refuses or the gold runs short.
 */
#include "bench/month_player.h"

#include <iostream>
#include <ranges>

#include "core/enums/stages.h"
#include "engine/math/random.h"
#include "engine/time/clock.h"
#include "rules/account_growth.h"
#include "rules/arena_teams.h"
#include "rules/card_growth.h"
#include "rules/character_growth.h"
#include "rules/combat_stats.h"
#include "rules/dispatches.h"
#include "rules/facility_times.h"
#include "rules/favour.h"
#include "rules/missions.h"
#include "rules/passes.h"
#include "rules/progress_checks.h"
#include "rules/requirements.h"
#include "rules/special_mode.h"
#include "rules/stage_checks.h"
#include "rules/weapon_growth.h"
#include "state/times.h"

using namespace engine;

namespace {

// Things of the tables that this player knows.
enum : int32_t {
  // Whetstones are fed to weapons and pages to cards. Dew is only counted, to choose a stage in
  // Source and a recipe in Town. An apple is eaten when AP runs short, and the wishes are used up
  // in Shop.
  kWhetstone = 10001,
  kPage = 10002,
  kDew = 10021,
  kApple = 20001,
  kWish = 20101,
  kStoryWish = 20033
};

// Holdings compares the names in its keys as pointers, not as text. Goods and items therefore need
// these shared constants: Owned writes them and Ask looks for them, and another literal with the
// same letters might have another address.
constexpr const char *kGoods = "goods", *kItem = "item";

NetLocalSvr& device() { return NetLocalSvr::Instance(); }
int64_t has(eGOODSTYPE goods) { return account().UserData->GetGoods(goods); }
int32_t items(int32_t id) { return account().GetItemIDCount(id); }

// Time attacks have a list of their own, so a stage counts as won when either place knows its ID.
bool isWon(const GameTable::Stage::Param& stage) {
  return account().GetStageClearData(stage.ID) ||
         firstOf(account().TimeAttackClearList, &TimeAttackClearData::TableID, stage.ID);
}

// Mini-games aside: they take turns by themselves.
bool isFought(const GameTable::Stage::Param& stage) {
  // Stories of characters are left out as well, so neither kind turns up in Next or in the counts
  // of won and open stages.
  return !GameSupport::IsOf(stage, eSTAGETYPE::STAGE_SPECIAL) &&
         !GameSupport::IsOf(stage, eSTAGETYPE::STAGE_CHAR_STORY);
}
// A stage whose LimitStage matches no row has nothing before it and is open from the start.
bool isOpen(const GameTable::Stage::Param& stage) {
  const auto* before = Rows().FindStage(stage.LimitStage);
  return !before || isWon(*before);
}

// Lost fights are remembered by this number, so both sides of a later comparison have to be
// measured with the same slot and position.
int32_t powerOf(const CharData& hero) {
  return GameSupport::GetCombatPower(hero, eWeaponSlot::MAIN, eContentsPosKind::CHAR);
}

// For requests whose answer changes nothing in what the player does next.
IOfflineServer::Done nobody() {
  return OnReceiveCallBack::unowned([](int32_t, const std::shared_ptr<PktMsgType>&) {});
}
// The item has to be in the account and the count covered by its stack; Feed sees to both, as it
// calls this only with a count above 0 that the stock has capped.
IOfflineServer::Materials some(int32_t item, int32_t count) {
  return {std::make_shared<MatItemData>(account().GetItemData(item), count)};
}

}  // namespace

// --- Days

MonthPlayer::MonthPlayer(int32_t firstHero, int32_t fightsOfADay) : fightsOfADay_(fightsOfADay) {
  NetSession::Instance()->DoInitGame(false);
  Ask("logging in", &NetLocalSvr::Proc_Login);
  // Hero() dereferences what it finds for hero_, so this uid has to be set before anything asks
  // for power or growth.
  hero_ = device().NewChar(firstHero);
  account().UserData->MainCharUID = hero_;
  endTutorial();
  constexpr int32_t kTutorialsWish = 23;
  Ask("the first wish", &NetLocalSvr::Proc_Purchase, kTutorialsWish, true, 1);
}

// Sessions start 0 and 11 hours after the morning, and the day ends exactly 24 hours after it,
// whatever the sessions did to the clock, so days don't drift. The fights are split by whole
// division: 21 a day gives two sessions of 10.
void MonthPlayer::Day() {
  constexpr int32_t kSessions = 2;
  constexpr double kHoursBetween = 11;
  const DateTime morning = clock::utcNow();
  // Only these two begin anew, so Minutes and Lost tell of the latest day. The counts of runs and
  // fights go on from day to day.
  seconds_ = 0;
  lost_ = 0;
  for (int32_t session = 0; session < kSessions; ++session) {
    clock::setManual(morning.addHours(session * kHoursBetween));
    Session(fightsOfADay_ / kSessions);
  }
  clock::setManual(morning.addDays(1));
  ++day_;
}

// The order matters. The hero is chosen before the shopping and growing that serve him, and he
// takes his cards in Grow before SendCards gives out the rest. Play comes before Arena, which uses
// up the BP that time attacks need. Claim, Shop and Grow come twice, so that old rewards help in
// the fights and new ones don't lie about until the next session.
void MonthPlayer::Session(int32_t fights) {
  Ask("logging in", &NetLocalSvr::Proc_Login);
  if (GameSupport::IsPossibleLoginBonus()) Ask("a day's bonus", &NetLocalSvr::Proc_ReqReflashLoginBonus);
  Claim();
  Town();
  ChooseHero();
  Shop();
  Grow();
  SendCards();  // those whom the hero doesn't carry
  Befriend();
  Play(fights);
  Climb();
  Games();
  Arena();
  Claim();
  Shop();
  Grow();
}

int32_t MonthPlayer::Power() const { return powerOf(Hero()); }
int32_t MonthPlayer::WonStages() {
  return static_cast<int32_t>(std::ranges::count_if(
      Rows().Stages, [](const Stage& stage) { return isFought(stage) && isWon(stage); }));
}
int32_t MonthPlayer::OpenStages() {
  return static_cast<int32_t>(std::ranges::count_if(
      Rows().Stages, [](const Stage& stage) { return isFought(stage) && isOpen(stage) && !isWon(stage); }));
}

// --- Questions

MonthPlayer::Holdings MonthPlayer::Owned() {
  // A flat picture of the account in which a gain of any kind shows as a larger number, so that
  // Ask can compare two of them without knowing what an operation does.
  Holdings all;
  const GameInfo& mine = account();
  for (int32_t i = 0; i < toNumber(eGOODSTYPE::COUNT); ++i)
    all[{kGoods, i}] = has(static_cast<eGOODSTYPE>(i));
  for (const auto& item : mine.ItemList) all[{kItem, item->TableID}] = item->Count;
  for (const auto& hero : mine.CharList) {
    // The 1 tells a hero without experience from one who isn't there, as Ask reads a missing key
    // as 0.
    all[{"hero", hero->CUID}] = 1 + hero->Exp;
    all[{"grade", hero->CUID}] = hero->Grade;
    all[{"favour", hero->CUID}] = hero->FavorExp;
    all[{"skill points", hero->CUID}] = hero->PassviePoint;
    // One sum for each hero is enough: a skill learned or raised makes it larger.
    for (const auto& skill : hero->PassvieList) all[{"skills", hero->CUID}] += skill->SkillLevel;
  }
  // Weapons, cards and gems differ only in the member that holds their uid, hence the member
  // pointer. Experience has 1 added for the same reason as with heroes.
  const auto things = [&all](const char* kind, const char* wake, const auto& list, auto uid) {
    for (const auto& thing : list) {
      all[{kind, (*thing).*uid}] = 1 + thing->Exp;
      all[{wake, (*thing).*uid}] = thing->Wake;
    }
  };
  things("weapon", "weapon's awakening", mine.WeaponList, &WeaponData::WeaponUID);
  things("card", "card's awakening", mine.CardList, &CardData::CardUID);
  things("gem", "gem's awakening", mine.GemList, &GemData::GemUID);
  for (const auto& place : mine.FacilityList) {
    all[{"building", place->TableID}] = place->Level;
    all[{"building's work", place->TableID}] = place->Stats;
  }
  for (const auto& place : mine.Dispatches) {
    all[{"mission", place->TableID}] = 1;
    // Being away counts as something received. Otherwise sending cards for a price would look like
    // paying for nothing.
    all[{"mission's work", place->TableID}] = GameSupport::IsDispatchAway(*place);
  }
  for (const auto& skill : mine.UserData->ListAwakenSkillData)
    all[{"shared skill", skill->TableId}] = skill->Level;
  for (const auto& badge : mine.BadgeList) all[{"badge", badge->BadgeUID}] = 1;
  for (const int32_t mark : mine.UserMarkList) all[{"profile's sign", mark}] = 1;
  for (const int32_t figure : mine.RoomFigureList) all[{"figure", figure}] = 1;
  for (const int32_t action : mine.RoomActionList) all[{"pose", action}] = 1;
  for (const int32_t theme : mine.RoomThemaList) all[{"room", theme}] = 1;
  for (const int32_t function : mine.RoomFuncList) all[{"room's part", function}] = 1;
  return all;
}

template <class... Parameters, class... Arguments>
bool MonthPlayer::Ask(const char* what, void (NetLocalSvr::*operation)(Parameters...),
                      const Arguments&... arguments) {
  // The operation has to call back before it returns, as the callback refers to a local variable
  // here. An answer that never came leaves -1 and counts as a refusal. After a refusal nothing is
  // compared or noted.
  Holdings before = Owned();
  int32_t answer = -1;
  const auto note = [&answer](int32_t result, const std::shared_ptr<PktMsgType>&) { answer = result; };
  (device().*operation)(arguments..., OnReceiveCallBack::unowned(note));
  if (answer != 0) return false;
  Holdings after = Owned();
  bool paid = false, gave = false;
  // Only goods and items can be a payment. A stack that is used up is missing afterwards and read
  // as 0, so 3 apples that became none still count as paid.
  for (const auto& [thing, amount] : before)
    paid |= (thing.first == kGoods || thing.first == kItem) && after[thing] < amount;
  // Here every kind of holding counts, so gold that turned into a weapon's experience was paid for
  // something.
  for (const auto& [thing, amount] : after) gave |= amount > before[thing];
  if (paid && !gave) paidForNothing_.insert(what);
  const std::pair<const char*, int64_t> crystals{kGoods, toNumber(eGOODSTYPE::CASH)};
  // Only net gains are added, under the name of the request; crystals that were spent are not
  // subtracted from any source.
  if (after[crystals] > before[crystals]) crystals_[what] += after[crystals] - before[crystals];
  return true;
}

// --- Fights

const MonthPlayer::Stage* MonthPlayer::Next() const {
  // A stage lost with power 1000 is passed over until the power is about 1080. Without this the
  // same fight would be lost again and again, at the cost of all the others.
  constexpr double kStronger = 1.08;  // than when it was lost
  const Stage* next = nullptr;
  const auto order = [](const Stage& stage) {
    const bool isMain = GameSupport::IsOf(stage, eSTAGETYPE::STAGE_MAIN_STORY);
    // Smaller tuples come first: lower difficulty, then the main story (false sorts before true),
    // then chapter and section. The ID settles ties, so the choice doesn't depend on the order of
    // the rows.
    return std::tuple(stage.Difficulty, !isMain, stage.Chapter, stage.Section, stage.ID);
  };
  for (const Stage& stage : Rows().Stages) {
    if (!isFought(stage) || isWon(stage) || !isOpen(stage)) continue;
    // These stages depend on more than the one before them: a secret one on the hero's remaining
    // count, a time attack on enough BP for its ticket.
    if (GameSupport::IsOf(stage, eSTAGETYPE::STAGE_SECRET) && Hero().SecretQuestCount < 1) continue;
    if (GameSupport::IsOf(stage, eSTAGETYPE::STAGE_TIMEATTACK) && has(eGOODSTYPE::BP) < stage.Ticket)
      continue;
    const auto lost = lostAt_.find(stage.ID);
    if (lost != lostAt_.end() && Power() < lost->second * kStronger) continue;
    if (!next || order(stage) < order(*next)) next = &stage;
  }
  // Source may be null too, as long as no main or daily stage has been won; Play then stops.
  return next ? next : Source();
}

// Of experience and, in turns with it, of what the hero lacks most.
const MonthPlayer::Stage* MonthPlayer::Source() const {
  // Each item with the stock that is enough. The smallest share below 1 wins: 10 of 40 whetstones
  // (0.25), 20 of 40 pages (0.5) and 6 of 15 dew (0.4) make whetstones the thing lacking. If all
  // reach their mark, lacking stays 0.
  constexpr std::pair<int32_t, int32_t> kEnough[] = {{kWhetstone, 40}, {kPage, 40}, {kDew, 15}};
  int32_t lacking = 0;
  double least = 1;
  for (const auto& [item, enough] : kEnough) {
    const double share = static_cast<double>(items(item)) / enough;
    if (share < least) least = share, lacking = item;
  }
  // Even runs are for experience and odd ones for the item, counted over all stages started, new
  // ones included.
  const bool isForHero = lacking == 0 || runs_ % 2 == 0;
  const auto value = [lacking, isForHero](const Stage& stage) {
    if (isForHero) return static_cast<double>(stage.RewardCharEXP);
    double all = 0, wanted = 0;
    for (const auto& row : Rows().Randoms) {
      if (row.GroupID != stage.N_DropID) continue;
      all += row.Prob;
      if (row.ProductIndex == lacking) wanted += row.Prob * row.ProductValue;
    }
    // The mean yield of a draw times the least and the greatest number of draws together. A chance
    // of 30 in 100 for 2 pieces gives 0.6, and with 1 to 3 draws 2.4. That is twice the expected
    // 1.2, but the factor is the same for every stage and doesn't change the choice.
    return all > 0 ? wanted / all * (stage.N_DropMinCnt + stage.N_DropMaxCnt) : 0;
  };
  const Stage* best = nullptr;
  for (const Stage& stage : Rows().Stages) {
    const bool isUsual = GameSupport::IsOf(stage, eSTAGETYPE::STAGE_MAIN_STORY) ||
                         GameSupport::IsOf(stage, eSTAGETYPE::STAGE_DAILY);
    // Compares value for a ticket by multiplying crosswise, without a division. With 120 for 6
    // against a best of 90 for 5, 600 beats 540. On a tie the later row wins.
    if (isUsual && isWon(stage) && (!best || value(stage) * best->Ticket >= value(*best) * stage.Ticket))
      best = &stage;
  }
  return best;
}

// Time attacks are paid with BP, which Next has already compared with the ticket. For the others
// AP must suffice, or else one apple is eaten; without an apple the answer is false and Play ends.
bool MonthPlayer::PayFor(const Stage& stage) {
  if (GameSupport::IsOf(stage, eSTAGETYPE::STAGE_TIMEATTACK)) return true;
  if (account().UserData->IsGoods(eGOODSTYPE::AP, stage.Ticket)) return true;
  const auto apple = account().GetItemData(kApple);
  return apple && Ask("eating an apple", &NetLocalSvr::Proc_ReqUseItem, apple->ItemUID, 1, int64_t{0});
}

// Its scene loads by itself, and is a login: the account is kept before, and what the login brought taken
// back.
template <class Fight>
FightResult MonthPlayer::Really(Fight fight) {
  constexpr double kOnTheWay = 25;  // seconds, with the result
  device().SaveLocalData();
  UserData& user = *account().UserData;
  // Copies, taken before the fight, since the login inside it changes the account. Each amount is
  // kept with its remaining time, as the two belong together.
  const auto kept =
      std::tuple(has(eGOODSTYPE::AP), has(eGOODSTYPE::BP), user.APRemainTime, user.BPRemainTime);
  const DateTime now = clock::utcNow();
  const FightResult end = fight();
  // The clock goes back before the account is saved, so that the time of the scene doesn't pass
  // for the account. Only seconds_ keeps it.
  clock::setManual(now);
  user.SetGoods(eGOODSTYPE::AP, std::get<0>(kept));
  user.SetGoods(eGOODSTYPE::BP, std::get<1>(kept));
  user.APRemainTime = std::get<2>(kept);
  user.BPRemainTime = std::get<3>(kept);
  device().SaveLocalData();
  seconds_ += end.seconds + kOnTheWay;
  return end;
}

// Days are counted when they end, hence the 1 added. The power is that of the moment, so this has
// to be called before any growth that follows the fight.
void MonthPlayer::Tell(const std::string& what, const FightResult& end) const {
  std::cout << "  day " << day_ + 1 << (end.isWon ? ": won " : ": lost ") << what << " with power " << Power()
            << ", attack " << end.attack << ", health " << end.health << "; life "
            << static_cast<int32_t>(end.life) << "%, " << static_cast<int32_t>(end.seconds) << " s\n";
}

// A lost fight uses up a turn like a won one. The loop ends early when there is nothing to play or
// no way to pay.
void MonthPlayer::Play(int32_t fights) {
  for (int32_t n = 0; n < fights; ++n) {
    const Stage* stage = Next();
    if (!stage || !PayFor(*stage)) return;
    // Asked before the end is reported, because the report of a win makes the stage a won one.
    const bool isNew = !isWon(*stage);
    // Sent without Ask, so that whatever a start takes isn't noted as paid for nothing; the
    // rewards come with the end.
    device().Proc_ReqStageStart(stage->ID, hero_, false, nobody());
    ++runs_;
    if (isNew) {
      // Stages and floors share this counter, so each real fight gets a number of its own.
      const FightResult end = Really([&] { return fightStage(*stage, hero_, true, ++fights_); });
      if (!end.isWon) {
        Tell(std::to_string(stage->ID), end);
        // The power has to be noted before Grow runs. Taken afterwards, it would include growth
        // that the fight never had, and the stage would be put off for too long.
        lostAt_[stage->ID] = Power();
        ++lost_;
        Ask("losing", &NetLocalSvr::Proc_ReqStageEndFail, 0);
        Grow();
        continue;
      }
      Tell(std::to_string(stage->ID), end);
      secondsOf_[stage->ID] = end.seconds;
    } else {
      // A repeated stage isn't fought but takes as long as its first win, plus the 25 seconds that
      // Really adds: a win of 80 seconds counts 105. A stage without a noted time counts only the
      // 25.
      seconds_ += secondsOf_[stage->ID] + 25;
    }
    // The drops are drawn here, within the stage's range with both ends included. The two names
    // keep crystals from first wins apart from those of repeated stages.
    Ask(isNew ? "first wins" : "stages", &NetLocalSvr::Proc_ReqStageEnd, stage->ID, hero_, 90'000, 10,
        random::inclusive(stage->N_DropMinCnt, stage->N_DropMaxCnt), true, true, true);
  }
}

void MonthPlayer::Climb() {
  constexpr int32_t kPrologueDone = 100;
  constexpr double kStronger = 1.04;  // all together; a try costs nothing
  const UserData& user = *account().UserData;
  if (user.Level < CurrentGameConfig().ArenaOpenRank || user.ArenaPrologueValue < kPrologueDone) return;
  const auto power = [](const Shared<CharData>& hero) { return powerOf(*hero); };
  // A copy, since sorting the account's own list would change the order that others see.
  SharedList<CharData> heroes = account().CharList;
  std::ranges::stable_sort(heroes, std::greater(), power);
  std::vector<int64_t> team;
  int32_t together = 0;
  for (const auto& hero : heroes | std::views::take(GameSupport::kArenaTeamSize)) {
    team.push_back(hero->CUID);
    together += power(hero);
  }
  // The mark is 0 at first and after each win, so the team climbs on until it falls. After a fall
  // with 3000 together the loop ends, and it begins again only from about 3120.
  while (together >= fellAt_ * kStronger) {
    const auto* floor = Rows().FindArenaTower(WonFloors() + 1);
    if (!floor) return;
    device().Proc_ReqArenaTowerGameStart(0, floor->ID, nobody());
    const FightResult end = Really([&] { return fightFloor(*floor, team, true, ++fights_); });
    Tell("floor " + std::to_string(floor->ID), end);
    fellAt_ = end.isWon ? 0 : together;  // the fight itself tells the device that it was lost
    if (end.isWon && Ask("the tower", &NetLocalSvr::Proc_ReqArenaTowerGameEnd, true))
      account().ClearArenaTower();
  }
}

// --- Growth

int64_t MonthPlayer::Spare() const {
  // Gold is held back for the next grade only close to the level cap. With 10000 gold, a grade for
  // 3000 and a cap of 20, level 17 leaves 9000 to spend and level 18 leaves 6000. The result may
  // be negative, which the callers take as nothing to spend.
  constexpr int32_t kNear = 2;      // levels
  constexpr int64_t kPurse = 1000;  // that nobody likes to be without
  const CharData& hero = Hero();
  const auto* next = GameSupport::requirementAt(hero.TableData->WakeReqGroup, hero.Grade);
  const bool isNear = next && hero.Level >= GameSupport::GetCharMaxLevel(hero.Grade) - kNear;
  return has(eGOODSTYPE::GOLD) - kPurse - (isNear ? next->Gold : 0);
}

// Starts over with the hero after each success, so gold goes to him first, then to the weapon,
// then to cards. The loop ends only when all three return false, so a step may return true only if
// it really used something up.
void MonthPlayer::Grow() {
  while (GrowHero() || GrowWeapon() || GrowCards()) continue;
}

bool MonthPlayer::GrowHero() {
  constexpr int32_t kUltimate = 2;  // and below: those that make stronger by themselves
  const CharData& hero = Hero();
  // Levels come from the stages' experience and aren't bought here; only at the cap of his grade
  // can the hero be raised to the next.
  if (GameSupport::IsMaxCharLevel(hero.Level, hero.Grade) && !GameSupport::IsMaxGrade(hero.Grade) &&
      Ask("a hero's grade", &NetLocalSvr::Proc_CharGardeUpRequest, hero_))
    return true;
  for (const auto& skill : Rows().AwakeSkills)
    if (Spare() > 5000 && Ask("a shared skill", &NetLocalSvr::Proc_ReqLvUpUserSkill, skill.ID)) return true;
  for (const auto& skill : Rows().CharacterSkillPassives) {
    if (skill.CharacterID != hero.TableID || skill.Type > kUltimate) continue;
    const auto known = firstOf(hero.PassvieList, &PassiveData::SkillID, skill.ID);
    // The row is looked up by the level reached so far, 0 for a skill not yet learned. No row
    // means that there is no further level.
    const auto* price = GameSupport::requirementAt(skill.ItemReqListID, known ? known->SkillLevel : 0);
    if (price && price->Gold <= Spare() &&
        Ask("a skill", &NetLocalSvr::Proc_CharSkillPassiveLevelUp, hero_, skill.ID))
      return true;
  }
  return false;
}

// All at once, as a piece costs the level at which the feeding begins.
bool MonthPlayer::Feed(int32_t item, int32_t expLeft, int32_t price, const char* what,
                       void (NetLocalSvr::*raise)(int64_t, bool, const IOfflineServer::Uids&,
                                                  const IOfflineServer::Materials&,
                                                  const IOfflineServer::Done&),
                       int64_t uid) {
  // Rounds up, so that the last piece may overshoot: 250 experience left at 100 a piece needs 3.
  // Stock, gold and the limit of one request may lower that; with 120 to spare and a price of 50
  // it becomes 2. A negative Spare gives no positive count, and nothing is asked.
  const int32_t worth = Rows().FindItem(item)->Value;
  const auto count =
      static_cast<int32_t>(std::min<int64_t>({(expLeft + worth - 1) / worth, items(item),
                                              Spare() / std::max(price, 1), CurrentGameConfig().MatCount}));
  return count > 0 && Ask(what, raise, uid, true, IOfflineServer::Uids(), some(item, count));
}

bool MonthPlayer::GrowWeapon() {
  const CharData& hero = Hero();
  Shared<WeaponData> best;
  // The highest grade wins, then the most awakenings. On a tie the first in the list stays, which
  // keeps the hero from swapping equal weapons.
  for (const auto& weapon : account().WeaponList)
    if (weapon->TableData->CharacterID == hero.TableID &&
        (!best ||
         std::pair(weapon->TableData->Grade, weapon->Wake) > std::pair(best->TableData->Grade, best->Wake)))
      best = weapon;
  if (!best) return false;
  if (best->WeaponUID != hero.EquipWeaponUID)
    Ask("another weapon", &NetLocalSvr::Proc_WeaponCharEquip, hero_, best->WeaponUID, int64_t{0}, 0, 0);
  // At the top level feeding has no use, so it is awakening or nothing.
  if (GameSupport::IsMaxLevelWeapon(*best))
    return Ask("a weapon's awakening", &NetLocalSvr::Proc_ReqWakeWeapon, best->WeaponUID);
  return Feed(kWhetstone, GameSupport::GetRemainWeaponExpToMaxLevel(*best),
              CurrentGameConfig().WeaponLevelupCostByLevel * best->Level, "a weapon's level",
              &NetLocalSvr::Proc_ReqLvUpWeapon, best->WeaponUID);
}

// Goes through the cards from the best down and raises the first that can be raised. Grow then
// calls it anew, with a fresh order.
bool MonthPlayer::GrowCards() {
  SharedList<CardData> cards = account().CardList;
  std::ranges::stable_sort(cards, [](const auto& a, const auto& b) {
    return std::pair(a->TableData->Grade, a->Wake) > std::pair(b->TableData->Grade, b->Wake);
  });
  std::set<int32_t> kinds;
  for (const auto& card : cards) {
    // The number of kinds seen before this card is its slot. With cards A, A and B, the first A
    // gets slot 0, the second is skipped as a duplicate and B gets slot 1.
    const auto slot = static_cast<int32_t>(kinds.size());
    if (slot == std::ssize(Hero().EquipCard)) return false;
    if (!kinds.insert(card->TableID).second) continue;
    // A card that the hero already carries stays where it is, and one that is in use elsewhere
    // isn't taken away.
    if (!Hero().IsEquipCard(card->CardUID) && GameSupport::IsFreeCard(*card))
      Ask("another card", &NetLocalSvr::Proc_CardCharEquip, card->CardUID, hero_, slot);
    const bool grew = GameSupport::IsMaxLevelCard(*card)
                          ? Ask("a card's awakening", &NetLocalSvr::Proc_ReqWakeCard, card->CardUID)
                          : Feed(kPage, GameSupport::GetRemainCardExpToMaxLevel(*card),
                                 CurrentGameConfig().CardLevelupCostByLevel * card->Level, "a card's level",
                                 &NetLocalSvr::Proc_ReqLvUpCard, card->CardUID);
    if (grew) return true;
  }
  return false;
}

// --- What else there is to do

void MonthPlayer::Claim() {
  // Takes the first mail until none is left. A refusal has to end the loop, or the same mail would
  // be asked for forever.
  while (!account().MailList.empty()) {
    const auto uid = static_cast<int64_t>(account().MailList.front()->MailUID);
    if (!Ask("mail", &NetLocalSvr::Proc_ReqMailTakeProductList, IOfflineServer::Uids{uid})) break;
  }
  // Collects anew after each request, so that goals which the last rewards completed are taken in
  // the same visit.
  for (IOfflineServer::Ids reached;; reached.clear()) {
    for (const auto& goal : account().AchieveList)
      if (goal->TableData && GameSupport::IsAchievementComplete(*goal)) reached.push_back(goal->GroupID);
    if (reached.empty() || !Ask("achievements", &NetLocalSvr::Proc_ReqRewardTakeAchieve, reached)) break;
  }
  if (const auto weekly = GameSupport::GetPossibleWeeklyRewards(); !weekly.empty())
    Ask("a week's missions", &NetLocalSvr::Proc_ReqRewardWeekMission, weekly);
  // Missions come before the passes, so that whatever they add to a pass can be taken right after.
  IOfflineServer::Ids missions;
  for (const auto& mission : account().PassMissionData)
    if (GameSupport::CanTakePassMission(*mission)) missions.push_back(mission->PassMissionID);
  if (!missions.empty()) Ask("a pass's missions", &NetLocalSvr::Proc_ReqRewardPassMission, missions);
  for (const auto& pass : account().UserData->PassSetDataList) {
    const auto waiting =
        GameSupport::GetPassTrack(static_cast<ePassSystemType>(pass->PassID), false).Waiting();
    if (!waiting.empty())
      Ask("passes", &NetLocalSvr::Proc_ReqRewardPass, pass->PassID, waiting.back()->Value, 0);
  }
}

void MonthPlayer::Shop() {
  constexpr int32_t kFreeWish = 7, kTenWishesForGold = 8, kWishByTicket = 9, kStoryByTicket = 11;
  constexpr int64_t kRich = 12'000;  // gold
  // A refusal, as when it was already taken, does no harm, so no check comes first.
  Ask("the day's free wish", &NetLocalSvr::Proc_Purchase, kFreeWish, false, 1);
  while (items(kWish) > 0 && Ask("a wish", &NetLocalSvr::Proc_Purchase, kWishByTicket, false, 1)) continue;
  while (items(kStoryWish) > 0 &&
         Ask("a story's wish", &NetLocalSvr::Proc_Purchase, kStoryByTicket, false, 1))
    continue;
  for (const auto& offer : Rows().Stores)
    if (offer.ProductType == toNumber(eREWARDTYPE::CHAR) &&
        Ask("a new hero", &NetLocalSvr::Proc_Purchase, offer.ID, false, 1))
      std::cout << "  day " << day_ + 1 << ": met hero " << offer.ProductIndex << '\n';
  // Things for the room must leave at least as much again for growth: one for 3000 is bought only
  // with more than 6000 to spare.
  for (const auto& offer : Rows().StoreRooms)
    if (Spare() > 2 * offer.PurchaseValue)
      Ask("a thing for the room", &NetLocalSvr::Proc_RoomPurchase, offer.ID);
  while (Spare() > kRich && Ask("wishes for gold", &NetLocalSvr::Proc_Purchase, kTenWishesForGold, false, 1))
    continue;
  // Spare isn't asked, as these offers cost no gold. Cheaper ones are passed over, so the coins
  // are saved for those from 150 up.
  for (const auto& offer : Rows().Stores) {  // weapons and cards for the arena's coins
    const bool isForCoins = offer.PurchaseType == toNumber(eREWARDTYPE::GOODS) &&
                            offer.PurchaseIndex == toNumber(eGOODSTYPE::BATTLECOIN);
    if (isForCoins && offer.PurchaseValue >= 150)
      Ask("the arena's store", &NetLocalSvr::Proc_Purchase, offer.ID, false, 1);
  }
}

void MonthPlayer::Town() {
  constexpr int32_t kYard = 1, kStudy = 2, kSmithy = 3, kApothecary = 6, kDewRecipe = 9, kOilRecipe = 1;
  for (const int32_t place : {kYard, kSmithy, kStudy, kApothecary}) {
    const auto building = account().GetFacilityData(place);
    if (!building) continue;
    // Finished work is fetched first, then a higher level is tried, and new work begins last. Each
    // request may be refused without stopping the others.
    Ask("a building's end", &NetLocalSvr::Proc_ReqFacilityComplete, place, 0, uint8_t{0});
    Ask("a building", &NetLocalSvr::Proc_ReqFacilityUpgrade, place);
    // Level 0 is a place not yet built, which can't be given any work.
    if (building->Level < 1) continue;
    if (place == kSmithy)
      Ask("the smithy's weapon", &NetLocalSvr::Proc_FacilityItemEquip, place, Hero().EquipWeaponUID, 1);
    // Dew is made from level 3 on while fewer than 30 are held, twice the 15 at which Source stops
    // looking for it.
    if (place == kApothecary)
      Ask("a recipe", &NetLocalSvr::Proc_FacilityItemEquip, place,
          int64_t{building->Level >= 3 && items(kDew) < 30 ? kDewRecipe : kOilRecipe}, 1);
    Ask("a building's work", &NetLocalSvr::Proc_ReqFacilityOperation, place, hero_, 1,
        std::vector<int64_t>{});
  }
}

void MonthPlayer::SendCards() {
  Ask("a place for missions", &NetLocalSvr::Proc_ReqDispatchOpen,
      static_cast<int32_t>(account().Dispatches.size()) + 1);
  // Walks over a copy, as the requests may change the account's list meanwhile. The copy shares
  // its entries, so what a request changes in a place is seen here.
  for (const auto& place : SharedList<Dispatch>(account().Dispatches)) {
    if (GameSupport::IsDispatchAway(*place) && place->EndTime <= clock::localNow())
      Ask("cards' missions", &NetLocalSvr::Proc_ReqDispatchOperConfirm, place->TableID);
    // Asked again after the confirmation: a place that is back can be filled at once, while one
    // still on its way is left alone.
    if (GameSupport::IsDispatchAway(*place)) continue;
    // If the places can't all be filled, the cards chosen so far are let go, so that they are free
    // for the next mission.
    if (GameSupport::FillDispatch(*place) != GameSupport::DispatchLack::None) {
      GameSupport::ClearDispatch(*place);
      continue;
    }
    IOfflineServer::Uids cards;
    for (const int32_t position : GameSupport::GetDispatchPositions(*place->TableData))
      cards.push_back(GameSupport::GetDispatchCard(*place, position)->CardUID);
    Ask("sending cards", &NetLocalSvr::Proc_ReqDispatchOper, place->TableID, cards);
  }
}

void MonthPlayer::Befriend() {
  for (const auto& hero : SharedList<CharData>(account().CharList))
    for (const auto& gift : SharedList<ItemData>(account().ItemList)) {
      if (!GameSupport::IsGift(*gift) || hero->FavorPreCnt < 1) continue;
      // A separate copy, because its count is changed: with 5 held and 3 presents left for the
      // hero it becomes 3. Writing to the gift itself would change the account's stack.
      const auto given = std::make_shared<ItemData>(*gift);
      given->Count = std::min(gift->Count, hero->FavorPreCnt);
      Ask("presents", &NetLocalSvr::Proc_GivePresentChar, hero->CUID, SharedList<ItemData>{given});
    }
}

void MonthPlayer::Arena() {
  // Arena games aren't fought but drawn: numbers 0 to 59 of 100 are wins.
  constexpr int32_t kWonOf100 = 60, kWon = 0, kLost = 3;
  if (account().UserData->Level < CurrentGameConfig().ArenaOpenRank) return;
  if (!Ask("a season", &NetLocalSvr::Proc_ReqArenaSeasonPlay)) return;
  while (has(eGOODSTYPE::BP) > 0) {
    device().Proc_ReqArenaGameStart({}, false, nobody());
    if (!Ask("the arena", &NetLocalSvr::Proc_ReqArenaGameEnd,
             random::below(0, 100) < kWonOf100 ? kWon : kLost))
      return;
    seconds_ += 60;
  }
}

// The stored time is the one from which the next game may be played, so a later time than now
// means waiting. The game is reported as finished without a fight and counts two minutes.
void MonthPlayer::Games() {
  const auto* game = GameSupport::GetNextSpecialModeStage();
  if (!game || account().UserData->LastPlaySpecialModeTime > GameSupport::GetCurrentServerTime()) return;
  Ask("mini-games", &NetLocalSvr::Proc_ReqStageEnd, game->ID, hero_, 90'000, 10, 2, true, true, true);
  seconds_ += 120;
}

// The hero changes only at the top level of the highest grade. The first in the list with a lower
// level follows; if there is none, the old one stays. The account's main hero has to change along
// with hero_.
void MonthPlayer::ChooseHero() {
  if (Hero().Level < GameSupport::GetCharMaxLevel(CurrentGameConfig().CharMaxGrade)) return;
  const auto next = std::ranges::find_if(account().CharList,
                                         [this](const auto& other) { return other->Level < Hero().Level; });
  if (next == account().CharList.end()) return;
  hero_ = (*next)->CUID;
  account().UserData->MainCharUID = hero_;
  std::cout << "  day " << day_ + 1 << ": now with hero " << Hero().TableID << '\n';
}
