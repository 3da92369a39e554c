/*
 * Builds one large account by filling six lists through a single lambda, which numbers the pieces
 * and spreads them over table ids.
 */
#pragma once
// The answer to the login of a player with 5,000 things, many of them copies of each other.

#include "net/records/account.h"

inline PktInfoDetailUser richAccount() {
  PktInfoDetailUser account;
  account.userInfo_.uuid_ = 1;
  account.userInfo_.nickName_ = "Velsa";
  // The mutable lambda keeps uid between calls, so ids run on across lists: characters get 1 to
  // 20, cards 21 to 1520.
  auto own = [uid = uint64_t{0}]<class Piece>(std::vector<Piece>& pieces, size_t count, uint32_t kinds,
                                              uint64_t Piece::*id) mutable {
    pieces.resize(count);
    for (Piece& piece : pieces) {
      piece.*id = ++uid;
      // With 200 kinds, uid 199 gets 200 and uid 200 gets 1.
      if constexpr (requires { piece.tableID_; }) piece.tableID_ = static_cast<uint32_t>(uid) % kinds + 1;
    }
  };
  own(account.charInfo_, 20, 20, &PktInfoChar::cuid_);
  own(account.cards_.infos_, 1500, 200, &PktInfoCard::Piece::cardUID_);
  own(account.weapons_.infos_, 1500, 300, &PktInfoWeapon::Piece::weaponUID_);
  own(account.gems_.infos_, 1000, 60, &PktInfoGem::Piece::gemUID_);
  own(account.items_.infos_, 600, 600, &PktInfoItem::Piece::itemUID_);
  own(account.badges_.infos_, 400, 1, &PktInfoBadge::Piece::badgeUID_);
  return account;
}
