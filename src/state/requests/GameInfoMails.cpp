/*
 * Asks for a page of mails or for the contents of chosen mails, and stores what comes back. Both
 * answers carry a page and pass through SetMailPage, so taking mails renews the list as well.
 */
#include "state/requests/GameInfoMails.h"

#include "state/ask.h"
#include "state/requests/id_lists.h"

namespace {

constexpr int32_t kTutorialMail = 10;
constexpr int32_t kEndOfTutorial = 11;

}  // namespace

Request GameInfoMails::Send_ReqMailList(uint64_t reciveStartIDX, uint32_t viewCount,
                                        const OnReceiveCallBack& callback) {
  // Comes before all else, since the code below changes the tutorial state and that must not
  // happen for a request that isn't made.
  if (IsProtocolData()) return {};
  PktInfoMailListReq page;
  // Start and count travel in one byte each, so neither may exceed 255.
  page.startIdx_ = static_cast<uint8_t>(reciveStartIDX);
  page.cnt_ = static_cast<uint8_t>(viewCount);
  if (IsTutorial()) {
    // For the server the tutorial ends here, for the player when the mails were taken.
    UserData->SetTutorial(kEndOfTutorial, 1);
    // Has to stand between the two SetTutorial calls: the packet gets the number set for step 11,
    // then the account goes back to step 10.
    page.tutoVal_ = static_cast<uint32_t>(UserData->TutorialNum);
    UserData->SetTutorial(kTutorialMail, 1);
  }
  return Ask<Requests::ReqMailList>(page, callback, &IOfflineServer::Proc_ReqMailList,
                                    static_cast<int64_t>(reciveStartIDX), static_cast<int32_t>(viewCount));
}

void GameInfoMails::RecvAckMailList(const std::shared_ptr<PktInfoMail>& page) {
  SetMailPage(*page);
  RecvProtocolData(page);
}

void GameInfoMails::SetMailPage(const PktInfoMail& page) {
  refill(MailList, page.infos_);
  // Counts all mails, so it can be larger than MailList, which has just the page.
  MailTotalCount = page.maxCnt_;
}

Request GameInfoMails::Send_ReqMailTakeProductList(const std::vector<uint64_t>& reciveMailUIDs,
                                                   const OnReceiveCallBack& callback) {
  PktInfoMailProductTakeReq mails;
  mails.mailIDs_ = UIDList(reciveMailUIDs);
  return Ask<Requests::ReqMailTakeProductList>(mails, callback, &IOfflineServer::Proc_ReqMailTakeProductList,
                                               Uids(reciveMailUIDs.begin(), reciveMailUIDs.end()));
}

void GameInfoMails::RecvAckMailTakeProductList(const std::shared_ptr<PktInfoMailProductTake>& taken) {
  SetMailPage(taken->mails_);
  ApplyProduct(taken->takeProduct_, false, true);
  RecvProtocolData(taken);
}

void GameInfoMails::RecvNotiAddMail(const std::shared_ptr<PktInfoMail>& added) {
  // The list stays as it is, so the total can run ahead of it until a page is read again.
  MailTotalCount = added->maxCnt_;
}
