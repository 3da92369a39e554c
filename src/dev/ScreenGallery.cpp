/*
 * Fills the pages of a tabbed demo screen and its popup. The list tab gives FList two callbacks
 * when it is created, then lets the list ask for its rows on showing. A row keeps the index it was
 * last filled with and sends a click back to the tab through ParentGO. The text tab changes the
 * language held by FLocalizeString; tab and popup both fetch their texts from there in Renewal, so
 * a new language reaches them only when they are renewed.
 */
#include "dev/ScreenGallery.h"

#include "core/FLocalizeAtlas.h"
#include "core/FLocalizeText.h"

REGISTER_CLASS(ScreenGalleryManager)
REGISTER_CLASS(UIScreenGallery)
REGISTER_CLASS(UIGallerySlot)
REGISTER_CLASS(UIGalleryListTab)
REGISTER_CLASS(UIGalleryTextTab)
REGISTER_CLASS(UIGalleryPopup)

SCREEN_LAYOUT(UIScreenGallery,
              {.scenes = {"ScreenGallery"},
               .tabs = {{"kTabs", {{"List", "Texts", "Locked"}, {"GalleryListTab", "GalleryTextTab"}}}},
               .leftOut = {"OnClickClose"}})
SCREEN_LAYOUT(UIGalleryListTab, {.values = {{"Type", "Tab"}}, .rows = {{"kItemList", "UIGallerySlot"}}})
SCREEN_LAYOUT(UIGalleryTextTab,
              {.values = {{"Type", "Tab"}}, .controls = {{"OnChange_Language", "kLanguage"}}})
SCREEN_LAYOUT(UIGalleryPopup,
              {.depth = 10, .values = {{"Type", "Popup"}, {"kOpenSoundID", 2}, {"kCloseSoundID", 3}}})

namespace {
enum Texts : int32_t { kWelcome = 900001, kGallery = 900002, kTale = 900003 };
}

void ScreenGalleryManager::OnEscape() {
  // With the popup closed, Escape does nothing here.
  if (IsActiveUI("GalleryPopup")) HideUI("GalleryPopup");
}

// --- The panel

void UIScreenGallery::onShown() {
  FComponent::onShown();
  // Index 2 is "Locked", the third name in the layout, which lists only two pages to go with the
  // three names.
  kTabs->SetEnabled(2, false, false);
}

void UIScreenGallery::OnClick_Popup() { manager()->ShowUI("GalleryPopup"); }
void UIScreenGallery::OnClick_Boxes() { scenes::load("PopupGallery"); }
void UIScreenGallery::OnClick_Widgets() { scenes::load("WidgetGallery"); }

void UIGalleryPopup::Renewal(bool bChildren) {
  FComponent::Renewal(bChildren);
  FLocalizeString::SetLabel(kTextLabel, kWelcome, FLocalizeString::Instance()->GetText(kGallery));
}

// --- The list

void UIGallerySlot::Fill(int32_t index) {
  // Kept for OnClick_Pick, which has no other way to know which item the row shows now.
  index_ = index;
  // Indices count from 0 and names from 1, so index 1999 reads "Item 2,000". Pick has to use the
  // same shift.
  kNameLabel->setText(fillIn("Item {0:#,##0}", index + 1));
}

void UIGallerySlot::OnClick_Pick() { ParentGO->get<UIGalleryListTab>()->Pick(index_); }

void UIGalleryListTab::onCreated() {
  FComponent::onCreated();
  kItemList->EventGetItemCount = Callback<int32_t()>([] { return kItems; });
  kItemList->EventUpdate = {this, [this](int32_t index, SceneObject* row) {
                              auto* slot = row->get<UIGallerySlot>();
                              // Must be set before the row can be clicked, as OnClick_Pick finds
                              // this tab through it.
                              slot->ParentGO = object();
                              slot->Fill(index);
                            }};
}

void UIGalleryListTab::onShown() {
  FComponent::onShown();
  // Comes before the count below, so that the label tells the rows as they are after the update.
  kItemList->UpdateList();
  kRowsLabel->setText(toText(kItemList->ListItem().size()));
}

void UIGalleryListTab::Pick(int32_t index) { kPickedLabel->setText(fillIn("Item {0:#,##0}", index + 1)); }
void UIGalleryListTab::OnClick_First() { kItemList->SetFocus(0, false, 0.5f); }
// Index 1000 of 2000, the row named "Item 1,001".
void UIGalleryListTab::OnClick_Middle() { kItemList->SetFocus(kItems / 2, false, 0.5f); }
void UIGalleryListTab::OnClick_Last() { kItemList->SetFocus(kItems - 1, false, 0.5f); }

// --- Texts

void UIGalleryTextTab::onCreated() {
  FComponent::onCreated();
  // The id travels as the entry's data and must stay an eLANGUAGE: OnChange_Language casts it
  // back, and std::any_cast throws on any other type.
  for (const Language& language : kLanguages) kLanguage->addItem(std::string(language.name), language.id);
  kLanguage->set(std::string(LanguageOf(FLocalizeString::Instance()->Language()).name), false);
}

void UIGalleryTextTab::OnChange_Language() {
  FLocalizeString* texts = FLocalizeString::Instance();
  // The new texts have to be loaded before the labels and sprites below are told to localize
  // themselves again.
  texts->InitLocalize(std::any_cast<eLANGUAGE>(kLanguage->data()));
  texts->SaveLanguage();
  for (FLocalizeLabel* label : scenes::findAll<FLocalizeLabel>()) label->OnLocalize();
  for (FLocalizeSprite* sprite : scenes::findAll<FLocalizeSprite>()) sprite->OnLocalize();
  // The greeting and the tale are set from code, so they are fetched again here.
  Renewal();
}

void UIGalleryTextTab::Renewal(bool bChildren) {
  FComponent::Renewal(bChildren);
  const FLocalizeString* texts = FLocalizeString::Instance();
  FLocalizeString::SetLabel(kGreetingLabel, kWelcome, texts->GetText(kGallery));
  kStory->SetText(texts->GetText(kTale), false);
}

void UIGalleryTextTab::OnClick_Tell() {
  // Choice 1 of the toggle turns on the second argument, which Renewal leaves false.
  kStory->SetText(FLocalizeString::Instance()->GetText(kTale), kTyping->kSelect == 1, /*bbCode=*/true);
}
