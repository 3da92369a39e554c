/*
 * Adds the badge requests to a chain of classes in which each kind of request inherits from the
 * one before, here from cards. A Send_ method only asks; the RecvAck method for the same action
 * applies what came back.
 */
#pragma once
// Requests on badges, which strengthen the account's teams.

#include "state/requests/GameInfoCards.h"

class GameInfoBadges : public GameInfoCards {
 public:
  // What held the place moves to where the badge was, or leaves. posKind names the team.
  Request Send_ReqApplyPosBadge(int64_t badgeUID, int32_t slotNum, eContentsPosKind posKind,
                                const OnReceiveCallBack& callback);
  // Needs no slot or team, because the UID alone tells which badge is to lose its place.
  Request Send_ReqApplyOutPosBadge(int64_t badgeUID, const OnReceiveCallBack& callback);
  Request Send_ReqSellBadge(const Uids& uidlist, const OnReceiveCallBack& callback);
  Request Send_ReqSetLockBadge(const Uids& badgeuidlist, const Flags& locklist,
                               const OnReceiveCallBack& callback);
  Request Send_ReqUpgradeBadge(int64_t badgeUID, const OnReceiveCallBack& callback);
  Request Send_ReqResetUpgradeBadge(int64_t badgeUID, const OnReceiveCallBack& callback);

  // --- Answers
  void RecvAckApplyPosBadge(const std::shared_ptr<PktInfoBadgeApplyPos>& place);
  void RecvAckApplyOutPosBadge(const std::shared_ptr<PktInfoBadgeApplyOutPos>& place);
  void RecvAckSellBadge(const std::shared_ptr<PktInfoBadgeSell>& sale);
  void RecvAckSetLockBadge(const std::shared_ptr<PktInfoBadgeLock>& locks);
  void RecvAckUpgradeBadge(const std::shared_ptr<PktInfoBadgeUpgrade>& upgrade);
  // A reset is answered with the same packet as an upgrade, holding the resulting level, remaining
  // upgrades, materials and gold, so the same code applies it.
  void RecvAckResetUpgradeBadge(const std::shared_ptr<PktInfoBadgeUpgrade>& upgrade) {
    RecvAckUpgradeBadge(upgrade);
  }
};
