/*
 * Turns the shared records into calendar times and short texts, and builds their codecs from
 * COMMON_RECORDS. The list texts go through one template, and formatted times through GetTime.
 */
#include "net/records/common.h"

#include "engine/base/log.h"
#include "engine/text/text.h"
#include "net/records/PN_MarshalerEx.h"

RECORD_CODECS(COMMON_RECORDS)

// The day is cut to the length of its month.
DateTime PktInfoTime::GetTime() const {
  if (time_ == 0) return {};
  // Without this, 31 February would count as an impossible date; in 2024 it becomes the 29th. Day
  // 0 is not raised.
  const int32_t day = std::min(MDay(), daysInMonth(Year(), Month()));
  const DateTime time(Year(), Month(), day, Hour(), Minute(), Second(), MilliSec());
  if (time.isNone()) log::warnOnce("A server's time has impossible digits: {0}", time_);
  return time;
}

std::string PktInfoTime::GetStr(bool format) const {
  // The raw form prints the digits as they came, so it works for impossible times too.
  return format ? fillIn("TM:{0:dddd, dd MMMM yyyy}{0:HH:mm:ss}", GetTime()) : fillIn("TM:{0}", time_);
}

std::string PktInfoStr8::GetStr() const {
  std::string text;
  // Bytes are taken one by one, so a multi-byte sequence is not joined into one character.
  for (const uint8_t character : str_) appendCharacter(text, character);
  return text;
}

void PktInfoStream::DoAdd(std::span<const uint8_t> data) {
  // data must not view stm_ itself, as insert forbids iterators into its own vector.
  stm_.insert(stm_.end(), data.begin(), data.end());
}
std::string PktInfoStream::GetStr() const { return fillIn("Size[{0}]", stm_.size()); }

template <class Number>
static std::string textOfNumbers(std::string_view name, const std::vector<Number>& numbers) {
  // 5 and 7 under UID give UID[-5-7-], and an empty list gives UID[-].
  std::string text(name);
  text += "[-";
  for (const Number number : numbers) text += fillIn("{0}-", number);
  return text + "]";
}
std::string PktInfoUIDList::GetStr() const { return textOfNumbers("UID", uids_); }
std::string PktInfoTIDList::GetStr() const { return textOfNumbers("TID", tids_); }
std::string PktInfoUInt8List::GetStr() const { return textOfNumbers("", vals_); }

void PktInfoVersion::DoSet(uint32_t main, uint32_t sub) {
  verMain_ = main;
  verSub_ = sub;
}
std::string PktInfoVersion::GetStr() const { return fillIn("Ver[{0}.{1}]", verMain_, verSub_); }

std::string PktInfoExpLv::GetExpLvStr() const { return fillIn("[Lv:{0},Exp:{1}]", lv_, exp_); }
