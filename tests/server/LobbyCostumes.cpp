// What the lobby server does with costumes: wearing them, and dyeing them in the player's own colours.

#include "offline/dye_answers.h"
#include "server/TestServer.h"
#include "server/accounts.h"

namespace {

using Costume = PktInfoCostume::Piece;

// Gives a pointer into the account's own list, so writing through it changes the account. Null
// means the player doesn't have this costume.
Costume* FindCostume(Account& account, uint32_t id) {
  return Find(account.costumes_.infos_, &Costume::tableID_, id);
}

}  // namespace

// The character is named by the cuid_ inside skinColor_, the costume by costumeTID_. Both have to
// be in the account before anything is written, so a refusal leaves the character dressed as
// before.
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

// The flag is kept on the costume itself, and ReqRandomCostumeDyeing later hands it to DrawDyes,
// so a lock has to be set before the draw it is meant for.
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
  // Without the costume there is no draw, and the empty result leads to the same refusal as a draw
  // that DrawDyes can't make.
  const auto dyes = costume ? economy::DrawDyes(costume->lockFlag_) : std::nullopt;
  PktInfoRandomCostumeDyeing drawn;
  Gift nothing(world, account);
  // Close runs only when there are dyes, and its success is needed before the draw is remembered
  // below.
  if (!dyes || !Close(account, *dyes, drawn.useItem_, nothing))
    return Refuse(client, GlobalC2S::Common::ReqRandomCostumeDyeing);
  drawn.costume_ = *costume;
  drawn.userCostumeColor_ = TellDyes(dyes->dyes);
  // The draw stays open until the player chooses. The costume's id and the drawn colours must be
  // stored together, because the next two requests rely on both. A second draw replaces the first.
  account.userInfo_.dyeingCostumeID_ = costumeId;
  world.dyes[account.userInfo_.uuid_] = drawn.userCostumeColor_;
  global.AckRandomCostumeDyeing(client.host, drawn);
}

// Tells the open draw once more without drawing or paying again. It is refused for a costume other
// than the one drawn for last.
void LobbyServer::ReqUserCostumeColor(Client& client, uint32_t costumeId) {
  const PktInfoUser& user = client.account->userInfo_;
  if (user.dyeingCostumeID_ != costumeId) return Refuse(client, GlobalC2S::Common::ReqUserCostumeColor);
  global.AckUserCostumeColor(client.host, world.dyes[user.uuid_]);
}

void LobbyServer::ReqSetCostumeDyeing(Client& client,
                                      const std::shared_ptr<PktInfoSetCostumeDyeingReq>& choice) {
  PktInfoUser& user = client.account->userInfo_;
  // The costume is taken from the open draw and not from the request, so colours can't end up on
  // another costume than the one they were drawn for.
  Costume* costume = FindCostume(*client.account, user.dyeingCostumeID_);
  if (!costume) return Refuse(client, GlobalC2S::Common::ReqSetCostumeDyeing);
  // The order matters, as partIndex_ is used as the index: 0 is part1_ and 2 is part3_.
  PktInfoColor* const parts[economy::kDyedParts] = {&costume->part1_, &costume->part2_, &costume->part3_};
  // The request names colours by their indexes, and the colour itself comes from the kept draw.
  // Part 1 with colour 2 copies that drawn colour to part2_. A pair that wasn't drawn changes
  // nothing, and parts that aren't chosen keep their colour.
  for (const PktInfoSetCostumeDyeingReq::Piece& chosen : choice->infos_)
    for (const PktInfoUserCostumeColor::Piece& drawn : world.dyes[user.uuid_].infos_)
      if (drawn.partIndex_ == chosen.partIndex_ && drawn.colorIndex_ == chosen.colorIndex_)
        *parts[drawn.partIndex_] = drawn.color_;
  costume->isFirstDyeing_ = false;
  // Closes the draw on both sides, the id in the account and the colours in the world.
  user.dyeingCostumeID_ = 0;
  world.dyes.erase(user.uuid_);
  global.AckSetCostumeDyeing(client.host, *costume);
}
