#pragma once
// Every record of the protocol, to be treated alike by tests: made, filled, measured.

#include <memory>
#include <string_view>
#include <vector>

#include "net/records/PktMsgType.h"

struct FieldType;

struct RecordKind {
  std::string_view name;
  std::unique_ptr<PktMsgType> (*make)();
  const FieldType& (*type)();

  void fill(PktMsgType& record) const;               // every number and text another, two elements a list
  size_t heldBytes(const PktMsgType& record) const;  // memory taken for lists and texts
  bool listsAllFields() const;                       // in the order in which they are declared
  bool hidesSecrets() const;                         // passwords and tokens
};

const std::vector<RecordKind>& recordKinds();
