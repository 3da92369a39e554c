/*
 * Builds the open list of a drop-down as a fresh object with a background, a highlight and one
 * label per item. show() passes one Opening through the steps, and each step reads what earlier
 * ones put there: the place decides the direction, the border the first line, the labels the width
 * and height. The sizes must be final before keepOnScreen() measures the background. Until the
 * last step the list is a child of the drop-down's panel, and its places are in that panel's
 * space.
 */
#include "core/widgets/FDropDown.h"

#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "engine/render/camera.h"
#include "engine/ui/panel.h"
#include "engine/ui/pointer.h"
#include "engine/ui/root.h"

REGISTER_CLASS(FDropDown)

static constexpr int32_t kPanelDepth = 52;  // above the panels of screens

// Places are in the space of the drop-down's panel.
struct FDropDown::Opening {
  engine::Panel* panel;
  SceneObject* list;
  SceneObject* holder = nullptr;  // what the list lies below in the end
  Vec3 min, max;                  // of the drop-down, later of the list
  float scale = 1;
  int32_t depth = 0;
  bool above = false;
  Vec4 border;  // of the background: left, bottom, right, top
  Vec4 highlightBorder;
  float width = 0;  // of the widest text
  float height = 0;
  float nextLine = 0;  // where a further text would stand
};

// With localized set, an item that parses as a number is the id of a text. Other items are shown
// as they are.
std::string FDropDown::textOf(const std::string& item) const {
  const std::optional<int32_t> id = localized ? parseInt32(item) : std::nullopt;
  return id ? TextOf(*id) : item;
}

void FDropDown::show() {
  engine::Panel* panel = engine::Panel::of(*object());
  // An open list, whoever owns it, makes this call close it instead of opening another.
  if (!isShown() || openOwner() || !isValid() || items_.empty() || !panel) return closeOpenOne();

  labels_.clear();
  SceneObject* under = pointer::current().over;
  // What lies under the pointer may be another object than the drop-down. findPlace() and
  // opensAbove() depend on which of the two it is.
  const Ref<SceneObject> selection = under ? under : object();
  pointer::select(selection);

  Opening o{.panel = panel, .list = create("Drop-down List", panel->object())};
  o.list->setLayer(object()->layer());
  openList() = o.list;
  openOwner() = this;
  watch(selection);
  addPanel(o);
  findPlace(o, selection);
  if (!addPictures(o, selection)) return;
  addLabels(o);
  fitSizes(o);
  if (animated) animate(o);
  keepOnScreen(o);
  // This comes last because the places above are set in the space of the panel, which is the
  // list's parent up to here.
  o.list->setParent(o.holder);
}

// A panel of its own lifts the list out of every clip region.
void FDropDown::addPanel(Opening& o) const {
  o.holder = o.panel->object();
  // In a panel of its own the list starts at depth 0. In a shared one it starts at the next free
  // depth, with the highlight one above the background and the labels two above.
  o.depth = separatePanel ? 0 : o.panel->nextFreeDepth();
  if (!separatePanel) return;
  auto* own = o.list->add<engine::Panel>();
  // A panel at depth 10 gives 52, one at depth 60 gives 61, so the list is in front of its own
  // screen in both cases.
  own->setDepth(std::max(kPanelDepth, o.panel->depth() + 1));
  const AppMgr* app = AppMgr::Instance();
  const bool inBattle = app && app->IsInGameScene();
  own->setSortingLayer(inBattle ? "Layer3" : o.panel->sortingLayer());
  own->setSortingOrder(inBattle ? 2 : o.panel->sortingOrder());
  const std::vector<UIRoot*> roots = UIRoot::all();
  // The list goes below the root that holds the panel, else below the first root there is, else it
  // stays with the panel's object.
  if (const UIRoot* root = UIRoot::of(*o.holder))
    o.holder = root->object();
  else if (!roots.empty())
    o.holder = roots.front()->object();
}

// At the drop-down, or where the player touched what opened it.
void FDropDown::findPlace(Opening& o, const SceneObject* selection) const {
  const SceneObject& space = *o.panel->object();
  if (opening == DropOpening::Manual && selection != object()) {
    // A point has no width, so in fitSizes() the texts alone decide how wide the list gets.
    o.min = o.max = pointer::pointOn(space, pointer::lastPosition());
  } else {
    const Bounds own = widgetBounds(*object(), space, /*withInactive=*/false, /*withChildren=*/false);
    o.min = own.min;
    o.max = own.max;
  }
  // The list hangs below the panel and not below the drop-down, so it takes over the drop-down's
  // scale relative to that panel.
  o.scale = length(betweenSpaces(*object(), space).x);
  o.list->setPosition(o.min);
  o.list->setScale({o.scale, o.scale, o.scale});
}

bool FDropDown::opensAbove(const Opening& o, const SceneObject* selection) const {
  if (placement != DropPlacement::Automatic) return placement == DropPlacement::Above;
  const Camera* camera = Camera::ofLayer(selection->layer());
  // findPlace() must have set the list's position by now. At a viewport height of 0.3 the list
  // opens upward, at 0.5 downward, and without a camera downward.
  return camera && camera->worldToViewport(o.list->worldPosition()).y < 0.5f;
}

namespace {

struct Shown {
  Widget* widget = nullptr;
  Vec4 border;  // left, bottom, right, top
};

// None when there is neither a picture nor an atlas.
Shown addPicture(SceneObject* list, const char* name, Texture* picture, Atlas* atlas,
                 const std::string& sprite) {
  if (!picture && !atlas) return {};
  SceneObject* object = create(name, list);
  ImageWidget* widget = nullptr;
  Vec4 border;
  // A picture wins over the atlas. The border comes from the same source as the image, since the
  // layout of the list is built on it.
  if (picture) {
    auto* shown = object->add<Picture>();
    shown->setTexture(picture);
    border = picture->border;
    widget = shown;
  } else {
    auto* shown = object->add<Sprite>();
    shown->setAtlas(atlas);
    shown->setSpriteName(sprite);
    border = shown->border();
    widget = shown;
  }
  widget->setMode(ImageMode::Sliced);
  widget->setPivot(Pivot::TopLeft);
  return {widget, border};
}

}  // namespace

bool FDropDown::addPictures(Opening& o, const SceneObject* selection) {
  const Shown background = addPicture(o.list, "Background", backgroundPicture, atlas, backgroundSprite);
  if (!background.widget) return false;
  background_ = background.widget;
  background_->setDepth(o.depth);
  background_->setColor(backgroundColor);
  o.border = background.border;
  o.above = opensAbove(o, selection);
  const auto overlapped = static_cast<float>(overlap);
  // With a top border of 6 and an overlap of 2, the background's upper edge is at 2 when the list
  // opens downward and at 10 when it opens upward.
  background_->object()->setPosition({0, o.above ? 2 * o.border.w - overlapped : overlapped});

  const Shown highlight = addPicture(o.list, "Highlight", highlightPicture, atlas, highlightSprite);
  if (!highlight.widget) return false;
  highlight_ = highlight.widget;
  highlight_->setDepth(o.depth + 1);
  highlight_->setColor(highlightColor);
  o.highlightBorder = highlight.border;
  return true;
}

void FDropDown::addLabels(Opening& o) {
  const auto lineHeight = static_cast<float>(fontSize) + spacing.y;
  const float start = o.border.w - static_cast<float>(overlap);
  // The first text lies one border and one spacing below the background's upper edge either way.
  // With border 6, overlap 2 and spacing 3 it is at -7 under an edge at 2, or at 1 under an edge
  // at 10.
  o.nextLine = (o.above ? start : -start) - spacing.y;
  // Both borders and one spacing more than the lines have. With border 6, spacing 3, font size 20
  // and four items the height becomes 15 + 4 * 23 = 107.
  o.height = 2 * o.border.w + spacing.y;
  // A value that is no longer among the items is dropped before the labels are made.
  if (std::find(items_.begin(), items_.end(), value_) == items_.end()) value_.clear();
  for (size_t i = 0; i < items_.size(); ++i) {
    auto* label = create(toText(i), o.list)->add<Label>();
    label->setDepth(o.depth + 2);
    label->setPivot(Pivot::TopLeft);
    label->setFont(font);
    label->setFontSize(fontSize);
    label->setBold(bold);
    label->setColor(textColor);
    label->setEffect(effect);
    label->setAlignment(alignment);
    // The label may grow while its printed width is taken. fitSizes() then gives it the common
    // width and lets it shrink.
    label->setOverflow(Overflow::Grow);
    label->setText(textOf(items_[i]));
    label->object()->setPosition({o.border.x + spacing.x, o.nextLine, -1});
    addLabel(*label, items_[i]);
    o.width = std::max(o.width, label->printedWidth());
    o.height += lineHeight;
    o.nextLine -= lineHeight;
  }
}

void FDropDown::fitSizes(Opening& o) {
  const float sides = (o.border.x + spacing.x) * 2;
  const auto lineHeight = static_cast<float>(fontSize);
  // The list is at least as wide as the drop-down. With a left border of 8 and a spacing of 4 the
  // sides take 24, so a drop-down of 200 leaves 176 for the texts, and a widest text of 150 is
  // raised to that.
  o.width = std::max(o.width, o.max.x - o.min.x - sides);
  for (const Ref<Label>& label : labels_) {
    auto* area = label->get<TouchArea>();
    // The label's pivot is its top left corner, so the middle of its area is half a width to the
    // right and half a line down. The height includes the spacing, which leaves no dead strip
    // between neighbouring items.
    area->center = {o.width * 0.5f, lineHeight * -0.5f, area->center.z};
    area->size = {o.width, lineHeight + spacing.y, 1};
    label->setOverflow(Overflow::Shrink);
    label->setWidth(roundHalfEven(o.width));
  }
  background_->setSize(roundHalfEven(o.width + sides), roundHalfEven(o.height));
  highlight_->setSize(roundHalfEven(o.width + o.highlightBorder.x * 2),
                      roundHalfEven(lineHeight + o.highlightBorder.y * 2));
}

void FDropDown::animate(const Opening& o) {
  animateColor(*background_);
  // In very slow time the colour is the one thing animated. A time scale of exactly 0 does go on
  // to the movements.
  if (time::scale() > 0 && time::scale() < 0.1f) return;
  // One font size above the background's lower edge. In the example of addLabels() the lines end
  // at -99, the edge is at -105 and this is -85.
  const float bottom = o.nextLine - o.border.w + static_cast<float>(fontSize);
  animatePosition(*highlight_, o.above, bottom);
  for (const Ref<Label>& label : labels_) animatePosition(*label, o.above, bottom);
  animateScale(*background_, o.above, bottom);
}

// Moves the list so that all of it lies on the screen, on whole units.
void FDropDown::keepOnScreen(Opening& o) const {
  // From here on min and max become the corners of the list. Opening upward from a drop-down whose
  // upper edge is at 130, with height 107, border 6 and scale 1, they get the heights 124 and 219,
  // and the list's origin goes to 213.
  const float top = o.border.w * o.scale;
  const Vec2 size{static_cast<float>(background_->width()) * o.scale,
                  static_cast<float>(background_->height()) * o.scale};
  if (o.above) {
    o.min.y = o.max.y - top;
    o.max.y = o.min.y + size.y - 2 * top;
    o.list->setPosition({o.min.x, o.max.y - top, o.min.z});
  } else {
    o.max.y = o.min.y + top;
    o.min.y = o.max.y - size.y;
  }
  o.max.x = o.min.x + size.x;

  engine::Panel* screen = o.panel;
  // Climbs through the panels around this one to the outermost, whose region limits the list.
  while (const SceneObject* above = screen->object()->parent())
    if (engine::Panel* next = engine::Panel::of(*above))
      screen = next;
    else
      break;
  const Affine toScreen = betweenSpaces(*o.panel->object(), *screen->object());
  const Vec2 way = screen->constrainOffset((toScreen * o.min).xy(), (toScreen * o.max).xy());
  const Vec3 place = o.list->position() + way;
  o.list->setPosition({std::nearbyint(place.x), std::nearbyint(place.y), place.z});
}
