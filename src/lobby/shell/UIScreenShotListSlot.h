#pragma once
// UIScreenShotListSlot: a cell of the album of pictures. A tap selects its picture, holding it shows it in
// full size.

#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "lobby/PictureAlbum.h"

class UIScreenShotListSlot : public FSlot {
  CLASS(UIScreenShotListSlot, FSlot)

  Ref<Picture> TexScreenShot;
  Ref<Sprite> SprSelBg;
  Ref<Label> LbSelNumber;  // shown from 1
  Ref<Sprite> SprGIF;
  FIELDS(TexScreenShot, SprSelBg, LbSelNumber, SprGIF)

  int32_t SelectNumber = -1;  // of its picture, from 0; -1 while it isn't selected

  // --- For the album
  void UpdateSlot(int32_t index, const PictureAlbum::Entry& imgInfo);
  void Show(bool show) { SetActive(show); }
  void Select();
  void Unselect();
  void Release();              // the picture's texture
  void RefreshSelectNumber();  // a picture before it was unselected

  // --- Tap and hold
  void OnBtnSelect();
  void OnBtnPressStart();
  void OnBtnPressing();
  void OnBtnPressed();
  OPERATIONS(OnBtnSelect, OnBtnPressStart, OnBtnPressing, OnBtnPressed)

 private:
  PictureAlbum* Album() const { return ParentGO ? ParentGO->get<PictureAlbum>() : nullptr; }
  void ShowNumber();

  int32_t mIndex = 0;
  PictureAlbum::Entry mImgInfo;
};
