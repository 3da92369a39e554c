/*
 * Writes PNG data into a folder of pictures, which it creates when needed. A scripted run gets a
 * folder inside the program's data instead of the device's own.
 */
#include "core/device/PhotoAlbum.h"

#include <filesystem>

#include "engine/device/device.h"
#include "engine/engine.h"
#include "engine/store/files.h"

using namespace engine;

std::string PhotoAlbum::Folder() {
  return program::options().scripted ? program::dataFolder() + "Pictures" : device::picturesFolder();
}

bool PhotoAlbum::Add(const std::string& name, const std::string& png) {
  std::error_code ignored;  // writing will fail then
  std::filesystem::create_directories(Folder(), ignored);
  return files::write(Folder() + "/" + name, png);
}
