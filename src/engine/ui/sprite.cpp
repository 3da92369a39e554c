/*
 * Draws an image whole, filled in part, sliced by its borders or tiled. Sprite takes its pixels
 * from an atlas by name, Picture from a texture of its own; both hand them to drawImage(), which
 * goes by mode and fill. The helpers cut the widget's area and the picture into matching parts,
 * and Pieces turns pixels into texture coordinates and takes colours from the height in the whole.
 * Areas count upward but pixels downward, so the two are matched upside down.
 */
#include "engine/ui/sprite.h"

#include "engine/ui/canvas.h"

namespace engine {

REGISTER_CLASS(ImageWidget)
REGISTER_CLASS(Sprite)
REGISTER_CLASS(Picture)

namespace {

// Draws the pieces of an image. Every piece shows some part of the picture, and all of them together carry
// the colours from the top to the bottom of the whole.
struct Pieces {
  Canvas& canvas;
  Texture& texture;
  Blend blend;
  Rect whole;
  Color top, bottom;

  Vec2 uv(Vec2 pixel) const {
    return {pixel.x / static_cast<float>(texture.width()), pixel.y / static_cast<float>(texture.height())};
  }
  Color colorAt(float y) const {
    return top == bottom ? top : lerp(bottom, top, (y - whole.y) / whole.height);
  }
  void rectangle(const Rect& area, const Rect& pixels) const {
    // Borders of 0 end here, so slice() need not check for them.
    if (area.width <= 0 || area.height <= 0) return;
    const Vec2 corner = uv({pixels.x, pixels.y}), size = uv({pixels.width, pixels.height});
    canvas.rectangle(&texture, area, {corner.x, corner.y, size.x, size.y}, colorAt(area.y + area.height),
                     colorAt(area.y), blend);
  }
};

// The part of an area or of its picture between two fractions of each side, counted from the lower left.
Rect partOf(const Rect& area, Vec2 from, Vec2 to) {
  return {area.x + area.width * from.x, area.y + area.height * from.y, area.width * (to.x - from.x),
          area.height * (to.y - from.y)};
}
Rect pixelsOf(const Rect& pixels, Vec2 from, Vec2 to) {
  // The upper edge of the part sets the first row: the lower half, 0 to 0.5, of 100 rows starts at
  // row 50.
  return {pixels.x + pixels.width * from.x, pixels.y + pixels.height * (1 - to.y),
          pixels.width * (to.x - from.x), pixels.height * (to.y - from.y)};
}

void fillStraight(const Pieces& pieces, const Rect& area, const Rect& pixels, FillDirection direction,
                  bool inverted, float fill) {
  const bool upright = direction == FillDirection::Up || direction == FillDirection::Down;
  // Right and Up grow from the low end, the others from the high one, and inverted swaps them: 0.3
  // to the right covers 0 to 0.3, inverted 0.7 to 1.
  const bool fromLow = (direction == FillDirection::Right || direction == FillDirection::Up) != inverted;
  const float low = fromLow ? 0 : 1 - fill, high = fromLow ? fill : 1;
  const Vec2 from = upright ? Vec2{0, low} : Vec2{low, 0};
  const Vec2 to = upright ? Vec2{1, high} : Vec2{high, 1};
  pieces.rectangle(partOf(area, from, to), pixelsOf(pixels, from, to));
}

// A fan around the middle, along the edge of the rectangle from its top.
void fillRadial(const Pieces& pieces, const Rect& area, const Rect& pixels, bool inverted, float fill) {
  std::vector<CanvasVertex> points;
  const auto add = [&](Vec2 part) {  // from -1 to 1 on each side
    // Mirrored before the texture coordinates are taken, so the sweep turns the other way while
    // the picture stays as it is.
    if (inverted) part.x = -part.x;
    part = {(part.x + 1) * 0.5f, (part.y + 1) * 0.5f};
    const float y = area.y + area.height * part.y;
    points.push_back({{area.x + area.width * part.x, y},
                      pieces.uv({pixels.x + pixels.width * part.x, pixels.y + pixels.height * (1 - part.y)}),
                      pieces.colorAt(y)});
  };
  add({0, 0});
  add({0, 1});
  constexpr Vec2 corners[] = {{1, 1}, {1, -1}, {-1, -1}, {-1, 1}};
  // The corners lie at 1/8, 3/8, 5/8 and 7/8 of the turn, and those the fill has passed become
  // points. At 0.5 these are the first two.
  for (int32_t i = 0; i < 4 && fill > (static_cast<float>(i) + 0.5f) * 0.25f; ++i) add(corners[i]);
  const float angle = fill * 2 * kPi;
  const Vec2 end{std::sin(angle), std::cos(angle)};
  // Divided by its larger side, the direction reaches the edge of the square: at 0.5 it is {0,
  // -1}, the middle of the bottom.
  add(end * (1 / std::max(std::abs(end.x), std::abs(end.y))));

  // The middle and n points of the edge make n - 1 triangles: at 0.5 there are 5 points, so 3
  // triangles and 9 indices. Four passed corners give 7 points, which use the whole table.
  constexpr uint16_t fan[] = {0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5, 0, 5, 6};
  pieces.canvas.triangles(&pieces.texture, points, std::span(fan).first((points.size() - 2) * 3),
                          pieces.blend);
}

void slice(const Pieces& pieces, const Rect& area, const Rect& pixels, const Vec4& border, float pixelSize) {
  // Edges that don't fit beside each other shrink together.
  const auto edges = [pixelSize](float first, float second, float size) {
    const float sum = (first + second) * pixelSize;
    // Borders of 30 and 30 pixels at pixel size 1 in an area of 40 shrink by 40 / 60 to 20 each,
    // so the inner lines meet instead of crossing.
    return sum > size ? pixelSize * size / sum : pixelSize;
  };
  const float across = edges(border.x, border.z, area.width), up = edges(border.y, border.w, area.height);
  const float x[] = {area.x, area.x + border.x * across, area.x + area.width - border.z * across,
                     area.x + area.width};
  const float y[] = {area.y, area.y + border.y * up, area.y + area.height - border.w * up,
                     area.y + area.height};
  const float right = pixels.x + pixels.width, bottom = pixels.y + pixels.height;
  const float u[] = {pixels.x, pixels.x + border.x, right - border.z, right};
  // Runs from the bottom up like y, hence falling; border.y is the lower edge and border.w the
  // upper.
  const float v[] = {bottom, bottom - border.y, pixels.y + border.w, pixels.y};
  for (int32_t row = 0; row < 3; ++row)
    for (int32_t column = 0; column < 3; ++column)
      pieces.rectangle({x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]},
                       {u[column], v[row + 1], u[column + 1] - u[column], v[row] - v[row + 1]});
}

void tile(const Pieces& pieces, const Rect& area, const Rect& pixels, float pixelSize) {
  const Vec2 size{pixels.width * pixelSize, pixels.height * pixelSize};
  constexpr float kMostTiles = 100'000;  // grains that nobody can tell apart are stretched
  // A size of 0 would keep the loops below from ending, and a mirrored picture has a negative one;
  // both are stretched too.
  if (size.x <= 0 || size.y <= 0 || area.width / size.x * (area.height / size.y) > kMostTiles) {
    pieces.rectangle(area, pixels);
    return;
  }
  for (float y = 0; y < area.height; y += size.y)
    for (float x = 0; x < area.width; x += size.x) {
      // The last tile of a row or column is cut, not squeezed: 100 units with tiles of 40 leave
      // half of the third, taken from the picture's left.
      const Vec2 part{std::min((area.width - x) / size.x, 1.0f), std::min((area.height - y) / size.y, 1.0f)};
      pieces.rectangle({area.x + x, area.y + y, size.x * part.x, size.y * part.y},
                       pixelsOf(pixels, {}, part));
    }
}

}  // namespace

void ImageWidget::drawImage(Canvas& canvas, const Source& source, const Color& top,
                            const Color& bottom) const {
  const Rect area = rect();
  const Rect& pixels = source.pixels;
  if (!source.texture || area.width <= 0 || area.height <= 0) return;
  const Pieces pieces{canvas, *source.texture, source.blend, area, top, bottom};
  // Sliced and tiled images take no notice of the fill; otherwise a fill of 0 draws nothing.
  if (mode_ == ImageMode::Sliced)
    slice(pieces, area, pixels, source.border, source.pixelSize);
  else if (mode_ == ImageMode::Tiled)
    tile(pieces, area, pixels, source.pixelSize);
  else if (fill_ >= 1)
    pieces.rectangle(area, pixels);
  else if (fill_ > 0 && fillDirection_ == FillDirection::Radial)
    fillRadial(pieces, area, pixels, fillInverted_, fill_);
  else if (fill_ > 0)
    fillStraight(pieces, area, pixels, fillDirection_, fillInverted_, fill_);
}

// --- Sprite

const Atlas::Picture* Sprite::picture() const { return atlas_ ? atlas_->find(spriteName_) : nullptr; }

Vec4 Sprite::border() const {
  const Atlas::Picture* picture = this->picture();
  // In UI units, while draw() passes the border on in pixels because slice() multiplies by the
  // pixel size itself.
  return picture ? picture->border * atlas_->pixelSize() : Vec4{};
}

Vec2 Sprite::naturalSize() const {
  const Atlas::Picture* picture = this->picture();
  if (!picture) return Widget::naturalSize();
  return Vec2{picture->pixels.width, picture->pixels.height} * atlas_->pixelSize();
}

void Sprite::draw(Canvas& canvas, const Color& color) const {
  if (const Atlas::Picture* picture = this->picture())
    drawImage(canvas, {atlas_->texture(), picture->pixels, picture->border, atlas_->pixelSize()}, color,
              color);
}

// --- Picture

void Picture::setGradient(bool on, const Color& top, const Color& bottom) {
  gradient_ = on;
  gradientTop_ = top;
  gradientBottom_ = bottom;
}

static Rect shownPixels(const Texture& texture, const Rect& uv) {
  const auto width = static_cast<float>(texture.width()), height = static_cast<float>(texture.height());
  // Negative where uv runs backwards to mirror the picture, which is why naturalSize() drops the
  // sign.
  return {uv.x * width, uv.y * height, uv.width * width, uv.height * height};
}

Vec2 Picture::naturalSize() const {
  if (!texture_) return Widget::naturalSize();
  const Rect pixels = shownPixels(*texture_, uv);
  return {std::abs(pixels.width), std::abs(pixels.height)};
}

void Picture::draw(Canvas& canvas, const Color& color) const {
  onDraw();
  if (!texture_) return;
  const Source source{
      .texture = texture_, .pixels = shownPixels(*texture_, uv), .border = texture_->border, .blend = blend_};
  drawImage(canvas, source, gradient_ ? color * gradientTop_ : color,
            gradient_ ? color * gradientBottom_ : color);
}

}  // namespace engine
