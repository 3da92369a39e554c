// What the lobby server does with badges, at the prices of the game's rules.

#include "core/CurrentGameConfig.h"
#include "engine/math/random.h"
#include "rules/badge_growth.h"
#include "server/TestServer.h"
#include "server/accounts.h"

using Badge = PktInfoBadge::Piece;

static Badge* FindBadge(Account& account, uint64_t uid) {
  return Find(account.badges_.infos_, &Badge::badgeUID_, uid);
}

// --- Places in the teams

// What stood there goes where the badge comes from, if that is in the same team.
void LobbyServer::ReqApplyPosBadge(Client& client, const std::shared_ptr<PktInfoBadgeApplyPos>& wanted) {
  constexpr uint8_t kPlaces = 3, kNowhere = 3;
  Account& account = *client.account;
  Badge* badge = FindBadge(account, wanted->badgeUID_);
  if (!badge || wanted->slotNum_ >= kPlaces) return Refuse(client, ProductC2S::Common::ReqApplyPosBadge);
  PktInfoBadgeApplyPos placed = *wanted;
  placed.oldBadgeUID_ = 0;
  placed.oldBadgeChangeSlotNum_ = badge->posKind_ == wanted->posKind_ ? badge->posSlotNum_ : kNowhere;
  for (Badge& other : account.badges_.infos_) {
    if (&other == badge || other.posKind_ != wanted->posKind_ || other.posSlotNum_ != wanted->slotNum_)
      continue;
    placed.oldBadgeUID_ = other.badgeUID_;
    other.posSlotNum_ = placed.oldBadgeChangeSlotNum_;
    if (other.posSlotNum_ == kNowhere) other.posKind_ = eContentsPosKind::NONE_;
  }
  badge->posKind_ = wanted->posKind_;
  badge->posSlotNum_ = wanted->slotNum_;
  badge->posValue_ = placed.posValue_ = account.userInfo_.uuid_;
  product.AckApplyPosBadge(client.host, placed);
}

void LobbyServer::ReqApplyOutPosBadge(Client& client, const std::shared_ptr<PktInfoBadgeComReq>& wanted) {
  Badge* badge = FindBadge(*client.account, wanted->badgeUID_);
  if (!badge) return Refuse(client, ProductC2S::Common::ReqApplyOutPosBadge);
  badge->posKind_ = eContentsPosKind::NONE_;
  PktInfoBadgeApplyOutPos taken;
  taken.badgeUID_ = wanted->badgeUID_;
  product.AckApplyOutPosBadge(client.host, taken);
}

// --- Sales and locks

void LobbyServer::ReqSellBadge(Client& client, const std::shared_ptr<PktInfoBadgeSell>& sale) {
  Account& account = *client.account;
  for (const auto& sold : sale->infos_) {
    const Badge* badge = FindBadge(account, sold.badgeUID_);
    if (badge && (badge->lock_ || badge->posKind_ != eContentsPosKind::NONE_))
      return Refuse(client, ProductC2S::Common::ReqSellBadge);
  }
  uint64_t& coins = Goods(account, eGOODSTYPE::BATTLECOIN);
  for (auto& sold : sale->infos_) {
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
  for (const auto& lock : locks->infos_)
    if (Badge* badge = FindBadge(*client.account, lock.badgeUID_)) badge->lock_ = lock.lock_;
  product.AckSetLockBadge(client.host, *locks);
}

// --- Growth

// False, and nothing is taken, when something is missing.
static bool Pay(Account& account, const GameSupport::BadgePrice& price, PktInfoBadgeUpgrade& answer) {
  const auto count = static_cast<uint32_t>(price.count);
  uint64_t& gold = Goods(account, eGOODSTYPE::GOLD);
  std::vector<uint64_t> stacks;
  for (const auto* material : price.materials) {
    const auto* stack =
        Find(account.items_.infos_, &PktInfoItem::Piece::tableID_, static_cast<uint32_t>(material->ID));
    if (!stack || stack->cnt_ < count) return false;
    stacks.push_back(stack->itemUID_);
  }
  if (gold < static_cast<uint64_t>(price.gold)) return false;
  gold -= static_cast<uint64_t>(price.gold);
  for (const uint64_t uid : stacks) answer.maters_.infos_.push_back(TakeItems(account, uid, count));
  answer.userGold_ = gold;
  return true;
}

static PktInfoBadgeUpgrade& Tell(PktInfoBadgeUpgrade& answer, const Badge& badge) {
  answer.badgeUID_ = badge.badgeUID_;
  answer.retLv_ = badge.lv_;
  answer.retRemainLvUpCnt_ = badge.remainLvCnt_;
  return answer;
}

void LobbyServer::ReqUpgradeBadge(Client& client, const std::shared_ptr<PktInfoBadgeComReq>& wanted) {
  Badge* badge = FindBadge(*client.account, wanted->badgeUID_);
  PktInfoBadgeUpgrade answer;
  if (!badge || badge->remainLvCnt_ == 0 ||
      !Pay(*client.account, GameSupport::GetBadgeLevelUpPrice(badge->lv_), answer))
    return Refuse(client, ProductC2S::Common::ReqUpgradeBadge);
  --badge->remainLvCnt_;
  if (random::below(0, 100) < GameSupport::GetBadgeLevelUpRate(badge->lv_)) ++badge->lv_;
  product.AckUpgradeBadge(client.host, Tell(answer, *badge));
}

void LobbyServer::ReqResetUpgradeBadge(Client& client, const std::shared_ptr<PktInfoBadgeComReq>& wanted) {
  Badge* badge = FindBadge(*client.account, wanted->badgeUID_);
  PktInfoBadgeUpgrade answer;
  if (!badge || !Pay(*client.account, GameSupport::GetBadgeResetPrice(), answer))
    return Refuse(client, ProductC2S::Common::ReqResetUpgradeBadge);
  badge->lv_ = 0;
  badge->remainLvCnt_ = static_cast<uint8_t>(CurrentGameConfig().BadgeLvCnt);
  product.AckResetUpgradeBadge(client.host, Tell(answer, *badge));
}
