/*
 * Maps class names to the functions that yield their ClassInfo, and answers questions about a
 * class's bases, fields and operations. add() files only the function, while find() and all() call
 * it, which builds the info on first use. The collectors fill a class's lists while
 * describeClass() runs.
 */
#include "engine/object/class_info.h"

#include <algorithm>
#include <map>

#include "engine/object/component.h"

namespace engine {

namespace {
using Lookup = const ClassInfo& (*)();
std::map<std::string_view, Lookup>& registry() {
  // A local static, so that the map exists when REGISTER_CLASS in another .cpp file adds to it
  // during static initialization, whatever the order of the files.
  static std::map<std::string_view, Lookup> classes;
  return classes;
}
}  // namespace

void* FieldInfo::in(Component& component) const { return reinterpret_cast<char*>(&component) + offset; }
const void* FieldInfo::in(const Component& component) const {
  return reinterpret_cast<const char*>(&component) + offset;
}

bool ClassInfo::isA(const ClassInfo& other) const {
  for (const ClassInfo* c = this; c; c = c->base)
    if (c == &other) return true;
  return false;
}

const FieldInfo* ClassInfo::field(std::string_view name) const {
  const auto found = std::find_if(fields.begin(), fields.end(), [&](auto& f) { return f.name == name; });
  return found == fields.end() ? nullptr : &*found;
}

const OperationInfo* ClassInfo::operation(std::string_view name) const {
  const auto found =
      std::find_if(operations.begin(), operations.end(), [&](auto& o) { return o.name == name; });
  return found == operations.end() ? nullptr : &*found;
}

const ClassInfo* ClassInfo::find(std::string_view name) {
  const auto found = registry().find(name);
  return found == registry().end() ? nullptr : &found->second();
}

void detail::FieldCollector::add(std::string_view name, size_t offset, const ValueType& type) const {
  // Base classes come first, so of a name listed twice the base's offset and type stay.
  if (!info.field(name)) info.fields.push_back({name, offset, &type});
}

void detail::OperationCollector::add(const OperationInfo& operation) const {
  for (OperationInfo& known : info.operations)
    if (known.name == operation.name) {
      // Replaced in place, so the override keeps the base's position in the list.
      known = operation;
      return;
    }
  info.operations.push_back(operation);
}

Object* detail::asObject(Component& component) { return &component; }

std::vector<const ClassInfo*> ClassInfo::all() {
  std::vector<const ClassInfo*> classes;
  for (const auto& [name, lookup] : registry()) classes.push_back(&lookup());
  return classes;
}

bool ClassInfo::add(std::string_view name, const ClassInfo& (*info)()) {
  return registry().emplace(name, info).second;
}

}  // namespace engine
