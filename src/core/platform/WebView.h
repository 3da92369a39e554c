#pragma once
// WebView: a page of the web that lies over the game's screen, one at a time. Without such a view the page
// opens in the system's browser.

#include <string>

#include "core/platform/Service.h"
#include "core/prelude.h"

class WebView : public Service<WebView> {
 public:
  // In a frame of pixels from the screen's upper left corner, black while it loads. Nothing is left of
  // earlier pages. The page may ask to be closed; whoever opened it calls Close then.
  virtual void Open(const std::string& address, const Rect& frame, const Callback<void()>& closeAsked);
  virtual bool GoBack() { return false; }  // to the page before; false when there is none
  virtual void Close() {}                  // at once, with its history and all cookies
};
