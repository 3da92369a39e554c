/*
 * Reports the social network as ready at once, and keeps the crash metadata in a map made at first
 * use.
 */
#include "core/platform/services.h"

void SocialNetwork::Init(const Callback<void()>& completed) {
  initialized_ = true;
  completed();
}

std::map<std::string, std::string>& CrashReports::Metadata() {
  static std::map<std::string, std::string> metadata;
  return metadata;
}
