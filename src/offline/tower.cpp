// The arena's tower: who climbs it, and its floors, each of which pays once.

#include "offline/NetLocalSvr.h"
#include "rules/arena_teams.h"

// A floor that was won counts in the account when its fight has told so, but is kept before.
void NetLocalSvr::PersistTower(Saved& saved) {
  // The list gets its fixed length before the loop, so a load has a place for each member and
  // fills it by its index.
  account().TowercharList.resize(GameSupport::kArenaTeamSize);
  for (size_t i = 0; i < account().TowercharList.size(); ++i)
    saved("TowerTeam_", static_cast<int32_t>(i), account().TowercharList[i]);
  saved("TowerTeam_CardFormation", account().UserData->ArenaTowerCardFormationID);
  saved("Tower_Floors", wonFloors_);
  // While playing, the account's value is left alone, since Proc_ReqArenaTowerGameEnd() sends the
  // new one in its answer.
  if (saved.isLoading()) account().TowerClearID = wonFloors_;
}

void NetLocalSvr::Proc_ReqSetArenaTowerTeam(const Uids& teamCharList, int32_t cardFormation,
                                            const Done& done) {
  account().TowercharList = teamCharList;
  account().UserData->ArenaTowerCardFormationID = cardFormation;
  Save(done);
}

void NetLocalSvr::Proc_ReqArenaTowerGameStart(int64_t lender, int32_t floor, const Done& done) {
  const auto bell = account().GetItemData(GameSupport::kFriendsBell);
  // With 4 floors won, floors 1 to 5 may be fought if the tables have them, and 6 is refused. The
  // bell matters only when a character is borrowed.
  if (!Rows().FindArenaTower(floor) || floor > wonFloors_ + 1 || (lender != 0 && !bell))
    return done(1, nullptr);
  if (lender != 0) DelItem(bell->ItemUID, std::min(bell->Count, CurrentGameConfig().FriendCharUseItemCnt));
  playedFloor_ = floor;
  Save(done);
}

void NetLocalSvr::Proc_ReqArenaTowerGameEnd(bool isWon, const Done& done) {
  // An end uses up its start: playedFloor_ is 0 afterwards, so a repeated end can't pay for the
  // same fight again.
  const auto* floor = Rows().FindArenaTower(std::exchange(playedFloor_, 0));
  if (!floor) return done(1, nullptr);
  // With 4 won, winning 5 raises the mark and pays, while winning 3 again ends well without a
  // reward.
  if (isWon && floor->ID > wonFloors_) {
    wonFloors_ = floor->ID;
    Grant(floor->RewardType, floor->RewardIndex, floor->RewardValue);
  }
  const auto end = std::make_shared<PktInfoArenaTowerGameEndAck>();
  end->info_.info_.claerID_ = static_cast<uint32_t>(wonFloors_);
  done(Store() ? 0 : kNotStored, end);
}
