#pragma once
// UIBGUnit: the background of a main panel. Clip 0 opens it, clip 1 closes it, clip 2 goes on for as long as
// it is shown.

#include "core/widgets/FSlot.h"
#include "engine/ui/clip_player.h"
#include "engine/ui/sprite.h"

class UIBGUnit : public FUnit {
  CLASS(UIBGUnit, FUnit)

  Ref<Picture> texBg;
  FIELDS(texBg)

  void SetUIActive(bool bActive, int32_t depth);
  void SetBgTexture(Texture* tex, int32_t difficulty);
  void SetBgBanner(const std::string& url, bool language, int32_t difficulty);  // a picture of the server
  void SetBgColor(int32_t difficulty);  // 1 to 3; another one changes nothing
  float PlayAnimtion(int32_t i);        // gives its seconds
  void OnLoop();
  virtual void OnClose();

 private:
  float lengthOf(int32_t clip) const;
};
