/*
 * Takes pictures through two cameras in a window of 64 by 32 and checks the files, callbacks and
 * toasts that follow. `told` gains an x for each kept picture and a - for each refused or failed
 * one, and `shown` holds the path passed to the popup, which comes later than the callback. Shots
 * need several frames, so each request is followed by played frames before its result is checked.
 */
#include "core/device/GameScreenShot.h"

#include "core/CurrentGameConfig.h"
#include "core/device/PhotoAlbum.h"
#include "engine/render/screen.h"
#include "engine/store/files.h"
#include "support/program_fixture.h"
#include "support/shown_screens.h"

namespace {

class ScreenShots : public ProgramTest {
 protected:
  void SetUp() override {
    ProgramTest::SetUp();
    screen::setResolution(64, 32, screen::Mode::Windowed);
    shots = create("Shots")->add<GameScreenShot>();
    // The camera with the greater depth draws last, so its red covers the green of the other. The
    // red channel of a pixel thus tells whether "upper" took part.
    shots->camList = {add("upper", 2, {1, 0, 0, 1}), add("lower", 1, {0, 1, 0, 1})};
    shots->onScreenShot.add(
        Callback<void(bool)>::unowned([this](bool isKept) { told += isKept ? 'x' : '-'; }));
    GameScreenShot::ShowScreenShotPopup = Callback<void(Texture*, const std::string&)>::unowned(
        [this](Texture* taken, const std::string& file) {
          shown = file;
          destroy(taken);
        });
    frame();
  }
  void TearDown() override {
    // The hook is static and its callback points to this fixture, so it has to be cleared before
    // the fixture ends.
    GameScreenShot::ShowScreenShotPopup = {};
    ProgramTest::TearDown();
  }

  static Camera* add(const char* name, float depth, const Color& background) {
    auto* camera = create(name)->add<Camera>();
    camera->orthographic = true;
    camera->depth = depth;
    camera->background = background;
    return camera;
  }
  static void frames(int32_t count) {
    for (int32_t i = 0; i < count; ++i) frame();
  }
  static Image picture(const std::string& file) {
    // A file that is absent or can't be decoded becomes a default Image, which is why the width is
    // asserted before pixels are read.
    return decodeImage(files::read(file).value_or("")).value_or(Image());
  }

  const std::string file = folder / "data/2024-03-05_21-07-09.png";  // of the first second
  Ref<GameScreenShot> shots;
  std::string told;  // whether there is a picture
  std::string shown;
};

TEST_F(ScreenShots, ShowWhatTheCamerasSee) {
  shots->delay = 0.1f;
  shots->OnClick_ScreenShot();
  EXPECT_EQ(told, "");
  shots->OnClick_ScreenShot();  // one is under way
  EXPECT_EQ(told, "-");
  frames(4);
  EXPECT_EQ(told, "-x");
  EXPECT_EQ(shown, "");
  frames(8);
  EXPECT_EQ(shown, file);
  const Image taken = picture(file);
  // Half of the window's 64 by 32; the album's picture further down has the full width.
  ASSERT_EQ(taken.width, 32);
  EXPECT_EQ(taken.height, 16);
  EXPECT_EQ(taken.rgba[0], 255);

  scenes::find("upper")->setActive(false);
  shots->OnSaveScreenShot();
  frames(12);
  const Image background = picture(folder / "data/LobbyScreenShot.png");
  ASSERT_EQ(background.width, 32);
  EXPECT_EQ(background.rgba[0], 0);
}

TEST_F(ScreenShots, StayInTheirFolderWhateverTheTablesSay) {
  GameConfig config;
  FindGameConfig = Callback<const GameConfig*()>::unowned([&config] { return &config; });
  // Only the last part of the configured name counts, and its ending becomes .png, so
  // "settings.db" can't replace a file of that name.
  const std::pair<std::string, std::string> names[] = {
      {"../out.png", "out.png"}, {folder / "out.png", "out.png"}, {"settings.db", "settings.png"}};
  for (const auto& [name, kept] : names) {
    config.LobbyBGFileName = name;
    shots->OnSaveScreenShot();
    frames(5);
    EXPECT_EQ(picture(folder / ("data/" + kept)).width, 32) << name;
    // The first two cases end in the same file, so a leftover would let the second pass without a
    // picture.
    std::filesystem::remove(folder / ("data/" + kept));
  }
  EXPECT_FALSE(files::read(folder / "out.png"));
  // The callback refers to the local config and must not outlive it.
  FindGameConfig = {};
}

TEST_F(ScreenShots, ReachTheAlbum) {
  bool saved = false;
  shots->ScreenShotSaveToAlbum(Callback<void()>::unowned([&] { saved = true; }));
  frames(3);
  EXPECT_TRUE(saved);
  EXPECT_EQ(picture(PhotoAlbum::Folder() + "/2024-03-05_21-07-09.png").width, 64);
}

TEST_F(ScreenShots, GoOnWhenTheyCantBeKept) {
  const std::filesystem::path data = folder / "data", away = folder / "away";
  std::filesystem::rename(data, away);
  files::write(data, "in the way");  // holds for every user, as a full disk does
  bool saved = false;
  const auto& toasts = ShownScreens::Begin()->toasts;
  shots->ScreenShotSaveToAlbum(Callback<void()>::unowned([&] { saved = true; }));
  frames(3);
  EXPECT_FALSE(saved);
  shots->OnClick_ScreenShot();
  frames(5);
  // The album's failure adds no letter; it only shows a toast. The click gives the - and the
  // second toast.
  EXPECT_EQ(told, "-");
  EXPECT_EQ(toasts.size(), 2u);
  EXPECT_EQ(shown, "");

  std::filesystem::remove(data);
  std::filesystem::rename(away, data);
  shots->OnClick_ScreenShot();
  frames(5);
  EXPECT_EQ(told, "-x");
  EXPECT_EQ(shown, file);
  shots->OnClick_ScreenShot();
  frames(5);
  EXPECT_EQ(shown, folder / "data/2024-03-05_21-07-10.png") << "no picture takes another one's place";
}

}  // namespace
