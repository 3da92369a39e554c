#pragma once
// Every message that may travel, to be treated alike by tests.

#include <string_view>
#include <vector>

#include "engine/kit/message.h"
#include "engine/kit/rmi.h"
#include "support/record_kinds.h"

struct MessageKind {
  engine::RmiId id;
  std::string_view name;
  std::string_view values;  // their types

  engine::Message filled(const Filling& how = {}) const;
};

extern const std::vector<MessageKind> kMessagesToServer, kMessagesToProgram;

engine::Message messageOf(engine::RmiId id, const std::vector<uint8_t>& values);
