#pragma once
// Requests on stages and the rankings of time attack.

#include "core/LayerHook.h"
#include "requests/Request.h"

// --- A stage, from its start to its end. The battle scene reads the choices in GameInfo.
Request Send_ReqStageStart(int32_t stageid, int64_t charuid, int32_t multipleindex, bool bFastQuestTicket,
                           bool bMultiGCFlag, const OnReceiveCallBack& callback);
// Offline the device needs to be told which stage and character; the server knows.
Request Send_ReqStageEnd(int32_t stageid, int64_t charuid, int32_t clearTimeMs, int32_t goldCnt, int32_t box1,
                         bool mission1, bool mission2, bool mission3, const OnReceiveCallBack& callback);
Request Send_ReqStageEndFail(int32_t clearTimeMs, const OnReceiveCallBack& callback = nullptr);

// --- Time attack
Request Send_ReqTimeAtkRankingList(const OnReceiveCallBack& callback);
Request Send_ReqTimeAtkRankerDetail(int32_t stageid, int64_t uuid, const OnReceiveCallBack& callback);

inline HOOK(void(int32_t stageId), StartsStage);  // the screens lead back to it
