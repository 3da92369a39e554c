#pragma once
// StoryPicture: a picture as stories name it, by its path, which begins with the bundle: "Story/BG/Pier".
// With a second name it is one of the atlas that lies there. So whoever shows pictures needn't know the
// difference.

#include <string>

#include "engine/ui/sprite.h"

struct StoryPicture {
  std::string path;
  std::string sprite;  // its name in the atlas; empty for a texture

  // In its own size. Where there is no such picture, the widget shows nothing.
  void ShowOn(engine::Picture& widget) const;

  friend bool operator==(const StoryPicture&, const StoryPicture&) = default;
};
