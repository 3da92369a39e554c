/*
 * Offers one function for each question about the event: the choice, the state, the ranking and
 * two kinds of reward. Each takes a callback and returns its Request.
 */
#pragma once
// Requests on the faction event; only over a living connection.

#include "requests/Request.h"

Request Send_ReqInfluenceChoice(uint32_t InfluenceID, const OnReceiveCallBack& callback);
Request Send_ReqGetInfluenceInfo(const OnReceiveCallBack& callback);
Request Send_ReqGetInfluenceRankInfo(const OnReceiveCallBack& callback);
Request Send_ReqInfluenceTgtRwd(const std::vector<uint8_t>& datas, uint8_t rewardType,
                                const OnReceiveCallBack& callback);
Request Send_ReqRewardInfluMission(const std::vector<uint8_t>& datas, const OnReceiveCallBack& callback);
