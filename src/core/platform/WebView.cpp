/*
 * Hands the address to the browser; the frame goes unused and closeAsked is not called.
 */
#include "core/platform/WebView.h"

#include "engine/web/web.h"

void WebView::Open(const std::string& address, const Rect&, const Callback<void()>&) {
  web::openBrowser(address);
}
