/*
 * Checks the decoding of the built-in intro movie: VideoFile works on bytes in memory, VideoPlayer
 * finds the same movie by bundle and name. The fixture opens the built-in assets beside the
 * running executable before each test, so the content folder has to lie there. Damaged files are
 * made by cutting the movie's bytes.
 */
#include <filesystem>

#include "engine/asset/assets.h"
#include "engine/render/video_file.h"
#include "engine/render/video_player.h"
#include "support/program_fixture.h"

using namespace engine;

class VideoTest : public ProgramTest {
 protected:
  void SetUp() override {
    ProgramTest::SetUp();
    assets::openBuiltIn(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content/builtin");
  }
  static std::string video() {
    const auto* file = assets::loadBuiltIn<FileAsset>("intro_movie");
    // A movie that can't be loaded gives an empty string, which VideoFile::open refuses, so a test
    // stops at its ASSERT_TRUE.
    return file ? std::string(file->bytes()) : std::string();
  }
  static int32_t brightness(const Image& image) {
    int64_t sum = 0;
    for (const uint8_t value : image.rgba) sum += value;
    return static_cast<int32_t>(sum / std::ssize(image.rgba));
  }
};

TEST_F(VideoTest, ShowsItsPicturesAgainAfterARewind) {
  const auto file = VideoFile::open(video());
  ASSERT_TRUE(file);
  EXPECT_EQ(file->size().width, 854);
  EXPECT_NEAR(file->length(), 12, 0.1f);
  // This is a copy, so it can still be compared after the file has moved on and been rewound.
  const Image first = *file->next();
  for (int i = 0; i < 100; ++i) ASSERT_TRUE(file->skip());
  const Image later = *file->next();
  EXPECT_GT(brightness(later), brightness(first) + 10) << "it fades in";
  while (file->skip()) {
  }
  EXPECT_FALSE(file->next());
  file->rewind();
  EXPECT_EQ(file->next()->rgba, first.rgba);
}

TEST_F(VideoTest, DamagedFilesAreNone) {
  const std::string whole = video();
  EXPECT_FALSE(VideoFile::open(""));
  EXPECT_FALSE(VideoFile::open("RIFF, but no video"));
  EXPECT_FALSE(VideoFile::open(whole.substr(0, 3000)));
  // Half a movie still opens, but with a length under 11 instead of about 12.
  const auto half = VideoFile::open(whole.substr(0, whole.size() / 2));
  ASSERT_TRUE(half);
  EXPECT_LT(half->length(), 11);
}

TEST_F(VideoTest, MayLieInAnyBundle) {
  const auto player = VideoPlayer::openFrom("builtin", "Title/intro_movie");
  ASSERT_TRUE(player);
  EXPECT_NEAR(player->length(), 12, 0.1f);
  EXPECT_FALSE(VideoPlayer::openFrom("builtin", "no_such_movie"));
  EXPECT_FALSE(VideoPlayer::openFrom("no_such_bundle", "intro_movie"));
}
