/*
 * Reads and writes the system's clipboard, or a text of the program's own while there is no
 * window.
 */
#include "engine/input/clipboard.h"

#include <SDL2/SDL.h>

#include "engine/input/device_events.h"

namespace engine::clipboard {

static std::string& ownText() {
  static std::string& text = *new std::string;
  return text;
}

std::string text() {
  if (!inputDevices::hasWindow()) return ownText();
  // SDL hands over a string that the caller has to free.
  const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
  return text ? text.get() : "";
}

void setText(const std::string& text) {
  ownText() = text;
  if (inputDevices::hasWindow()) SDL_SetClipboardText(text.c_str());
}

}  // namespace engine::clipboard
