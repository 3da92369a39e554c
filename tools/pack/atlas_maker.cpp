/*
 * Reads or draws the pictures of a folder, places them in lines on one texture and gives that as a
 * PNG, with a JSON list of where each one is. makeAtlas() first gathers every problem it can find
 * and makes no texture if there was one. Otherwise arrange() settles the places, draw() copies the
 * pictures there and spreadColors() goes over the finished texture, in this order, as each needs
 * what the one before has done.
 */
#include "atlas_maker.h"

#include <cmath>
#include <map>

#include "engine/render/image.h"
#include "svg.h"

using namespace engine;

namespace pack {

namespace {

// draw() uses one pixel of it on each side of a picture and doesn't check for the texture's edge,
// so it can't go below 2.
constexpr int32_t kSpriteGap = 4;      // keeps neighbours out of each other when the texture is drawn smaller
constexpr int32_t kMostPixels = 8192;  // a side

// Points into the AtlasSource, which must outlive it. x and y mean nothing until arrange() has set
// them.
struct Placed {
  const AtlasSource::Picture* source;
  Image image;
  int32_t x = 0, y = 0;
};

// With its outermost pixels once more around it: a stretched picture's edges are mixed with them.
void draw(const Placed& p, Image& to) {
  for (int32_t y = -1; y <= p.image.height; ++y)
    for (int32_t x = -1; x <= p.image.width; ++x) {
      // One step outside, the nearest pixel inside is taken: in a picture 3 wide, x = -1 reads
      // column 0 and x = 3 reads column 2.
      const int32_t fromX = std::clamp(x, 0, p.image.width - 1), fromY = std::clamp(y, 0, p.image.height - 1);
      std::copy_n(&p.image.rgba[4 * (static_cast<size_t>(fromY) * p.image.width + fromX)], 4,
                  &to.rgba[4 * (static_cast<size_t>(p.y + y) * to.width + p.x + x)]);
    }
}

// Gives see-through pixels the colour of their neighbours, since the graphics card mixes it in at edges.
void spreadColors(Image& image) {
  // Reads from a copy, or colours just filled in would be spread further with each pixel.
  const Image before = image;
  for (int32_t y = 0; y < image.height; ++y)
    for (int32_t x = 0; x < image.width; ++x) {
      uint8_t* pixel = &image.rgba[4 * (static_cast<size_t>(y) * image.width + x)];
      if (pixel[3] != 0) continue;
      uint32_t sum[3] = {}, count = 0;
      for (int32_t ny = std::max(y - 1, 0); ny <= std::min(y + 1, image.height - 1); ++ny)
        for (int32_t nx = std::max(x - 1, 0); nx <= std::min(x + 1, image.width - 1); ++nx) {
          const uint8_t* near = &before.rgba[4 * (static_cast<size_t>(ny) * image.width + nx)];
          if (near[3] == 0) continue;
          ++count;
          for (int32_t c = 0; c < 3; ++c) sum[c] += near[c];
        }
      // The alpha stays 0, so nothing becomes visible. Without a coloured neighbour the pixel
      // stays as it is, which also avoids dividing by 0.
      for (int32_t c = 0; count && c < 3; ++c) pixel[c] = static_cast<uint8_t>(sum[c] / count);
    }
}

// In lines, the highest first. Gives the whole size; the width is a power of two near that of a square.
ImageSize arrange(std::vector<Placed>& pictures) {
  // Pictures of like height share a line, which wastes little room. Stable, so that equal heights
  // keep their order and the same pictures give the same atlas.
  std::stable_sort(pictures.begin(), pictures.end(),
                   [](const Placed& a, const Placed& b) { return a.image.height > b.image.height; });
  int64_t area = 0;
  // While lines are filled the height is the top of the current line. Ten pictures of 60 by 60
  // need 10 * 64 * 64 = 40960 pixels, so the width doubles from 64 to 256. Three fit in a line,
  // which makes four lines and a height of 4 + 4 * 64 = 260.
  ImageSize size{64, kSpriteGap};
  for (const Placed& p : pictures) {
    area += int64_t{p.image.width + kSpriteGap} * (p.image.height + kSpriteGap);
    while (size.width < p.image.width + 2 * kSpriteGap) size.width *= 2;
  }
  while (int64_t{size.width} * size.width < area) size.width *= 2;

  int32_t x = kSpriteGap, lineHeight = 0;
  for (Placed& p : pictures) {
    if (x + p.image.width + kSpriteGap > size.width) {
      x = kSpriteGap;
      size.height += lineHeight + kSpriteGap;
      lineHeight = 0;
    }
    p.x = x;
    p.y = size.height;
    x += p.image.width + kSpriteGap;
    lineHeight = std::max(lineHeight, p.image.height);
  }
  // The last line is closed here, since the loop closes one only when the next begins.
  size.height += lineHeight + kSpriteGap;
  return size;
}

// Borders are given in units and stored in pixels: 12 at a pixelSize of 0.5 becomes 24. A single
// number counts for all four sides.
Json edges(const Json& border, double pixelSize) {
  Json pixels = Json::array();
  for (size_t i = 0; i < 4; ++i)
    pixels.add(std::lround((border.isNumber() ? border : border[i]).number() / pixelSize));
  return pixels;
}

}  // namespace

std::optional<MadeAtlas> makeAtlas(const AtlasSource& source, const std::string& textureName,
                                   Problems& problems) {
  // The list may already hold problems of others; only new ones stop this atlas.
  const size_t before = problems.size();
  const Json& given = source.settings["pixelSize"];
  const double pixelSize = given.number() > 0 ? given.number() : 0.5;

  std::map<std::string, const AtlasSource::Picture*> names;
  std::vector<Placed> pictures;
  for (const AtlasSource::Picture& picture : source.pictures) {
    // The first picture keeps the name. The loop goes on after a problem so that all are told at
    // once.
    const auto [same, isNew] = names.emplace(picture.name, &picture);
    if (!isNew) problems.push_back({picture.file, 0, "has the same name as " + same->second->file});
    const bool isSvg = picture.file.ends_with(".svg");
    // A drawing has no pixels yet, so it is drawn to fit: a pixelSize of 0.5 gives 2 pixels for
    // each unit.
    std::optional<Image> image =
        isSvg ? drawSvg(picture.bytes, picture.path, 1 / pixelSize) : decodeImage(picture.bytes);
    if (image)
      pictures.push_back({&picture, std::move(*image)});
    else
      problems.push_back({picture.file, 0, "is no picture that can be read"});
  }
  for (const auto& [name, border] : source.settings["borders"].members())
    if (!names.contains(name) || !(border.isNumber() || border.size() == 4))
      problems.push_back({source.folder + "/atlas.json", border.line(),
                          names.contains(name) ? "a border is a number or [left, bottom, right, top]"
                                               : fillIn("there is no picture \"{0}\"", name)});

  const ImageSize size = arrange(pictures);
  if (size.width > kMostPixels || size.height > kMostPixels)
    problems.push_back({source.folder, 0, "its pictures don't fit on one texture"});
  if (problems.size() > before) return std::nullopt;

  // Starts out as zeros, that is see-through everywhere.
  Image texture{size.width, size.height, std::vector<uint8_t>(size_t{4} * size.width * size.height)};
  for (const Placed& p : pictures) draw(p, texture);
  spreadColors(texture);

  // The list goes by name, not by the places that the heights led to.
  std::sort(pictures.begin(), pictures.end(),
            [](const Placed& a, const Placed& b) { return a.source->name < b.source->name; });
  Json list = Json::array();
  for (const Placed& p : pictures) {
    Json entry = Json::object().set("name", p.source->name);
    // The picture alone, without the extra pixels that draw() puts around it.
    entry.set("pixels", Json::array().add(p.x).add(p.y).add(p.image.width).add(p.image.height));
    if (const Json* border = source.settings["borders"].find(p.source->name))
      entry.set("border", edges(*border, pixelSize));
    list.add(std::move(entry));
  }
  return MadeAtlas{
      Json::object().set("texture", textureName).set("pixelSize", pixelSize).set("pictures", list),
      encodePng(texture)};
}

}  // namespace pack
