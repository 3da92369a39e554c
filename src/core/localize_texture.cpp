/*
 * Works out the path of a picture for the current language and sets the texture loaded from there.
 */
#include "core/localize_texture.h"

#include "assets/ResourceMgr.h"
#include "core/FLocalizeString.h"

namespace GameSupport {

std::string LocalizeTexturePath(std::string path, bool blocalize) {
  constexpr const char* kEnding = ".png";
  // Without a dot rfind gives npos and substr keeps the whole path, so "Title" and "Title.png"
  // both become "Title-ENG.png" in English.
  if (blocalize && !FLocalizeString::IsJapanService())
    return path.substr(0, path.rfind('.')) + "-" + enumName(FLocalizeString::Language()) + kEnding;
  return path.find(kEnding) == std::string::npos ? path + kEnding : path;
}

void LoadLocalizeTexture(Picture* texture, std::string_view bundleName, std::string path, bool blocalize) {
  if (!texture) return;
  path = LocalizeTexturePath(std::move(path), blocalize);
  texture->setTexture(ResourceMgr::LoadFromAssetBundle<Texture>(bundleName, path));
}

}  // namespace GameSupport
