/*
 * Draws an SVG at a given scale into an RGBA image whose colours are no longer multiplied by
 * opacity. The links are first turned so that librsvg can follow them from a base file, then
 * librsvg draws into a cairo surface, whose pixels are converted last. A drawing that can't be
 * read, has no size in pixels or comes out too small or too large gives nothing.
 */
#include "svg.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <filesystem>
#include <memory>

#include "engine/text/text.h"

using namespace engine;

namespace pack {

namespace {

constexpr double kMostPicturePixels = 8192;  // a side

template <class T>
using GObjectPtr = std::unique_ptr<T, decltype(&g_object_unref)>;

// What was drawn with colours multiplied by opacity.
Image unmultiplied(cairo_surface_t* surface, int32_t width, int32_t height) {
  Image image{width, height, {}};
  image.rgba.reserve(static_cast<size_t>(width) * height * 4);
  // cairo may still hold drawing back, so the surface is flushed before its memory is read.
  cairo_surface_flush(surface);
  const unsigned char* pixels = cairo_image_surface_get_data(surface);
  for (int32_t y = 0; y < height; ++y)
    for (int32_t x = 0; x < width; ++x) {
      uint32_t argb;
      std::memcpy(&argb, pixels + y * cairo_image_surface_get_stride(surface) + x * 4, sizeof argb);
      const uint32_t a = argb >> 24;
      for (const int32_t shift : {16, 8, 0}) {
        const uint32_t c = argb >> shift & 255;
        // Half of a is added to round: 64 at opacity 128 becomes (16320 + 64) / 128 = 128. A
        // colour above its opacity is held at 255, and opacity 0 gives 0 instead of a division by
        // zero.
        image.rgba.push_back(static_cast<uint8_t>(a ? std::min((c * 255 + a / 2) / a, 255u) : 0));
      }
      image.rgba.push_back(static_cast<uint8_t>(a));
    }
  return image;
}

}  // namespace

void leadFromTop(std::string& text, std::string& path) {
  constexpr std::string_view kLink = "href=\"/";
  const size_t first = text.find(kLink);
  if (first == text.npos) return;
  const size_t begin = first + kLink.size();
  const std::string shown = text.substr(begin, text.find('"', begin) - begin);
  // Climbs until the target of the first link exists: for content/story/EV/a.svg and
  // "/story/BG/b.svg" it stops at content. The new path only has to name a place there, as librsvg
  // resolves links against the base file.
  for (std::filesystem::path top = std::filesystem::absolute(path).parent_path(); top.has_relative_path();
       top = top.parent_path())
    if (std::filesystem::exists(top / shown)) {
      path = top / "drawing.svg";
      text = replaceAll(text, kLink, "href=\"");
      return;
    }
}

std::optional<Image> drawSvg(std::string bytes, std::string path, double scale) {
  leadFromTop(bytes, path);
  // The stream doesn't copy the bytes, so they must have their final form by now and outlive it.
  const GObjectPtr<GInputStream> stream(
      g_memory_input_stream_new_from_data(bytes.data(), static_cast<gssize>(bytes.size()), nullptr),
      g_object_unref);
  const GObjectPtr<GFile> file(g_file_new_for_path(path.c_str()), g_object_unref);
  const GObjectPtr<RsvgHandle> svg(
      rsvg_handle_new_from_stream_sync(stream.get(), file.get(), RSVG_HANDLE_FLAGS_NONE, nullptr, nullptr),
      g_object_unref);
  gdouble width = 0, height = 0;
  if (!svg || !rsvg_handle_get_intrinsic_size_in_pixels(svg.get(), &width, &height)) return std::nullopt;
  width = std::ceil(width * scale);
  height = std::ceil(height * scale);
  // Written as a negation so that NaN is refused, too.
  if (!(width >= 1 && height >= 1 && width <= kMostPicturePixels && height <= kMostPicturePixels))
    return std::nullopt;

  const auto w = static_cast<int32_t>(width), h = static_cast<int32_t>(height);
  const std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface(
      cairo_image_surface_create(CAIRO_FORMAT_ARGB32, w, h), cairo_surface_destroy);
  const std::unique_ptr<cairo_t, decltype(&cairo_destroy)> context(cairo_create(surface.get()),
                                                                   cairo_destroy);
  const RsvgRectangle place{0, 0, width, height};
  if (!rsvg_handle_render_document(svg.get(), context.get(), &place, nullptr)) return std::nullopt;
  return unmultiplied(surface.get(), w, h);
}

}  // namespace pack
