/*
 * Fills a list from a fixed table and answers each widget with a text beside it. Volume and clicks
 * live in the settings store, and the labels are written from there or from the widgets, so the
 * screen keeps no state of its own. onCreated runs once for the list and the stored volume;
 * onShown then brings all texts up to date.
 */
#include "dev/WidgetGallery.h"

#include "engine/store/settings.h"

REGISTER_CLASS(UIWidgetGallery)

// Kept by the settings store, so that they outlive the program.
static constexpr const char* kCountKey = "WidgetGallery_Count";
static constexpr const char* kVolumeKey = "WidgetGallery_Volume";

void UIWidgetGallery::onCreated() {
  fillList();
  // Must come before onShown, whose OnChange_Volume writes the slider's value back and would
  // overwrite the stored one.
  kVolume->set(settings::getFloat(kVolumeKey, 0.6f));
}

void UIWidgetGallery::onShown() {
  OnChange_Name();
  OnChange_Music();
  OnChange_Volume();
  showCount();
}

void UIWidgetGallery::fillList() {
  struct Entry {
    const char* name;
    const char* icon;
  };
  static constexpr Entry kWidgets[] = {
      {"Sprite", "icon_picture"},  {"Picture", "icon_picture"},   {"Label", "icon_text"},
      {"Text input", "icon_text"}, {"Button", "icon_touch"},      {"Toggle", "icon_touch"},
      {"Slider", "icon_touch"},    {"Scroll view", "icon_touch"}, {"Progress bar", "icon_motion"},
      {"Tween", "icon_motion"},    {"Clip", "icon_motion"},       {"Panel", "icon_layout"},
      {"Grid", "icon_layout"},     {"Anchor", "icon_layout"}};
  SceneObject* parent = kRow->parent();
  for (int32_t i = 0; i < static_cast<int32_t>(std::size(kWidgets)); ++i) {
    SceneObject* row = instantiate(kRow, parent, true);
    // OnClick_Row finds the row by this name, so it has to carry the same index as the click
    // below. The number shown is one higher: Row0 shows 01.
    row->name = fillIn("Row{0}", i);
    row->find("Icon")->get<Sprite>()->setSpriteName(kWidgets[i].icon);
    row->find("Name")->get<Label>()->setText(kWidgets[i].name);
    row->find("Number")->get<Label>()->setText(fillIn("{0:D2}", i + 1));
    row->get<Button>()->clicked.set({this, &Self::OnClick_Row, i});
  }
  // The grid places the rows first, then the list can return to its start.
  parent->get<Grid>()->reposition();
  kList->resetPosition();
}

void UIWidgetGallery::OnClick_Row(int32_t index) {
  const SceneObject* row = kRow->parent()->find(fillIn("Row{0}", index));
  kPicked->setText(row->find("Name")->get<Label>()->text());
}

void UIWidgetGallery::OnClick_Count() {
  settings::setInt(kCountKey, settings::getInt(kCountKey) + 1);
  showCount();
}

void UIWidgetGallery::OnClick_Reset() {
  settings::erase(kCountKey);
  showCount();
}

void UIWidgetGallery::showCount() {
  const int32_t count = settings::getInt(kCountKey);
  kCount->setText(fillIn(count == 1 ? "{0} click" : "{0:#,##0} clicks", count));
  // Runs through eleven steps: 10 clicks fill the bar, 11 empty it, 12 show a tenth.
  kProgress->set(static_cast<float>(count % 11) / 10);
}

void UIWidgetGallery::OnClick_Generated() {
  if (SceneObject* next = scenes::find("GeneratedGallery")) next->setActive(true);
}

void UIWidgetGallery::OnChange_Name() {
  const std::string& name = kName->value();
  kGreeting->setText(name.empty() ? "Nobody here yet" : fillIn("Hello, {0}!", name));
}

void UIWidgetGallery::OnChange_Music() { kMusicState->setText(kMusic->value() ? "On" : "Off"); }

void UIWidgetGallery::OnChange_Volume() {
  settings::setFloat(kVolumeKey, kVolume->value());
  // Halves go to the even number: 0.625 shows 62 %.
  kVolumeValue->setText(fillIn("{0} %", roundHalfEven(kVolume->value() * 100)));
}
