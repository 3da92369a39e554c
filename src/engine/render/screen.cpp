/*
 * Holds the size, mode and quality of the screen, and the render texture that cameras without a
 * target draw into. A new size or quality level drops that texture; picture() makes it again when
 * it is next asked for. draw() fills it and sets isDrawn, by which capture() knows whether it can
 * read what is there.
 */
#include "engine/render/screen.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <memory>

#include "engine/object/scenes.h"
#include "engine/render/camera.h"
#include "engine/render/window.h"

namespace engine::screen {

namespace {

constexpr int32_t kMaxWindowSide = 8192;

int32_t pixelsAcross = 1280;
int32_t pixelsUp = 720;
Mode currentMode = Mode::Windowed;
int32_t frameRate = 60;
int32_t quality = 2;
std::unique_ptr<RenderTexture> drawn;
bool isDrawn = false;

void setSize(int32_t width, int32_t height) {
  width = std::clamp(width, 1, kMaxWindowSide);
  height = std::clamp(height, 1, kMaxWindowSide);
  // A repeated size must not drop the picture or run the resize hooks again.
  if (width == pixelsAcross && height == pixelsUp) return;
  pixelsAcross = width;
  pixelsUp = height;
  // Dropped before the hooks run, so that a hook which asks for picture() gets one of the new
  // size.
  drawn.reset();
  isDrawn = false;
  Lifecycle::screenResized();
}

}  // namespace

int32_t width() { return pixelsAcross; }
int32_t height() { return pixelsUp; }

Vec2 displaySize() {
  if (window::isOpen()) return window::displaySize();
  return {static_cast<float>(pixelsAcross), static_cast<float>(pixelsUp)};
}

void setResolution(int32_t width, int32_t height, Mode mode) {
  if (width <= 0 || height <= 0) return;
  currentMode = mode;
  window::show(width, height, mode);
  setSize(width, height);
}
Mode mode() { return currentMode; }

void setTargetFrameRate(int32_t framesPerSecond) { frameRate = std::max(framesPerSecond, 1); }
int32_t targetFrameRate() { return frameRate; }
void setQualityLevel(int32_t level) {
  quality = std::clamp(level, 0, 2);
  drawn.reset();  // the next one is made for that quality
  isDrawn = false;
}
int32_t qualityLevel() { return quality; }

void keepAwake(bool awake) {
  if (awake)
    SDL_DisableScreenSaver();
  else
    SDL_EnableScreenSaver();
}

std::optional<Image> capture() {
  if (!graphics::ready()) return std::nullopt;
  // Without a window the cameras draw anew for each capture, whatever isDrawn says.
  if (!isDrawn || !window::isOpen()) draw();
  Image image = picture().read();
  for (size_t i = 3; i < image.rgba.size(); i += 4) image.rgba[i] = 255;  // nothing lies behind the screen
  return image;
}

// --- For the drawing code

RenderTexture& picture() {
  if (!drawn) drawn.reset(RenderTexture::make(pixelsAcross, pixelsUp, false));
  return *drawn;
}

void draw() {
  // A list of its own, with each Ref tested just before its render: a camera may be gone by its
  // turn.
  std::vector<Ref<Camera>> cameras;
  for (Camera* camera : Camera::inOrder()) cameras.push_back(camera);
  const auto drawThose = [&cameras](bool withTarget) {
    for (const Ref<Camera>& camera : cameras)
      if (camera && bool(camera->target) == withTarget) camera->render();
  };
  drawThose(true);  // their pictures may be part of the screen's
  picture().clear();
  drawThose(false);
  isDrawn = true;
}

void follow(int32_t width, int32_t height) {
  // In the other modes the picture keeps the size given to setResolution() and is scaled.
  if (currentMode == Mode::Windowed && width > 0 && height > 0) setSize(width, height);
}

}  // namespace engine::screen
