#pragma once
// Requests on missions, passes, events and login bonuses.

#include "requests/Request.h"

Request Send_ReqReflashLoginBonus(const OnReceiveCallBack& callback);

// --- Rewards of missions
Request Send_ReqRewardTakeAchieve(const Requests::Ids& groups, const OnReceiveCallBack& callback);
Request Send_ReqRewardDailyMission(const Requests::Ids& indexlist, int32_t groupID, int32_t day,
                                   const OnReceiveCallBack& callback);
Request Send_ReqRewardWeekMission(const Requests::Ids& indexlist, const OnReceiveCallBack& callback);
Request Send_ReqRewardGllaMission(int32_t groupId, const OnReceiveCallBack& callback);
Request Send_ReqRewardPassMission(const Requests::Ids& passMissions, const OnReceiveCallBack& callback);
Request Send_ReqRewardPass(int32_t passid, int32_t rewardCnt, int32_t rewardSPCnt,
                           const OnReceiveCallBack& callback);
// Reports what the player does for missions of campaigns; nothing to report is done at once.
Request Send_ReqUpdateGllaMission(const OnReceiveCallBack& callback = nullptr);

// --- Rewards of events
Request Send_ReqEventRewardReset(int32_t eventid, const OnReceiveCallBack& callback);
Request Send_ReqEventRewardTake(int32_t eventid, int32_t cnt, int32_t eventresetstep, int32_t idx,
                                const OnReceiveCallBack& callback);
