#include "core/platform/services.h"

namespace {
std::unique_ptr<SocialNetwork>& network() {
  static std::unique_ptr<SocialNetwork> network;
  return network;
}
}  // namespace

SocialNetwork& SocialNetwork::Instance() {
  if (!network()) network() = std::make_unique<SocialNetwork>();
  return *network();
}

void SocialNetwork::Use(std::unique_ptr<SocialNetwork> kit) { network() = std::move(kit); }

void SocialNetwork::Init(const Callback<void()>& completed) {
  initialized_ = true;
  completed();
}

std::map<std::string, std::string>& CrashReports::Metadata() {
  static std::map<std::string, std::string> metadata;
  return metadata;
}
