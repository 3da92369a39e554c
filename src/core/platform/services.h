#pragma once
// Services of other companies that the program talks to at its start.

#include <map>
#include <string>

#include "core/platform/Service.h"
#include "core/prelude.h"

// The kit of a social network: counts installs and openings of the application.
class SocialNetwork : public Service<SocialNetwork> {
 public:
  virtual bool IsInitialized() const { return initialized_; }
  virtual void Init(const Callback<void()>& completed);
  virtual void ActivateApp() { ++activations; }
  virtual void SetAutoLogAppEvents(bool on) { autoLogAppEvents = on; }
  virtual void SetAdvertiserIDCollection(bool on) { advertiserIDCollection = on; }
  virtual void FetchDeferredAppLink() {}  // the answer is of no use yet

  int32_t activations = 0;
  bool autoLogAppEvents = false;
  bool advertiserIDCollection = false;

 private:
  bool initialized_ = false;
};

// What a report of a crash tells beside the crash.
class CrashReports {
 public:
  static void SetMetadata(const std::string& key, const std::string& value) { Metadata()[key] = value; }
  static std::map<std::string, std::string>& Metadata();
};
