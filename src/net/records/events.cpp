/*
 * Builds the event codecs and writes event records as text for logs.
 */
#include "net/records/events.h"

#include "net/records/PN_MarshalerEx.h"
#include "net/records/texts.h"

RECORD_CODECS(EVENTS_RECORDS)

std::string PktInfoEventReward::Piece::GetStr() const {
  std::string text = fillIn("[TID:{0} Step:{1} Val:{2}]", tableID_, step_, value_);
  // Counts are numbered from 0, as in ENUM: a first reward taken twice shows as 0_:[2].
  for (size_t i = 0; i < cnts_.size(); ++i) text += fillIn(" {0}_:[{1}]", i, cnts_[i]);
  return text + "\n";
}
std::string PktInfoEventReward::GetStr() const { return "PktEvtRwd" + textOfAll(infos_); }

std::string PktInfoEventChangeList::Piece::GetStr() const {
  // Shows the ended events and the added reward sets; login events, uuid_ and err_ are not part of
  // the text.
  return fillIn("PktInfoEventChangeList - EndEvent {0}\nAddEvent {1} ", endList_.GetStr(),
                addEvtRwds_.GetStr());
}

std::string PktInfoComWeekMission::GetStr() const {
  // false prints the raw digits, without the calendar conversion.
  return fillIn("SetID:{0} {1}", tableID_, resetTime_.GetStr(false));
}
