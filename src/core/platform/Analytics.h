#pragma once
// Analytics: the service that counts what players do. Without one, events go to the log.

#include <string>
#include <variant>
#include <vector>

#include "core/platform/Service.h"
#include "core/prelude.h"

class Analytics : public Service<Analytics> {
 public:
  struct Parameter {
    std::string name;  // may come several times in one event
    std::variant<int64_t, std::string> value;
  };

  virtual bool IsAvailable() const { return true; }
  virtual void LogEvent(const std::string& name, const std::vector<Parameter>& parameters = {});
};
