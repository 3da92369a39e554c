#include "server/TestServer.h"

LobbyServer::LobbyServer(World& w) : GameServer(w, eServerType::LOBBY) {
  mouth.attach(lobby);
  mouth.attach(product);
  AnswerAll(this, globalRequests);
  AnswerAll(this, lobbyRequests);
  AnswerAll(this, productRequests);
}

void LobbyServer::ReqMoveToLogin(Client& client) { Move(client, eServerType::LOGIN); }
void LobbyServer::ReqMoveToBattle(Client& client) { Move(client, eServerType::BATTLE); }

void LobbyServer::ReqSellWeapon(Client& client, const std::shared_ptr<PktInfoWeaponSell>& sale) {
  constexpr uint32_t kPrice = 100;
  uint64_t& gold = client.account->goodsInfo_.goodsValues_[toNumber(eGOODSTYPE::GOLD)];
  PktInfoWeaponSell answer;
  for (const PktInfoWeaponSell::Piece& sold : sale->infos_) {
    const auto isSold = [&](const PktInfoWeapon::Piece& owned) {
      return owned.weaponUID_ == sold.weaponUID_;
    };
    if (std::erase_if(client.account->weapons_.infos_, isSold) == 0) continue;
    gold += kPrice;
    answer.infos_.push_back(sold);
    answer.infos_.back().addGold_ = kPrice;
  }
  answer.userGold_ = gold;
  answer.userSP_ = client.account->goodsInfo_.goodsValues_[toNumber(eGOODSTYPE::SUPPORTERPOINT)];
  product.AckSellWeapon(client.host, answer);
}
