#pragma once
// FilmSheet: pictures of a motion side by side, so that one look shows all of it. Four stand in a row, made
// smaller by a whole number until the sheet fits a screen.

#include "engine/render/image.h"

namespace engine {

class FilmSheet {
 public:
  explicit FilmSheet(int32_t count) : count_(count) {}
  void add(const Image& picture);  // all of one size
  const Image& image() const { return image_; }

 private:
  int32_t count_;
  int32_t added_ = 0;
  Image image_;
};

}  // namespace engine
