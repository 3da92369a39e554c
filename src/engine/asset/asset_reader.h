#pragma once
// AssetReader: reads an asset whose bytes are a JSON record, with the assets that it names.
//
//   std::unique_ptr<Asset> Controller::open(const AssetData& data) {
//     auto controller = std::make_unique<Controller>();
//     AssetReader(data).read(*controller);
//     return controller;
//   }
//
// What is wrong is left out and told, with its line, to whoever opened the asset to check it; else to the
// log.

#include <string>
#include <vector>

#include "engine/asset/asset.h"
#include "engine/object/content.h"
#include "engine/object/value.h"
#include "engine/text/json.h"

namespace engine {

// For those who read in a way of their own: tells what is wrong as above.
void tellErrors(const AssetData& data, const std::vector<ContentError>& errors);

class AssetReader final : public ContentReader {
 public:
  explicit AssetReader(const AssetData& data);

  const Json& json() const { return json_; }
  template <HasFields T>
  void read(T& into) {
    if (json_.isObject()) readFields(json_, into, *this);
  }

  void fail(const Json& where, const std::string& what) override;
  SceneObject* object(const Json& path) override { return refuse(path); }
  Component* component(const Json& path, const ClassInfo&) override { return refuse(path); }
  Asset* asset(const Json& name, std::string_view kind) override;
  Callback<void()> handler(const Json& binding) override { return refuse(binding); }

 private:
  std::nullptr_t refuse(const Json& where);
  const AssetData& data_;
  Json json_;
};

}  // namespace engine
