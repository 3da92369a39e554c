#include "label_checks.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <map>
#include <optional>
#include <tuple>
#include <unordered_map>

#include "core/FLocalizeText.h"
#include "core/StringTable.h"
#include "engine/asset/assets.h"
#include "engine/asset/table.h"
#include "engine/ui/anchor.h"
#include "engine/ui/panel.h"
#include "engine/ui/sprite.h"
#include "engine/ui/text_layout.h"
#include "objects.h"

using namespace engine;

namespace pack {

namespace {

constexpr std::string_view kBundles[] = {"builtin", "ui"};  // that hold screens
constexpr float kLeastCaption = 18;                         // units, as players see them
constexpr float kLeastSize = 16;                            // of counts, and of whatever else code writes
constexpr float kLeastContrast = 3;
constexpr Color kPicture{0.55f, 0.45f, 0.42f,
                         1};         // a wall in lamplight: shines through what lies over a picture
constexpr float kLeastCover = 0.3f;  // thinner shapes are glows and shadows, no ground

// A field that only its class may change.
template <class T>
const T& valueOf(const Component& component, std::string_view field) {
  return *static_cast<const T*>(component.classInfo().field(field)->in(component));
}

// Whether a file has to answer for how something looks: it states it, or makes it smaller. What it only
// hides, such as the caption of a copied button, nobody reads.
bool isOwn(const Listed& at) {
  const bool isHidden =
      at.stated.has("active") && !at.stated["active"].boolean() && !at.stated.has("components");
  return (!at.stated.isNull() || at.isResized) && !isHidden;
}

// --- Texts

class Texts {
 public:
  explicit Texts(Library& library) {
    for (const char* bundle : {"builtin", "system"})
      if (const Item* item = library.find("String", TableAsset::kAssetKind, bundle); item && item->asset)
        for (auto& row : static_cast<const TableAsset&>(*item->asset).rows<Row>("Strings"))
          rows_.insert_or_assign(row.ID, std::move(row));
    for (size_t i = 0; i < kLanguageCount; ++i)
      if (Item* font = library.find(enumMember(kLanguages[i].id), Font::kAssetKind, "builtin"))
        fonts_[i] = static_cast<Font*>(library.open(*font));
  }

  // What a label shows in each language; empty when code writes it.
  std::vector<TextLayout> textsOf(const Label& label) const {
    const auto* fixed = label.get<FLocalizeLabel>();
    const auto row = rows_.find(fixed ? fixed->Key : -1);
    std::vector<TextLayout> texts;
    if (row == rows_.end()) return texts;
#define COLUMN(member, ...) &Row::Text_##member,
    constexpr std::string Row::*kColumns[] = {LANGUAGES(COLUMN)};
#undef COLUMN
    for (size_t i = 0; i < kLanguageCount; ++i)
      texts.push_back(layout(label, row->second.*kColumns[i], fonts_[i]));
    return texts;
  }

  // How large the text is that a label shows, and in which language it is smallest.
  struct Size {
    float units;
    std::string_view language;
    bool isCut;
  };
  Size smallest(const Label& label) const {
    Size smallest{static_cast<float>(label.fontSize()), "", false};
    const std::vector<TextLayout> texts = textsOf(label);
    for (size_t i = 0; i < texts.size(); ++i) {
      const TextLayout& text = texts[i];
      const bool isCut = text.lines().back().end < text.characters().size();
      if (text.size() < smallest.units || (isCut && !smallest.isCut))
        smallest = {text.size(), kLanguages[i].name, isCut};
    }
    return smallest;
  }

 private:
  using Row = sheets::String::Param;

  static TextLayout layout(const Label& label, const std::string& text, Font* font) {
    const bool fits = label.overflow() == Overflow::Shrink || label.overflow() == Overflow::Clamp;
    return TextLayout(text, {.font = font,
                             .fontSize = label.fontSize(),
                             .bold = valueOf<bool>(label, "bold"),
                             .markup = valueOf<bool>(label, "markup"),
                             .multiLine = valueOf<bool>(label, "multiLine"),
                             .maxLines = valueOf<int32_t>(label, "maxLines"),
                             .lineSpacing = valueOf<int32_t>(label, "lineSpacing"),
                             .overflow = label.overflow(),
                             .width = label.overflow() == Overflow::Grow ? 0 : label.width(),
                             .height = fits ? label.height() : 0});
  }

  std::unordered_map<int32_t, Row> rows_;
  Font* fonts_[kLanguageCount] = {};
};

// --- What lies below

float brightness(const Color& color) {
  const auto linear = [](float v) {
    return v <= 0.04045f ? v / 12.92f : std::pow((v + 0.055f) / 1.055f, 2.4f);
  };
  return 0.2126f * linear(color.r) + 0.7152f * linear(color.g) + 0.0722f * linear(color.b);
}

float contrast(const Color& a, const Color& b) {
  const float one = brightness(a) + 0.05f, other = brightness(b) + 0.05f;
  return std::max(one, other) / std::min(one, other);
}

Color over(const Color& below, const Color& color) {
  const auto mix = [&](float a, float b) { return a + (b - a) * color.a; };
  return {mix(below.r, color.r), mix(below.g, color.g), mix(below.b, color.b), 1};
}

// The colours in the middle of shapes, which are stretched to be the ground of something.
class Shapes {
 public:
  std::optional<Color> middleOf(const Sprite& sprite) {
    const Atlas* atlas = sprite.atlas();
    const Atlas::Picture* picture = atlas ? atlas->find(sprite.spriteName()) : nullptr;
    if (!picture) return Color{0, 0, 0, 0};
    if (picture->border == Vec4{} || !atlas->texture()) return std::nullopt;
    const auto [known, isNew] = colors_.try_emplace(picture);
    if (!isNew) return known->second;
    const Image& image = atlas->texture()->pixels();
    const auto at = [](float start, float size) { return static_cast<size_t>(start + size / 2); };
    const size_t pixel = at(picture->pixels.y, picture->pixels.height) * static_cast<size_t>(image.width) +
                         at(picture->pixels.x, picture->pixels.width);
    const auto part = [&](size_t i) { return static_cast<float>(image.rgba[pixel * 4 + i]) / 255; };
    return known->second = Color{part(0), part(1), part(2), part(3)};
  }

 private:
  std::map<const Atlas::Picture*, Color> colors_;
};

struct Drawn {
  const Widget* widget;
  const Listed* at;
  Bounds box;  // in the space of the template
  float alpha;
  std::tuple<std::string, int32_t, int32_t, size_t, int32_t> order;  // of panels, then of its own
};

// What a template draws, from the ground up.
std::vector<Drawn> drawnBy(const Objects& objects) {
  std::unordered_map<const SceneObject*, size_t> places;
  for (size_t i = 0; i < objects.size(); ++i) places[&objects[i].object] = i;
  const SceneObject& top = objects.front().object;
  std::vector<Drawn> drawn;
  for (const Listed& at : objects) {
    const auto* widget = at.object.get<Widget>();
    if (!widget || !widget->enabled()) continue;
    const Panel* panel = widget->panel();
    drawn.push_back({widget, &at, boxOf(widget->rect(), betweenSpaces(at.object, top)), widget->finalAlpha(),
                     panel ? std::tuple{panel->sortingLayer(), panel->sortingOrder(), panel->depth(),
                                        places[panel->object()], widget->depth()}
                           : std::tuple{std::string(), 0, 0, size_t{0}, widget->depth()}});
  }
  std::stable_sort(drawn.begin(), drawn.end(),
                   [](const Drawn& a, const Drawn& b) { return a.order < b.order; });
  return drawn;
}

// What a label may stand on: the shapes above it in the tree, and those that lie beside one of them and carry
// nothing of their own. Others, such as the two faces of a switch, take turns.
bool isGroundOf(const SceneObject& shape, const SceneObject& label) {
  return label.isBelow(&shape) ||
         (shape.childCount() == 0 && shape.parent() && label.isBelow(shape.parent()));
}

// Where a text stands in its label, from its left to its right edge.
float acrossOf(const Label& label) {
  return label.alignment() == Alignment::Left     ? 0.0f
         : label.alignment() == Alignment::Center ? 0.5f
         : label.alignment() == Alignment::Right  ? 1.0f
                                                  : label.pivotOffset().x;
}

// Where the text of a label begins.
Vec3 startOf(const Drawn& label) {
  const auto& text = static_cast<const Label&>(*label.widget);
  const float across = acrossOf(text);
  const Vec3 size = label.box.size();
  const float inset = std::min(size.x / 2, static_cast<float>(text.fontSize()) / 2);
  return {label.box.min.x + inset + (size.x - 2 * inset) * across, label.box.center().y, 0};
}

void checkContrast(const Objects& objects, Shapes& shapes, std::vector<ContentError>& faults) {
  const std::vector<Drawn> drawn = drawnBy(objects);
  for (size_t i = 0; i < drawn.size(); ++i) {
    const auto* label = dynamic_cast<const Label*>(drawn[i].widget);
    if (!label || label->color().a == 0) continue;
    const Vec3 start = startOf(drawn[i]);
    std::optional<Color> ground;  // none: a picture, or nothing that this file knows
    bool mayBePicture = true;
    bool isOwnGround = isOwn(*drawn[i].at);
    for (size_t j = 0; j < i; ++j) {
      const auto* image = dynamic_cast<const ImageWidget*>(drawn[j].widget);
      const Bounds& box = drawn[j].box;
      if (!image || start.x < box.min.x || start.x > box.max.x || start.y < box.min.y ||
          start.y > box.max.y || !isGroundOf(*image->object(), *label->object()))
        continue;
      const auto* sprite = dynamic_cast<const Sprite*>(image);
      const bool isSure = label->object()->isBelow(image->object()) || image->object()->activeSelf();
      const std::optional<Color> own = sprite && isSure ? shapes.middleOf(*sprite) : std::nullopt;
      if (own && own->a == 0) continue;
      const Color color = own ? *own * image->color().withAlpha(drawn[j].alpha) : Color{};
      if (!own) {
        ground.reset();
        mayBePicture = isSure;
      } else if (ground || color.a > 0.9f || (mayBePicture && color.a > kLeastCover)) {
        ground = over(ground.value_or(kPicture), color);
      }
      isOwnGround |= isOwn(*drawn[j].at);
    }
    if (!ground || !isOwnGround) continue;
    const Color color = over(*ground, label->color().withAlpha(drawn[i].alpha));
    if (const float found = contrast(color, *ground); found < kLeastContrast)
      faults.push_back({drawn[i].at->line, fillIn("\"{0}\" hardly stands out from its ground: {1:0.0} of {2}",
                                                  label->object()->name, found, kLeastContrast)});
  }
}

// --- Sizes

void checkSizes(const Objects& objects, const Texts& texts, std::vector<ContentError>& faults) {
  const SceneObject& top = objects.front().object;
  for (const Listed& at : objects) {
    const auto* label = isOwn(at) ? at.object.get<Label>() : nullptr;
    if (!label) continue;
    const float scale = std::abs(betweenSpaces(at.object, top).y.y * top.scale().y);
    const auto* fixed = at.object.get<FLocalizeLabel>();
    const float least = fixed && fixed->Key != -1 ? kLeastCaption : kLeastSize;
    const Texts::Size size = texts.smallest(*label);
    const float own = static_cast<float>(label->fontSize()) * scale;
    if (own < least - 0.5f)
      faults.push_back({at.line, fillIn("the text of \"{0}\" is {1:0.#} units high, {2} at the least",
                                        at.object.name, own, least)});
    else if (size.isCut)
      faults.push_back({at.line, fillIn("the text of \"{0}\" is cut in {1}", at.object.name, size.language)});
    else if (size.units * scale < kLeastSize - 0.5f)  // a language may need a little less than the others
      faults.push_back(
          {at.line, fillIn("the text of \"{0}\" fits in {1} at {2:0.#} units alone, {3} at the least",
                           at.object.name, size.language, size.units * scale, kLeastSize)});
  }
}

// --- Neighbours

// Around the lines of a text, in the space in which its label stands.
Bounds boxOf(const Label& label, const TextLayout& text) {
  const Rect area = label.rect();
  const float height = text.size() + text.lineStep() * static_cast<float>(text.lines().size() - 1);
  const float width = text.printed().x;
  const Rect box{area.x + (area.width - width) * acrossOf(label),
                 area.y + (area.height - height) * label.pivotOffset().y, width, height};
  return engine::boxOf(box, betweenSpaces(*label.object(), *label.object()->parent()));
}

// Texts that nearly have the same place take turns, as the two captions of a tab.
bool touch(const Bounds& a, const Bounds& b) {
  constexpr float kLeastGap = 2;
  const Vec3 apart = a.center() - b.center(), one = a.size(), other = b.size();
  const float across = std::abs(apart.x), down = std::abs(apart.y);
  const bool isSamePlace = across < std::max(one.x, other.x) / 2 && down < std::max(one.y, other.y) / 2;
  return !isSamePlace && across < (one.x + other.x) / 2 + kLeastGap &&
         down < (one.y + other.y) / 2 + kLeastGap;
}

// Only texts below the same object are sure to be shown together, and only those without an anchor stand
// where the file says.
void checkNeighbours(const Objects& objects, const Texts& texts, std::vector<ContentError>& faults) {
  struct Neighbour {
    const Listed* at;
    std::vector<Bounds> boxes;  // for each language
  };
  std::unordered_map<const SceneObject*, std::vector<Neighbour>> neighbours;
  for (const Listed& at : objects) {
    const auto* label = at.object.get<Label>();
    if (!label || !at.object.activeSelf() || !at.object.parent() || at.object.get<Anchor>()) continue;
    Neighbour next{&at, {}};
    for (const TextLayout& text : texts.textsOf(*label)) next.boxes.push_back(boxOf(*label, text));
    if (next.boxes.empty()) continue;
    std::vector<Neighbour>& others = neighbours[at.object.parent()];
    for (const Neighbour& other : others) {
      if (!isOwn(at) && !isOwn(*other.at)) continue;
      const auto [mine, its] = std::ranges::mismatch(next.boxes, other.boxes, std::not_fn(touch));
      if (mine != next.boxes.end())
        faults.push_back(
            {at.line, fillIn("the texts of \"{0}\" and \"{1}\" touch in {2}", other.at->object.name,
                             at.object.name, kLanguages[mine - next.boxes.begin()].name)});
    }
    others.push_back(std::move(next));
  }
}

}  // namespace

void checkLabels(Library& library) {
  const Texts texts(library);
  Shapes shapes;
  for (const std::string_view bundle : kBundles) {
    if (!library.hasBundle(bundle)) continue;
    for (const auto& item : library.items(std::string(bundle))) {
      if (!item->isSound || item->kind != TemplateAsset::kAssetKind) continue;
      const Objects objects = objectsOf(*item);
      if (objects.empty()) continue;
      std::vector<ContentError> faults;
      checkSizes(objects, texts, faults);
      checkNeighbours(objects, texts, faults);
      checkContrast(objects, shapes, faults);
      for (ContentError& fault : faults) library.fail(*item, fault.line, std::move(fault.what));
    }
  }
}

}  // namespace pack
