#pragma once
// Web requests that run beside the game and are ready at a frame's start; nothing here blocks.
//
// http, https and file addresses; "?cache=no" and the like are ignored for files, so that a folder can serve
// as a server. Redirects stay within http and https.

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

struct WebOptions {
  std::vector<std::pair<std::string, std::string>> headers;
  double timeLimit = 60;          // seconds for the whole request; 0 for none
  double stallLimit = 20;         // seconds without a single byte
  double slowLimit = 120;         // seconds at less than a kilobyte each
  int64_t sizeLimit = 256 << 20;  // bytes of the answer; a larger one is an error
  std::string file;               // a new name for the answer, in place of bytes(); only a success leaves it
};

// One request. Keep the pointer while it matters: dropping the last one cancels it.
class WebRequest {
 public:
  virtual ~WebRequest() = default;
  virtual bool done() const = 0;
  virtual float progress() const = 0;    // 0 to 1; 0 while the size is unknown
  virtual int64_t received() const = 0;  // bytes so far

  // Valid once done. Any status of 400 or more is an error, whose bytes are kept; those of a broken transfer
  // are not.
  virtual bool failed() const = 0;
  virtual const std::string& error() const = 0;  // empty on success
  virtual bool hadNoRoom() const = 0;            // the answer came, but couldn't be stored as a file
  virtual int32_t status() const = 0;            // 0 when no server answered, as for files
  virtual const std::string& bytes() const = 0;
  virtual std::string takeBytes() = 0;
};

using WebRequestPtr = std::shared_ptr<WebRequest>;

namespace web {

WebRequestPtr get(const std::string& address, const WebOptions& options = {});
WebRequestPtr post(const std::string& address, const std::string& body, const WebOptions& options = {});

std::string escaped(std::string_view text);  // for one part of an address

bool isPage(std::string_view address);  // http or https
// Opens the system's browser; false when there is none. What is no page is refused.
bool openBrowser(const std::string& address);
// Opens a file of this device in the program that the system has for it.
bool openFile(const std::string& path);
// Tests take the place of the browser and of other programs; null gives them back.
void setBrowser(std::function<void(const std::string& address)> browser);

void step();  // once a frame, from the engine

}  // namespace web
}  // namespace engine
