/*
 * Opens the file through the engine; subject and text go unused here.
 */
#include "core/device/Sharing.h"

#include "engine/web/web.h"

void Sharing::Share(const std::string& file, const std::string&, const std::string&) {
  engine::web::openFile(file);
}
