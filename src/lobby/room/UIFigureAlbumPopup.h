#pragma once
// UIFigureAlbumPopup: the album of the pictures that the player took in furnished rooms, page by page. He
// looks at them, shares one, throws some away, and joins several to an animated one.
//
// The album is a folder, and its files are named after their time. Entries are numbered from the oldest one;
// they are made anew each time the folder is read, so a selection doesn't outlive that.

#include "engine/render/gif.h"
#include "engine/ui/slider.h"
#include "lobby/PictureAlbum.h"
#include "lobby/shell/UIScreenShotListSlot.h"

class UIFigureAlbumPopup : public PictureAlbum {
  CLASS(UIFigureAlbumPopup, PictureAlbum)

  Ref<Label> lbCount, kNoneLabel;
  std::vector<Ref<UIScreenShotListSlot>> ScreenShotList;  // the places of a page
  Ref<SceneObject> ScreenShotObj;                         // one picture in full size
  Ref<Picture> TexScreenShot;
  Ref<SceneObject> LoadingObj;  // while an animated picture is made
  Ref<ProgressBar> PBLoading;
  std::vector<Ref<Button>> kToolBtnList;  // what can be done with selected pictures
  FIELDS(lbCount, kNoneLabel, ScreenShotList, ScreenShotObj, TexScreenShot, LoadingObj, PBLoading,
         kToolBtnList)

  bool IsFull() const override;
  const std::vector<Entry>& Pictures() const { return pictures_; }
  int32_t Page() const { return page_; }  // from 0

  void OnBtnPrev();
  void OnBtnNext();
  void OnBtnMake();
  void OnBtnCancelSelect();
  void OnBtnDelete();
  void OnBtnShare();
  void OnBtnScreenShotClosee();
  void OnBtnBack() { OnClickClose(); }
  OPERATIONS(OnBtnPrev, OnBtnNext, OnBtnMake, OnBtnCancelSelect, OnBtnDelete, OnBtnShare,
             OnBtnScreenShotClosee, OnBtnBack)

  // --- For its cells and the popup that shares a picture
  int32_t SelectTexture(int32_t index) override;
  bool UnselectTexture(int32_t index) override;
  void ShowScreenShot(int32_t index) override;
  void UpdateGIFFrame(Picture* shownIn) override;
  void ReleaseGIF() override;

  bool Leave(bool isHome) override;
  void onShown() override;
  void onHidden() override;
  void onPhysicsStep() override;

 private:
  void GetImagePaths();
  void LoadCurrentPage();
  Routine LoadPictures();
  int32_t PageCount() const;
  void TurnTo(int32_t page);
  Routine CheckLoadImage();
  bool Has(int32_t index) const { return index >= 0 && index < std::ssize(pictures_); }
  std::vector<Entry> Selected() const;
  void ShowTools();

  Routine MakeGIF();
  void Keep(const std::string& gif, const std::string& still);
  void DeleteSelectedScreenShot();
  bool LoadGIF(const std::string& path);

  struct Frame {
    Ref<Texture> texture;
    float seconds = 0;
  };
  std::vector<Entry> pictures_;
  int32_t page_ = 0;
  bool isTurning_ = false;     // the next page comes only after a moment
  std::vector<Frame> frames_;  // of the animated picture that was opened last
  size_t frame_ = 0;           // the one on show
  float shownFor_ = 0;         // seconds
};
