/*
 * Asks for badges to be placed, taken out, sold, locked and upgraded, and writes the answers into
 * the account. A Send_ function packs its arguments into a packet and hands it to Ask along with
 * the offline procedure and the plain arguments for it; it touches no badge itself. The matching
 * RecvAck function finds badges by UID, passes over those the account doesn't hold, and copies in
 * the values of the answer. RecvProtocolData comes last in each handler, so whatever it sets off
 * finds the account up to date.
 */
#include "requests/badges.h"

#include "requests/ask.h"
#include "requests/offline/badges.h"
#include "requests/pieces.h"

namespace {

// Owner, kind and slot make sense only together, so a place is written through here and not field
// by field.
void SetPos(BadgeData& badge, uint64_t owner, eContentsPosKind kind, uint8_t slot) {
  badge.PosValue = static_cast<int64_t>(owner);
  badge.PosKind = toNumber(kind);
  badge.PosSlotNum = slot;
}
void InitPos(BadgeData& badge) { SetPos(badge, 0, eContentsPosKind::NONE_, 0); }

// Taking out, upgrading and resetting need no more than the UID, so they share this packet.
PktInfoBadgeComReq One(int64_t badgeUID) {
  PktInfoBadgeComReq badge;
  badge.badgeUID_ = static_cast<uint64_t>(badgeUID);
  return badge;
}

}  // namespace

// --- Places

Request Send_ReqApplyPosBadge(int64_t badgeUID, int32_t slotNum, eContentsPosKind posKind,
                              const OnReceiveCallBack& callback) {
  PktInfoBadgeApplyPos place;
  place.badgeUID_ = static_cast<uint64_t>(badgeUID);
  place.posKind_ = posKind;
  // The owner is the account itself, whatever posKind says. The slot below is cut to 8 bits, so
  // 258 would go out as 2.
  place.posValue_ = static_cast<uint64_t>(account().UserData->UUID);
  place.slotNum_ = static_cast<uint8_t>(slotNum);
  return Ask<Requests::ReqApplyPosBadge>(place, callback, &IBadgesOffline::Proc_ReqApplyPosBadge, badgeUID,
                                         slotNum, posKind);
}
// Example: badge A goes from slot 2 to slot 0, where B is. The answer has slotNum_ 0 and
// oldBadgeChangeSlotNum_ 2, so B gets slot 2 and then A gets slot 0.
void RecvAckApplyPosBadge(const std::shared_ptr<PktInfoBadgeApplyPos>& place) {
  // In oldBadgeChangeSlotNum_ this is no slot but says that the displaced badge loses its place.
  // Cards use another number for it, so the two constants can't be shared.
  constexpr uint8_t kNowhere = 3;
  if (const auto badge = account().GetBadgeData(static_cast<int64_t>(place->badgeUID_))) {
    if (const auto displaced = account().GetBadgeData(static_cast<int64_t>(place->oldBadgeUID_))) {
      // A displaced badge that stays gets the owner and kind of the moved one, so the exchange
      // remains within one team.
      if (place->oldBadgeChangeSlotNum_ == kNowhere)
        InitPos(*displaced);
      else
        SetPos(*displaced, place->posValue_, place->posKind_, place->oldBadgeChangeSlotNum_);
    }
    SetPos(*badge, place->posValue_, place->posKind_, place->slotNum_);
  }
  RecvProtocolData(place);
}

Request Send_ReqApplyOutPosBadge(int64_t badgeUID, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqApplyOutPosBadge>(One(badgeUID), callback,
                                            &IBadgesOffline::Proc_ReqApplyOutPosBadge, badgeUID);
}
void RecvAckApplyOutPosBadge(const std::shared_ptr<PktInfoBadgeApplyOutPos>& place) {
  if (const auto badge = account().GetBadgeData(static_cast<int64_t>(place->badgeUID_))) InitPos(*badge);
  RecvProtocolData(place);
}

// --- Sales and locks

Request Send_ReqSellBadge(const Requests::Uids& uidlist, const OnReceiveCallBack& callback) {
  // The member pointer tells Pieces which field of a piece takes the UID.
  const auto sale = Requests::Pieces<PktInfoBadgeSell>(&PktInfoBadgeSell::Piece::badgeUID_, uidlist);
  return Ask<Requests::ReqSellBadge>(sale, callback, &IBadgesOffline::Proc_ReqSellBadge, uidlist);
}
void RecvAckSellBadge(const std::shared_ptr<PktInfoBadgeSell>& sale) {
  account().UserData->SetGoods(eGOODSTYPE::BATTLECOIN, static_cast<int64_t>(sale->userBTCoin_));
  // Goes by the badges named in the answer, not by the list that was asked for.
  removeEach(account().BadgeList, &BadgeData::BadgeUID, sale->infos_, &PktInfoBadgeSell::Piece::badgeUID_);
  RecvProtocolData(sale);
}

Request Send_ReqSetLockBadge(const Requests::Uids& badgeuidlist, const Requests::Flags& locklist,
                             const OnReceiveCallBack& callback) {
  const auto locks =
      Requests::Locks<PktInfoBadgeLock>(&PktInfoBadgeLock::Piece::badgeUID_, badgeuidlist, locklist);
  return Ask<Requests::ReqSetLockBadge>(locks, callback, &IBadgesOffline::Proc_ReqSetLockBadge, badgeuidlist,
                                        locklist);
}
// Each piece has its own lock value, so one answer can lock some badges and unlock others. A UID
// that isn't held is passed over and the rest still count.
void RecvAckSetLockBadge(const std::shared_ptr<PktInfoBadgeLock>& locks) {
  for (const PktInfoBadgeLock::Piece& lock : locks->infos_)
    if (const auto badge = account().GetBadgeData(static_cast<int64_t>(lock.badgeUID_)))
      badge->Lock = lock.lock_;
  RecvProtocolData(locks);
}

// --- Upgrades

Request Send_ReqUpgradeBadge(int64_t badgeUID, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqUpgradeBadge>(One(badgeUID), callback, &IBadgesOffline::Proc_ReqUpgradeBadge,
                                        badgeUID);
}
Request Send_ReqResetUpgradeBadge(int64_t badgeUID, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqResetUpgradeBadge>(One(badgeUID), callback,
                                             &IBadgesOffline::Proc_ReqResetUpgradeBadge, badgeUID);
}
// Level and remaining count are results, not steps to add, so they replace the old values.
// Materials and gold belong to the account and are applied even if the badge isn't found.
void RecvAckUpgradeBadge(const std::shared_ptr<PktInfoBadgeUpgrade>& upgrade) {
  if (const auto badge = account().GetBadgeData(static_cast<int64_t>(upgrade->badgeUID_))) {
    badge->Level = upgrade->retLv_;
    badge->RemainLvCnt = upgrade->retRemainLvUpCnt_;
  }
  account().ApplyPktInfoMaterItem(upgrade->maters_);
  account().UserData->SetGoods(eGOODSTYPE::GOLD, static_cast<int64_t>(upgrade->userGold_));
  RecvProtocolData(upgrade);
}
// A reset is answered with the same packet. Because the handler copies results instead of counting
// up, it serves for a falling level too.
void RecvAckResetUpgradeBadge(const std::shared_ptr<PktInfoBadgeUpgrade>& upgrade) {
  RecvAckUpgradeBadge(upgrade);
}
