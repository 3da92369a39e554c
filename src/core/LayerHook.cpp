/*
 * A function-local static holds the hooks' list, ready even for those that register during static
 * initialization.
 */
#include "core/LayerHook.h"

namespace {

std::vector<KnownHook>& known() {
  static std::vector<KnownHook> all;
  return all;
}

}  // namespace

const std::vector<KnownHook>& KnownHooks() { return known(); }

void RememberHook(std::string_view name, engine::detail::CallbackBase& hook) {
  known().push_back({name, &hook});
}
