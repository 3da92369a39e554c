// What the lobby server does with the arena and its tower. There are neighbours, who are ranked, fight, and
// lend their heroes to everybody.

#include <bit>
#include <set>

#include "core/CurrentGameConfig.h"
#include "engine/math/random.h"
#include "engine/time/clock.h"
#include "offline/arena_answers.h"
#include "rules/arena_season.h"
#include "rules/arena_teams.h"
#include "server/TestServer.h"
#include "server/accounts.h"
#include "state/packet_time.h"

namespace {

using Detail = PktInfoArenaDetail;
using Global = GlobalC2S::Common;

// A made-up opponent. ArenaRankingOf turns each into a full team and ranks it by score beside the
// real players, Neighbours offers them as friends, and floor goes no further than that friend
// list. A hero number without a row in the character table leaves its place empty.
struct Neighbour {
  uint64_t uuid;
  const char* name;
  uint64_t score;
  uint8_t level;
  std::array<uint32_t, 3> heroes;
  uint32_t floor = 0;  // of the tower
};
// Their uuids must stay apart from those of the accounts, since SettleSeasons and
// ReqArenaEnemySearch tell players by uuid alone. ReqArenaEnemySearch needs at least three teams
// to choose from, and these ten make sure of it even when no player is ranked.
constexpr Neighbour kNeighbours[] = {
    {20001, "Berta", 2740, 30, {2, 1, 4}, 9}, {20002, "Anselm", 2310, 28, {1, 3, 2}, 6},
    {20003, "Oda", 1890, 27, {4, 2, 3}, 3},   {20004, "Till", 1620, 25, {3, 4, 1}},
    {20005, "Wanda", 1240, 22, {1, 2, 4}},    {20006, "Korbin", 960, 19, {0, 4, 2}},
    {20007, "Ida", 730, 16, {0, 3, 1}},       {20008, "Jost", 520, 13, {0, 1, 3}},
    {20009, "Lene", 340, 9, {0, 2, 1}},       {20010, "Piet", 180, 6, {0, 0, 2}}};

// --- Who they are

PktInfoConPosCharDetail::ComInfo ThingOf(int32_t tableId, uint8_t level) {
  PktInfoConPosCharDetail::ComInfo thing;
  thing.ID_ = static_cast<uint32_t>(tableId);
  thing.lv_ = level;
  thing.skilLv_ = 1;
  return thing;
}

// HeroOf equips just the passive skills whose Type has this value.
constexpr int32_t kSkillOfFights = 2;

// Builds a fighter from the tables, starting from its number, level and grade. Weapon and cards
// come from the tables even for a player's hero, so what the account has equipped doesn't show. An
// unknown number gives a default detail, which the callers use as an empty place.
PktInfoConPosCharDetail HeroOf(uint32_t hero, uint8_t level, uint8_t grade) {
  constexpr size_t kEquipped = 3;
  PktInfoConPosCharDetail detail;
  const auto* row = Tables().FindCharacter(static_cast<int32_t>(hero));
  if (!row) return detail;
  detail.charID_ = hero;
  detail.costumeID_ = static_cast<uint32_t>(row->InitCostume);
  detail.lv_ = level;
  detail.grade_ = grade;
  detail.wpns_[0].info_ = ThingOf(row->InitWeapon, level);
  const auto skills = Tables().FindAllCharacterSkillPassive(
      [row](const auto& skill) { return skill.CharacterID == row->ID && skill.Type == kSkillOfFights; });
  // A hero with fewer fitting skills fills fewer places. Each skill is told twice, as a bare
  // number in sklIDs_ and with its level in cskls_, and the two must agree.
  for (size_t i = 0; i < std::min(skills.size(), kEquipped); ++i) {
    detail.sklIDs_[i] = static_cast<uint32_t>(skills[i]->ID);
    PktInfoConPosCharDetail::CSkill& skill = detail.cskls_.emplace_back();
    skill.id_ = detail.sklIDs_[i];
    skill.lv_ = 1;
  }
  // The cards start at the hero's number and wrap around: hero 4 in a table of 5 cards gets rows
  // 4, 0, 1 and so on. The bound by the table's size keeps one hero's cards from repeating, and
  // with an empty table the loop never runs, so there is no division by zero.
  for (size_t i = 0; i < std::min(Tables().Cards.size(), detail.cards_.size()); ++i)
    detail.cards_[i].info_ = ThingOf(Tables().Cards[(hero + i) % Tables().Cards.size()].ID, level);
  return detail;
}

// The rank stays unset here, because it depends on everybody else. ArenaRankingOf fills it in
// after sorting.
Detail TeamOf(const Neighbour& neighbour) {
  constexpr uint8_t kGrade = 3;
  Detail team;
  PktInfoArenaUserSimple& user = team.userInfo_;
  user.uuid_ = neighbour.uuid;
  user.nickName_ = neighbour.name;
  user.score_ = neighbour.score;
  user.userLv_ = neighbour.level;
  user.markID_ = 1;
  // The power just follows the score: 2740 becomes 8220.
  user.teamPower_ = static_cast<uint32_t>(neighbour.score * 3);
  // A neighbour has three heroes, so charInfos_ must not have more places than that.
  for (size_t i = 0; i < team.charInfos_.size(); ++i)
    team.charInfos_[i] = HeroOf(neighbour.heroes[i], neighbour.level, kGrade);
  // The value is the place counted from 1, so that the badges can be told apart.
  for (size_t i = 0; i < std::min(team.badgeInfos_.size(), Tables().BadgeOpts.size()); ++i) {
    team.badgeInfos_[i].opt_[0].optID_ = static_cast<uint32_t>(Tables().BadgeOpts[i].OptionID);
    team.badgeInfos_[i].opt_[0].value_ = 1 + static_cast<uint32_t>(i);
  }
  return team;
}

// The same for a player, from the account as it is now. A place whose CUID matches none of the
// player's heroes stays empty; teamPower_ and the badges keep their defaults.
Detail TeamOf(Account& account) {
  Detail team;
  PktInfoArenaUserSimple& user = team.userInfo_;
  user.uuid_ = account.userInfo_.uuid_;
  user.nickName_ = account.userInfo_.nickName_;
  user.score_ = account.arena_.record_.nowScore_;
  user.userLv_ = account.userInfo_.expLv_.lv_;
  user.markID_ = account.userInfo_.markID_;
  for (size_t i = 0; i < team.charInfos_.size(); ++i)
    if (const auto* hero = Find(account.charInfo_, &PktInfoChar::cuid_, account.arena_.team_.CUIDs_[i]))
      team.charInfos_[i] = HeroOf(hero->tableID_, hero->lv_, hero->grade_);
  return team;
}

// As much of a team as the ranking and the search tell.
template <class Team>
Team Brief(const Detail& detail) {
  Team team;
  team.userInfo_ = detail.userInfo_;
  team.badgeInfos_ = detail.badgeInfos_;
  for (size_t i = 0; i < detail.charInfos_.size(); ++i) {
    const PktInfoConPosCharDetail& hero = detail.charInfos_[i];
    auto& told = team.charInfos_[i];
    told.charID_ = hero.charID_;
    told.costumeID_ = hero.costumeID_;
    told.charLv_ = hero.lv_;
    told.charGrade_ = hero.grade_;
    // Decided at compile time for each packet type. One without weapon_ skips these lines, so the
    // same template serves the ranking and the search.
    if constexpr (requires { told.weapon_; }) {
      told.weapon_ = hero.wpns_[0].info_;
      told.skillIDs_ = hero.sklIDs_;
      told.card_ = hero.cards_;
    }
  }
  return team;
}

// --- The season

// Of the season with that end, the best first. Players are ranked with their first match.
std::vector<Detail> ArenaRankingOf(const ServerWorld& world, PktInfoTime season) {
  // The neighbours belong to every season, so the list is never empty.
  std::vector<Detail> ranking;
  for (const Neighbour& neighbour : kNeighbours) ranking.push_back(TeamOf(neighbour));
  // lastRewardTime_ holds the end of the season the record belongs to, as ReqArenaSeasonPlay sets
  // it. A player who hasn't entered this season still has an older end there and is left out.
  for (const auto& [uuid, account] : world.accounts)
    if (account->arena_.record_.sr_TotalCnt_ > 0 &&
        account->arena_.record_.lastRewardTime_.time_ == season.time_)
      ranking.push_back(TeamOf(*account));
  // Stable, so with equal scores a neighbour stays ahead of a player, having been added first.
  std::ranges::stable_sort(ranking, std::greater(), [](const Detail& team) { return team.userInfo_.score_; });
  // The rank is cast to one byte, so it holds for up to 255 places.
  for (size_t i = 0; i < ranking.size(); ++i) ranking[i].userInfo_.rank_ = static_cast<uint8_t>(i + 1);
  return ranking;
}

// Whoever reaches a league plays for it, and stays below it unless most of those matches are won.
void PlayForLeague(PktInfoUserArenaRec& record, uint32_t league, bool isWon) {
  // Call this after the match has been counted in the record, with the league the player had
  // before it. With no series running, it starts one as soon as the grade has risen above that
  // league. During a series it notes the result and decides after the last match.
  const auto games = static_cast<uint8_t>(CurrentGameConfig().ArenaPromotionCnt);
  if (record.promotionRemainCnt_ == 0) {
    if (record.nowGradeID_ <= league) return;
    // The grade is put back until the series is over. The match that reached the new league
    // doesn't count towards the series.
    record.nowGradeID_ = league;
    record.promotionRemainCnt_ = games;
    record.promotionWinCnt_ = 0;
    return;
  }
  // Whatever the score says meanwhile, the player stays in the old league during the series.
  record.nowGradeID_ = league;
  // One bit for each match, in the order played. With 3 games the remaining count runs 3, 2, 1 and
  // the bits are 0, 1, 2, so this must come before the count goes down.
  if (isWon) record.promotionWinCnt_ |= static_cast<uint8_t>(1 << (games - record.promotionRemainCnt_));
  const auto* next = Tables().FindArenaGrade(static_cast<int32_t>(league) + 1);
  if (--record.promotionRemainCnt_ > 0 || !next) return;
  // More than half must be won: 2 of 3 will do, as 4 > 3, but 2 of 4 won't, as 4 > 4 is false.
  const bool isPromoted = 2 * std::popcount(record.promotionWinCnt_) > games;
  const auto score = static_cast<int64_t>(record.nowScore_);
  // Suppose the next league needs 1000. After a won series a score of 980 is lifted to 1000 and
  // 1030 stays; after a lost one either becomes 999, so the player has to reach the league again.
  SetArenaScore(record, isPromoted ? std::max<int64_t>(next->ReqScore, score) : next->ReqScore - 1);
}

// A league without a row in the table makes the search free.
int32_t SearchPrice(const Account& account) {
  const auto* league = Tables().FindArenaGrade(static_cast<int32_t>(account.arena_.record_.nowGradeID_));
  return league ? league->MatchPrice : 0;
}

}  // namespace

// A season ends on day 0 of the week at the hour ArenaEndTime, in UTC, and a pause of
// ArenaEndResultHour hours follows. The pause has to be over by midnight, because from day 1 on
// the next week's end is reckoned.
PktInfoArenaSeasonTime SeasonOfThisWeek() {
  constexpr int32_t kWeek = 7;
  const GameConfig& config = CurrentGameConfig();
  const DateTime now = clock::utcNow();
  // On day 3 this is (7 - 3) % 7 = 4 days ahead. The outer remainder makes day 0 give 0 instead of
  // 7, so the last day still belongs to its own season.
  DateTime end = now.date().addDays((kWeek - now.dayOfWeek()) % kWeek).addHours(config.ArenaEndTime);
  // The end moves on a week when the pause is over, not when it begins. With an end at 10 and a
  // pause of 2 hours, 11 o'clock still shows the old season as ended, and at 12 the new one runs.
  if (end.addHours(config.ArenaEndResultHour) <= now) end = end.addDays(kWeek);
  PktInfoArenaSeasonTime season;
  season.endTime_ = ToPktTime(end);
  season.nextStartTime_ = ToPktTime(end.addHours(config.ArenaEndResultHour));
  season.seasonState_ =
      toNumber(now < end ? PktInfoArenaSeasonTime::STATE::START : PktInfoArenaSeasonTime::STATE::END);
  return season;
}

// Notes for each season that is over who came in at a rewarded place. It must run before any
// record of that season is reset, since the ranking is made from those records; ReqArenaSeasonPlay
// therefore calls it first, for all accounts at once.
void SettleSeasons(ServerWorld& world) {
  std::set<uint64_t> ends;
  for (const auto& [uuid, account] : world.accounts)
    ends.insert(account->arena_.record_.lastRewardTime_.time_);
  // The set yields the ends in ascending order and each once, so settledSeason moves forward and
  // no season is settled twice. The 0 of accounts that never entered is skipped by the first
  // comparison.
  for (const uint64_t end : ends) {
    if (end <= world.settledSeason.time_ || end > ServerTime().time_) continue;
    world.settledSeason.time_ = end;
    const std::vector<Detail> ranking = ArenaRankingOf(world, world.settledSeason);
    for (size_t i = 0; i < ranking.size(); ++i) {
      const auto player = world.accounts.find(ranking[i].userInfo_.uuid_);
      const auto place = static_cast<int32_t>(i) + 1;
      // Neighbours have no account and drop out here. A place without a reward of its own isn't
      // noted, so exSeasonRank_ stays as it was and a 0 there lets ReqArenaSeasonPlay pay by
      // league.
      if (player != world.accounts.end() && GameSupport::FindArenaReward(eArenaRewardType::RANK, place))
        player->second->arena_.record_.exSeasonRank_ = static_cast<uint8_t>(place);
    }
  }
}

// Enters the player into the running season. The first call in a new season pays for the old one
// by mail and starts a fresh record; later calls in that season just return the record. During the
// pause it refuses.
void LobbyServer::ReqArenaSeasonPlay(Client& client) {
  const GameConfig& config = CurrentGameConfig();
  const PktInfoArenaSeasonTime season = SeasonOfThisWeek();
  if (season.seasonState_ != 0) return Refuse(client, Global::ReqArenaSeasonPlay);
  SettleSeasons(world);
  PktInfoUserArenaRec& record = client.account->arena_.record_;
  if (record.lastRewardTime_.time_ != season.endTime_.time_) {
    const bool isFirst = record.lastRewardTime_.time_ == 0;
    // A noted place goes before the league, so a player gets one of the two rewards and never
    // both.
    const auto* reward =
        record.exSeasonRank_ == 0
            ? GameSupport::FindArenaReward(eArenaRewardType::GRADE, static_cast<int32_t>(record.nowGradeID_))
            : GameSupport::FindArenaReward(eArenaRewardType::RANK, record.exSeasonRank_);
    // A first entry has no season behind it, so the reward found above isn't sent.
    if (!isFirst)
      for (const auto* thing : GameSupport::GetArenaRewardThings(reward)) {
        PktInfoProductOne product;
        product.type_ = eREWARDTYPE{static_cast<uint8_t>(thing->ProductType)};
        product.index_ = static_cast<uint32_t>(thing->ProductIndex);
        product.value_ = static_cast<uint32_t>(thing->ProductValue);
        AddMail(world, *client.account, toNumber(eMailType::ArenaReward), 0, product);
      }
    // The score has to be read before the reset, which wipes it together with the rank that was
    // just paid for.
    const auto last = static_cast<int64_t>(record.nowScore_);
    record = {};
    record.lastRewardTime_ = season.endTime_;
    // A newcomer starts from the fixed score. Others carry theirs over with a deduction: 1200 with
    // an ArenaSubScore of 200 becomes 1000.
    SetArenaScore(record, isFirst ? config.ArenaInitScore : last - config.ArenaSubScore);
  }
  global.AckArenaSeasonPlay(client.host, record);
}

void LobbyServer::ReqArenaRankingList(Client& client, uint64_t /*known*/) {
  PktInfoArenaRankList list;
  for (const Detail& team : ArenaRankingOf(world, SeasonOfThisWeek().endTime_)) {
    list.infos_.push_back(Brief<PktInfoArenaSimple>(team));
    // Not a clock but a running number made from the scores in order, so it changes when they do:
    // from 0, the scores 5 and 3 give 5 * 31 + 3 = 158.
    list.updateTM_ = list.updateTM_ * 31 + team.userInfo_.score_;
  }
  list.userExSeasonRank_ = client.account->arena_.record_.exSeasonRank_;
  global.AckArenaRankingList(client.host, list);
}

// Finds just those in the current ranking, so a player without a match this season is refused.
void LobbyServer::ReqArenaRankerDetail(Client& client, uint64_t uuid) {
  const std::vector<Detail> ranking = ArenaRankingOf(world, SeasonOfThisWeek().endTime_);
  const auto ranker =
      std::ranges::find(ranking, uuid, [](const Detail& team) { return team.userInfo_.uuid_; });
  if (ranker == ranking.end()) return Refuse(client, Global::ReqArenaRankerDetail);
  global.AckArenaRankerDetail(client.host, *ranker);
}

// --- Matches

// One of those whose score is near.
void LobbyServer::ReqArenaEnemySearch(Client& client) {
  constexpr size_t kNear = 3;
  Account& account = *client.account;
  uint64_t& gold = Goods(account, eGOODSTYPE::GOLD);
  const auto price = static_cast<uint64_t>(SearchPrice(account));
  // The amounts are unsigned, so this check must come before the price is taken off, or the gold
  // would wrap around to a huge number.
  if (gold < price) return Refuse(client, Global::ReqArenaEnemySearch);
  std::vector<Detail> others = ArenaRankingOf(world, SeasonOfThisWeek().endTime_);
  std::erase_if(others, [&](const Detail& team) { return team.userInfo_.uuid_ == account.userInfo_.uuid_; });
  const auto score = static_cast<int64_t>(account.arena_.record_.nowScore_);
  // With a score of 1000 and no other players, Korbin (40 away), Wanda (240) and Ida (270) come
  // first, and one of them is drawn. Both scores are signed before the subtraction, because an
  // unsigned difference would wrap for anyone below the player.
  std::ranges::stable_sort(others, {}, [score](const Detail& team) {
    return std::abs(static_cast<int64_t>(team.userInfo_.score_) - score);
  });
  PktInfoArenaSearchEnemyAck found;
  found.enemyInfo_ = Brief<PktinfoArenaEnemy>(others[static_cast<size_t>(random::below(0, kNear))]);
  found.userGold_ = gold -= price;
  global.AckArenaEnemySearch(client.host, found);
}

// Checks gold, tickets and helping items together before taking any of them, so a refused start
// costs nothing. What it leaves in world.matches is needed by ReqArenaGameEnd.
void LobbyServer::ReqArenaGameStart(Client& client, const std::shared_ptr<PktInfoArenaGameStartReq>& start) {
  Account& account = *client.account;
  const GameConfig& config = CurrentGameConfig();
  uint64_t& gold = Goods(account, eGOODSTYPE::GOLD);
  // Tickets are brought up to date before the balance is compared with the cost.
  RecoverTickets(account);
  uint64_t& tickets = Goods(account, eGOODSTYPE::BP);
  const auto price = static_cast<uint64_t>(start->useBattleCoinBuff_ ? config.ArenaCoinBuffPrice : 0);
  const auto cost = static_cast<uint64_t>(config.ArenaUseBP);
  std::vector<PktInfoItemCnt::Piece> helps(start->useItemUIDs_.size());
  for (size_t i = 0; i < helps.size(); ++i) {
    helps[i].uid_ = start->useItemUIDs_[i];
    helps[i].cnt_ = 1;
  }
  if (gold < price || tickets < cost || !HasItems(account, helps))
    return Refuse(client, Global::ReqArenaGameStart);

  PktInfoUpdateTicketUserNoti paid;
  paid.ticketType_ = eGOODSTYPE::BP;
  paid.resultTicket_ = tickets -= cost;
  paid.nextTime_ = account.userInfo_.BPNextTM_;
  global.NotiUpdateTicket(client.host, paid);

  PktInfoArenaGameStartAck match;
  for (uint8_t& byte : match.certifyKey_.bytes) byte = static_cast<uint8_t>(random::below(0, 256));
  for (const uint64_t uid : start->useItemUIDs_)
    match.useItemInfos_.infos_.push_back(TakeItems(account, uid, 1));
  match.userGold_ = gold -= price;
  // One open match for each player: a new start replaces the last one, whose key then no longer
  // fits. The coin buff is kept here because the end of the match pays by it.
  world.matches[account.userInfo_.uuid_] = {match.certifyKey_, start->useBattleCoinBuff_};
  global.AckArenaGameStart(client.host, match);
}

void LobbyServer::ReqArenaGameEnd(Client& client, const std::shared_ptr<PktInfoArenaGameEndReq>& end) {
  Account& account = *client.account;
  // Taking the entry out means that a match can end once. It is gone even if the request is then
  // refused, for example for a wrong key.
  const auto played = world.matches.extract(account.userInfo_.uuid_);
  // The test for empty has to come first, as an empty node has no mapped value to read.
  if (played.empty() || played.mapped().key != end->certifyKey_ ||
      end->result_ >= toNumber(PktInfoArenaGameEndReq::eRESULT::MAX_))
    return Refuse(client, Global::ReqArenaGameEnd);
  PktInfoUserArenaRec& record = account.arena_.record_;
  // Read before the match is counted, because PlayForLeague compares the league before with the
  // grade after. Any result above 0 is a win for it.
  const uint32_t league = record.nowGradeID_;
  CountArenaMatch(record, end->result_);
  PlayForLeague(record, league, end->result_ > 0);
  Goods(account, eGOODSTYPE::BATTLECOIN) +=
      static_cast<uint64_t>(GetArenaCoins(end->result_, played.mapped().hasCoinBuff));
  PktInfoArenaGameEndAck answer;
  answer.record_ = record;
  answer.userGoods_ = account.goodsInfo_;
  global.AckArenaGameEnd(client.host, answer);
}

// --- Friends

PktInfoFriend Neighbours() {
  // The marks run from 1 to 4 by uuid: 20001 % 4 is 1 and gives mark 2, 20004 gives mark 1.
  constexpr uint64_t kMarks = 4;
  PktInfoFriend all;
  for (const Neighbour& neighbour : kNeighbours) {
    PktInfoFriend::Piece& piece = all.infos_.emplace_back();
    piece.info_.uuid_ = neighbour.uuid;
    piece.info_.nickName_ = neighbour.name;
    piece.info_.rank_ = neighbour.level;
    piece.info_.mark_ = static_cast<uint32_t>(1 + neighbour.uuid % kMarks);
    piece.info_.arenaTWID_ = neighbour.floor;
    piece.arena_ = true;
  }
  return all;
}

// Walks the neighbours rather than the request, so the answer is in their order, an uuid asked for
// twice is answered once, and unknown ones are passed over.
void LobbyServer::ReqCommunityUserArenaInfoGet(Client& client,
                                               const std::shared_ptr<PktInfoCommuUserArenaInfoReq>& wanted) {
  PktInfoCommuUserArenaInfoAck teams;
  for (const Neighbour& neighbour : kNeighbours)
    if (std::ranges::find(wanted->uids_.uids_, neighbour.uuid) != wanted->uids_.uids_.end())
      teams.infos_.push_back(TeamOf(neighbour));
  lobby.AckCommunityUserArenaInfoGet(client.host, teams);
}

// --- The tower. The floors open one after another, and each pays once.

void LobbyServer::ReqSetArenaTowerTeam(Client& client, const std::shared_ptr<PktInfoUserArenaTeam>& team) {
  if (!IsTeam(*client.account, *team)) return Refuse(client, Global::ReqSetArenaTowerTeam);
  client.account->arenaTower_.team_ = *team;
  global.AckSetArenaTowerTeam(client.host, *team);
}

void LobbyServer::ReqArenaTowerGameStart(Client& client,
                                         const std::shared_ptr<PktInfoArenaTowerGameStartReq>& start) {
  Account& account = *client.account;
  const uint32_t highest = account.arenaTower_.info_.claerID_;
  const auto* bell = Find(account.items_.infos_, &PktInfoItem::Piece::tableID_,
                          static_cast<uint32_t>(GameSupport::kFriendsBell));
  // With floor 4 as the highest cleared, floors up to 5 may be started and 6 is refused. Cleared
  // floors stay open. A friend's hero needs at least one stack of bells.
  if (!Tables().FindArenaTower(static_cast<int32_t>(start->towerID_)) || start->towerID_ > highest + 1 ||
      (start->useCommuUuid_ != 0 && !bell))
    return Refuse(client, Global::ReqArenaTowerGameStart);
  world.floors[account.userInfo_.uuid_] = start->towerID_;
  PktInfoArenaTowerGameStartAck answer;
  answer.towerID_ = start->towerID_;
  answer.useCommuUuid_ = start->useCommuUuid_;
  if (start->useCommuUuid_ != 0) {
    const auto price = static_cast<uint32_t>(CurrentGameConfig().FriendCharUseItemCnt);
    // Takes what is there up to the price: with 2 bells and a price of 3, both go and the floor
    // starts.
    answer.useItem_.infos_ = {TakeItems(account, bell->itemUID_, std::min<uint32_t>(bell->cnt_, price))};
  }
  global.AckArenaTowerGameStart(client.host, answer);
}

void LobbyServer::ReqArenaTowerGameEnd(Client& client,
                                       const std::shared_ptr<PktInfoArenaTowerGameEndReq>& end) {
  Account& account = *client.account;
  // The floor comes from the start, not from the end request, and one start allows one end.
  const auto played = world.floors.extract(account.userInfo_.uuid_);
  if (played.empty()) return Refuse(client, GlobalC2S::Common::ReqArenaTowerGameEnd);
  uint32_t& highest = account.arenaTower_.info_.claerID_;
  Gift gift(world, account);
  // A floor that was cleared before adds nothing to the gift, so replaying it pays nothing.
  // highest is a reference, so setting it also updates the account that the answer copies.
  if (end->successFlag_ && played.mapped() > highest) {
    highest = played.mapped();
    // The row can be used without a check because ReqArenaTowerGameStart refuses floors that have
    // none.
    const auto& floor = *Tables().FindArenaTower(static_cast<int32_t>(highest));
    gift.Add(eREWARDTYPE{static_cast<uint8_t>(floor.RewardType)}, floor.RewardIndex, floor.RewardValue);
  }
  PktInfoArenaTowerGameEndAck answer;
  answer.products_ = gift.Pack();
  answer.info_ = account.arenaTower_;
  global.AckArenaTowerGameEnd(client.host, answer);
}
