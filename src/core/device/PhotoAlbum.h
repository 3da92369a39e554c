#pragma once
// PhotoAlbum: where players look for their pictures. On a PC that is their folder of pictures.

#include <string>

#include "core/platform/Service.h"

class PhotoAlbum : public Service<PhotoAlbum> {
 public:
  virtual bool Add(const std::string& name, const std::string& png);  // false when it can't be kept there
  static std::string Folder();  // of a PC; a played script has one of its own
};
