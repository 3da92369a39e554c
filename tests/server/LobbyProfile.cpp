// The player's profile, achievements, and who waits in the lobby.

#include "core/CurrentGameConfig.h"
#include "server/TestServer.h"
#include "server/accounts.h"

// --- Icons. Each owned one has a bit.

static constexpr uint32_t kBits = 64;

// Ids are spread over 64-bit words: id 70 sets bit 70 % 64 = 6 of word 70 / 64 = 1. An id beyond
// the last word is dropped silently.
void GiveMark(Account& account, uint32_t id) {
  auto& flags = account.marks_.flags_;
  if (id / kBits < flags.size()) flags[id / kBits] |= uint64_t{1} << id % kBits;
}

// Reads the bit that GiveMark sets. The bounds test comes first, so an id past the last word
// counts as not owned.
bool HasMark(const Account& account, uint32_t id) {
  const auto& flags = account.marks_.flags_;
  return id / kBits < flags.size() && (flags[id / kBits] >> id % kBits & 1) != 0;
}

// Walks the table and not the bits, so a bit without a row is not told to the client.
void LobbyServer::ReqUserMarkList(Client& client) {
  PktInfoTIDList owned;
  for (const auto& mark : Tables().UserMarks)
    if (const auto id = static_cast<uint32_t>(mark.ID); HasMark(*client.account, id))
      owned.tids_.push_back(id);
  lobby.AckUserMarkList(client.host, owned);
}

// Only an owned mark can be chosen; a refusal leaves markID_ as it was.
void LobbyServer::ReqUserSetMark(Client& client, uint32_t mark) {
  if (!HasMark(*client.account, mark)) return Refuse(client, LobbyC2S::Common::ReqUserSetMark);
  client.account->userInfo_.markID_ = mark;
  lobby.AckUserSetMark(client.host, mark);
}

// --- Name and word

void LobbyServer::ReqUserSetName(Client& client, const std::shared_ptr<PktInfoStr>& name) {
  client.account->userInfo_.nickName_ = name->str_;
  lobby.AckUserSetName(client.host, *name);
}

void LobbyServer::ReqUserSetCommentMsg(Client& client, const std::shared_ptr<PktInfoStr>& word) {
  client.account->userInfo_.comment_ = word->str_;
  lobby.AckUserSetCommentMsg(client.host, *word);
}

// --- Who waits in the lobby: the main character first, then those beside it; 0 leaves a place empty

void LobbyServer::ReqChangeMainChar(Client& client, const std::shared_ptr<PktInfoUIDList>& places) {
  auto& characters = client.account->charInfo_;
  // The front uid must belong to a character of this account. This is tested before a selNum_ is
  // touched, so a refusal leaves the old places standing.
  if (places->uids_.empty() || !Find(characters, &PktInfoChar::cuid_, places->uids_.front()))
    return Refuse(client, GlobalC2S::Common::ReqChangeMainChar);
  // Empties the places that are not named again, and lets the loop below read a non-zero selNum_
  // as "already placed by this request".
  for (PktInfoChar& character : characters) character.selNum_ = 0;
  PktInfoUIDValue placed;
  for (size_t place = 0; place < places->uids_.size(); ++place) {
    PktInfoChar* character = Find(characters, &PktInfoChar::cuid_, places->uids_[place]);
    if (!character || character->selNum_ != 0) continue;  // named twice
    // Places count from 1 because 0 means not placed: if no character has uid 0, the list 7, 0, 9
    // gives character 7 the number 1 and character 9 the number 3.
    character->selNum_ = static_cast<uint8_t>(place + 1);
    auto& entry = placed.infos_.emplace_back();
    entry.uid_ = character->cuid_;
    entry.val_ = character->selNum_;
  }
  global.AckChangeMainChar(client.host, placed);
}

// --- Achievements

void BeginAchievements(Account& account) {
  // Makes one entry per group, from its row with GroupOrder 1. Known groups are passed over, so a
  // second call keeps their progress.
  for (const auto& row : Tables().Achieves) {
    const auto group = static_cast<uint32_t>(row.GroupID);
    if (row.GroupOrder != 1 || Find(account.achieves_.infos_, &PktInfoAchieve::Piece::groupID_, group))
      continue;
    auto& achievement = account.achieves_.infos_.emplace_back();
    achievement.groupID_ = static_cast<uint32_t>(row.GroupID);
    achievement.nowStep_ = 1;
  }
}

// Gives a number to hold against the row's AchieveValue. A cleared story stage returns that very
// value, an uncleared one -1. Rank, level and grade are read from the account as it is now; other
// types, or a character the account lacks, fall back to the stored count.
static int32_t ProgressOf(Account& account, const GameTable::Achieve::Param& row, uint32_t counted) {
  const auto index = static_cast<uint32_t>(row.AchieveIndex);
  if (row.AchieveType == "AM_Adv_StoryClear")
    return Find(account.stageClears_.infos_, &PktInfoStageClear::Piece::tableID_, index) ? row.AchieveValue
                                                                                         : -1;
  if (row.AchieveType == "AM_Gro_UserRank") return account.userInfo_.expLv_.lv_;
  const PktInfoChar* hero = Find(account.charInfo_, &PktInfoChar::tableID_, index);
  if (hero && row.AchieveType == "AM_Gro_CharLv") return hero->lv_;
  if (hero && row.AchieveType == "AM_Gro_CharGrade") return hero->grade_;
  return static_cast<int32_t>(counted);
}

// Each mention of a group takes at most one step. Groups that have not reached theirs are skipped,
// and the request is refused only if none has.
void LobbyServer::ReqRewardTakeAchieve(Client& client, const std::shared_ptr<PktInfoTIDList>& groups) {
  Account& account = *client.account;
  auto& known = account.achieves_.infos_;
  const auto score = static_cast<uint32_t>(CurrentGameConfig().AchieveContributionGroupID);
  uint32_t points = 0;
  bool isAnyReached = false;
  PktInfoAchieveReward reward;
  for (const uint32_t group : groups->tids_) {
    auto* achievement = Find(known, &PktInfoAchieve::Piece::groupID_, group);
    // An unknown group matches no row, so the test of row below also keeps achievement from being
    // read while null.
    const auto* row = Tables().FindAchieve([&](const auto& step) {
      return achievement && step.GroupID == static_cast<int32_t>(group) &&
             step.GroupOrder == achievement->nowStep_;
    });
    if (!row || ProgressOf(account, *row, achievement->condiVal_) < row->AchieveValue) continue;
    isAnyReached = true;
    ++achievement->nowStep_;
    points += static_cast<uint32_t>(row->RewardAchievePoint);
    Goods(account, eGOODSTYPE{static_cast<uint8_t>(row->RewardGoods)}) +=
        static_cast<uint64_t>(row->RewardValue);
    // The score group is held back here, because its count still grows by the points of this
    // request. It follows once, after the loop, with its final total.
    if (group != score) reward.achieve_.infos_.push_back(*achievement);
  }
  if (!isAnyReached) return Refuse(client, GlobalC2S::Common::ReqRewardTakeAchieve);
  if (auto* total = Find(known, &PktInfoAchieve::Piece::groupID_, score)) {
    total->condiVal_ += points;
    reward.achieve_.infos_.push_back(*total);
  }
  reward.rewardGoods_ = account.goodsInfo_;
  global.AckRewardTakeAchieve(client.host, reward);
}
