/*
 * Builds a row of figures from the names in a text field and applies each motion, state or fade to
 * all of them. They are kept in figures_, which is emptied and built anew whenever the names
 * change.
 */
#include "dev/StoryFigureGallery.h"

#include "lobby/scenario/ScenarioParam.h"

REGISTER_CLASS(UIStoryFigureGallery)
SCREEN_LAYOUT(UIStoryFigureGallery, {.scenes = {"StoryFigureGallery"}, .leftOut = {"OnClickClose"}})

void UIStoryFigureGallery::onStarted() { OnChange_Figures(); }

void UIStoryFigureGallery::OnChange_Figures() {
  // The objects go first, as clearing the list alone would leave them in the scene.
  for (UIStoryCharUnit* figure : figures_) destroy(figure->object());
  figures_.clear();
  const std::vector<std::string> names = story::KeysIn(kFigures->value());
  for (const std::string& name : names) {
    constexpr float kApart = 1.3f;  // slots
    UIStoryCharUnit* figure = StoryCharUnit::CreateStoryUnit(kCharRoot, name, "", "-80");
    // The list's size is this figure's place, since it is added only afterwards. The row is
    // centred on 0: two figures stand at -0.65 and 0.65, three at -1.3, 0 and 1.3.
    figure->SetPos((static_cast<float>(figures_.size()) - static_cast<float>(names.size() - 1) / 2) * kApart);
    figures_.push_back(figure);
  }
}

void UIStoryFigureGallery::OnChange_Motion() {
  for (UIStoryCharUnit* figure : figures_) figure->SetAnimation(kBody->value(), kFace->value(), "");
}

void UIStoryFigureGallery::OnClick_State() {
  // Each figure is judged by its own state: a listener talks, one in any other state listens.
  for (UIStoryCharUnit* figure : figures_)
    figure->UnitState() == UIStoryCharUnit::eStoryCharUnitState::Listen ? figure->Talk() : figure->Listen();
}

void UIStoryFigureGallery::OnClick_Fade() {
  constexpr float kDuration = 0.6f;
  away_ = !away_;
  for (UIStoryCharUnit* figure : figures_) figure->SetCharAlpha(away_, kDuration);
}
