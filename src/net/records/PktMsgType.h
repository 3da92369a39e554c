#pragma once
// Records: what the messages between the program and its servers carry.
//
// A record is its fields, one behind the other in the order of its RECORD list, which is fixed: servers read
// and write exactly these bytes. How each kind of field travels stands in PN_MarshalerEx.h. Nested records
// are members, so a record is always complete; one that failed to read is to be dropped.
//
// Words in field names:
//   uid, cuid   one owned thing, one character        uuid        an account
//   tid, ID     a row of a table                      tutoVal     tutorial step, 0 outside the tutorial
//   pos         where a thing is placed: kind of its owner, the owner's id, the slot there
//   lv, wake, enc   level, awakening, enchantment     maters, comsume   what was used up
//   user...     the account's total afterwards        add...      what was gained
//   ret, result how things are now                    rwd         reward
// Requests often share their record with the answer; what only the answer says is then left as it is.

#include <array>
#include <concepts>
#include <string>
#include <vector>

#include "engine/kit/message.h"
#include "engine/object/fields.h"

using namespace engine;

class PktMsgType {
 public:
  virtual ~PktMsgType() = default;
  virtual bool Read(Message&) { return false; }
  virtual void Write(Message&) const {}

  static bool IsOnBitIdx_Func(uint64_t value, uint64_t index) { return IsOnBitIdx(value, index); }
  static void DoOnBitIdx_Func(uint64_t& value, uint64_t index) { DoOnBitIdx(value, index); }
  static void DoOffBitIdx_Func(uint64_t& value, uint64_t index) { DoOffBitIdx(value, index); }

 protected:
  // Bits are counted from the lowest. One that the number doesn't have is never on and can't be changed.
  template <std::unsigned_integral T>
  static bool IsOnBitIdx(T value, uint64_t index) {
    return (value & Bit<T>(index)) != 0;
  }
  template <std::unsigned_integral T>
  static void DoOnBitIdx(T& value, uint64_t index) {
    DoOnBit(value, Bit<T>(index));
  }
  template <std::unsigned_integral T>
  static void DoOffBitIdx(T& value, uint64_t index) {
    DoOffBit(value, Bit<T>(index));
  }

  template <std::unsigned_integral T>
  static bool IsOnBit(T value, T mask) {
    return (value & mask) == mask;
  }
  template <std::unsigned_integral T>
  static void DoOnBit(T& value, T mask) {
    value = static_cast<T>(value | mask);
  }
  template <std::unsigned_integral T>
  static void DoOffBit(T& value, T mask) {
    value = static_cast<T>(value & ~mask);
  }

 private:
  template <class T>
  static T Bit(uint64_t index) {
    return index < 8 * sizeof(T) ? static_cast<T>(T{1} << index) : T{0};
  }
};

// The fields of a record in the order in which they travel. RECORD_CODECS in the family's .cpp file makes the
// making, reading and writing of it: records are large, and so is the code for them.
#define RECORD(...)                     \
  FIELDS(__VA_ARGS__)                   \
  static PktMsgType* New();             \
  bool Read(Message& message) override; \
  void Write(Message& message) const override;
