/*
 * Takes a picture from file bytes through decoded pixels to a texture on the graphics card, each
 * step made when the next one needs it. handle() drives this: it sends the whole picture when the
 * card has none, or just the changed rows. Setting pixels drops the file bytes, after which image_
 * is the sole source. A RenderTexture instead draws into target_, and copies that into finished_,
 * whose texture is what others show; target() marks the copy as out of date and finished() renews
 * it.
 */
#include "engine/render/texture.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cstring>

#include "engine/asset/assets.h"
#include "engine/base/log.h"
#include "engine/object/content.h"
#include "engine/render/screen.h"
#include "engine/store/files.h"
#include "engine/text/json.h"

namespace engine {

REGISTER_ASSET(Texture, Texture::open)

namespace {

// The edges come from an asset with the picture's name plus ".json", from the four numbers of its
// "border". Without a source or such a file they are all zero.
Vec4 storedBorder(const AssetData& data) {
  if (!data.source) return {};
  const auto* file = static_cast<FileAsset*>(data.source->asset(data.name + ".json", FileAsset::kAssetKind));
  if (!file) return {};
  const Json json = Json::parse(file->bytes());
  const auto edge = [&json](size_t i) { return static_cast<float>(json["border"][i].number()); };
  return {edge(0), edge(1), edge(2), edge(3)};
}

// Rows of an image as the card wants them: colours multiplied by opacity. Filtering then mixes each colour by
// its weight, and edges get no dark fringes from what lies behind fully transparent pixels.
std::vector<uint8_t> multipliedRows(const Image& image, int32_t first, int32_t end) {
  const size_t rowSize = size_t{4} * image.width;
  // first is included, end is not: at a width of 3 a row has 12 bytes, so rows 2 to 4 are bytes 24
  // up to 48.
  std::vector<uint8_t> rows(image.rgba.begin() + static_cast<ptrdiff_t>(rowSize * first),
                            image.rgba.begin() + static_cast<ptrdiff_t>(rowSize * end));
  for (size_t i = 0; i < rows.size(); i += 4) {
    const uint32_t opacity = rows[i + 3];
    if (opacity == 255) continue;
    // Adding 127 rounds to the nearest: colour 201 at opacity 128 gives (25728 + 127) / 255 = 101.
    for (size_t c = i; c < i + 3; ++c) rows[c] = static_cast<uint8_t>((rows[c] * opacity + 127) / 255);
  }
  return rows;
}

void setFilters(bool withSmallerVersions) {
  // A filter that expects smaller versions makes a texture without them incomplete, and it could
  // not be sampled. So the flag has to match whether send() generates them.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                  withSmallerVersions ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameterf(GL_TEXTURE_2D, GL_TEXTURE_LOD_BIAS, -0.5f);  // slightly smaller pictures stay sharp
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

// A picture may be made or read while a camera draws into another one.
class FrameBufferGuard {
 public:
  // Only the binding for drawing is saved; the destructor binds that same buffer for reading too.
  FrameBufferGuard() { glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &before_); }
  ~FrameBufferGuard() { glBindFramebuffer(GL_FRAMEBUFFER, static_cast<uint32_t>(before_)); }

 private:
  GLint before_ = 0;
};

bool isWhole(const Image& image) {
  return image.width > 0 && image.height > 0 &&
         image.rgba.size() ==
             size_t{4} * static_cast<size_t>(image.width) * static_cast<size_t>(image.height);
}

}  // namespace

// Bytes that start with a brace describe a render texture by width and height. For others just the
// size is read here, and pixels() decodes the rest later. Null when neither works out.
std::unique_ptr<Asset> Texture::open(const AssetData& data) {
  if (data.bytes.starts_with('{')) {  // one that cameras draw into
    const Json json = Json::parse(data.bytes);
    const auto width = static_cast<int32_t>(json["width"].int64()),
               height = static_cast<int32_t>(json["height"].int64());
    if (width <= 0 || height <= 0) return nullptr;
    std::unique_ptr<Texture> texture(RenderTexture::make(width, height, /*withDepth=*/false));
    // make() marked it as the caller's own. As a loaded asset it isn't, and setPixels() then
    // refuses it.
    texture->owned_ = false;
    return texture;
  }
  const std::optional<ImageSize> size = imageSize(data.bytes);
  if (!size) return nullptr;
  auto texture = std::make_unique<Texture>();
  texture->width_ = size->width;
  texture->height_ = size->height;
  texture->border = storedBorder(data);
  texture->data_ = data;
  return texture;
}

Texture* Texture::make(Image image) {
  auto* texture = new Texture;
  // Must come first, as setPixels() does nothing without it. An image whose bytes don't match its
  // size leaves a texture of size 0.
  texture->owned_ = true;
  texture->setPixels(std::move(image));
  return texture;
}

Texture* Texture::fromFile(const std::string& file) {
  std::optional<std::string> read = files::read(file);
  if (!read) return nullptr;
  // Handed over as keeper too, because the bytes are decoded long after this function has
  // returned.
  const auto bytes = std::make_shared<const std::string>(std::move(*read));
  std::unique_ptr<Asset> opened = open({.name = file, .bytes = *bytes, .keeper = bytes});
  if (!opened) return nullptr;
  auto* texture = static_cast<Texture*>(opened.release());
  texture->owned_ = true;
  return texture;
}

Texture::~Texture() = default;

// --- Pixels

const Image& Texture::pixels() const {
  // With no file bytes to decode, the image is returned as it is, perhaps empty.
  if (!image_.rgba.empty() || data_.bytes.empty()) return image_;
  if (std::optional<Image> decoded = decodeImage(data_.bytes)) {
    image_ = std::move(*decoded);
  } else {
    log::warn("The picture \"{0}\" is damaged", data_.name);
    // A transparent picture of the size already promised stands in. As it isn't empty, the warning
    // is not repeated while it is kept.
    image_ = {width_, height_, std::vector<uint8_t>(size_t{4} * width_ * height_)};
  }
  return image_;
}

void Texture::setPixels(Image image) {
  if (!owned_ || !isWhole(image)) return;
  width_ = image.width;
  height_ = image.height;
  image_ = std::move(image);
  // The old file must go, or releaseMemory() would drop the new pixels and pixels() would decode
  // the old ones again.
  data_ = {};
  // With no name on the card, the next handle() sends the whole picture, whose size may differ.
  onCard_.release();
}

void Texture::setPixels(int32_t x, int32_t y, const Image& part) {
  // Subtracting the part's size avoids overflow for a large x or y. A part 30 wide in a picture
  // 100 wide fits up to x = 70.
  if (!owned_ || !isWhole(part) || x < 0 || y < 0 || x > width_ - part.width || y > height_ - part.height)
    return;
  // Decodes the file while data_ still has it, so that the part lands on the full picture.
  pixels();
  data_ = {};
  for (int32_t row = 0; row < part.height; ++row)
    std::memcpy(&image_.rgba[size_t{4} * ((y + row) * width_ + x)], &part.rgba[size_t{4} * row * part.width],
                size_t{4} * part.width);
  // Only at the first partial change: send() then makes the texture without smaller versions, and
  // later changes can go as rows alone.
  if (!changes_) onCard_.release();  // smaller versions of it would be out of date
  changes_ = true;
  // One range covers all pending changes: rows 10 to 20 and then 40 to 50 give 10 to 50, with
  // those between sent along. Equal ends mean that nothing is pending.
  firstChanged_ = firstChanged_ < endChanged_ ? std::min(firstChanged_, y) : y;
  endChanged_ = std::max(endChanged_, y + part.height);
}

void Texture::releaseMemory() {
  onCard_.release();
  // Pixels made at run time have no file to come back from, so they stay.
  if (!data_.bytes.empty()) image_ = {};
}

// --- On the graphics card

uint32_t Texture::handle() const {
  if (!graphics::ready()) return 0;
  if (!onCard_.name()) {
    // Pixels that were decoded before this call stay; those that send() decodes just for the card
    // are dropped again.
    const bool wasDecoded = !image_.rgba.empty();
    send();
    if (!wasDecoded && !data_.bytes.empty()) image_ = {};  // nobody but the card needs it
  } else if (firstChanged_ < endChanged_) {
    sendChangedRows();
  }
  return onCard_.name();
}

void Texture::send() const {
  const Image& image = pixels();
  // Leaves before a name is made, so handle() gives 0 for a texture without pixels.
  if (!isWhole(image)) return;
  glBindTexture(GL_TEXTURE_2D, onCard_.make());
  setFilters(!changes_);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, image.width, image.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
               multipliedRows(image, 0, image.height).data());
  if (!changes_) glGenerateMipmap(GL_TEXTURE_2D);
  // The whole picture included any rows that were still pending.
  firstChanged_ = endChanged_ = 0;
}

void Texture::sendChangedRows() const {
  glBindTexture(GL_TEXTURE_2D, onCard_.name());
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, firstChanged_, width_, endChanged_ - firstChanged_, GL_RGBA,
                  GL_UNSIGNED_BYTE, multipliedRows(image_, firstChanged_, endChanged_).data());
  firstChanged_ = endChanged_ = 0;
}

// --- RenderTexture

RenderTexture* RenderTexture::make(int32_t width, int32_t height, bool withDepth) {
  auto* texture = new RenderTexture;
  texture->owned_ = true;
  texture->width_ = std::clamp(width, 1, 8192);
  texture->height_ = std::clamp(height, 1, 8192);
  texture->withDepth_ = withDepth;
  return texture;
}

// Brings over what was drawn since the last copy before giving out the texture's name.
uint32_t RenderTexture::handle() const {
  finished();
  return onCard_.name();
}

// Makes two frame buffers: finished_ writes to the texture itself, target_ to render buffers with
// several samples per pixel, which can't be shown directly. clear() comes last because it needs
// target_ to have a name, and new storage has no defined content.
void RenderTexture::build() const {
  const FrameBufferGuard guard;
  glBindTexture(GL_TEXTURE_2D, onCard_.make());
  setFilters(false);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
  glBindFramebuffer(GL_FRAMEBUFFER, finished_.make());
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, onCard_.name(), 0);

  glBindFramebuffer(GL_FRAMEBUFFER, target_.make());
  // Read once, here: a later change of quality doesn't reach a texture that is already built.
  samples_ = screen::qualityLevel() > 0 ? 4 : 0;
  attach(GL_COLOR_ATTACHMENT0, GL_RGBA8, targetColors_);
  if (withDepth_) attach(GL_DEPTH_ATTACHMENT, GL_DEPTH_COMPONENT24, targetDepths_);
  clear();
}

void RenderTexture::attach(uint32_t place, uint32_t format, CardObject& buffer) const {
  glBindRenderbuffer(GL_RENDERBUFFER, buffer.make());
  // Colours and depths must agree in samples for the frame buffer to be complete. That is why
  // samples_ is kept for needDepth(), which may attach depths much later.
  glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples_, format, width_, height_);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer.name());
}

void RenderTexture::needDepth() const {
  // Before the first drawing it is enough to set the flag, since build() attaches the depths then.
  if (std::exchange(withDepth_, true) || !target_.name()) return;
  const FrameBufferGuard guard;
  glBindFramebuffer(GL_FRAMEBUFFER, target_.name());
  attach(GL_DEPTH_ATTACHMENT, GL_DEPTH_COMPONENT24, targetDepths_);
  // Depths only: colours that were drawn already must survive.
  glClear(GL_DEPTH_BUFFER_BIT);
}

uint32_t RenderTexture::target() const {
  if (!graphics::ready()) return 0;
  if (!target_.name()) build();
  // The caller is about to draw, so the copy in finished_ counts as out of date from here.
  isFinished_ = false;
  return target_.name();
}

uint32_t RenderTexture::finished() const {
  if (!graphics::ready()) return 0;
  if (!target_.name()) build();
  // Already true means that nobody asked for target() since the last copy.
  if (std::exchange(isFinished_, true)) return finished_.name();
  const FrameBufferGuard guard;
  glBindFramebuffer(GL_READ_FRAMEBUFFER, target_.name());
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, finished_.name());
  // Merges the samples of each pixel into one. Both rectangles have to be the same size for that.
  glBlitFramebuffer(0, 0, width_, height_, 0, 0, width_, height_, GL_COLOR_BUFFER_BIT, GL_NEAREST);
  return finished_.name();
}

void RenderTexture::clear() const {
  if (!target_.name()) return;  // nobody has drawn yet
  // Through target() rather than target_.name(), so that the copy is renewed after clearing as
  // well.
  const uint32_t into = target();
  if (!into) return;
  const FrameBufferGuard guard;
  glBindFramebuffer(GL_FRAMEBUFFER, into);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

Image RenderTexture::read() const {
  const uint32_t from = finished();
  if (!from) return {};
  Image image{width_, height_, std::vector<uint8_t>(size_t{4} * width_ * height_)};
  const FrameBufferGuard guard;
  glBindFramebuffer(GL_FRAMEBUFFER, from);
  glReadPixels(0, 0, width_, height_, GL_RGBA, GL_UNSIGNED_BYTE, image.rgba.data());
  for (size_t i = 0; i < image.rgba.size(); i += 4) {
    const uint32_t opacity = image.rgba[i + 3];
    // Zero can't be divided by, and full opacity changes nothing.
    if (opacity == 0 || opacity == 255) continue;
    // Undoes the multiplication by opacity: 101 at 128 becomes (25755 + 64) / 128 = 201. A colour
    // above its opacity would pass 255, such as 200 at 100 giving 510, hence the limit.
    for (size_t c = i; c < i + 3; ++c)
      image.rgba[c] = static_cast<uint8_t>(std::min(255u, (image.rgba[c] * 255 + opacity / 2) / opacity));
  }
  return image;
}

}  // namespace engine
