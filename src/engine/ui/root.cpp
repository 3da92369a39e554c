/*
 * Sizes the interface so that its units fit the screen. The unit height comes first, from the two
 * fit flags and the shape of the screen; the unit width, the size of a pixel and the scale of the
 * root's object follow from it. Shown roots enter themselves in a shared list, which all() copies
 * and sorts.
 */
#include "engine/ui/root.h"

#include "engine/object/scenes.h"
#include "engine/render/screen.h"
#include "engine/ui/anchor.h"
#include "engine/ui/panel.h"

namespace engine {

REGISTER_CLASS(UIRoot)

static std::vector<UIRoot*>& shownRoots() {
  // Never freed, so that a root hidden while the program ends still finds the list.
  static std::vector<UIRoot*>& roots = *new std::vector<UIRoot*>;
  return roots;
}

void UIRoot::onCreated() {
  object()->getOrAdd<Panel>();
  fit();
}

void UIRoot::onShown() { shownRoots().push_back(this); }
void UIRoot::onHidden() { std::erase(shownRoots(), this); }

std::vector<UIRoot*> UIRoot::all() {
  std::vector<UIRoot*> roots = shownRoots();
  std::stable_partition(roots.begin(), roots.end(),
                        [](const UIRoot* root) { return root->object()->scene() == scenes::current(); });
  return roots;
}

UIRoot* UIRoot::of(const SceneObject& object) { return object.getInParents<UIRoot>(); }

void UIRoot::setFit(bool width, bool height) {
  if (width == fitWidth_ && height == fitHeight_) return;
  fitWidth_ = width;
  fitHeight_ = height;
  fit();
  Fitted::layOutBelow(*object());
}

void UIRoot::fit() {
  const float scale = 2.0f / static_cast<float>(activeHeight());
  object()->setScale({scale, scale, scale});
}

int32_t UIRoot::activeHeight() const {
  const int64_t width = std::max(screen::width(), 1), height = std::max(screen::height(), 1);
  const bool isNarrow = width * kHeight < height * kWidth;
  if (!fitWidth_ || (fitHeight_ && !isNarrow)) return kHeight;
  // 1280 units spread over the screen's width, rounded to the nearest: 1024 x 768 gives 960 units
  // up, and activeWidth() then gives 1280.
  return static_cast<int32_t>(std::max<int64_t>((2 * kWidth * height + width) / (2 * width), 1));
}

int32_t UIRoot::activeWidth() const {
  const int64_t width = std::max(screen::width(), 1), height = std::max(screen::height(), 1);
  // Rounded up, so that what is as wide as this leaves no line free at the edge.
  return static_cast<int32_t>((activeHeight() * width + height - 1) / height);
}

float UIRoot::pixelSize() const {
  return static_cast<float>(activeHeight()) / static_cast<float>(std::max(screen::height(), 1));
}

}  // namespace engine
