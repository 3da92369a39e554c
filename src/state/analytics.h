/*
 * Both SendAnalyticsLogEvent overloads share one record of steps taken, so a step told through one
 * is refused by the other, while AnalyticsLogEvent stands outside it and may repeat. A step's
 * spelled name serves as its settings key and as the tail of its event name. Respelling one
 * therefore makes existing installations treat that step as not yet taken.
 */
#pragma once
// What the analytics service hears of a new player's first steps, each of them once in the life of an
// installation. The first one opens the road, the steps that leave it close it for good.

#include <string>

#include "engine/text/enum_names.h"

// The numbers run without a gap from 0 over RUN at 16 to STOP_ at 54. A step inserted before STOP_
// needs that number raised, or the last step would share it. A name that ends in "_Skip" closes
// the road by its ending alone.
ENUM(eAnalyticsLogType, int32_t, NONE = -1, _1_1_Result = 0, _1_2_Result, _1_3_Result, _1_4_Result,
     _1_5_Result, _2_1_Result, _2_2_Result, _2_3_Result, _2_4_Result, _2_5_Result, _3_1_Result, _3_2_Result,
     _3_3_Result, _3_4_Result, _3_5_Result, STAGE_END_, RUN, Agreement, DownloadBundle, Login, Prev_Device,
     Prev_Server, _1_1_Production, Char_Selection, Char_Selection_Velsa, Char_Selection_Mirenne,
     Char_Selection_Dorvane, Char_Selection_Complete, _1_1_Production_Complete, _1_1_Start,
     _1_1_Tutorial_Skip, _1_1_Clear, _1_1_Tutorial_Card_Equip, _1_1_Tutorial_Card_Equip_Skip,
     _1_1_Tutorial_Card_LevelUp, _1_1_Tutorial_Card_LevelUp_Skip, _1_1_Tutorial_1_2_Join,
     _1_1_Tutorial_1_2_Join_Skip, _1_2_Start, _1_2_Tutorial_Skip, _1_2_Clear, _1_2_Tutorial_Char_Skill_Leam,
     _1_2_Tutorial_Char_Skill_Leam_Skip, _1_2_Tutorial_Char_Skill_Equip, _1_2_Tutorial_Char_Skill_Equip_Skip,
     _1_2_Tutorial_1_3_Join, _1_2_Tutorial_1_3_Join_Skip, _1_3_Start, _1_3_Tutorial_Skip, _1_3_Clear,
     _1_3_Tutorial_Gacha, _1_3_Tutorial_Gacha_Skip, _1_3_Tutorial_Mail, _1_3_Tutorial_Mail_Skip, STOP_ = 54)
ENUM_SPELLING(eAnalyticsLogType, {eAnalyticsLogType::STAGE_END_, "_STAGE_END_"},
              {eAnalyticsLogType::RUN, "_RUN"}, {eAnalyticsLogType::Agreement, "_Agreement"},
              {eAnalyticsLogType::DownloadBundle, "_DownloadBundle"}, {eAnalyticsLogType::Login, "_Login"},
              {eAnalyticsLogType::Prev_Device, "_Prev_Device"},
              {eAnalyticsLogType::Prev_Server, "_Prev_Server"},
              {eAnalyticsLogType::Char_Selection, "_Char_Selection"},
              {eAnalyticsLogType::Char_Selection_Velsa, "_Char_Selection_Velsa"},
              {eAnalyticsLogType::Char_Selection_Mirenne, "_Char_Selection_Mirenne"},
              {eAnalyticsLogType::Char_Selection_Dorvane, "_Char_Selection_Dorvane"},
              {eAnalyticsLogType::Char_Selection_Complete, "_Char_Selection_Complete"},
              {eAnalyticsLogType::STOP_, "_STOP_"})

namespace GameSupport {

void SendAnalyticsLogEvent(eAnalyticsLogType logType);
// RUN is never told this way: before its key exists the road is closed, and afterwards the step
// counts as taken.
void SendAnalyticsLogEvent(eAnalyticsLogType logType, const std::string& parID, int32_t parVal);
// Sends the name as given, without the letter for live or test, and does nothing while the service
// is unavailable.
void AnalyticsLogEvent(const std::string& name, const std::string& parameterName, const std::string& value);

}  // namespace GameSupport
