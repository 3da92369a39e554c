#pragma once
// Requests on mails. The account holds the page that was read last, and how many mails there are in all.

#include "requests/Request.h"

Request Send_ReqMailList(uint64_t reciveStartIDX, uint32_t viewCount, const OnReceiveCallBack& callback);
Request Send_ReqMailTakeProductList(const std::vector<uint64_t>& reciveMailUIDs,
                                    const OnReceiveCallBack& callback);
