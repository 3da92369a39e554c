#pragma once
// Every record of the protocol, to be treated alike by tests: made, filled, measured.

#include <cstdint>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "net/records/PktMsgType.h"

struct FieldType;

// What a filled record holds. Without `number` every number and text is another.
struct Filling {
  size_t listLength = 2;           // of lists; those within lists have two entries at most
  bool hasUnknownIds = false;      // half the numbers of 32 bits in lists: without a row, all different
  std::optional<uint64_t> number;  // all are this one, or what of it fits in
};

struct RecordKind {
  std::string_view name;
  std::unique_ptr<PktMsgType> (*make)();
  const FieldType& (*type)();

  void fill(PktMsgType& record, const Filling& how = {}) const;
  size_t heldBytes(const PktMsgType& record) const;  // memory taken for lists and texts
  bool listsAllFields() const;                       // in the order in which they are declared
  bool hidesSecrets() const;                         // passwords and tokens
};

const std::vector<RecordKind>& recordKinds();
