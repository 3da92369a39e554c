#pragma once
// The downloaded bundles, kept on disk by name and version, one version of each.
//
//   const auto fetch = bundleCache::fetch("ui", 12, address);
//   co_await finished(fetch);
//   if (!fetch->failed()) assets::open("ui", fetch->takeBundle());
//
// A version that is here costs no transfer, unless the disk has damaged it: then it is fetched again. Another
// one takes its place only when it has arrived whole and is a sound bundle, so neither a cut transfer nor a
// killed program nor an error page harms what is kept. Names may be any text.

#include <cstdint>
#include <future>
#include <memory>
#include <string>
#include <string_view>

#include "engine/asset/bundle.h"
#include "engine/web/web.h"

namespace engine {

// One bundle on its way. Dropping it cancels the transfer.
class BundleFetch {
 public:
  BundleFetch(std::string_view name, int32_t version, const std::string& address);
  ~BundleFetch();
  BundleFetch(const BundleFetch&) = delete;
  BundleFetch& operator=(const BundleFetch&) = delete;

  bool done();             // to be asked every frame: it also does what is due after the transfer
  float progress() const;  // 0 to 1

  // Valid once done.
  bool failed() const { return !error_.empty(); }
  const std::string& error() const { return error_; }  // empty on success
  bool hadNoRoom() const { return hadNoRoom_; }        // it came, but the disk didn't take it
  std::unique_ptr<Bundle> takeBundle();                // once; null after a failure

 private:
  void download();
  void openArrived();
  void check(const std::string& file);
  void endCheck(bool isWhole);

  const std::string name_;
  const std::string address_;
  const std::string file_;      // where the bundle is kept
  const std::string arriving_;  // where it lies until it is known to be sound
  std::string error_;
  bool hasArrived_ = false;
  bool hadNoRoom_ = false;
  WebRequestPtr transfer_;
  std::unique_ptr<Bundle> bundle_;
  std::future<bool> check_;  // reads the bundle beside the game, so it is the first to go
};

using BundleFetchPtr = std::shared_ptr<BundleFetch>;

namespace bundleCache {

BundleFetchPtr fetch(std::string_view name, int32_t version, const std::string& address);
void clear(std::string_view name);
void clearAll();

// Where the files lie; the folder "bundles" among the program's own files unless set. Not while anything is
// on its way.
void setFolder(const std::string& folder);

}  // namespace bundleCache
}  // namespace engine
