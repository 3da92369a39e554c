/*
 * Fetches files and server answers a step at a time, and hands pages and files to a browser. get()
 * and post() create a request and note it in `running`; after that web::step() has to be called
 * regularly, as nothing moves without it. It lets curl work, which passes data to take() and
 * results to end(), then steps each request, where files are read and time limits checked. Every
 * request ends in finish(). The list holds weak pointers, so a caller that lets go of its request
 * cancels it.
 */
#include "engine/web/web.h"

#include <curl/curl.h>

#include <chrono>
#include <filesystem>
#include <fstream>

#include "engine/base/log.h"
#include "engine/text/percent.h"
#include "engine/text/text.h"
#include "engine/web/browser.h"

namespace engine {

namespace {

constexpr std::string_view kFileScheme = "file://";
constexpr int32_t kFirstError = 400;      // the statuses from here on
constexpr size_t kPieceOfFile = 4 << 20;  // read in one step
constexpr double kSlowest = 1024;         // bytes a second, below which waiting makes no sense
constexpr double kLongestStep = 0.25;     // seconds; what the game itself stands still is no server's fault

// What all requests share: where the answer goes and how it ended.
class Request : public WebRequest {
 public:
  // A file that already exists under this name is emptied here, before any answer has come. If it
  // can't be opened, the first write reports that.
  explicit Request(WebOptions options) : options_(std::move(options)) {
    if (!options_.file.empty()) file_.open(options_.file, std::ios::binary | std::ios::trunc);
  }
  ~Request() override {
    // Not done means that the caller dropped the request, and a partial file must not stay behind.
    if (!done_) dropFile();
  }

  virtual void step(double seconds) = 0;

  bool done() const override { return done_; }
  float progress() const override {
    if (done_ && !failed()) return 1;
    // Stays 0 while the total is unknown, and is capped because more can arrive than was
    // announced.
    return total_ > 0 ? std::min(1.0f, static_cast<float>(received_) / static_cast<float>(total_)) : 0;
  }
  int64_t received() const override { return received_; }
  bool failed() const override { return !error_.empty(); }
  const std::string& error() const override { return error_; }
  bool hadNoRoom() const override { return hadNoRoom_; }
  int32_t status() const override { return status_; }
  const std::string& bytes() const override { return bytes_; }
  std::string takeBytes() override { return std::exchange(bytes_, {}); }

 protected:
  // False, with an error, when the answer can't be taken any further.
  bool take(std::string_view piece) {
    // Counted before the check: an answer of exactly sizeLimit bytes passes, and the piece that
    // goes beyond it is refused whole.
    received_ += static_cast<int64_t>(piece.size());
    if (received_ > options_.sizeLimit)
      error_ = fillIn("The answer is larger than {0} bytes", options_.sizeLimit);
    else if (options_.file.empty())
      bytes_ += piece;
    else if (!file_.write(piece.data(), static_cast<std::streamsize>(piece.size())))
      failToStore();
    return !failed();
  }

  // An earlier error is the better reason.
  void finish(const std::string& error = {}) {
    if (error_.empty()) error_ = error;
    if (!options_.file.empty()) {
      // Closing writes out what is still buffered, so a full disk may show up only here.
      file_.close();
      if (!file_ && error_.empty()) failToStore();
      if (failed()) dropFile();
    }
    // What a server sends with an error status is kept for the caller to read, such as the text of
    // a 404. An answer of status 200 that broke off is cleared.
    if (failed() && status_ < kFirstError) bytes_.clear();
    done_ = true;
  }

  void dropFile() {
    std::error_code ignored;
    if (!options_.file.empty()) std::filesystem::remove(options_.file, ignored);
  }

  const WebOptions options_;
  std::string bytes_;
  std::string error_;
  int64_t received_ = 0;
  int64_t total_ = 0;  // 0 while unknown
  int32_t status_ = 0;

 private:
  void failToStore() {
    hadNoRoom_ = true;
    error_ = "The answer can't be stored";
  }

  std::ofstream file_;
  bool hadNoRoom_ = false;
  bool done_ = false;
};

// --- Files

// Empty when the address names none on this device.
std::string filePath(std::string_view address) {
  address = address.substr(0, address.find('?')).substr(kFileScheme.size());
  constexpr std::string_view kThisDevice = "localhost/";
  // The slash stays, since the path has to begin with it.
  if (address.starts_with(kThisDevice)) address.remove_prefix(kThisDevice.size() - 1);
  const std::string path = percentDecoded(address);
  // Checked after decoding, as %00 only then becomes the zero that would cut the path short for
  // the system.
  return path.starts_with('/') && path.find('\0') == path.npos ? path : "";
}

class FileRequest final : public Request {
 public:
  FileRequest(std::string_view address, const WebOptions& options)
      : Request(options), path_(filePath(address)) {}

  // Reads one piece a step, so that a large file doesn't hold up a frame: 10 MiB take three steps
  // of 4, 4 and 2. The file is opened in the first step, so a missing one is reported like any
  // other failure.
  void step(double) override {
    if (!in_.is_open() && !open()) return finish(fillIn("There is no file \"{0}\"", path_));
    std::string piece(kPieceOfFile, '\0');
    in_.read(piece.data(), static_cast<std::streamsize>(piece.size()));
    piece.resize(static_cast<size_t>(in_.gcount()));
    // The end of the file must be asked for before the general failure below, because a short last
    // read sets both. If take() refused the piece, its error stands.
    if (!take(piece) || in_.eof()) return finish();
    if (!in_) finish(fillIn("The file \"{0}\" can't be read", path_));
  }

 private:
  bool open() {
    std::error_code error;
    // Leaves out directories and devices, which have no size to report.
    if (!std::filesystem::is_regular_file(path_, error)) return false;
    total_ = static_cast<int64_t>(std::filesystem::file_size(path_, error));
    in_.open(path_, std::ios::binary);
    return in_.is_open();
  }

  std::string path_;
  std::ifstream in_;
};

// --- Servers

using Transfers = std::shared_ptr<CURLM>;  // every request holds it, so that it outlives them all

// Set up at the first server request. Each request shares the ownership, so curl's set is still
// there when the last one takes its transfer out.
const Transfers& transfers() {
  static const Transfers all = [] {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    return Transfers(curl_multi_init(), curl_multi_cleanup);
  }();
  return all;
}

// Addresses are built from names as they are, with blanks and in any script.
std::string escapedPath(std::string_view address) {
  // The percent sign is among them, so what is already escaped isn't escaped twice.
  constexpr std::string_view kKept = "!\"#$%&'()*+,-./:;<=>?@[\\]^_`{|}~";
  const size_t scheme = address.find("://");
  const size_t path = std::min(address.size(), address.find('/', scheme == address.npos ? 0 : scheme + 3));
  return std::string(address.substr(0, path)) + percentEncoded(address.substr(path), kKept);
}

class ServerRequest final : public Request {
 public:
  // Prepares the transfer and adds it to the shared set; runTransfers() moves it on. Curl keeps
  // pointers to this object, its error buffer and its headers, so they have to last until
  // release().
  ServerRequest(const std::string& address, const std::string* body, const WebOptions& options)
      : Request(options), transfers_(transfers()), transfer_(curl_easy_init()) {
    set(CURLOPT_URL, escapedPath(address).c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 8L);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);  // dropping a request doesn't wait for the look-up of the server's name
    set(CURLOPT_PRIVATE, this);
    set(CURLOPT_ERRORBUFFER, reason_);
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_WRITEFUNCTION, &receive);
    set(CURLOPT_MAXFILESIZE_LARGE, static_cast<curl_off_t>(options_.sizeLimit));
    // The size goes first, because curl copies that many bytes with the next option; a body may
    // therefore contain zeros, and the caller's text isn't needed afterwards.
    if (body) {
      set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(body->size()));
      set(CURLOPT_COPYPOSTFIELDS, body->c_str());
      addHeader("Expect:");  // else a large body first waits to be asked for
    }
    // Curl takes "Name;" as a header with an empty value, whereas "Name:" would remove the header.
    for (const auto& [name, value] : options_.headers)
      addHeader(value.empty() ? name + ";" : name + ": " + value);
    set(CURLOPT_HTTPHEADER, headers_);
    curl_multi_add_handle(transfers_.get(), transfer_);
  }
  ~ServerRequest() override { release(); }

  // Called by the transfers when they are through with it.
  void end(CURLcode result) {
    // When take() refused a piece, curl reports a write error, but finish() keeps the reason that
    // take() gave.
    if (result != CURLE_OK) return fail(*reason_ ? reason_ : curl_easy_strerror(result));
    // Comes first because it fetches status_, which the next line judges.
    release();
    finish(status_ >= kFirstError ? fillIn("The server answered with status {0}", status_) : "");
  }

  void step(double seconds) override {
    // runTransfers() may have ended it earlier in the same web::step().
    if (done()) return;
    // Curl gives -1 for an unknown length, which becomes 0 here.
    total_ = std::max<int64_t>(0, info<curl_off_t>(CURLINFO_CONTENT_LENGTH_DOWNLOAD_T));
    // Uploads and headers count too, so a long upload isn't mistaken for silence.
    const int64_t traffic =
        received_ + info<curl_off_t>(CURLINFO_SIZE_UPLOAD_T) + info<long>(CURLINFO_HEADER_SIZE);
    silence_ = traffic == traffic_ ? silence_ + seconds : 0;
    traffic_ = traffic;
    age_ += seconds;
    slowness_ += seconds;
    // Starts the count anew once the average since the last restart is high enough. After 0.25
    // seconds 256 bytes will do; after 2 slow seconds it takes 2048 since quickTraffic_.
    if (static_cast<double>(traffic - quickTraffic_) >= slowness_ * kSlowest) {
      quickTraffic_ = traffic;
      slowness_ = 0;
    }
    // A limit of 0 or below is switched off. If several are passed at once, the first one here
    // gives the reason.
    if (options_.timeLimit > 0 && age_ > options_.timeLimit)
      fail(fillIn("The answer took longer than {0} seconds", options_.timeLimit));
    else if (options_.stallLimit > 0 && silence_ > options_.stallLimit)
      fail(fillIn("The server was silent for {0} seconds", options_.stallLimit));
    else if (options_.slowLimit > 0 && slowness_ > options_.slowLimit)
      fail(fillIn("The answer came too slowly for {0} seconds", options_.slowLimit));
  }

 private:
  template <class T>
  void set(CURLoption option, T value) {
    // Takes variable arguments, so the value must have the exact type that curl expects: hence 1L
    // and the casts to curl_off_t.
    curl_easy_setopt(transfer_, option, value);
  }
  template <class T>
  T info(CURLINFO which) const {
    T value = 0;
    curl_easy_getinfo(transfer_, which, &value);
    return value;
  }
  static size_t receive(char* piece, size_t, size_t size, void* request) {
    // Any number other than the size makes curl break off the transfer.
    return static_cast<ServerRequest*>(request)->take({piece, size}) ? size : 0;
  }
  void addHeader(const std::string& line) { headers_ = curl_slist_append(headers_, line.c_str()); }

  void fail(const std::string& reason) {
    release();
    finish(reason);
  }

  // Ends curl's part once; later calls, as from the destructor, do nothing. The status must be
  // read while the transfer exists, which has to leave the set before it is cleaned up, and the
  // headers go last because it refers to them.
  void release() {
    if (!transfer_) return;
    status_ = static_cast<int32_t>(info<long>(CURLINFO_RESPONSE_CODE));
    curl_multi_remove_handle(transfers_.get(), transfer_);
    curl_easy_cleanup(std::exchange(transfer_, nullptr));
    curl_slist_free_all(headers_);
  }

  const Transfers transfers_;
  CURL* transfer_;
  curl_slist* headers_ = nullptr;
  char reason_[CURL_ERROR_SIZE] = "";
  int64_t traffic_ = 0;       // bytes in both directions
  double silence_ = 0;        // seconds since that changed
  int64_t quickTraffic_ = 0;  // what it was when they last came fast enough
  double slowness_ = 0;       // seconds since then
  double age_ = 0;
};

void runTransfers() {
  CURLM* all = transfers().get();
  int count;
  curl_multi_perform(all, &count);
  while (const CURLMsg* message = curl_multi_info_read(all, &count)) {
    if (message->msg != CURLMSG_DONE) continue;
    // Taken out now, because the message is no longer valid once end() has removed the transfer.
    const CURLcode result = message->data.result;
    ServerRequest* request = nullptr;
    // This request is alive: one that is dropped takes its transfer out of the set in its
    // destructor.
    curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &request);
    request->end(result);
  }
}

// --- All of them

std::vector<std::weak_ptr<Request>> running;

template <class T, class... Args>
WebRequestPtr start(const Args&... args) {
  auto request = std::make_shared<T>(args...);
  running.push_back(request);
  return request;
}

// Real time: servers don't follow the game's clock.
double secondsSinceLastStep() {
  using Clock = std::chrono::steady_clock;
  // Starts at the clock's zero, so the first call would give a huge time; the limit below brings
  // it down to kLongestStep.
  static Clock::time_point last;
  const Clock::time_point now = Clock::now();
  const std::chrono::duration<double> passed = now - std::exchange(last, now);
  return std::min(passed.count(), kLongestStep);
}

// Replaces the system's opener when set.
std::function<void(const std::string&)> browser;

}  // namespace

namespace web {

WebRequestPtr get(const std::string& address, const WebOptions& options) {
  // An address shorter than the scheme just gives a shorter text here and goes on to curl, which
  // accepts http and https alone.
  const std::string_view scheme = std::string_view(address).substr(0, kFileScheme.size());
  if (equalIgnoringCase(scheme, kFileScheme)) return start<FileRequest>(address, options);
  return start<ServerRequest>(address, nullptr, options);
}

WebRequestPtr post(const std::string& address, const std::string& body, const WebOptions& options) {
  return start<ServerRequest>(address, &body, options);
}

std::string escaped(std::string_view text) { return percentEncoded(text, "-_.~"); }

static bool openWithSystem(const std::string& what) {
  if (!browser) return startBrowser(what);
  // A copy, so that a replacement that calls setBrowser() doesn't destroy itself while it runs.
  const auto open = browser;
  open(what);
  return true;
}

bool isPage(std::string_view address) {
  const std::string start = lowerCase(address.substr(0, std::string_view("https://").size()));
  return start.starts_with("http://") || start == "https://";
}

bool openBrowser(const std::string& address) {
  if (!isPage(address)) {
    log::warn("An address that is no web page is not opened");
    return false;
  }
  return openWithSystem(escapedPath(address));
}

bool openFile(const std::string& path) {
  std::error_code error;
  if (std::filesystem::is_regular_file(path, error)) return openWithSystem(std::filesystem::absolute(path));
  log::warn("There is no file \"{0}\" to open", path);
  return false;
}

void setBrowser(std::function<void(const std::string& address)> replacement) {
  browser = std::move(replacement);
}

void step() {
  reapBrowsers();
  // Measured even when nothing is running, so that idle time isn't charged to the next request.
  const double seconds = secondsSinceLastStep();
  if (running.empty()) return;
  // Before the requests are stepped, so that they judge their limits by fresh traffic and ended
  // ones leave the list at once.
  runTransfers();
  std::erase_if(running, [seconds](const std::weak_ptr<Request>& entry) {
    // Holds the request during its step, even if its last owner lets go meanwhile.
    const std::shared_ptr<Request> request = entry.lock();
    if (request) request->step(seconds);
    return !request || request->done();
  });
}

}  // namespace web
}  // namespace engine
