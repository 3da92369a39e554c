// What the lobby server keeps of the collection book.

#include "server/TestServer.h"
#include "server/accounts.h"
#include "state/GameInfo.h"

// Points to the flags of one entry, so that the caller can change them in place. The three books
// have entries of different types, which the generic lambda evens out. Null means a group not
// listed here or an entry the account doesn't have.
static uint32_t* stateOf(Account& account, eBookGroup group, uint32_t id) {
  const auto in = [id](auto& book) {
    using Piece = std::remove_reference_t<decltype(book.infos_.front())>;
    Piece* entry = Find(book.infos_, &Piece::tableID_, id);
    return entry ? &entry->stateFlag_ : nullptr;
  };
  switch (group) {
    case eBookGroup::Weapon: return in(account.weaponBooks_);
    case eBookGroup::Supporter: return in(account.cardBooks_);
    case eBookGroup::Monster: return in(account.monsterBooks_);
    default: return nullptr;
  }
}

void LobbyServer::ReqBookNewConfirm(Client& client, const std::shared_ptr<PktInfoBookNewConfirm>& seen) {
  uint32_t* state = stateOf(*client.account, seen->bookGroup_, seen->bookTID_);
  if (!state) return Refuse(client, GlobalC2S::Common::ReqBookNewConfirm);
  *state |= 1u << toNumber(eBookStateFlag::NEW_CHK);
  PktInfoBookNewConfirm answer = *seen;
  answer.retStateFlag_ = *state;
  global.AckBookNewConfirm(client.host, answer);
}

// Gives the presents for several favor levels at once, or none: flags and gifts wait until every
// one asked for has passed.
void LobbyServer::ReqFavorLvRewardCard(Client& client, const std::shared_ptr<PktInfoBookOnStateReq>& wanted) {
  auto* entry = Find(client.account->cardBooks_.infos_, &PktInfoCardBook::Piece::tableID_, wanted->tid_);
  const auto* card = Tables().FindCard(static_cast<int32_t>(wanted->tid_));
  std::vector<int32_t> presents;
  uint32_t taken = entry ? entry->stateFlag_ : 0;
  for (const uint8_t flag : wanted->idxs_.idxs_.vals_) {
    // The flags for the levels follow one another, so FAVOR_RWD_GET_1 gives level 1 and the flag
    // two after it level 3.
    const int32_t level = flag - toNumber(eBookStateFlag::FAVOR_RWD_GET_1) + 1;
    const auto* row = Tables().FindLevelUp(
        [&](const auto& r) { return card && r.Group == card->FavorGroup && r.Level == level; });
    // taken already includes the flags from earlier in this request, so asking for the same one
    // twice is refused as well.
    if (!entry || !row || entry->favorLv_ < level || (taken >> flag & 1) != 0)
      return Refuse(client, ProductC2S::Common::ReqFavorLvRewardCard);
    taken |= 1u << flag;
    presents.push_back(row->Value1);
  }
  // Past this point entry can't be null, since a present is noted just for a known entry.
  if (presents.empty()) return Refuse(client, ProductC2S::Common::ReqFavorLvRewardCard);
  entry->stateFlag_ = taken;
  Gift gift(world, *client.account);
  for (const int32_t present : presents) gift.Draw(present, 1);
  PktInfoBookStateReward given;
  given.products_ = gift.Pack();
  given.bookState_.tid_ = wanted->tid_;
  given.bookState_.stateFlag_ = taken;
  product.AckFavorLvRewardCard(client.host, given);
}
