/*
 * Settings are both memory and gate here: a step passes only if RUN was noted, no leaving step
 * was, and its own key is absent. The key is written before the event goes out, so a step that
 * fails to reach the service isn't told again.
 */
#include "state/analytics.h"

#include "core/AppMgr.h"
#include "core/platform/Analytics.h"
#include "engine/store/settings.h"

namespace {

// Notes the step, and whether it is to be told. Settings hold a key for each step that was taken.
bool TakeStep(eAnalyticsLogType step, bool isOpen) {
  const std::string key = enumName(step);
  const std::string end = enumName(eAnalyticsLogType::STOP_);
  if (!isOpen || settings::has(end) || settings::has(key)) return false;
  settings::setInt(key, 1);
  // The end is noted after the check above, so the leaving step itself is still told and only
  // later ones are refused.
  const bool isLeaving = step == eAnalyticsLogType::Prev_Device || step == eAnalyticsLogType::Prev_Server ||
                         key.ends_with("_Skip");
  if (isLeaving) settings::setInt(end, 1);
  return true;
}

bool IsRunning() { return settings::has(enumName(eAnalyticsLogType::RUN)); }

std::string EventName(eAnalyticsLogType step) {
  // For example, _1_1_Start becomes "L_1_1_Start" when live and "T_1_1_Start" otherwise; the
  // settings key has no such letter.
  return (AppMgr::Instance()->IsLive ? "L" : "T") + enumName(step);
}

}  // namespace

void GameSupport::SendAnalyticsLogEvent(eAnalyticsLogType logType) {
  if (TakeStep(logType, logType == eAnalyticsLogType::RUN || IsRunning()))
    Analytics::Instance().LogEvent(EventName(logType));
}

void GameSupport::SendAnalyticsLogEvent(eAnalyticsLogType logType, const std::string& parID, int32_t parVal) {
  if (TakeStep(logType, IsRunning())) Analytics::Instance().LogEvent(EventName(logType), {{parID, parVal}});
}

void GameSupport::AnalyticsLogEvent(const std::string& name, const std::string& parameterName,
                                    const std::string& value) {
  if (Analytics::Instance().IsAvailable()) Analytics::Instance().LogEvent(name, {{parameterName, value}});
}
