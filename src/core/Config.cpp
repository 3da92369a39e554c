/*
 * Builds the configuration in layers and answers questions about it. Load starts from the struct's
 * own defaults, lays the asset's values over them and then hands each command line value to Set,
 * so the last layer wins. Problems are logged without stopping the load. The getters pick among
 * the stored values by selected server, service type or live state.
 */
#include "core/Config.h"

#include <filesystem>

#include "core/AppMgr.h"
#include "engine/asset/assets.h"
#include "engine/engine.h"
#include "engine/object/plain_reader.h"

namespace {

constexpr const char* kAsset = "System/Config";

// Compares in lower case, so "UI" after "ui" adds nothing, and names keep the order of their first
// arrival.
void addOnce(std::vector<std::string>& names, std::string_view name) {
  std::string lower = lowerCase(name);
  if (std::find(names.begin(), names.end(), lower) == names.end()) names.push_back(std::move(lower));
}

}  // namespace

std::shared_ptr<Config> Config::Load() {
  const auto* asset = assets::loadBuiltIn<FileAsset>(kAsset);
  if (!asset) {
    log::error("{0} is missing: the program has no build configuration", kAsset);
    return nullptr;
  }
  auto config = std::make_shared<Config>();
  std::string problem;
  PlainReader reader;
  readFields(Json::parse(asset->bytes(), &problem), *config, reader);
  if (!problem.empty()) log::error("{0}: {1}", kAsset, problem);
  for (const ContentError& error : reader.errors) log::error("{0}:{1}: {2}", kAsset, error.line, error.what);

  for (const auto& [field, value] : program::options().configuration)
    if (problem = config->Set(field, value); !problem.empty()) log::error("{0}", problem);
  return config;
}

std::string Config::Set(std::string_view field, std::string_view value) {
  // Stands as the answer unless the visitor below meets a field of this name.
  std::string problem = fillIn("The build configuration has no value {0}.", field);
  visitFields(
      [&](std::string_view name, auto& to) {
        if (name != field) return;
        const auto read = [&to](const Json& json) {
          PlainReader reader;
          readValue(json, to, reader);
          return reader.errors.empty() ? std::string() : reader.errors.front().what;
        };
        // JSON comes first, so m_Network=true is read as a boolean; a value that does not fit is
        // read again as plain text.
        problem = read(Json::parse(value));
        if (!problem.empty()) problem = read(Json(value));
        if (!problem.empty()) problem = fillIn("{0}={1}: {2}.", field, value, problem);
      },
      *this);
  return problem;
}

int32_t Config::GetVersion() const { return parseInt32(replaceAll(m_version, ".", "")).value_or(0); }

std::string Config::GetSelSvrTypeAddr() const {
  // A negative number turns huge in the cast, so one comparison guards both ends: Custom (4) is
  // the last entry, MAX_ (5) gives an empty address.
  const auto index = static_cast<size_t>(toNumber(m_ServerSelectType));
  return index < m_TestAddr.size() ? m_TestAddr[index] : std::string();
}

uint16_t Config::GetSelSvrTypePort() const {
  const auto index = static_cast<size_t>(toNumber(m_ServerSelectType));
  return index < m_TestPort.size() ? m_TestPort[index] : uint16_t{0};
}

std::string Config::GetPatchServerAddr(bool userOldPatchServer) const {
  // The live state outranks the argument, which only chooses between the internal and the test
  // address.
  const std::string& address = AppMgr::Instance()->IsLive ? m_PatchServerAddr
                               : userOldPatchServer       ? InternalPatchServerAddr
                                                          : TestPatchServerAddr;
  return replaceAll(address, "{content}", AppMgr::PackageFolder());
}

std::string Config::GetPushServerKey() const {
  return m_ServiceType == eServiceType::Japan ? PushServerKey : GlobalPushServerKey1 + GlobalPushServerKey2;
}

void Config::AddListAssetBundleName(std::string_view name) { addOnce(m_listAssetBundleName, name); }
void Config::AddAssetBundleName(std::string_view name) { addOnce(m_AssetBundleNames, name); }
