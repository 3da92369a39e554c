/*
 * Puts the cameras' finished picture into an SDL window and keeps track of that window's size.
 * After open(), draw() passes a changed pixel size on to the screen before the cameras draw, and
 * swap() then copies the picture into the window, centred between black bars where the shapes
 * differ. The window's own units, its pixels and the picture's pixels may all differ, and
 * toScreen() converts from the first to the last.
 */
#include "engine/render/window.h"

#include <SDL2/SDL.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>

#include "engine/render/camera.h"
#include "engine/render/graphics.h"
#include "engine/render/texture.h"

namespace engine::window {

namespace {

SDL_Window* opened = nullptr;
Vec2 known;            // its size in pixels, when it was last looked at
bool isShown = false;  // from the first picture on: by then the game has given it its size

Vec2 pixelSize() {
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(opened, &width, &height);
  return {static_cast<float>(width), static_cast<float>(height)};
}

// Where the picture lies in the window, in its pixels: as large as it fits, in the middle. Bars thinner than
// what rounding the picture's size makes are filled.
Rect pictureArea() {
  const Vec2 window = pixelSize();
  const Vec2 picture{static_cast<float>(screen::width()), static_cast<float>(screen::height())};
  // The smaller ratio lets both sides fit: a 1024x768 picture in a 1920x1080 window gets
  // min(1.875, 1.40625), which makes it 1440x1080 with 240 pixels free on either side.
  const float scale = std::min(window.x / picture.x, window.y / picture.y);
  Vec2 size{std::round(picture.x * scale), std::round(picture.y * scale)};
  if (window.x - size.x <= 2 * scale) size.x = window.x;
  if (window.y - size.y <= 2 * scale) size.y = window.y;
  return {std::floor((window.x - size.x) / 2), std::floor((window.y - size.y) / 2), size.x, size.y};
}

}  // namespace

bool open(const std::string& title, int32_t width, int32_t height) {
  opened = graphics::openWindow(title, width, height);
  if (!opened) return false;
  // Adaptive sync shows a late frame at once instead of waiting for another refresh; where -1 is
  // refused, plain vertical sync is asked for.
  if (SDL_GL_SetSwapInterval(-1) != 0) SDL_GL_SetSwapInterval(1);
  known = pixelSize();
  screen::setResolution(toInt(known.x), toInt(known.y), screen::Mode::Windowed);
  return true;
}

bool isOpen() { return opened != nullptr; }

bool explain(const std::string& title) {
  const std::string& problem = graphics::driverProblem();
  if (problem.empty()) return false;
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), problem.c_str(), nullptr);
  return true;
}

void close() {
  opened = nullptr;
  isShown = false;
  graphics::close();
}

void draw() {
  if (!opened) return;
  const Vec2 pixels = pixelSize();
  if (!(pixels == known)) screen::follow(toInt(pixels.x), toInt(pixels.y));
  known = pixels;
  screen::draw();
}

void swap() {
  if (!opened) return;
  const Rect area = pictureArea();
  const int32_t left = toInt(area.x), bottom = toInt(area.y);
  const int32_t right = left + toInt(area.width), top = bottom + toInt(area.height);
  const bool sameSize = right - left == screen::width() && top - bottom == screen::height();

  const uint32_t from = screen::picture().finished();
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
  // The back buffer's content is undefined after a swap, so the bars have to be made black again
  // in every frame.
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);
  glBlitFramebuffer(0, 0, screen::width(), screen::height(), left, top, right, bottom, GL_COLOR_BUFFER_BIT,
                    sameSize ? GL_NEAREST : GL_LINEAR);
  SDL_GL_SwapWindow(opened);
  // Comes after the swap, so that the window appears with a picture already in it.
  if (!isShown && !Camera::inOrder().empty()) {
    SDL_ShowWindow(opened);
    isShown = true;
  }
}

Vec2 size() {
  int width = screen::width(), height = screen::height();
  if (opened) SDL_GetWindowSize(opened, &width, &height);
  return {static_cast<float>(width), static_cast<float>(height)};
}

Vec2 displaySize() {
  SDL_DisplayMode desktop;
  if (SDL_GetDesktopDisplayMode(std::max(SDL_GetWindowDisplayIndex(opened), 0), &desktop) != 0)
    return pixelSize();
  // The desktop's size is scaled like the window's: at 2 pixels per unit, 1440 units give 2880
  // pixels.
  const float pixelsPerUnit = pixelSize().x / size().x;
  return {std::round(static_cast<float>(desktop.w) * pixelsPerUnit),
          std::round(static_cast<float>(desktop.h) * pixelsPerUnit)};
}

Vec2 toScreen(Vec2 point) {
  if (!opened) return {point.x, static_cast<float>(screen::height()) - point.y};
  const Vec2 units = size(), pixels = pixelSize();
  const Rect area = pictureArea();
  // Events count y from the top, the screen from the bottom: in a window of 800x600 units and
  // 1600x1200 pixels, (100, 50) becomes (200, 1100). A point on a bar ends up below 0 or beyond
  // the picture's size.
  const Vec2 inWindow{point.x * pixels.x / units.x, pixels.y - point.y * pixels.y / units.y};
  return {(inWindow.x - area.x) / area.width * static_cast<float>(screen::width()),
          (inWindow.y - area.y) / area.height * static_cast<float>(screen::height())};
}

void show(int32_t width, int32_t height, screen::Mode mode) {
  if (!opened) return;
  const bool covers = mode != screen::Mode::Windowed;
  // This kind of full screen keeps the desktop's own mode, so width and height count only for a
  // windowed one.
  SDL_SetWindowFullscreen(opened, covers ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
  if (!covers) {
    const float pixelsPerUnit = pixelSize().x / size().x;
    const int display = std::max(SDL_GetWindowDisplayIndex(opened), 0);
    SDL_SetWindowSize(opened, toInt(static_cast<float>(width) / pixelsPerUnit),
                      toInt(static_cast<float>(height) / pixelsPerUnit));
    SDL_SetWindowPosition(opened, SDL_WINDOWPOS_CENTERED_DISPLAY(display),
                          SDL_WINDOWPOS_CENTERED_DISPLAY(display));
  }
  // Noted here so that the next draw() doesn't take this change for one made by the player.
  known = pixelSize();
}

}  // namespace engine::window
