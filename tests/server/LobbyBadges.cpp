// What the lobby server does with badges, at the prices of the game's rules.

#include "economy/badges.h"

#include "core/CurrentGameConfig.h"
#include "server/TestServer.h"
#include "server/accounts.h"

using Badge = PktInfoBadge::Piece;

// Null if the account has no such badge. The pointer leads into the account's own list, so it lets
// the caller change the badge but must not be kept once badges are added or removed.
static Badge* FindBadge(Account& account, uint64_t uid) {
  return Find(account.badges_.infos_, &Badge::badgeUID_, uid);
}

// --- Places in the teams

// What stood there goes where the badge comes from, if that is in the same team.
void LobbyServer::ReqApplyPosBadge(Client& client, const std::shared_ptr<PktInfoBadgeApplyPos>& wanted) {
  Account& account = *client.account;
  Badge* badge = FindBadge(account, wanted->badgeUID_);
  if (!badge || wanted->slotNum_ >= economy::kBadgePlaces)
    return Refuse(client, ProductC2S::Common::ReqApplyPosBadge);
  PktInfoBadgeApplyPos placed = *wanted;
  placed.oldBadgeUID_ = 0;
  // Worked out before the badge moves, because it needs the badge's old team and place. If both
  // badges are in the same team, they swap: moving one from place 2 to place 0 sends the badge at
  // 0 to 2.
  placed.oldBadgeChangeSlotNum_ = static_cast<uint8_t>(
      economy::PlaceOfDisplaced(badge->posKind_ == wanted->posKind_, badge->posSlotNum_));
  for (Badge& other : account.badges_.infos_) {
    // The badge itself is skipped, so putting it where it already stands displaces nothing.
    if (&other == badge || other.posKind_ != wanted->posKind_ || other.posSlotNum_ != wanted->slotNum_)
      continue;
    placed.oldBadgeUID_ = other.badgeUID_;
    other.posSlotNum_ = placed.oldBadgeChangeSlotNum_;
    // Without a place to go to, the displaced badge leaves the team altogether.
    if (other.posSlotNum_ == economy::kNoBadgePlace) other.posKind_ = eContentsPosKind::NONE_;
  }
  badge->posKind_ = wanted->posKind_;
  badge->posSlotNum_ = wanted->slotNum_;
  badge->posValue_ = placed.posValue_ = account.userInfo_.uuid_;
  product.AckApplyPosBadge(client.host, placed);
}

void LobbyServer::ReqApplyOutPosBadge(Client& client, const std::shared_ptr<PktInfoBadgeComReq>& wanted) {
  Badge* badge = FindBadge(*client.account, wanted->badgeUID_);
  if (!badge) return Refuse(client, ProductC2S::Common::ReqApplyOutPosBadge);
  // The kind alone decides whether a badge is placed, so the old place number may stay.
  badge->posKind_ = eContentsPosKind::NONE_;
  PktInfoBadgeApplyOutPos taken;
  taken.badgeUID_ = wanted->badgeUID_;
  product.AckApplyOutPosBadge(client.host, taken);
}

// --- Sales and locks

void LobbyServer::ReqSellBadge(Client& client, const std::shared_ptr<PktInfoBadgeSell>& sale) {
  Account& account = *client.account;
  // A first pass over the whole sale, so that one locked or placed badge refuses it before any
  // other is gone.
  for (const auto& sold : sale->infos_) {
    const Badge* badge = FindBadge(account, sold.badgeUID_);
    if (badge && (badge->lock_ || badge->posKind_ != eContentsPosKind::NONE_))
      return Refuse(client, ProductC2S::Common::ReqSellBadge);
  }
  uint64_t& coins = Goods(account, eGOODSTYPE::BATTLECOIN);
  for (auto& sold : sale->infos_) {
    // A badge that isn't there earns nothing and doesn't stop the sale. The same uid twice is paid
    // once, since the second time nothing is left to erase: at a price of 5, two badges and a
    // repeat bring 10.
    if (std::erase_if(account.badges_.infos_,
                      [&](const Badge& badge) { return badge.badgeUID_ == sold.badgeUID_; }) == 0)
      continue;
    sold.addBTCoin_ = static_cast<uint32_t>(CurrentGameConfig().BadgeSellPrice);
    coins += sold.addBTCoin_;
  }
  sale->userBTCoin_ = coins;
  product.AckSellBadge(client.host, *sale);
}

void LobbyServer::ReqSetLockBadge(Client& client, const std::shared_ptr<PktInfoBadgeLock>& locks) {
  // Unknown badges are passed over, and the request is echoed in full.
  for (const auto& lock : locks->infos_)
    if (Badge* badge = FindBadge(*client.account, lock.badgeUID_)) badge->lock_ = lock.lock_;
  product.AckSetLockBadge(client.host, *locks);
}

// --- Growth

// False, and nothing has happened, when it can't be done or something is missing.
static bool Grow(ServerWorld& world, Account& account, Badge& badge,
                 const std::optional<economy::BadgeDeal>& deal, PktInfoBadgeUpgrade& answer) {
  // Shared by upgrade and reset, which differ just in the rule that makes the deal. Close needs a
  // gift to put things into, though nothing from it is sent here.
  Gift nothing(world, account);
  // The badge is changed after this line, once the deal has been closed.
  if (!deal || !Close(account, *deal, answer.maters_, nothing)) return false;
  answer.badgeUID_ = badge.badgeUID_;
  answer.userGold_ = Goods(account, eGOODSTYPE::GOLD);
  // The deal holds the level and the attempts as they are afterwards, so they are set and not
  // added.
  answer.retLv_ = badge.lv_ = static_cast<uint8_t>(deal->after.level);
  answer.retRemainLvUpCnt_ = badge.remainLvCnt_ = static_cast<uint8_t>(deal->after.attempts);
  return true;
}

void LobbyServer::ReqUpgradeBadge(Client& client, const std::shared_ptr<PktInfoBadgeComReq>& wanted) {
  Badge* badge = FindBadge(*client.account, wanted->badgeUID_);
  PktInfoBadgeUpgrade answer;
  // The missing badge is tested first, because the deal is made from its level and remaining
  // attempts.
  if (!badge || !Grow(world, *client.account, *badge,
                      economy::RaiseBadge(Tables(), {badge->lv_, badge->remainLvCnt_}), answer))
    return Refuse(client, ProductC2S::Common::ReqUpgradeBadge);
  product.AckUpgradeBadge(client.host, answer);
}

void LobbyServer::ReqResetUpgradeBadge(Client& client, const std::shared_ptr<PktInfoBadgeComReq>& wanted) {
  Badge* badge = FindBadge(*client.account, wanted->badgeUID_);
  PktInfoBadgeUpgrade answer;
  if (!badge || !Grow(world, *client.account, *badge,
                      economy::ResetBadge(Tables(), {badge->lv_, badge->remainLvCnt_}), answer))
    return Refuse(client, ProductC2S::Common::ReqResetUpgradeBadge);
  product.AckResetUpgradeBadge(client.host, answer);
}
