#pragma once
// Reads and writes any value that a message can hold.
//
// Records travel as their fields; fixed arrays as their elements; lists as a 16-bit count and their elements;
// enumerations as one byte, those of 64-bit numbers as eight; numbers, texts and identifiers as Message has
// them.

#include <memory>

#include "net/records/PktMsgType.h"

class PN_MarshalerEx {
 public:
  template <class T>
  static void Write(Message& message, const T& value) {
    if constexpr (std::derived_from<T, PktMsgType>)
      value.Write(message);
    else if constexpr (std::is_enum_v<T>)
      message.write(static_cast<Travelling<T>>(value));
    else
      message.write(value);
  }
  template <class T, size_t N>
  static void Write(Message& message, const std::array<T, N>& values) {
    for (const T& value : values) Write(message, value);
  }
  template <class T>
  static void Write(Message& message, const std::vector<T>& list) {
    WriteList(message, list);
  }

  // False at the first value that isn't there in full; what lies behind it keeps its value.
  template <class T>
  static bool Read(Message& message, T& value) {
    if constexpr (std::derived_from<T, PktMsgType>) {
      return value.Read(message);
    } else if constexpr (std::is_enum_v<T>) {
      Travelling<T> number;
      const bool done = message.read(number);
      value = static_cast<T>(number);
      return done;
    } else {
      return message.read(value);
    }
  }
  template <class T, size_t N>
  static bool Read(Message& message, std::array<T, N>& values) {
    for (T& value : values)
      if (!Read(message, value)) return false;
    return true;
  }
  template <class T>
  static bool Read(Message& message, std::vector<T>& list) {
    return ReadList(message, list);
  }
  // A new record, made even when reading fails.
  template <std::derived_from<PktMsgType> T>
  static bool Read(Message& message, std::shared_ptr<T>& record) {
    record = std::static_pointer_cast<T>(std::shared_ptr<PktMsgType>(T::New()));
    return record->Read(message);
  }

  template <class T>
  static void WriteList(Message& message, const std::vector<T>& list) {
    if (list.size() > UINT16_MAX) return message.markUnsendable();
    message.write(static_cast<uint16_t>(list.size()));
    if constexpr (std::is_same_v<T, uint8_t>)
      message.writeBytes(list);
    else
      for (const T& value : list) Write(message, value);
  }
  // A count that the rest of the message can't hold fails before any memory is taken for it.
  template <class T>
  static bool ReadList(Message& message, std::vector<T>& list) {
    list.clear();
    uint16_t count;
    if (!message.read(count) || count * Shortest<T>() > message.left()) return false;
    list = std::vector<T>(count);
    if constexpr (std::is_same_v<T, uint8_t>) return message.readBytes(list);
    for (T& value : list)
      if (!Read(message, value)) return false;
    return true;
  }

  template <class T>
  static void WriteFields(Message& message, const T& record) {
    T::visitFields([&](std::string_view, const auto& field) { Write(message, field); }, record);
  }
  template <class T>
  static bool ReadFields(Message& message, T& record) {
    bool done = true;
    T::visitFields([&](std::string_view, auto& field) { done = done && Read(message, field); }, record);
    return done;
  }

 private:
  template <class Enum>
  using Travelling = std::conditional_t<sizeof(Enum) == 8, uint64_t, uint8_t>;

  // Bytes that any value of its kind has at least: a new one holds no text and no list elements.
  template <class T>
  static size_t Shortest() {
    static const size_t size = [] {
      Message message;
      Write(message, T());
      return message.size();
    }();
    return size;
  }
};

#define RECORD_CODEC(Record)                                                                 \
  PktMsgType* Record::New() { return new Record; }                                           \
  bool Record::Read(Message& message) { return PN_MarshalerEx::ReadFields(message, *this); } \
  void Record::Write(Message& message) const { PN_MarshalerEx::WriteFields(message, *this); }
#define RECORD_CODECS(...) ENGINE_FOR_EACH(RECORD_CODEC, __VA_ARGS__)
