/*
 * Looks through folders for a file of exactly the given name, then opens its faces in turn with
 * FreeType until one fits. If either step finds nothing, so does the caller.
 */
#include "font_files.h"

#include <ft2build.h>

#include <filesystem>
#include <memory>
#include FT_FREETYPE_H

using namespace engine;
namespace fs = std::filesystem;

namespace pack {

namespace {

// The first match wins, in the order of the folders. A folder that can't be read ends only its own
// search, and the next one starts afresh.
std::optional<std::string> findFile(const std::vector<std::string>& folders, const std::string& name) {
  std::error_code error;
  for (const std::string& folder : folders)
    for (fs::recursive_directory_iterator at(folder, error), end; !error && at != end; at.increment(error))
      if (at->path().filename() == name) return at->path();
  return std::nullopt;
}

std::optional<int32_t> findFace(const std::string& path, const Json& wanted) {
  FT_Library library = nullptr;
  if (FT_Init_FreeType(&library)) return std::nullopt;
  const std::unique_ptr<FT_LibraryRec_, decltype(&FT_Done_FreeType)> keeper(library, FT_Done_FreeType);
  // How many faces there are is known only once one is open, so count starts at 1 to let the first
  // in.
  for (FT_Long i = 0, count = 1; i < count; ++i) {
    FT_Face face = nullptr;
    if (FT_New_Face(library, path.c_str(), i, &face)) return std::nullopt;
    count = face->num_faces;
    // The space in front makes "KR" match a whole last word, not the end of a longer one.
    const bool fits = wanted.isText() ? std::string_view(face->family_name).ends_with(" " + wanted.string())
                                      : wanted.int64() == i;
    FT_Done_Face(face);
    if (fits) return static_cast<int32_t>(i);
  }
  return std::nullopt;
}

}  // namespace

std::optional<FontFile> findFont(const std::vector<std::string>& folders, const std::string& fileName,
                                 const Json& face) {
  const std::optional<std::string> path = fileName.empty() ? std::nullopt : findFile(folders, fileName);
  const std::optional<int32_t> number = path ? findFace(*path, face) : std::nullopt;
  if (!number) return std::nullopt;
  return FontFile{*path, *number};
}

}  // namespace pack
