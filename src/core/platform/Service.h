#pragma once
// Service: one that another company, or the device, offers the program. The class itself does what can be
// done without it, most often notes what it is told; a build that has the real one derives from it.

#include <memory>

template <class T>
class Service {
 public:
  static T& Instance() {
    if (!s_inUse) s_inUse = std::make_unique<T>();
    return *s_inUse;
  }
  static void Use(std::unique_ptr<T> service) { s_inUse = std::move(service); }  // null: a new plain one

  virtual ~Service() = default;

 private:
  static inline std::unique_ptr<T> s_inUse;
};
