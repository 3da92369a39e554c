/*
 * Loads a named picture into a widget, either a whole texture or one part of an atlas, which is
 * cut out by texture coordinates.
 */
#include "lobby/scenario/StoryPicture.h"

#include "assets/ResourceMgr.h"
#include "lobby/scenario/ScenarioParam.h"

static void showPart(Picture& widget, const Atlas& atlas, const Rect& pixels) {
  const auto width = static_cast<float>(atlas.texture()->width());
  const auto height = static_cast<float>(atlas.texture()->height());
  widget.setTexture(atlas.texture());
  // Pixels become fractions of the texture: x = 256 in a width of 1024 gives 0.25.
  widget.uv = {pixels.x / width, pixels.y / height, pixels.width / width, pixels.height / height};
  widget.makeNaturalSize();
  widget.setSize(roundHalfEven(pixels.width * atlas.pixelSize()),
                 roundHalfEven(pixels.height * atlas.pixelSize()));
}

void StoryPicture::ShowOn(Picture& widget) const {
  const std::string file = story::WithoutSpaces(path) + ".png", bundle = story::BundleOf(file);
  if (sprite.empty()) {
    widget.setTexture(ResourceMgr::LoadFromAssetBundle<Texture>(bundle, file));
    // Set anew, because the widget may have shown a part of an atlas before.
    widget.uv = {0, 0, 1, 1};
    return widget.makeNaturalSize();
  }
  const Atlas* atlas = ResourceMgr::LoadFromAssetBundleWithSubObject(bundle, file);
  const Atlas::Picture* part = atlas && atlas->texture() ? atlas->find(sprite) : nullptr;
  part ? showPart(widget, *atlas, part->pixels) : widget.setTexture(nullptr);
}
