/*
 * Renders the listed cameras, or captures the whole screen, and stores the result as a PNG. A
 * camera picture passes Begin, which refuses or lets it through, and then Take, a routine that
 * renders at the end of a frame, writes, reports through onScreenShot and may open the popup.
 * Screen pictures go through SaveToAlbum, which writes the file first and then hands the same
 * bytes to PhotoAlbum. Both ways share write, and takingScreenShot guards the camera pictures
 * alone.
 */
#include "core/device/GameScreenShot.h"

#include <filesystem>

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/Screens.h"
#include "core/device/PhotoAlbum.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/render/screen.h"
#include "engine/store/files.h"
#include "engine/time/clock.h"

REGISTER_CLASS(GameScreenShot)

namespace {

constexpr float kVibration = 0.5f;  // seconds

void tellNotStored() { Screens::Instance().ShowToast(TextOf(eTEXTID::NOTHING_SAVED)); }

// An empty PNG only reaches the log, while a failed write is also told to the player here, so
// callers needn't do it again.
bool write(const std::string& fileName, const std::string& png) {
  if (png.empty()) {
    log::error("There is nothing on the picture {0}", fileName);
    return false;
  }
  const bool isWritten = files::write(GameScreenShot::SavePath() + "/" + fileName, png);
  if (!isWritten) tellNotStored();
  return isWritten;
}

}  // namespace

void GameScreenShot::onStarted() {
  const GameConfig& config = CurrentGameConfig();
  // Worked out once: a screen 1920 wide with a ratio of 0.5 gives 960, and a later change of the
  // screen's size isn't followed.
  resWidth = toInt(static_cast<float>(screen::width()) * config.ScreenShotWidthRatio);
  resHeight = toInt(static_cast<float>(screen::height()) * config.ScreenShotHeightRatio);
}

std::string GameScreenShot::SavePath() {
  std::string folder = program::dataFolder();
  // The data folder ends with a separator; callers add their own "/".
  folder.pop_back();
  return folder;
}

std::string GameScreenShot::SetDirAndFileName() {
  std::error_code ignored;  // writing will fail then
  std::filesystem::create_directories(SavePath(), ignored);
  return FreeName(clock::localNow()) + ".png";
}

// The second picture of a second is named after the next one.
std::string GameScreenShot::FreeName(DateTime when) {
  std::error_code ignored;
  // If the name ending in 12-30-05 is taken, 12-30-06 is tried. An error while looking counts as
  // free, so it can't keep the loop going.
  for (;; when = when + TimeSpan::fromSeconds(1)) {
    const std::string name = fillIn("{0:yyyy-MM-dd_HH-mm-ss}", when);
    if (!std::filesystem::exists(SavePath() + "/" + name + ".png", ignored)) return name;
  }
}

// --- Pictures of the scene's cameras

void GameScreenShot::OnClick_ScreenShot() {
  if (Begin()) start(Take(SetDirAndFileName(), true));
}
// Its name is downloaded, so it may only choose a picture of the folder.
static std::string lobbyPicture() {
  const std::filesystem::path name = CurrentGameConfig().LobbyBGFileName;
  return name.filename().replace_extension(".png");
}
void GameScreenShot::OnSaveScreenShot() {
  if (Begin()) start(Take(lobbyPicture(), false));
}
std::string GameScreenShot::LobbyBGFile() { return SavePath() + "/" + lobbyPicture(); }

bool GameScreenShot::Begin() {
  input::vibrate(kVibration);
  if (!camList.empty() && !takingScreenShot) return true;
  onScreenShot(false);
  return false;
}

Routine GameScreenShot::Take(std::string fileName, bool show) {
  Image picture;
  {
    takingScreenShot = true;
    // Clears the flag on the early co_return as well; otherwise Begin would refuse every later
    // picture.
    const struct Ending {  // however it comes
      bool& taking;
      ~Ending() { taking = false; }
    } ending{takingScreenShot};

    co_await endOfFrame();
    picture = TakeScreenShot();
    const bool isKept = write(fileName, encodePng(picture));
    if (isKept) co_await endOfFrame();
    onScreenShot(isKept);
    if (!isKept) co_return;
    // The flag is still set during this wait, which is what keeps two camera pictures `delay`
    // seconds apart.
    co_await seconds(delay);
  }
  co_await nextFrame();
  if (show && ShowScreenShotPopup)
    ShowScreenShotPopup(Texture::make(std::move(picture)), SavePath() + "/" + fileName);
}

int32_t GameScreenShot::CompareCamera(const Camera& cam1, const Camera& cam2) {
  return cam1.depth > cam2.depth ? 1 : cam1.depth < cam2.depth ? -1 : 0;
}

Image GameScreenShot::TakeScreenShot() {
  // Cameras that are gone must leave the list first, since the sort and the loop below dereference
  // each entry.
  std::erase_if(camList, [](const Ref<Camera>& camera) { return !camera; });
  // Depths 2, 0, 1 are rendered as 0, 1, 2, so the highest draws last; cameras of equal depth keep
  // their order in the list.
  std::stable_sort(camList.begin(), camList.end(),
                   [](const auto& a, const auto& b) { return CompareCamera(*a, *b) < 0; });
  RenderTexture* target = RenderTexture::make(resWidth, resHeight, /*withDepth=*/true);
  for (const Ref<Camera>& camera : camList) {
    if (!camera->object()->activeSelf()) continue;
    // Each camera gets its own target back after rendering, or it would go on drawing into the one
    // destroyed below.
    const Ref<RenderTexture> before = std::exchange(camera->target, target);
    camera->render();
    camera->target = before;
  }
  Image picture = target->read();
  destroy(target);
  // Every fourth byte, from index 3, is a pixel's alpha; 255 makes the picture opaque whatever the
  // cameras left there.
  for (size_t i = 3; i < picture.rgba.size(); i += 4) picture.rgba[i] = 255;
  return picture;
}

// --- Pictures of the screen

void GameScreenShot::ScreenShotSaveToAlbum(Callback<void()> saveEndedCallback) {
  stopRoutines();
  start(SaveToAlbum(std::move(saveEndedCallback)));
}

Routine GameScreenShot::SaveToAlbum(Callback<void()> saveEndedCallback) {
  const std::string fileName = SetDirAndFileName();
  co_await endOfFrame();
  const std::string png = encodePng(screen::capture().value_or(Image()));
  if (!write(fileName, png)) co_return;
  co_await endOfFrame();
  // The callback runs only once the album has the picture. If the album refuses, the file in the
  // data folder remains.
  if (PhotoAlbum::Instance().Add(fileName, png))
    saveEndedCallback();
  else
    tellNotStored();
}
