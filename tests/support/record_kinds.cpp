#include "support/record_kinds.h"

#include <bit>
#include <span>

#include "net/records/all.h"

// What can be done with a field of any type. The types are few and the fields many: only this table is made
// by templates, or this file would take minutes to compile.
struct Field;
struct FieldType {
  size_t size, alignment;
  void (*setNumber)(void* value, uint64_t number) = nullptr;  // numbers, texts, enumerations
  const std::vector<Field>& (*fields)() = nullptr;            // of a record
  const FieldType* element = nullptr;                         // of a list or an array
  std::span<std::byte> (*elements)(void* list) = nullptr;     // their memory
  void (*resize)(void* list, size_t length) = nullptr;        // only lists
  size_t (*capacity)(const void* value) = nullptr;            // bytes taken beyond the value itself
  bool isSecret = false;
};
struct Field {
  std::string_view name;
  size_t offset;
  const FieldType& type;
};

namespace {

template <class T>
const FieldType& typeOf();

[[gnu::noinline]] void add(std::vector<Field>& fields, std::string_view name, const void* record,
                           const void* at, const FieldType& (*type)()) {
  const auto offset = static_cast<const std::byte*>(at) - static_cast<const std::byte*>(record);
  fields.push_back({name, static_cast<size_t>(offset), type()});
}

template <class T>
void setNumber(void* value, uint64_t number) {
  T& to = *static_cast<T*>(value);
  if constexpr (std::is_same_v<T, Guid>)
    to.bytes.fill(static_cast<uint8_t>(number));
  else if constexpr (std::is_same_v<T, std::string>)
    to = std::to_string(number);
  else if constexpr (std::is_same_v<T, bool>)
    to = !to;
  else
    to = static_cast<T>(number);
}

constexpr uint64_t kFirstInList = 1000;  // fields outside of lists are fewer

// The nth number, as large as its type allows without losing its way in the tables.
uint64_t nth(uint64_t n, size_t size, const Filling& how) {
  if (how.number) return *how.number;
  if (size > 8) return n;
  if (size == 8) return n << 40 | n;
  const bool isUnknown = how.hasUnknownIds && n > kFirstInList && size == 4 && std::popcount(n) % 2 == 1;
  return isUnknown ? n : n % 250 + 1;
}

template <class T>
FieldType describe() {
  FieldType type{sizeof(T), alignof(T)};
  type.isSecret = kIsSecret<T>;
  if constexpr (std::derived_from<T, PktMsgType>) {
    type.fields = []() -> const std::vector<Field>& {
      static const std::vector<Field> fields = [] {
        std::vector<Field> found;
        T record;
        T::visitFields(
            [&]<class F>(std::string_view name, F& field) { add(found, name, &record, &field, typeOf<F>); },
            record);
        return found;
      }();
      return fields;
    };
  } else if constexpr (requires(T & list) { list[0]; } && !std::is_same_v<T, std::string>) {
    using Element = typename T::value_type;
    type.element = &typeOf<Element>();
    type.elements = [](void* list) -> std::span<std::byte> {
      T& elements = *static_cast<T*>(list);
      return {reinterpret_cast<std::byte*>(elements.data()), elements.size() * sizeof(Element)};
    };
    if constexpr (requires(T & list) { list.capacity(); }) {
      type.resize = [](void* list, size_t length) { *static_cast<T*>(list) = T(length); };
      type.capacity = [](const void* list) {
        return static_cast<const T*>(list)->capacity() * sizeof(Element);
      };
    }
  } else {
    type.setNumber = setNumber<T>;
    if constexpr (std::is_same_v<T, std::string>)
      type.capacity = [](const void* text) {
        const size_t held = static_cast<const std::string*>(text)->capacity();
        return held > std::string().capacity() ? held : 0;
      };
  }
  return type;
}

template <class T>
const FieldType& typeOf() {
  static const FieldType type = describe<T>();
  return type;
}

// Calls `visit` for the value itself and for everything in it, with the number of lists around it.
template <class Visit>
void walk(void* value, const FieldType& type, Visit&& visit, int32_t depth = 0) {
  visit(value, type, depth);
  if (type.fields)
    for (const Field& field : type.fields())
      walk(static_cast<std::byte*>(value) + field.offset, field.type, visit, depth);
  if (!type.element) return;
  const std::span<std::byte> elements = type.elements(value);
  for (size_t at = 0; at < elements.size(); at += type.element->size)
    walk(&elements[at], *type.element, visit, depth + (type.resize ? 1 : 0));
}

void* valueOf(const PktMsgType& record) { return const_cast<PktMsgType*>(&record); }

}  // namespace

void RecordKind::fill(PktMsgType& record, const Filling& how) const {
  uint64_t next = 0, nextInList = kFirstInList;
  walk(valueOf(record), type(), [&](void* value, const FieldType& part, int32_t depth) {
    if (part.resize) part.resize(value, depth == 0 ? how.listLength : std::min<size_t>(how.listLength, 2));
    if (part.setNumber) part.setNumber(value, nth(depth == 0 ? ++next : ++nextInList, part.size, how));
  });
}

size_t RecordKind::heldBytes(const PktMsgType& record) const {
  size_t held = 0;
  walk(valueOf(record), type(), [&](const void* value, const FieldType& part, int32_t) {
    if (part.capacity) held += part.capacity(value);
  });
  return held;
}

// A field that is missing from the list, or stands elsewhere in it, leaves a gap in the record's memory.
bool RecordKind::listsAllFields() const {
  const auto aligned = [](size_t at, size_t alignment) {
    return (at + alignment - 1) / alignment * alignment;
  };
  size_t end = sizeof(PktMsgType);
  for (const Field& field : type().fields()) {
    if (field.offset != aligned(end, field.type.alignment)) return false;
    end = field.offset + field.type.size;
  }
  return aligned(end, type().alignment) == type().size;
}

bool RecordKind::hidesSecrets() const {
  for (const Field& field : type().fields()) {
    const bool isSecret = field.name == "pw_" || field.name == "password_" || field.name == "token_";
    if (isSecret && !field.type.isSecret) return false;
  }
  return true;
}

#define KIND(Record) {#Record, [] { return std::unique_ptr<PktMsgType>(new Record); }, typeOf<Record>},
const std::vector<RecordKind>& recordKinds() {
  static const std::vector<RecordKind> kinds = {ENGINE_FOR_EACH(KIND, ALL_RECORDS)};
  return kinds;
}
