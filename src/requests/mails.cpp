/*
 * Reads pages of mails and takes what is attached to them. Both answers carry a page that replaces
 * the one held, so taking products also refreshes the list. Asking for a page during the tutorial
 * also moves the tutorial on, before the request is sent.
 */
#include "requests/mails.h"

#include "requests/ask.h"
#include "requests/id_lists.h"
#include "requests/offline/mails.h"
#include "rules/tutorial.h"

namespace {

constexpr int32_t kTutorialMail = 10;

void SetMailPage(const PktInfoMail& page) {
  refill(account().MailList, page.infos_);
  account().MailTotalCount = page.maxCnt_;
}

}  // namespace

Request Send_ReqMailList(uint64_t reciveStartIDX, uint32_t viewCount, const OnReceiveCallBack& callback) {
  // This comes before the tutorial is touched, so a call that sends nothing leaves its state
  // unchanged.
  if (IsProtocolData()) return {};
  PktInfoMailListReq page;
  // Start and count travel as 8 bits each, so both must stay within 0 to 255.
  page.startIdx_ = static_cast<uint8_t>(reciveStartIDX);
  page.cnt_ = static_cast<uint8_t>(viewCount);
  if (account().IsTutorial()) {
    // For the server the tutorial ends here, for the player when the mails were taken.
    account().UserData->SetTutorial(toNumber(eTutorialState::TUTORIAL_STATE_EndTutorial), 1);
    // TutorialNum has to be read between the two SetTutorial calls, while it still stands for the
    // end of the tutorial.
    page.tutoVal_ = static_cast<uint32_t>(account().UserData->TutorialNum);
    account().UserData->SetTutorial(kTutorialMail, 1);
  }
  return Ask<Requests::ReqMailList>(page, callback, &IMailsOffline::Proc_ReqMailList,
                                    static_cast<int64_t>(reciveStartIDX), static_cast<int32_t>(viewCount));
}

void RecvAckMailList(const std::shared_ptr<PktInfoMail>& page) {
  SetMailPage(*page);
  RecvProtocolData(page);
}

Request Send_ReqMailTakeProductList(const std::vector<uint64_t>& reciveMailUIDs,
                                    const OnReceiveCallBack& callback) {
  PktInfoMailProductTakeReq mails;
  mails.mailIDs_ = UIDList(reciveMailUIDs);
  return Ask<Requests::ReqMailTakeProductList>(mails, callback, &IMailsOffline::Proc_ReqMailTakeProductList,
                                               Requests::Uids(reciveMailUIDs.begin(), reciveMailUIDs.end()));
}

void RecvAckMailTakeProductList(const std::shared_ptr<PktInfoMailProductTake>& taken) {
  SetMailPage(taken->mails_);
  account().ApplyProduct(taken->takeProduct_, false, true);
  RecvProtocolData(taken);
}

// Only the total changes; the page held stays as it is until a list is read again.
void RecvNotiAddMail(const std::shared_ptr<PktInfoMail>& added) { account().MailTotalCount = added->maxCnt_; }
