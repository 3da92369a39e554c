// The album of the player's pictures, with the program's own content.

#include <filesystem>

#include "core/device/GameScreenShot.h"
#include "engine/store/files.h"
#include "lobby/room/UIFigureAlbumPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/UIScreenShotPopup.h"
#include "screens/MessagePopup.h"
#include "support/whole_program.h"

namespace {

namespace fs = std::filesystem;

// Works on real files: the tests write pictures into the screenshot folder, open the album popup
// and check both its list and what is left on disk.
class Album : public WholeProgramTest {
 protected:
  // Pictures of the first so many minutes of an evening.
  static std::string file(int32_t minute, const char* ending) {
    // The minute is padded to two digits, so names sort by time: minute 1 becomes
    // "2024-03-01_20-01-00". Minutes have to stay below 60 to make a sensible time.
    return fillIn("{0}/2024-03-01_20-{1:D2}-00{2}", GameScreenShot::SavePath(), minute, ending);
  }
  // Each picture gets its own shade, five steps brighter than the one before, so their files
  // differ. The shade fits a byte up to index 51 (255); the largest call here ends at index 50
  // with 250.
  static void take(int32_t count) {
    for (int32_t i = 0; i < count; ++i) {
      const auto light = static_cast<uint8_t>(i * 5);
      Image picture{16, 9, {}};
      for (int32_t pixel = 0; pixel < 16 * 9; ++pixel)
        picture.rgba.insert(picture.rgba.end(), {light, light, 90, 255});
      ASSERT_TRUE(files::write(file(i, ".png"), encodePng(picture)));
    }
  }
  UIFigureAlbumPopup& open() {
    auto* popup = LobbyUIManager::Instance()->GetUI<UIFigureAlbumPopup>("FigureAlbumPopup");
    popup->SetUIActive(true, false);
    frames(2);
    return *popup;
  }
  // Counts only cells that are switched on, as a page may have fewer pictures than the list has
  // cells.
  static int32_t cells(const UIFigureAlbumPopup& album) {
    return static_cast<int32_t>(std::ranges::count_if(
        album.ScreenShotList, [](const auto& cell) { return cell->object()->activeSelf(); }));
  }
  static bool isThere(const std::string& path) { return fs::exists(path); }
  // The frames after the answer give the popup and the work it sets off time to finish.
  void yes() {
    MessagePopup::GetMessagePopup()->OnClickYes();
    frames(30);
  }
};

TEST_F(Album, KeepsTheNewestPictures) {
  ASSERT_TRUE(beginAtHome());
  UIFigureAlbumPopup& album = open();
  EXPECT_TRUE(album.kNoneLabel->object()->activeSelf());
  EXPECT_FALSE(album.IsFull());
  album.SetUIActive(false, false);

  // One more than the album holds. The oldest has to go, which leaves minutes 1 to 50.
  take(51);
  ASSERT_TRUE(files::write(GameScreenShot::LobbyBGFile(), "the background of home"));
  ASSERT_TRUE(files::write(file(50, ".gif"), "moving"));  // with the last still picture beside it
  EXPECT_TRUE(album.IsFull());
  EXPECT_FALSE(isThere(file(0, ".png")));
  open();
  EXPECT_TRUE(isThere(GameScreenShot::LobbyBGFile()));
  ASSERT_EQ(album.Pictures().size(), 50u);
  EXPECT_EQ(album.Pictures().front()->Path, file(1, ".png"));
  // The moving picture and the still one of the same minute are a single entry, listed under the
  // .gif; otherwise there would be 51.
  EXPECT_EQ(album.Pictures().back()->Path, file(50, ".gif"));
  // Fifty pictures at five to a page make ten pages.
  EXPECT_EQ(album.lbCount->text(), "1/10");
  EXPECT_EQ(cells(album), 5);

  // Going back from the first page leads round to the last. Page() counts from 0, so label 10 is
  // page 9.
  album.OnBtnPrev();
  EXPECT_EQ(album.lbCount->text(), "10/10");
  album.OnBtnNext();
  EXPECT_EQ(album.Page(), 9) << "too soon";
  frames(30);
  album.OnBtnNext();
  EXPECT_EQ(album.Page(), 0);

  album.SelectTexture(0);
  album.OnBtnMake();
  EXPECT_TRUE(isAsked()) << "there is no place for another one";
  EXPECT_FALSE(album.LoadingObj->activeSelf());
}

TEST_F(Album, CountsWhatIsSelectedAndThrowsItAway) {
  ASSERT_TRUE(beginAtHome());
  take(22);
  UIFigureAlbumPopup& album = open();
  for (int32_t i = 0; i < 20; ++i) EXPECT_EQ(album.SelectTexture(i), i);
  // Picture 20 exists, as there are 22, but twenty are selected already and no more are taken.
  EXPECT_EQ(album.SelectTexture(20), -1);
  EXPECT_EQ(album.SelectTexture(99), -1);
  album.OnBtnCancelSelect();

  // Selected from last to first, picture 4 gets number 0 and picture 0 gets number 4. Dropping
  // picture 2 closes the gap, so picture 0 moves to 3; the label shows one more than the stored
  // number, "4".
  for (const int32_t picture : {4, 3, 2, 1, 0}) album.ScreenShotList[picture]->OnBtnSelect();
  album.ScreenShotList[2]->OnBtnSelect();  // the third one
  EXPECT_EQ(album.Pictures()[0]->SelectedNumber, 3);
  EXPECT_EQ(album.ScreenShotList[0]->LbSelNumber->text(), "4");
  EXPECT_EQ(album.ScreenShotList[4]->LbSelNumber->text(), "1");

  album.OnBtnShare();
  EXPECT_TRUE(isAsked()) << "one at a time";
  answer();
  album.OnBtnDelete();
  yes();
  // Four of 22 go and 18 stay, which fill four pages. Picture 2 was deselected and keeps its file.
  EXPECT_EQ(album.Pictures().size(), 18u);
  EXPECT_FALSE(isThere(file(4, ".png")));
  EXPECT_TRUE(isThere(file(2, ".png")));
  EXPECT_EQ(album.lbCount->text(), "1/4");
}

TEST_F(Album, JoinsPicturesToAnAnimatedOne) {
  ASSERT_TRUE(beginAtHome());
  take(4);
  ASSERT_TRUE(files::write(file(2, ".gif"), "moving"));  // which is no part of another one
  UIFigureAlbumPopup& album = open();
  for (const int32_t picture : {3, 2, 0, 1}) album.SelectTexture(picture);
  album.OnBtnMake();
  frames(2);
  EXPECT_TRUE(album.LoadingObj->activeSelf());
  // Closing the popup gives up the work: the album opens again without the loading sign and with
  // the same four pictures.
  album.SetUIActive(false, false);  // in the middle of it
  open();
  EXPECT_FALSE(album.LoadingObj->activeSelf());
  EXPECT_EQ(album.Pictures().size(), 4u);

  for (const int32_t picture : {3, 2, 0, 1}) album.SelectTexture(picture);
  album.OnBtnMake();
  const auto* shared = ScreenShotPopup::GetScreenShotPopup();
  ASSERT_TRUE(until([&] { return shared->object()->activeSelf(); }));
  ASSERT_EQ(album.Pictures().size(), 5u);
  const PictureAlbum::sImgInfo& made = *album.Pictures().back();
  EXPECT_TRUE(made.IsGIF);
  // The still beside the new film is picture 0, although picture 3 was selected first.
  EXPECT_EQ(files::read(made.StillPath()), files::read(file(0, ".png")));
  // An unreadable file turns into an empty text, so the count of frames fails instead of the read.
  // Three frames are right because the moving picture among the four is left out.
  const std::vector<GifFrame> film = decodeGif(files::read(made.Path).value_or(""));
  ASSERT_EQ(film.size(), 3u);
  EXPECT_EQ(film[0].image.width, 640);
  // GIF keeps its delays in hundredths of a second, here 17 of them.
  EXPECT_FLOAT_EQ(film[0].seconds, 0.17f);

  const Texture* first = shared->kSrcTexture->texture();
  frames(12);  // a fifth of a second
  EXPECT_NE(shared->kSrcTexture->texture(), first) << "it moves";

  ScreenShotPopup::GetScreenShotPopup()->OnClickClose();
  frames(30);
  album.ShowScreenShot(4);
  EXPECT_TRUE(album.ScreenShotObj->activeSelf());
  EXPECT_FALSE(album.Leave(false)) << "back leads to the album first";
  EXPECT_FALSE(album.ScreenShotObj->activeSelf());

  album.SelectTexture(4);
  album.OnBtnDelete();
  yes();
  EXPECT_EQ(album.Pictures().size(), 4u);
}

}  // namespace
