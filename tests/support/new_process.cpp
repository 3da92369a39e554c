/*
 * Puts process-wide state back before each test. The engine goes first, then the game's
 * singletons, services and hooks. A listener that registers itself during static initialisation
 * triggers this, so linking the file in is enough.
 */
#include "support/new_process.h"

#include <gtest/gtest.h>

#include "core/FLocalizeAtlas.h"
#include "core/FLocalizeString.h"
#include "core/FSaveData.h"
#include "core/LayerHook.h"
#include "core/Screens.h"
#include "core/device/PhotoAlbum.h"
#include "core/device/Sharing.h"
#include "core/device/notifications.h"
#include "core/platform/Analytics.h"
#include "core/platform/SignIn.h"
#include "core/platform/WebView.h"
#include "core/platform/services.h"
#include "engine/asset/assets.h"
#include "engine/input/input.h"
#include "engine/object/scenes.h"
#include "engine/physics/layers.h"
#include "engine/render/screen.h"
#include "engine/store/settings.h"
#include "engine/text/number_marks.h"
#include "engine/time/clock.h"
#include "engine/time/time_control.h"
#include "engine/ui/pointer.h"
#include "lobby/scenario/ScenarioMgr.h"
#include "lobby/shell/LoginBonuses.h"
#include "lobby/shell/UIMainPanel.h"
#include "net/rmi/NETStatic.h"
#include "requests/IOfflineServer.h"
#include "screens/UIValue.h"

using namespace engine;

template <class... Singletons>
static void release() {
  (Singletons::Release(), ...);
}
// Installs null for each service, so that none set by an earlier test is still in use.
template <class... Services>
static void forget() {
  (Services::Use(nullptr), ...);
}

// Scene objects are reset before the assets and settings are closed, so they don't outlive what
// they were made from. The bundle "builtin" is closed by name in addition to closeAll().
static void resetEngine() {
  Lifecycle::reset();
  engine::time::reset();
  clock::useDevice();
  pointer::reset();
  inputSource::reset();
  physics::resetLayers();
  setNumberMarks(",.");
  screen::setResolution(1280, 720, screen::Mode::Windowed);
  screen::setQualityLevel(2);
  assets::closeAll();
  assets::close("builtin");
  settings::close();
}

void beginLikeNewProcess() {
  resetEngine();
  NETStatic::SetNetMgr(nullptr);
  release<FLocalizeAtlas, FLocalizeString, FSaveData, ScenarioMgr, UIValue>();
  forget<Analytics, IOfflineServer, LocalNotifications, LoginBonuses, PhotoAlbum, PushMessaging, Screens,
         Sharing, SignIn, SocialNetwork, WebView>();
  // Each known hook brings its own way to clear itself, so this loop needn't know their types.
  for (const KnownHook& hook : KnownHooks()) hook.clear();
  UIMainPanel::Greetings = false;
}

namespace {

// GoogleTest calls this before it constructs the fixture, so whatever a fixture sets up comes
// after the clearing.
class BeforeEachTest : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override { beginLikeNewProcess(); }
};
// The listener list takes ownership of the new listener. The variable exists only to have its
// initialiser run.
[[maybe_unused]] const bool listens = [] {
  testing::UnitTest::GetInstance()->listeners().Append(new BeforeEachTest);
  return true;
}();

}  // namespace
