// What the lobby server keeps of the teams of cards.

#include "core/CurrentGameConfig.h"
#include "economy/card_teams.h"
#include "server/TestServer.h"
#include "server/accounts.h"
#include "state/GameInfo.h"

// Looks up the three cards of the team in the card book of the account, so what counts is what the
// book has noted and not which cards are held now. A card without an entry is passed on as
// nullopt.
static bool isComplete(Account& account, const GameTable::CardFormation::Param& team) {
  const auto inBook = [&](int32_t card) -> std::optional<economy::BookedCard> {
    const auto* entry =
        Find(account.cardBooks_.infos_, &PktInfoCardBook::Piece::tableID_, static_cast<uint32_t>(card));
    if (!entry) return std::nullopt;
    return economy::BookedCard{entry->IsOnFlag(toNumber(eBookStateFlag::MAX_WAKE_AND_LV)),
                               entry->IsOnFlag(toNumber(eBookStateFlag::MAX_FAVOR_LV))};
  };
  return economy::CardTeamState::Of({team.CardID1, team.CardID2, team.CardID3}, inBook).IsComplete();
}

void LobbyServer::ReqUserSetMainCardFormation(Client& client, uint32_t team) {
  const auto* row = Tables().FindCardFormation(static_cast<int32_t>(team));
  // Team 0 stands for none and needs no row; any other must exist and be complete.
  if (team != 0 && (!row || !isComplete(*client.account, *row)))
    return Refuse(client, LobbyC2S::Common::ReqUserSetMainCardFormation);
  client.account->userInfo_.cardFrmtID_ = team;
  lobby.AckUserSetMainCardFormation(client.host, team);
}

void LobbyServer::ReqSetArenaTeam(Client& client, const std::shared_ptr<PktInfoUserArenaTeam>& team) {
  const auto* row = Tables().FindCardFormation(static_cast<int32_t>(team->cardFrmtID_));
  // The cards of the arena team are tested as well as its formation, which may again be 0.
  if (!IsTeam(*client.account, *team) ||
      (team->cardFrmtID_ != 0 && (!row || !isComplete(*client.account, *row))))
    return Refuse(client, GlobalC2S::Common::ReqSetArenaTeam);
  client.account->arena_.team_ = *team;
  global.AckSetArenaTeam(client.host, *team);
}

void LobbyServer::ReqUserCardFormationFavi(Client& client, const std::shared_ptr<PktInfoTIDList>& teams) {
  constexpr uint32_t kBits = 64;
  PktInfoCardFormaFavi favourites;
  if (std::ssize(teams->tids_) > CurrentGameConfig().CardFormationFavoritesCount)
    return Refuse(client, LobbyC2S::Common::ReqUserCardFormationFavi);
  for (const uint32_t team : teams->tids_) {
    // Ids start at 1, and the upper bound keeps the index below within flags_.
    if (team < 1 || team > kBits * favourites.flags_.size())
      return Refuse(client, LobbyC2S::Common::ReqUserCardFormationFavi);
    // Team 64 becomes bit 63 of the first word, team 65 bit 0 of the second. The 1 has to be 64
    // bits wide for such shifts. A repeated id sets the same bit again.
    favourites.flags_[(team - 1) / kBits] |= uint64_t{1} << ((team - 1) % kBits);
  }
  // Replaces the whole set, and only after every id has passed, so a refused list changes nothing.
  client.account->cardFormaFavi_ = favourites;
  lobby.AckUserCardFormationFavi(client.host, favourites);
}
