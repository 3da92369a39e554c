// What the lobby server does with costumes: wearing them, and dyeing them in the player's own colours.

#include "core/CurrentGameConfig.h"
#include "engine/math/random.h"
#include "server/TestServer.h"
#include "server/accounts.h"

namespace {

using Costume = PktInfoCostume::Piece;

constexpr size_t kParts = 3;
constexpr uint8_t kChoices = 3;

Costume* FindCostume(Account& account, uint32_t id) {
  return Find(account.costumes_.infos_, &Costume::tableID_, id);
}

PktInfoColor Draw() {
  const auto byte = [] { return static_cast<uint8_t>(random::below(40, 256)); };
  PktInfoColor color;
  color.red_ = byte(), color.green_ = byte(), color.blue_ = byte();
  return color;
}

uint32_t PriceOf(const Costume& costume) {
  const ::GameConfig& config = CurrentGameConfig();
  int32_t locked = 0;
  for (size_t part = 0; part < kParts; ++part) locked += costume.lockFlag_ >> part & 1;
  return static_cast<uint32_t>(config.RandomDyeingCost + config.RandomDyeingRockCost * std::min(locked, 2));
}

}  // namespace

void LobbyServer::ReqSetMainCostumeChar(Client& client,
                                        const std::shared_ptr<PktInfoCharSetMainCostumeReq>& wish) {
  Account& account = *client.account;
  PktInfoChar* character = Find(account.charInfo_, &PktInfoChar::cuid_, wish->skinColor_.cuid_);
  const Costume* costume = FindCostume(account, wish->costumeTID_);
  if (!character || !costume) return Refuse(client, GlobalC2S::Common::ReqSetMainCostumeChar);
  character->costumeID_ = wish->costumeTID_;
  character->skinStateFlag_ = wish->skinColor_.skinStateFlag_;
  character->costumeClr_ = wish->skinColor_.costumeClr_;
  PktInfoCharSetMainCostumeAck answer;
  answer.costumeTID_ = wish->costumeTID_;
  answer.skinColor_ = wish->skinColor_;
  answer.costume_ = *costume;
  global.AckSetMainCostumeChar(client.host, answer);
}

void LobbyServer::ReqCostumeDyeingLock(Client& client,
                                       const std::shared_ptr<PktInfoCostumeDyeingLock>& lock) {
  Costume* costume = FindCostume(*client.account, lock->costumeID_);
  if (!costume) return Refuse(client, GlobalC2S::Common::ReqCostumeDyeingLock);
  costume->lockFlag_ = lock->lockFlag_;
  global.AckCostumeDyeingLock(client.host, *lock);
}

void LobbyServer::ReqRandomCostumeDyeing(Client& client, uint32_t costumeId) {
  Account& account = *client.account;
  const Costume* costume = FindCostume(account, costumeId);
  const PktInfoItem::Piece* material = Find(account.items_.infos_, &PktInfoItem::Piece::tableID_,
                                            static_cast<uint32_t>(CurrentGameConfig().RandomDyeingMat));
  if (!costume || !material || material->cnt_ < PriceOf(*costume))
    return Refuse(client, GlobalC2S::Common::ReqRandomCostumeDyeing);

  PktInfoRandomCostumeDyeing drawn;
  drawn.costume_ = *costume;
  drawn.useItem_.infos_ = {TakeItems(account, material->itemUID_, PriceOf(*costume))};
  for (uint8_t part = 0; part < kParts; ++part)
    for (uint8_t choice = 0; choice < kChoices && !(costume->lockFlag_ >> part & 1); ++choice) {
      PktInfoUserCostumeColor::Piece& color = drawn.userCostumeColor_.infos_.emplace_back();
      color.partIndex_ = part;
      color.colorIndex_ = choice;
      color.color_ = Draw();
    }
  account.userInfo_.dyeingCostumeID_ = costumeId;
  world.dyes[account.userInfo_.uuid_] = drawn.userCostumeColor_;
  global.AckRandomCostumeDyeing(client.host, drawn);
}

void LobbyServer::ReqUserCostumeColor(Client& client, uint32_t costumeId) {
  const PktInfoUser& user = client.account->userInfo_;
  if (user.dyeingCostumeID_ != costumeId) return Refuse(client, GlobalC2S::Common::ReqUserCostumeColor);
  global.AckUserCostumeColor(client.host, world.dyes[user.uuid_]);
}

void LobbyServer::ReqSetCostumeDyeing(Client& client,
                                      const std::shared_ptr<PktInfoSetCostumeDyeingReq>& choice) {
  PktInfoUser& user = client.account->userInfo_;
  Costume* costume = FindCostume(*client.account, user.dyeingCostumeID_);
  if (!costume) return Refuse(client, GlobalC2S::Common::ReqSetCostumeDyeing);
  PktInfoColor* const parts[kParts] = {&costume->part1_, &costume->part2_, &costume->part3_};
  for (const PktInfoSetCostumeDyeingReq::Piece& chosen : choice->infos_)
    for (const PktInfoUserCostumeColor::Piece& drawn : world.dyes[user.uuid_].infos_)
      if (drawn.partIndex_ == chosen.partIndex_ && drawn.colorIndex_ == chosen.colorIndex_)
        *parts[drawn.partIndex_] = drawn.color_;
  costume->isFirstDyeing_ = false;
  user.dyeingCostumeID_ = 0;
  world.dyes.erase(user.uuid_);
  global.AckSetCostumeDyeing(client.host, *costume);
}
