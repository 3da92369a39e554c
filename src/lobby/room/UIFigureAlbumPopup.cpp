/*
 * Reads the picture folder into a list of entries, oldest first, and shows it page by page in a
 * fixed set of cells. onShown reads the folder and lays out the first page, and LoadPictures fills
 * in the textures over the next frames. The selection lives in each entry's SelectedNumber, which
 * sharing, deleting and making an animation go by. frames_ holds one decoded animation, used by
 * the full-size view and for sharing, so loading another destroys the one before. Whatever changes
 * the list must leave page_ valid before it calls LoadCurrentPage.
 */
#include "lobby/room/UIFigureAlbumPopup.h"

#include <filesystem>

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/device/GameScreenShot.h"
#include "core/util/scene_objects.h"
#include "engine/render/screen.h"
#include "engine/store/files.h"
#include "lobby/shell/UIScreenShotPopup.h"
#include "screens/MessagePopup.h"
#include "state/times.h"

REGISTER_CLASS(UIFigureAlbumPopup)
SCREEN_LAYOUT(UIFigureAlbumPopup, {.depth = 400, .scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

namespace fs = std::filesystem;

static bool isSeen(const SceneObject* part) { return part && part->activeSelf(); }

// --- The folder

// The oldest first. What the album has no place for is thrown away.
static std::vector<std::string> findPictures(size_t places) {
  std::error_code ignored;  // what can't be read isn't there
  std::vector<std::string> paths;
  for (const auto& file : fs::directory_iterator(GameScreenShot::SavePath(), ignored)) {
    const fs::path& path = file.path();
    // A png beside a gif of the same name isn't listed by itself: of a.png and a.gif only a.gif
    // enters the album.
    const bool isStill = path.extension() == ".png" && path != GameScreenShot::LobbyBGFile() &&
                         !fs::exists(fs::path(path).replace_extension(".gif"), ignored);
    if (isStill || path.extension() == ".gif") paths.push_back(path);
  }
  // Files are named after their time, so the order of paths is the order of age.
  std::ranges::sort(paths);
  // The min keeps the unsigned difference from wrapping: 5 pictures in 8 places give 0, 10 give 2,
  // and the two oldest go.
  const size_t surplus = paths.size() - std::min(paths.size(), places);
  for (size_t i = 0; i < surplus; ++i) fs::remove(paths[i], ignored);
  paths.erase(paths.begin(), paths.begin() + static_cast<ptrdiff_t>(surplus));
  return paths;
}

// Pages times pictures per page, with a negative product taken as 0. Since findPictures deletes
// what exceeds this, lowering either setting costs the oldest pictures at the next reading.
static size_t placesOfAlbum() {
  const GameConfig& config = CurrentGameConfig();
  return static_cast<size_t>(std::max(config.ScreenShotCountPerPage * config.ScreenShotPageCount, 0));
}

void UIFigureAlbumPopup::GetImagePaths() {
  pictures_.clear();
  for (std::string& path : findPictures(placesOfAlbum())) {
    auto picture = std::make_shared<sImgInfo>();
    // Must be read before the next line moves the path away.
    picture->IsGIF = path.ends_with(".gif");
    picture->Path = std::move(path);
    pictures_.push_back(std::move(picture));
  }
}

bool UIFigureAlbumPopup::IsFull() const {
  const size_t places = placesOfAlbum();
  // While the album is closed its list may be out of date, so the folder is read instead, which
  // also deletes any surplus there.
  return (object()->active() ? pictures_.size() : findPictures(places).size()) >= places;
}

// --- Pages

void UIFigureAlbumPopup::onShown() {
  GetImagePaths();
  page_ = 0;
  isTurning_ = false;
  LoadCurrentPage();
  Utility::SetActive(ScreenShotObj, false);
  Utility::SetActive(LoadingObj, false);
  Super::onShown();
}

void UIFigureAlbumPopup::onHidden() {
  Super::onHidden();
  for (UIScreenShotListSlot* cell : ScreenShotList)
    if (cell) cell->Release();  // the scene may end
  ReleaseGIF();
}

bool UIFigureAlbumPopup::Leave(bool isHome) {
  // Back first takes away the full-size picture and keeps the album open; home leaves at once.
  if (isHome || !isSeen(ScreenShotObj)) return true;
  OnBtnScreenShotClosee();
  return false;
}

// At least 1, because page numbers are found by dividing by it.
static int32_t picturesOfPage() { return std::max(CurrentGameConfig().ScreenShotCountPerPage, 1); }

int32_t UIFigureAlbumPopup::PageCount() const {
  // Rounds up: 17 pictures at 8 a page give (17 + 7) / 8 = 3 pages. An empty album has 0.
  return (static_cast<int32_t>(pictures_.size()) + picturesOfPage() - 1) / picturesOfPage();
}

void UIFigureAlbumPopup::LoadCurrentPage() {
  for (UIScreenShotListSlot* cell : ScreenShotList) {  // all of them first: pictures move up
    cell->Release();
    cell->Show(false);
  }
  const auto first = static_cast<size_t>(page_ * picturesOfPage());
  // The config may ask for more pictures than the page has cells, or for fewer; the smaller number
  // holds.
  const auto places = std::min(ScreenShotList.size(), static_cast<size_t>(picturesOfPage()));
  for (size_t i = 0; i < places && first + i < pictures_.size(); ++i) {
    UIScreenShotListSlot& cell = *ScreenShotList[i];
    const Entry& picture = pictures_[first + i];
    cell.ParentGO = object();
    cell.UpdateSlot(static_cast<int32_t>(first + i), picture);
  }
  // The cells are laid out without waiting for textures, which follow one by one.
  restart("loading", LoadPictures());
  ShowTools();
  setActive(kNoneLabel, pictures_.empty());
  FLocalizeString::SetLabel(lbCount, pictures_.empty() ? "" : fillIn("{0}/{1}", page_ + 1, PageCount()));
}

// One a frame, so that large ones don't hold up the page.
Routine UIFigureAlbumPopup::LoadPictures() {
  const int32_t first = page_ * picturesOfPage();
  for (int32_t i = 0; i < std::ssize(ScreenShotList) && Has(first + i); ++i) {
    UIScreenShotListSlot& cell = *ScreenShotList[static_cast<size_t>(i)];
    // LoadCurrentPage hid the cells past the page's places, so the first inactive one ends the
    // work: with 10 cells and 8 pictures a page, that is cell 8.
    if (!cell.object()->activeSelf()) co_return;
    const Entry picture = pictures_[static_cast<size_t>(first + i)];
    picture->MainTex = Texture::fromFile(picture->StillPath());
    cell.UpdateSlot(first + i, picture);
    co_await nextFrame();
  }
}

// Both buttons go round: of 3 pages, back from 0 leads to 2, and on from 2 leads to 0. In an empty
// album both give 0, which TurnTo ignores as the present page.
void UIFigureAlbumPopup::OnBtnPrev() { TurnTo(page_ > 0 ? page_ - 1 : std::max(PageCount() - 1, 0)); }
void UIFigureAlbumPopup::OnBtnNext() { TurnTo(page_ + 1 < PageCount() ? page_ + 1 : 0); }

void UIFigureAlbumPopup::TurnTo(int32_t page) {
  if (isTurning_ || page == page_) return;
  page_ = page;
  isTurning_ = true;
  LoadCurrentPage();
  restart("turning", CheckLoadImage());
}
Routine UIFigureAlbumPopup::CheckLoadImage() {
  constexpr float kPause = 0.3f;
  co_await seconds(kPause);
  isTurning_ = false;
}

// --- Selection

std::vector<PictureAlbum::Entry> UIFigureAlbumPopup::Selected() const {
  // The copy keeps the album's order, oldest first, whatever the numbers are, and MakeGIF adds its
  // pictures in this order.
  std::vector<Entry> selected = pictures_;
  std::erase_if(selected, [](const Entry& picture) { return picture->SelectedNumber < 0; });
  return selected;
}

int32_t UIFigureAlbumPopup::SelectTexture(int32_t index) {
  // Numbers run from 0 without gaps, so the count is also the next free number. A refusal returns
  // -1.
  const auto count = static_cast<int32_t>(Selected().size());
  if (!Has(index) || count >= CurrentGameConfig().ScreenShotMaxSelectCount) return -1;
  pictures_[static_cast<size_t>(index)]->SelectedNumber = count;
  ShowTools();
  return count;
}

bool UIFigureAlbumPopup::UnselectTexture(int32_t index) {
  if (!Has(index) || pictures_[static_cast<size_t>(index)]->SelectedNumber < 0) return false;
  const int32_t number = std::exchange(pictures_[static_cast<size_t>(index)]->SelectedNumber, -1);
  // Closes the gap: when 1 is freed from 0, 1, 2, the old 2 becomes 1. The freed picture already
  // holds -1 and is left alone.
  for (const Entry& picture : pictures_)
    if (picture->SelectedNumber > number) --picture->SelectedNumber;
  for (UIScreenShotListSlot* cell : ScreenShotList)
    if (cell->SelectNumber > number) cell->RefreshSelectNumber();
  ShowTools();
  return true;
}

void UIFigureAlbumPopup::OnBtnCancelSelect() {
  for (const Entry& picture : pictures_) picture->SelectedNumber = -1;
  for (UIScreenShotListSlot* cell : ScreenShotList) cell->Unselect();
  ShowTools();
}

void UIFigureAlbumPopup::ShowTools() {
  const bool hasAny = !Selected().empty();
  for (Button* button : kToolBtnList)
    if (button) button->setEnabled(hasAny);
}

// --- One picture in full size

static void showPicture(Picture* widget, Texture* picture) {
  if (!widget) return;
  widget->setTexture(picture);
  // The height stays and the width follows the picture's shape: at a height of 540, one of 1920 by
  // 1080 gets 960. The max prevents a division by zero.
  if (picture) widget->setWidth(widget->height() * picture->width() / std::max(picture->height(), 1));
}

void UIFigureAlbumPopup::ShowScreenShot(int32_t index) {
  if (!Has(index)) return;
  const sImgInfo& picture = *pictures_[static_cast<size_t>(index)];
  // frames_.front() below is valid only because LoadGIF returned true.
  if (picture.IsGIF && !LoadGIF(picture.Path)) return;
  showPicture(TexScreenShot, picture.IsGIF ? frames_.front().texture : picture.MainTex);
  Utility::SetActive(ScreenShotObj, true);
}

void UIFigureAlbumPopup::OnBtnScreenShotClosee() {
  // The widget lets go of its texture before ReleaseGIF destroys the frames.
  if (TexScreenShot) TexScreenShot->setTexture(nullptr);
  ReleaseGIF();
  Utility::SetActive(ScreenShotObj, false);
}

bool UIFigureAlbumPopup::LoadGIF(const std::string& path) {
  ReleaseGIF();
  // frames_ owns these textures until ReleaseGIF destroys them. An unreadable file is decoded as
  // empty data.
  for (GifFrame& frame : decodeGif(files::read(path).value_or("")))
    frames_.push_back({Texture::make(std::move(frame.image)), frame.seconds});
  return !frames_.empty();
}

void UIFigureAlbumPopup::ReleaseGIF() {
  for (Frame& frame : frames_) destroy(frame.texture);
  frames_.clear();
  frame_ = 0;
  shownFor_ = 0;
}

void UIFigureAlbumPopup::onPhysicsStep() {
  if (isSeen(ScreenShotObj)) UpdateGIFFrame(TexScreenShot);
}

// The first picture's time holds for all of them.
void UIFigureAlbumPopup::UpdateGIFFrame(Picture* shownIn) {
  if (frames_.empty() || !shownIn) return;
  // Counts a fixed step for each call, so it has to be called once per physics step to keep time.
  shownFor_ += time::kPhysicsStep;
  if (shownFor_ < frames_.front().seconds) return;
  shownFor_ = 0;
  frame_ = (frame_ + 1) % frames_.size();
  shownIn->setTexture(frames_[frame_].texture);
}

// --- Sharing and deleting

void UIFigureAlbumPopup::OnBtnShare() {
  constexpr int32_t kOnlyOne = 1419;
  const std::vector<Entry> selected = Selected();
  if (selected.size() > 1) return MessagePopup::OK(eTEXTID::TITLE_NOTICE, kOnlyOne);
  if (selected.empty()) return;
  // The frames must be loaded before the sharing popup opens, as it plays them through
  // UpdateGIFFrame.
  if (selected.front()->IsGIF) LoadGIF(selected.front()->Path);
  ScreenShotPopup::ShowScreenShotPopup(this, selected.front());
}

void UIFigureAlbumPopup::OnBtnDelete() {
  constexpr int32_t kDeleteThem = 1417, kDiscard = 1018104;
  const size_t count = Selected().size();
  if (count == 0) return;
  // Nothing is deleted until the player agrees; the selection is then looked up anew.
  MessagePopup::Erase(eTEXTID::TITLE_NOTICE, FLocalizeString::Instance()->GetText(kDeleteThem, count),
                      kDiscard, {this, &UIFigureAlbumPopup::DeleteSelectedScreenShot});
}

void UIFigureAlbumPopup::DeleteSelectedScreenShot() {
  std::erase_if(pictures_, [](const Entry& picture) {
    std::error_code ignored;  // it stays in the list, then
    if (picture->SelectedNumber < 0 || !fs::remove(picture->Path, ignored)) return false;
    if (picture->IsGIF) fs::remove(picture->StillPath(), ignored);
    return true;
  });
  // The last page may be gone: with 17 pictures at 8 a page, deleting the one on page 2 leaves
  // page 1 as the last.
  page_ = std::clamp(page_, 0, std::max(PageCount() - 1, 0));
  LoadCurrentPage();
}

// --- Making an animated picture

void UIFigureAlbumPopup::OnBtnMake() {
  if (Selected().empty()) return;
  // One more file in a full album would push out the oldest picture at the next reading.
  if (IsFull()) return MessagePopup::OK(eTEXTID::TITLE_NOTICE, eTEXTID::ALBUM_IS_FULL);
  restart("making", MakeGIF());
}

Routine UIFigureAlbumPopup::MakeGIF() {
  constexpr int32_t kHundredths = 17;  // six pictures a second
  constexpr float kBeforeTheWork = 0.1f;
  std::vector<Entry> stills = Selected();
  // Animated pictures in the selection are left out, and if nothing else was chosen, nothing is
  // made.
  std::erase_if(stills, [](const Entry& picture) { return picture->IsGIF; });
  if (stills.empty()) co_return;
  if (PBLoading) PBLoading->set(0);
  Utility::SetActive(LoadingObj, true);
  // Gives the loading display time to appear before decoding takes up the frames.
  co_await seconds(kBeforeTheWork);

  const float ratio = CurrentGameConfig().ScreenShotGIFRatio;
  // Every animation gets the screen's shape, scaled: a ratio of 0.5 on 1920 by 1080 gives 960 by
  // 540.
  GifWriter gif({toInt(ratio * static_cast<float>(screen::width())),
                 toInt(ratio * static_cast<float>(screen::height()))},
                kHundredths);
  std::string first;
  for (size_t i = 0; i < stills.size(); ++i) {
    std::string file = files::read(stills[i]->Path).value_or("");
    // A picture that can't be read or decoded is skipped. The first good one is also kept as a
    // file, to become the still picture.
    if (const auto picture = decodeImage(file)) {
      gif.add(*picture);
      if (first.empty()) first = std::move(file);
    }
    if (PBLoading) PBLoading->set(static_cast<float>(i + 1) / static_cast<float>(stills.size()));
    co_await nextFrame();
  }
  Utility::SetActive(LoadingObj, false);
  if (!first.empty()) Keep(gif.finish(), first);
}

// The still picture comes first: on a full disk nobody could see the animated one without it.
void UIFigureAlbumPopup::Keep(const std::string& gif, const std::string& still) {
  const std::string name = GameScreenShot::FreeName(GameSupport::GetCurrentServerTime());
  const sImgInfo made{.Path = GameScreenShot::SavePath() + "/" + name + ".gif", .IsGIF = true};
  if (!files::write(made.StillPath(), still) || !files::write(made.Path, gif)) {
    std::error_code ignored;
    // If only the animation failed, its still picture would otherwise turn up in the album by
    // itself.
    fs::remove(made.StillPath(), ignored);
    return MessagePopup::OK(eTEXTID::TITLE_NOTICE, eTEXTID::NOTHING_SAVED);
  }
  // Reading the folder again makes new entries, so the new picture has to be found by its path.
  GetImagePaths();
  const auto place = std::ranges::find(pictures_, made.Path, [](const Entry& entry) { return entry->Path; });
  if (place == pictures_.end()) return;
  // Turns to the page that holds it: place 17 at 8 a page is on page 2, counted from 0.
  page_ = static_cast<int32_t>(place - pictures_.begin()) / picturesOfPage();
  LoadCurrentPage();
  if (LoadGIF(made.Path)) ScreenShotPopup::ShowScreenShotPopup(this, *place);
}
