/*
 * Collects paragraphs in one string for a label that grows in height, and turns the position of
 * the scroll view into a share of 0 to 1 by comparing the label's bounds with the panel's window.
 */
#include "engine/ui/text_list.h"

namespace engine {

REGISTER_CLASS(TextList)

void TextList::onCreated() {
  object()->getOrAdd<ScrollView>();
  if (label) label->setOverflow(Overflow::GrowHeight);
}

void TextList::clear() {
  text_.clear();
  if (label) label->setText("");
}

void TextList::add(std::string paragraph) {
  text_ = text_.empty() ? std::move(paragraph) : text_ + '\n' + paragraph;
  if (label) label->setText(text_);
  setScrollValue(0);
}

TextList::Excess TextList::excess() const {
  const auto* view = get<ScrollView>();
  const auto* panel = get<Panel>();
  if (!view || !panel || !label) return {};
  const Bounds contents = widgetBounds(*label->object(), *object());
  const float height = panel->viewSize().y;
  // The clip's y is its middle, so its top lies half a height higher.
  return {contents.size().y - height, contents.max.y - panel->finalClip().y - height * 0.5f};
}

float TextList::scrollValue() const {
  const Excess excess = this->excess();
  return excess.all > 0 ? clamp01(excess.above / excess.all) : 0;
}

void TextList::setScrollValue(float value) {
  auto* view = get<ScrollView>();
  if (!view) return;
  // Moves are relative, so they must count from the top.
  view->resetPosition();
  view->invalidateBounds();
  if (const float all = excess().all; all > 0) view->moveBy({0, all * clamp01(value)});
}

}  // namespace engine
