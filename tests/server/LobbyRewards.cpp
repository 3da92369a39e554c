// What the lobby server gives: mails and weekly missions.

#include "core/CurrentGameConfig.h"
#include "server/TestServer.h"
#include "server/accounts.h"
#include "state/GameInfo.h"

// --- Mails

PktInfoMail LobbyServer::PageOf(const Account& account, size_t start, size_t count) {
  // maxCnt_ tells the size of the whole mailbox, not of the page. With 45 mails, start 40 and
  // count 20, the loop ends at min(60, 45) and yields 5. A start past the end yields none, and a
  // count of 0 gives the total alone.
  const std::vector<PktInfoMail::Piece>& mails = account.mails_.infos_;
  PktInfoMail page;
  page.maxCnt_ = static_cast<uint16_t>(mails.size());
  for (size_t i = start; i < std::min(start + count, mails.size()); ++i) page.infos_.push_back(mails[i]);
  return page;
}

// One notice covers the whole batch and carries only the new total; without letters the client
// hears nothing.
void LobbyServer::SendLetters(Client& client, const std::vector<economy::Letter>& letters) {
  for (const economy::Letter& letter : letters) Send(world, *client.account, letter);
  if (!letters.empty()) global.NotiAddMail(client.host, PageOf(*client.account, 0, 0));
}

void LobbyServer::ReqMailList(Client& client, const std::shared_ptr<PktInfoMailListReq>& wanted) {
  lobby.AckMailList(client.host, PageOf(*client.account, wanted->startIdx_, wanted->cnt_));
}

// Moves the products of the named mails into one gift and deletes those mails. The answer lists
// the uids really removed and brings a fresh first page, as the remaining mails have moved up.
void LobbyServer::ReqMailTakeProductList(Client& client,
                                         const std::shared_ptr<PktInfoMailProductTakeReq>& wanted) {
  constexpr size_t kPage = 20;
  Account& account = *client.account;
  std::vector<PktInfoMail::Piece>& mails = account.mails_.infos_;
  Gift gift(world, account);
  PktInfoMailProductTake taken;
  for (const uint64_t uid : wanted->mailIDs_.uids_) {
    const PktInfoMail::Piece* mail = Find(mails, &PktInfoMail::Piece::mailUID_, uid);
    // The mail is erased once taken, so a uid named twice finds nothing the second time and pays
    // once.
    if (!mail) continue;
    gift.Add(mail->productInfo_.type_, static_cast<int32_t>(mail->productInfo_.index_),
             static_cast<int32_t>(mail->productInfo_.value_));
    taken.delList_.uids_.push_back(uid);
    // Erasing shifts the later mails and ends the use of the pointer, so the product has to be
    // read before this. The index comes from the pointer's distance to the start of the vector.
    mails.erase(mails.begin() + (mail - mails.data()));
  }
  account.mails_.maxCnt_ = static_cast<uint16_t>(mails.size());
  taken.takeProduct_ = gift.Pack();
  taken.mails_ = PageOf(account, 0, kPage);
  lobby.AckMailTakeProductList(client.host, taken);
}

// --- Weekly missions

void LobbyServer::Count(Client& client, eMISSIONTYPE type, int32_t times) {
  // One event is offered to all four kinds of missions. Each kind has its own notice, sent only if
  // its counting function reports something.
  if (CountMission(*client.account, type, times))
    global.NotiUpdateWeekMission(client.host, client.account->mission_.weekly_);
  if (CountPassMissions(*client.account, type, times))
    global.NotiUpdatePassMission(client.host, client.account->mission_.pass_);
  if (CountFactionMission(*client.account, type, times))
    global.NotiUpdateInfluMission(client.host, client.account->mission_.influ_);
  if (const auto days = CountDailyMissions(*client.account, type, times); !days.infos_.empty())
    global.NotiUpdateDailyMission(client.host, days);
}

void LobbyServer::ReqRewardWeekMission(Client& client, const std::shared_ptr<PktInfoComRwd>& wanted) {
  Account& account = *client.account;
  PktInfoMission::Weekly& week = account.mission_.weekly_;
  const auto* set = Tables().FindWeeklyMissionSet(static_cast<int32_t>(week.comInfo_.tableID_));
  // Without a mission set the filter matches no row; rewards stays empty and any index asked for
  // is refused.
  const auto rewards =
      Tables().FindAllRandom([set](const auto& row) { return set && row.GroupID == set->RewardGroupID; });
  // Works on a copy, so one bad index refuses the whole request with nothing stored or mailed. A
  // condition is done when its value has come down to 0. Indexes 0 and 2 turn flag 0 into binary
  // 101, which is 5; naming 2 again is refused, as its bit is already set.
  uint32_t taken = week.rewardFlag_;
  for (const uint8_t index : wanted->idxs_.vals_) {
    const bool isDone = index >= week.condiVal_.size() || week.condiVal_[index] == 0;
    if (index >= rewards.size() || !isDone || (taken >> index & 1) != 0)
      return Refuse(client, GlobalC2S::Common::ReqRewardWeekMission);
    taken |= 1u << index;
  }
  week.rewardFlag_ = taken;
  // The loop above has checked each index against rewards. The products travel as mails, to be
  // taken later through ReqMailTakeProductList.
  for (const uint8_t index : wanted->idxs_.vals_) {
    PktInfoProductOne product;
    product.type_ = eREWARDTYPE{static_cast<uint8_t>(rewards[index]->ProductType)};
    product.index_ = static_cast<uint32_t>(rewards[index]->ProductIndex);
    product.value_ = static_cast<uint32_t>(rewards[index]->ProductValue);
    AddMail(world, account, toNumber(CurrentGameConfig().WeeklyMailTypeID), 1, product);
  }
  global.NotiAddMail(client.host, PageOf(account, 0, 0));
  global.AckRewardWeekMission(client.host, taken);
}
