/*
 * Opens and closes a panel's background by clips and fills it with a bundle texture or a server
 * picture. SetUIActive plays the opening or closing clip and leaves the follow-up, looping or
 * hiding, to a delayed call. Clip lengths set these delays; without a ClipPlayer each is 0.
 */
#include "lobby/shell/UIBGUnit.h"

#include "engine/ui/panel.h"
#include "lobby/shell/RemotePicture.h"
#include "screens/backgrounds.h"

REGISTER_CLASS(UIBGUnit)

static constexpr int32_t kOpenClip = 0, kCloseClip = 1, kLoopClip = 2;

float UIBGUnit::lengthOf(int32_t clip) const {
  const ClipPlayer* clips = get<ClipPlayer>();
  return clips ? clips->length(clip) : 0;
}

float UIBGUnit::PlayAnimtion(int32_t i) {
  if (ClipPlayer* clips = get<ClipPlayer>()) clips->play(i);
  return lengthOf(i);
}

void UIBGUnit::SetUIActive(bool bActive, int32_t depth) {
  if (Panel* panel = get<Panel>()) panel->setDepth(depth);
  // A quick reopening would otherwise be hidden by the OnClose still pending from the last
  // closing.
  cancelLater(&UIBGUnit::OnClose);
  cancelLater(&UIBGUnit::OnLoop);
  if (bActive) {
    SetActive(true);
    const float opening = PlayAnimtion(kOpenClip);
    if (lengthOf(kLoopClip) > 0) callLater(&UIBGUnit::OnLoop, opening);
  } else if (const float closing = PlayAnimtion(kCloseClip); closing > 0) {
    callLater(&UIBGUnit::OnClose, closing);
  } else {
    OnClose();
  }
}

void UIBGUnit::OnLoop() { PlayAnimtion(kLoopClip); }
void UIBGUnit::OnClose() { SetActive(false); }

void UIBGUnit::SetBgTexture(Texture* tex, int32_t difficulty) {
  if (!texBg) return;
  // Ends a wait for a server picture, which could later replace this texture. Clear() also empties
  // the widget, so it has to come first.
  RemotePicture::Clear(texBg);
  texBg->setTexture(tex);
  SetBgColor(difficulty);
}

void UIBGUnit::SetBgBanner(const std::string& url, bool language, int32_t difficulty) {
  RemotePicture::Show(texBg, url, true, language);
  SetBgColor(difficulty);
}

void UIBGUnit::SetBgColor(int32_t difficulty) { TintBackground(texBg, difficulty); }
