#pragma once
// GameScreenShot: takes pictures of the game, PNG files in the program's data folder.
//
// Those of a scene's own cameras are taken one at a time, `delay` seconds apart. onScreenShot follows each
// call and tells whether there is a picture: there is none while another one is under way, without a camera,
// or when it can't be kept.

#include <string>
#include <vector>

#include "core/LayerHook.h"
#include "core/prelude.h"
#include "engine/render/camera.h"
#include "engine/render/image.h"

class GameScreenShot : public Component {
  CLASS(GameScreenShot, Component)

  std::vector<Ref<Camera>> camList;
  float delay = 0;  // seconds
  FIELDS(camList, delay)
  Event<bool> onScreenShot;

  void OnClick_ScreenShot();  // named after the time, and shown to the player
  void OnSaveScreenShot();    // the lobby's background
  OPERATIONS(OnClick_ScreenShot, OnSaveScreenShot)
  // All that the screen shows, also into the device's photo album. Stops what else this component does.
  void ScreenShotSaveToAlbum(Callback<void()> saveEndedCallback);

  static std::string SavePath();
  static std::string FreeName(DateTime when);  // for a picture of that moment, without its ending
  static std::string LobbyBGFile();            // where the lobby's background lies, once one was taken
  int32_t Width() const { return resWidth; }   // of the cameras' pictures
  int32_t Height() const { return resHeight; }

  Image TakeScreenShot();                                                // what the cameras show now
  static int32_t CompareCamera(const Camera& cam1, const Camera& cam2);  // 1 when the first draws later

  // Shows a picture for viewing and sharing, and destroys it then.
  static inline HOOK(void(Texture* picture, const std::string& filePath), ShowScreenShotPopup);

  void onStarted() override;

 private:
  bool Begin();
  static std::string SetDirAndFileName();
  Routine Take(std::string fileName, bool show);
  Routine SaveToAlbum(Callback<void()> saveEndedCallback);

  bool takingScreenShot = false;
  int32_t resWidth = 0;
  int32_t resHeight = 0;
};
