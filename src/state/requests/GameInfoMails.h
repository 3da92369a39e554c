#pragma once
// Requests on mails. The account holds the page that was read last, and how many mails there are in all.

#include "state/requests/GameInfoFacilities.h"

class GameInfoMails : public GameInfoFacilities {
 public:
  Request Send_ReqMailList(uint64_t reciveStartIDX, uint32_t viewCount, const OnReceiveCallBack& callback);
  Request Send_ReqMailTakeProductList(const std::vector<uint64_t>& reciveMailUIDs,
                                      const OnReceiveCallBack& callback);

  // --- Answers and notices
  void RecvAckMailList(const std::shared_ptr<PktInfoMail>& page);
  void RecvAckMailTakeProductList(const std::shared_ptr<PktInfoMailProductTake>& taken);
  void RecvNotiAddMail(const std::shared_ptr<PktInfoMail>& added);

 private:
  void SetMailPage(const PktInfoMail& page);
};
