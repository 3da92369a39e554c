#pragma once
// Reads records that name nothing outside themselves: configurations, rows of tables. What is wrong is
// collected; what is sound is taken.

#include <string>
#include <vector>

#include "engine/object/content.h"
#include "engine/object/value.h"

namespace engine {

class PlainReader final : public ContentReader {
 public:
  std::vector<ContentError> errors;

  void fail(const Json& where, const std::string& what) override;
  SceneObject* object(const Json& path) override { return refuse(path); }
  Component* component(const Json& path, const ClassInfo&) override { return refuse(path); }
  Asset* asset(const Json& name, std::string_view) override { return refuse(name); }
  Callback<void()> handler(const Json& binding) override { return refuse(binding); }

 private:
  std::nullptr_t refuse(const Json& where) {
    fail(where, "can't name an object here");
    return nullptr;
  }
};

}  // namespace engine
