/*
 * Starts web requests and waits for them in routines, one for each request, then raises
 * OnHttpRequest with the outcome.
 */
#include "assets/WWWHelper.h"

REGISTER_CLASS(WWWHelper)

void WWWHelper::get(const std::string& url) {
  www = web::get(url, {.timeLimit = 0, .stallLimit = 0});
  start(WaitForRequest(www));
}

void WWWHelper::post(const std::string& url, const std::vector<std::pair<std::string, std::string>>& data) {
  std::string form;
  // Two pairs give "a=1&b=2"; escaping keeps an "&" or "=" inside a value from splitting it.
  for (const auto& [key, value] : data)
    form += fillIn("{0}{1}={2}", form.empty() ? "" : "&", web::escaped(key), web::escaped(value));
  WebOptions options{.timeLimit = 0, .stallLimit = 0};
  options.headers = {{"Content-Type", "application/x-www-form-urlencoded"}};
  www = web::post(url, form, options);
  start(WaitForRequest(www));
}

Routine WWWHelper::WaitForRequest(WebRequestPtr request) {
  waitingTime_ = 0;
  while (!request->done()) {
    waitingTime_ += engine::time::delta();
    if (waitingTime_ >= TIME_OUT) waitingTime_ = 0;
    co_await nextFrame();
  }
  OnHttpRequest(request, !request->failed());
  // A newer request may have taken this place during the wait, and it must stay.
  if (www == request) www = nullptr;
}
