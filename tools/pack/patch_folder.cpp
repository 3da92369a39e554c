/*
 * Fills the folder "patch" in the output. writePatchFolder rebuilds live/aos from nothing and
 * describes its packages in JSON, reading the bundles back from the output, so they have to be
 * written first. writeAnnouncedPictures puts renamed copies of pictures beside it. Both tell
 * failure by returning false and leave in place what they had written until then.
 */
#include "patch_folder.h"

#include <libdeflate.h>

#include <filesystem>

#include "assets/vaskEncrypt.h"
#include "engine/render/texture.h"
#include "engine/store/files.h"
#include "engine/text/json.h"

using namespace engine;
namespace fs = std::filesystem;

namespace pack {

namespace {

int32_t versionOf(const std::string& bytes) {
  // Clearing the top bit keeps the version from being negative: a sum of 0xFFFFFFFF gives
  // 2147483647.
  const auto sum = libdeflate_crc32(0, bytes.data(), bytes.size());
  return static_cast<int32_t>(sum & 0x7FFFFFFF);
}

bool writeJson(const fs::path& file, const Json& json) { return files::write(file, json.dump(true) + "\n"); }

}  // namespace

bool writePatchFolder(const std::string& output, const std::vector<std::string>& bundles,
                      const std::string& clientVersion) {
  const fs::path live = fs::path(output) / "patch/live";
  std::error_code error;
  // Packages that are gone must not linger, and a link can't be created where one of that name
  // already exists.
  fs::remove_all(live / "aos", error);
  fs::create_directories(live / "aos", error);

  bool good = true;
  Json packages = Json::array();
  for (const std::string& name : bundles) {
    const std::string bytes = files::read(output + "/" + name).value_or("");
    // Version and size are those of the plain bundle, also where an encrypted copy is laid out
    // below.
    packages.add(Json::object()
                     .set("name", name)
                     .set("version", versionOf(bytes))
                     .set("size", static_cast<int64_t>(bytes.size())));
    // System bundles are written out encrypted, the others only linked. The link is relative:
    // three steps up from patch/live/aos is the output folder, so the whole tree can be moved.
    if (vaskEncrypt::IsSystem(name))
      good = good && files::write(live / "aos" / name, vaskEncrypt::Encrypt(bytes));
    else
      fs::create_symlink(fs::path("../../..") / name, live / "aos" / name, error);
    // Each new link overwrites the error, so it has to be looked at within the loop.
    good = good && !error;
  }
  const Json version = Json::object().set("version", "1");
  return good &&
         writeJson(live / "aos/patch.json",
                   Json::object().set("version", version).set("packages", packages)) &&
         writeJson(live / "server.json", Json::object()
                                             .set("client-version", clientVersion)
                                             .set("server", true)
                                             .set("client-pv-play", true)
                                             .set("client-tutorial-battle-help", true)) &&
         writeJson(live.parent_path() / "version.json", Json::object());
}

bool writeAnnouncedPictures(const std::string& output, const std::vector<std::unique_ptr<Item>>& pictures) {
  const fs::path patch = fs::path(output) / "patch";
  return std::ranges::all_of(pictures, [&patch](const std::unique_ptr<Item>& picture) {
    // Items of other kinds count as done, so that all_of goes on to the next.
    if (picture->kind != Texture::kAssetKind) return true;
    // "event/a.png" becomes "event/a_KOR.png"; the name may hold folders, which are made first.
    const fs::path file = patch / fs::path(picture->name).replace_extension().concat("_KOR.png");
    std::error_code error;
    fs::create_directories(file.parent_path(), error);
    return files::write(file, *picture->bytes);
  });
}

}  // namespace pack
