/*
 * Draws one picture of the album's grid and turns touches into calls on the PictureAlbum found on
 * the parent object. The album decides what is selected: a tap asks it first, and the cell changes
 * its look only when the album agrees. A press starts the lobby's hold gauge, and each of the
 * other three touch handlers hides it again.
 */
#include "lobby/shell/UIScreenShotListSlot.h"

#include "core/FLocalizeString.h"
#include "lobby/shell/LobbyUIManager.h"

REGISTER_CLASS(UIScreenShotListSlot)

static UIHoldGauge* holdGauge() {
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  return lobby ? lobby->kHoldGauge.get() : nullptr;
}

static void hideGauge() {
  if (UIHoldGauge* gauge = holdGauge()) gauge->Hide();
}

void UIScreenShotListSlot::UpdateSlot(int32_t index, const PictureAlbum::Entry& imgInfo) {
  mIndex = index;
  mImgInfo = imgInfo;
  Show(true);
  setActive(SprGIF, imgInfo->IsGIF);
  if (imgInfo->SelectedNumber >= 0)
    Select();
  else
    Unselect();
  if (TexScreenShot) TexScreenShot->setTexture(imgInfo->MainTex);
}

void UIScreenShotListSlot::Select() {
  SelectNumber = mImgInfo->SelectedNumber;
  setActive(SprSelBg, true);
  ShowNumber();
}

void UIScreenShotListSlot::Unselect() {
  SelectNumber = -1;
  setActive(SprSelBg, false);
}

void UIScreenShotListSlot::Release() {
  if (mImgInfo) destroy(mImgInfo->MainTex);
}

// Moves the number down by one, so 2 becomes 1 and the label goes from 3 to 2. Call it on selected
// cells only: -1 would become -2, which OnBtnSelect() takes for selected.
void UIScreenShotListSlot::RefreshSelectNumber() {
  --SelectNumber;
  ShowNumber();
}

void UIScreenShotListSlot::ShowNumber() { FLocalizeString::SetLabel(LbSelNumber, toText(SelectNumber + 1)); }

// --- Tap and hold

void UIScreenShotListSlot::OnBtnSelect() {
  hideGauge();
  PictureAlbum* album = Album();
  if (!album) return;
  if (SelectNumber != -1) {
    if (album->UnselectTexture(mIndex)) Unselect();
  } else if (album->SelectTexture(mIndex) != -1) {
    // Select() reads the number from the entry, not from the album's answer.
    Select();
  }
}

void UIScreenShotListSlot::OnBtnPressStart() {
  constexpr float kSecondsToHold = 1.5f;
  if (UIHoldGauge* gauge = holdGauge()) gauge->Show(object()->worldPosition(), kSecondsToHold);
}

void UIScreenShotListSlot::OnBtnPressing() {
  hideGauge();
  if (PictureAlbum* album = Album()) album->ShowScreenShot(mIndex);
}

void UIScreenShotListSlot::OnBtnPressed() { hideGauge(); }
