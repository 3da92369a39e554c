// The faction event of the test server. Its neighbours gather points, too; a player has as many as things of
// the event.

#include "rules/missions.h"
#include "server/TestServer.h"
#include "server/accounts.h"
#include "state/GameInfo.h"

namespace {

using Contest = GameTable::InfluenceMissionSet::Param;
using Faction = GameTable::InfluenceInfo::Param;
using Mission = GameTable::InfluenceMission::Param;
using Tier = GameTable::InfluenceRank::Param;
using Target = PktInfoMission::Influ::TARGET;

// An empty table of mission sets means no event, and then the rules aren't asked at all. TotalsOf
// and FactionMissionsOfToday both take null as "no event" and answer with an object that is not
// filled in.
const Contest* EventOfToday() {
  return Tables().InfluenceMissionSets.empty() ? nullptr : GameSupport::GetCurrentInfluenceMissionSet(true);
}

// The order by No is what gives a mission its index: place i in this list is val_[i] in the
// account and bit i in rwdFlag_. Counting, rewarding and setting up all go through here, so a
// change of order would shift the progress already stored.
std::vector<const Mission*> MissionsOf(uint32_t group) {
  auto missions = Tables().FindAllInfluenceMission(
      [=](const Mission& mission) { return mission.GroupID == static_cast<int32_t>(group); });
  std::ranges::stable_sort(missions, {}, [](const Mission* mission) { return mission->No; });
  return missions;
}

// Both group and number have to match. Null means that the group has no such faction, which is how
// ReqInfluenceChoice turns down a wrong choice.
const Faction* FactionOf(uint32_t group, uint32_t number) {
  return Tables().FindInfluenceInfo([=](const Faction& faction) {
    return faction.GroupID == static_cast<int32_t>(group) && faction.No == static_cast<int32_t>(number);
  });
}

// Points aren't kept on their own: they are the size of the stack of the event's item. The event
// is the one the account has stored, not the one of today, and an unknown event or a missing stack
// counts as 0.
uint64_t PointsOf(Account& account) {
  const Contest* event =
      Tables().FindInfluenceMissionSet(static_cast<int32_t>(account.mission_.influ_.groupID_));
  const auto* stack = event ? Find(account.items_.infos_, &PktInfoItem::Piece::tableID_,
                                   static_cast<uint32_t>(event->EventItemID))
                            : nullptr;
  return stack ? stack->cnt_ : 0;
}

PktInfoInfluence TotalsOf(const ServerWorld& world) {
  PktInfoInfluence totals;
  const Contest* event = EventOfToday();
  if (!event) return totals;
  // What a faction has before any player adds to it. It grows by 176,900 with each faction in
  // turn: the first starts at 3,012,200, the second at 3,189,100, the third at 3,366,000.
  uint64_t neighbours = 3'012'200;
  for (const Faction* faction :
       Tables().FindAllInfluenceInfo([=](const Faction& f) { return f.GroupID == event->ID; })) {
    PktInfoInfluence::Piece& piece = totals.infos_.emplace_back();
    piece.influID_ = static_cast<uint32_t>(faction->No);
    piece.point_ = neighbours;
    piece.userCnt_ = 100;
    neighbours += 176'900;
    // Players come on top of the neighbours. With two accounts of 10 and 25 points in the first
    // faction, it gets 3,012,235 points and 102 users.
    for (const auto& [uuid, account] : world.accounts)
      if (account->mission_.influ_.influID_ == piece.influID_) {
        piece.point_ += PointsOf(*account);
        ++piece.userCnt_;
      }
    // This field carries the sum over the factions of the event. TargetAt reads it as the progress
    // towards the common rewards, so it has to be added up after the players' points are in.
    totals.idInRankTbl_ += piece.point_;
  }
  return totals;
}

// One list holds the neighbours and every account that has chosen a faction, whichever it is. The
// uuid only decides whose place goes into nowRank_.
PktInfoRankInfluence RankingFor(const ServerWorld& world, uint64_t uuid) {
  constexpr std::pair<const char*, uint32_t> kNeighbours[] = {{"Oda", 60}, {"Berta", 14}, {"Anselm", 3}};
  PktInfoRankInfluence ranking;
  // The time isn't a real one: it is 1 plus all points in the list, so it moves on as soon as
  // somebody gains points. The neighbours alone make 1 + 60 + 14 + 3 = 78, and a player with 20
  // points makes it 98.
  ranking.lastUpTM_.time_ = 1;
  const auto add = [&](const std::string& name, uint64_t who, uint64_t points, uint8_t level) {
    PktInfoRankInfluence::Piece& user = ranking.infos_.emplace_back();
    user.name_.str_ = name;
    user.uuid_ = who;
    user.influPT_ = static_cast<uint32_t>(points);
    user.mark_ = 1;
    user.lv_ = level;
    ranking.lastUpTM_.time_ += points;
  };
  // The points of a neighbour serve as the uuid, too, and all neighbours are level 30.
  for (const auto& [name, points] : kNeighbours) add(name, points, points, 30);
  for (const auto& [who, account] : world.accounts)
    if (account->mission_.influ_.influID_ != 0)
      add(account->userInfo_.nickName_, who, PointsOf(*account), account->userInfo_.expLv_.lv_);
  // Most points first. The sort is stable and neighbours were added before accounts, so a player
  // with 14 points comes after Berta and is third.
  std::ranges::stable_sort(ranking.infos_, std::greater(), &PktInfoRankInfluence::Piece::influPT_);
  for (size_t i = 0; i < ranking.infos_.size(); ++i) {
    ranking.infos_[i].rank_ = static_cast<uint8_t>(i + 1);
    // Who isn't in the list, such as a player without a faction, keeps the nowRank_ the object was
    // made with.
    if (ranking.infos_[i].uuid_ == uuid) ranking.nowRank_ = ranking.infos_[i].rank_;
  }
  // RewardValue is the last rank that a tier covers. With tiers up to 1, 3 and 10 in ascending
  // order, rank 2 belongs to the one up to 3.
  const Tier* tier =
      Tables().FindInfluenceRank([&](const Tier& t) { return t.RewardValue >= ranking.nowRank_; });
  // Rank 0 would satisfy the search above with any tier whose RewardValue isn't negative, so it is
  // ruled out here and gets none.
  if (tier && ranking.nowRank_ != 0) ranking.idInRankTbl_ = static_cast<uint32_t>(tier->RewardOrder);
  return ranking;
}

// The reward behind a bit, when it was reached.
const GameTable::Random::Param* TargetAt(const ServerWorld& world, Account& account, uint8_t bit) {
  const PktInfoMission::Influ& own = account.mission_.influ_;
  const Contest* event = Tables().FindInfluenceMissionSet(static_cast<int32_t>(own.groupID_));
  const Faction* faction = FactionOf(own.groupID_, own.influID_);
  // Null stands for every reason not to give: no event, no faction, a bit past the targets, no row
  // for it or too few points. The caller can't tell them apart.
  if (!event || !faction || bit >= toNumber(Target::ALL_END_)) return nullptr;
  const bool isCommon = bit >= toNumber(Target::ALL_START_);
  const int32_t group = isCommon ? event->RewardGroupID : faction->RewardGroupID;
  // Common rewards depend on what all factions have together, the others on the player's own
  // points.
  const uint64_t reached = isCommon ? TotalsOf(world).idInRankTbl_ : PointsOf(account);
  auto targets = Tables().FindAllRandom([=](const auto& row) { return row.GroupID == group; });
  // Bits follow the rising Value. With rows at 100, 300 and 500 and 320 points of one's own, bits
  // 0 and 1 give a reward and bit 2 gives null.
  std::ranges::stable_sort(targets, {}, [](const auto* row) { return row->Value; });
  // Common bits start at ALL_START_, but their rows count from 0 again.
  const size_t place = isCommon ? bit - toNumber(Target::ALL_START_) : bit;
  const auto* target = place < targets.size() ? targets[place] : nullptr;
  return target && static_cast<uint64_t>(target->Value) <= reached ? target : nullptr;
}

}  // namespace

// A fresh state for an account. No faction is set here; that is left to ReqInfluenceChoice.
PktInfoMission::Influ FactionMissionsOfToday() {
  PktInfoMission::Influ missions;
  const Contest* event = EventOfToday();
  if (!event) return missions;
  missions.groupID_ = static_cast<uint32_t>(event->ID);
  const auto rows = MissionsOf(missions.groupID_);
  // val_ holds what is still to be done, so it starts at the full MissionValue and goes down to 0.
  // Rows that don't fit into val_ are left out.
  for (size_t i = 0; i < std::min(rows.size(), missions.val_.size()); ++i)
    missions.val_[i] = static_cast<uint8_t>(rows[i]->MissionValue);
  return missions;
}

// Returns whether a mission of this type exists for the account's event, which is also true when
// it was finished before. Without a faction nothing counts.
bool CountFactionMission(Account& account, eMISSIONTYPE type, int32_t times) {
  PktInfoMission::Influ& own = account.mission_.influ_;
  if (own.influID_ == 0) return false;
  const auto rows = MissionsOf(own.groupID_);
  bool isCounted = false;
  for (size_t i = 0; i < std::min(rows.size(), own.val_.size()); ++i) {
    if (!equalIgnoringCase(rows[i]->MissionType, enumName(type))) continue;
    // Takes off no more than is left, because the unsigned value would wrap round below 0: 3 left
    // and 5 times gives 0. ReqRewardInfluMission takes 0 as done.
    own.val_[i] -= static_cast<uint8_t>(std::min<int32_t>(own.val_[i], times));
    isCounted = true;
  }
  return isCounted;
}

void LobbyServer::ReqInfluenceChoice(Client& client, const std::shared_ptr<PktInfoInfluenceChoice>& choice) {
  PktInfoMission::Influ& own = client.account->mission_.influ_;
  // A choice is made once: when a faction is set, any further request is refused, even for the
  // same one.
  if (own.influID_ != 0 || !FactionOf(own.groupID_, choice->tid_))
    return Refuse(client, LobbyC2S::Common::ReqInfluenceChoice);
  own.influID_ = choice->tid_;
  lobby.AckInfluenceChoice(client.host, *choice);
}

void LobbyServer::ReqGetInfluenceInfo(Client& client) {
  lobby.AckGetInfluenceInfo(client.host, TotalsOf(world));
}

void LobbyServer::ReqGetInfluenceRankInfo(Client& client, const std::shared_ptr<PktInfoInfluRankListReq>&) {
  lobby.AckGetInfluenceRankInfo(client.host, RankingFor(world, client.account->userInfo_.uuid_));
}

void LobbyServer::ReqInfluenceTgtRwd(Client& client,
                                     const std::shared_ptr<PktInfoRwdInfluenceTgtReq>& wanted) {
  constexpr uint8_t kRank = toNumber(Target::R_0_);
  Account& account = *client.account;
  const auto refuse = [&] { Refuse(client, LobbyC2S::Common::ReqInfluenceTgtRwd); };
  Gift gift(world, account);
  // Bits are collected in a copy and stored only at the end, so a refusal leaves the flags of the
  // account as they were. Since the copy grows in the loop, a bit named twice in one request is
  // refused as well.
  uint32_t taken = account.mission_.influ_.tgtRwdFlag_;
  std::vector<const GameTable::Random::Param*> rewards;
  for (const uint8_t bit : wanted->idxs_.vals_) {
    const auto* target = TargetAt(world, account, bit);
    // The bit for the rank needs no target, as its reward is found further down. For other bits,
    // the null check comes first and keeps those out of range away from the shift.
    if ((bit != kRank && !target) || (taken >> bit & 1) != 0) return refuse();
    if (target) rewards.push_back(target);
    taken |= 1u << bit;
  }
  for (const auto* reward : rewards)
    gift.Add(eREWARDTYPE{static_cast<uint8_t>(reward->ProductType)}, reward->ProductIndex,
             reward->ProductValue);
  // True only when the rank bit is new in this request: the bits stored before are masked out, and
  // what remains is shifted down to bit 0.
  if ((taken & ~account.mission_.influ_.tgtRwdFlag_) >> kRank & 1) {
    const uint32_t tier = RankingFor(world, account.userInfo_.uuid_).idInRankTbl_;
    const Tier* row = Tables().FindInfluenceRank(
        [=](const Tier& t) { return t.RewardOrder == static_cast<int32_t>(tier); });
    // The reward for the rank needs a tier, and it is refused as long as the rules, asked with
    // false, still name a mission set.
    if (!row || GameSupport::GetCurrentInfluenceMissionSet(false)) return refuse();
    gift.AddPackage(row->RewardGroupID);
  }
  PktInfoRwdInfluenceTgtAck answer;
  answer.products_ = gift.Pack();
  answer.retTgtRwdFlag_ = account.mission_.influ_.tgtRwdFlag_ = taken;
  lobby.AckInfluenceTgtRwd(client.host, answer);
}

void LobbyServer::ReqRewardInfluMission(Client& client, const std::shared_ptr<PktInfoComRwd>& wanted) {
  Account& account = *client.account;
  PktInfoMission::Influ& own = account.mission_.influ_;
  const auto missions = MissionsOf(own.groupID_);
  uint32_t taken = own.rwdFlag_;
  for (const uint8_t index : wanted->idxs_.vals_) {
    // The index is checked against the missions before it is used for val_ and the shift. A
    // mission has to be down to 0 and not yet rewarded, and marking it in the copy catches an
    // index that comes twice.
    if (index >= missions.size() || own.val_[index] != 0 || (taken >> index & 1) != 0)
      return Refuse(client, GlobalC2S::Common::ReqRewardInfluMission);
    taken |= 1u << index;
  }
  Gift gift(world, account);
  // A loop of its own, so that nothing is given until every index has passed.
  for (const uint8_t index : wanted->idxs_.vals_) gift.AddPackage(missions[index]->RewardGroupID);
  PktInfoRwdInfluMissionAck answer;
  answer.item_.rets_ = gift.Pack().items_;
  answer.item_.adds_ = gift.Pack().addItemInfos_;
  answer.retRwdFlag_ = own.rwdFlag_ = taken;
  global.AckRewardInfluMission(client.host, answer);
}
