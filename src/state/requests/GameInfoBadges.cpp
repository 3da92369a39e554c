/*
 * Builds the request packets for badges and writes the answers back into the account's state. Each
 * Send_ method fills a packet and gives it to Ask along with the offline procedure for the same
 * action and that procedure's own arguments. Nothing changes in the badge list at that point:
 * places, locks, levels, sales and balances change only when the matching RecvAck method runs.
 * Those methods find badges by UID, skip the ones the account doesn't hold, and end by passing the
 * packet to RecvProtocolData.
 */
#include "state/requests/GameInfoBadges.h"

#include "state/ask.h"
#include "state/requests/pieces.h"

namespace {

// Owner, kind and slot together make one place, so they are written together; a badge with a new
// slot and an old kind would show up in the wrong team.
void SetPos(BadgeData& badge, uint64_t owner, eContentsPosKind kind, uint8_t slot) {
  badge.PosValue = static_cast<int64_t>(owner);
  badge.PosKind = toNumber(kind);
  badge.PosSlotNum = slot;
}
// The kind is what marks a badge without a place. Slot 0 alone doesn't, since it is also a real
// slot.
void InitPos(BadgeData& badge) { SetPos(badge, 0, eContentsPosKind::NONE_, 0); }

PktInfoBadgeComReq One(int64_t badgeUID) {
  PktInfoBadgeComReq badge;
  badge.badgeUID_ = static_cast<uint64_t>(badgeUID);
  return badge;
}

}  // namespace

// --- Places

Request GameInfoBadges::Send_ReqApplyPosBadge(int64_t badgeUID, int32_t slotNum, eContentsPosKind posKind,
                                              const OnReceiveCallBack& callback) {
  PktInfoBadgeApplyPos place;
  place.badgeUID_ = static_cast<uint64_t>(badgeUID);
  place.posKind_ = posKind;
  // The owner sent is the account itself; the team is told apart by posKind_ alone.
  place.posValue_ = static_cast<uint64_t>(UserData->UUID);
  // The packet has one byte for the slot, so slotNum has to lie within 0 to 255. The offline
  // procedure gets the whole int.
  place.slotNum_ = static_cast<uint8_t>(slotNum);
  return Ask<Requests::ReqApplyPosBadge>(place, callback, &IOfflineServer::Proc_ReqApplyPosBadge, badgeUID,
                                         slotNum);
}
// Example: badge A stands in slot 2 and is put into slot 0, where B stands. The answer has
// slotNum_ 0, B as oldBadgeUID_ and oldBadgeChangeSlotNum_ 2, so B goes to slot 2 and A to slot 0.
// Had A stood nowhere, the number would be 3 and B would lose its place.
void GameInfoBadges::RecvAckApplyPosBadge(const std::shared_ptr<PktInfoBadgeApplyPos>& place) {
  constexpr uint8_t kNowhere = 3;
  if (const auto badge = GetBadgeData(static_cast<int64_t>(place->badgeUID_))) {
    if (const auto displaced = GetBadgeData(static_cast<int64_t>(place->oldBadgeUID_))) {
      if (place->oldBadgeChangeSlotNum_ == kNowhere)
        InitPos(*displaced);
      else
        SetPos(*displaced, place->posValue_, place->posKind_, place->oldBadgeChangeSlotNum_);
    }
    // Written after the displaced badge, so the place that was asked for has the last word.
    SetPos(*badge, place->posValue_, place->posKind_, place->slotNum_);
  }
  RecvProtocolData(place);
}

Request GameInfoBadges::Send_ReqApplyOutPosBadge(int64_t badgeUID, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqApplyOutPosBadge>(One(badgeUID), callback,
                                            &IOfflineServer::Proc_ReqApplyOutPosBadge, badgeUID);
}
void GameInfoBadges::RecvAckApplyOutPosBadge(const std::shared_ptr<PktInfoBadgeApplyOutPos>& place) {
  if (const auto badge = GetBadgeData(static_cast<int64_t>(place->badgeUID_))) InitPos(*badge);
  RecvProtocolData(place);
}

// --- Sales and locks

Request GameInfoBadges::Send_ReqSellBadge(const Uids& uidlist, const OnReceiveCallBack& callback) {
  const auto sale = Requests::Pieces<PktInfoBadgeSell>(&PktInfoBadgeSell::Piece::badgeUID_, uidlist);
  return Ask<Requests::ReqSellBadge>(sale, callback, &IOfflineServer::Proc_ReqSellBadge, uidlist);
}
void GameInfoBadges::RecvAckSellBadge(const std::shared_ptr<PktInfoBadgeSell>& sale) {
  // The answer carries the new balance and not the price, so it is set and not added.
  UserData->SetGoods(eGOODSTYPE::BATTLECOIN, static_cast<int64_t>(sale->userBTCoin_));
  removeEach(BadgeList, &BadgeData::BadgeUID, sale->infos_, &PktInfoBadgeSell::Piece::badgeUID_);
  RecvProtocolData(sale);
}

Request GameInfoBadges::Send_ReqSetLockBadge(const Uids& badgeuidlist, const Flags& locklist,
                                             const OnReceiveCallBack& callback) {
  const auto locks =
      Requests::Locks<PktInfoBadgeLock>(&PktInfoBadgeLock::Piece::badgeUID_, badgeuidlist, locklist);
  return Ask<Requests::ReqSetLockBadge>(locks, callback, &IOfflineServer::Proc_ReqSetLockBadge, badgeuidlist,
                                        locklist);
}
void GameInfoBadges::RecvAckSetLockBadge(const std::shared_ptr<PktInfoBadgeLock>& locks) {
  // Each piece brings its own lock state, so one answer can lock some badges and unlock others.
  for (const PktInfoBadgeLock::Piece& lock : locks->infos_)
    if (const auto badge = GetBadgeData(static_cast<int64_t>(lock.badgeUID_))) badge->Lock = lock.lock_;
  RecvProtocolData(locks);
}

// --- Upgrades

Request GameInfoBadges::Send_ReqUpgradeBadge(int64_t badgeUID, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqUpgradeBadge>(One(badgeUID), callback, &IOfflineServer::Proc_ReqUpgradeBadge,
                                        badgeUID);
}
Request GameInfoBadges::Send_ReqResetUpgradeBadge(int64_t badgeUID, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqResetUpgradeBadge>(One(badgeUID), callback,
                                             &IOfflineServer::Proc_ReqResetUpgradeBadge, badgeUID);
}
// Level and remaining upgrades are overwritten with the answer's values, not counted up or down.
// That is why the answer to a reset can go through here too.
void GameInfoBadges::RecvAckUpgradeBadge(const std::shared_ptr<PktInfoBadgeUpgrade>& upgrade) {
  if (const auto badge = GetBadgeData(static_cast<int64_t>(upgrade->badgeUID_))) {
    badge->Level = upgrade->retLv_;
    badge->RemainLvCnt = upgrade->retRemainLvUpCnt_;
  }
  // Materials and gold are outside the check above: they are brought up to date even if the badge
  // isn't in the list.
  ApplyPktInfoMaterItem(upgrade->maters_);
  UserData->SetGoods(eGOODSTYPE::GOLD, static_cast<int64_t>(upgrade->userGold_));
  RecvProtocolData(upgrade);
}
