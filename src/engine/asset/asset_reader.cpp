/*
 * Parses the bytes of an asset as JSON and looks up the assets named in it through the source of
 * its data. A failure doesn't stop the reading: it is told, and the value concerned becomes null.
 */
#include "engine/asset/asset_reader.h"

#include "engine/base/log.h"

namespace engine {

void tellErrors(const AssetData& data, const std::vector<ContentError>& errors) {
  if (data.errors) return void(data.errors->insert(data.errors->end(), errors.begin(), errors.end()));
  for (const ContentError& e : errors) log::error("\"{0}\", line {1}: {2}", data.name, e.line, e.what);
}

// Only a reference is kept, so `data` has to outlive the reader.
AssetReader::AssetReader(const AssetData& data) : data_(data) {
  std::string error;
  json_ = Json::parse(data.bytes, &error);
  if (!json_.isObject()) fail(json_, error.empty() ? "should be an object of named fields" : error);
}

void AssetReader::fail(const Json& where, const std::string& what) {
  tellErrors(data_, {{where.line(), what}});
}

Asset* AssetReader::asset(const Json& name, std::string_view kind) {
  // A null name asks for no asset and is no error.
  if (name.isNull()) return nullptr;
  Asset* found = data_.source ? data_.source->asset(name.text(), kind) : nullptr;
  if (!found) fail(name, fillIn("there is no {0} \"{1}\"", kind, name.text()));
  return found;
}

// nullptr_t fits the return types of all the overrides that call this, pointers and Callback
// alike.
std::nullptr_t AssetReader::refuse(const Json& where) {
  fail(where, "can't name an object here");
  return nullptr;
}

}  // namespace engine
