/*
 * Keeps buttons, pages and check marks in step by their index. SetTab and OnClickTab first ask
 * EventCallBack, and if it agrees, Activate switches the look of a button and then its page. The
 * Look methods and DisableTab don't ask and leave kSelectTab as it is. An index outside a list
 * becomes null in at(), which is why the page list may be shorter than the bar.
 */
#include "core/widgets/FTab.h"

#include "core/FLocalizeString.h"

REGISTER_CLASS(FTab)

// The part of a list that an index names; none outside of it.
template <class T>
static T* at(const std::vector<Ref<T>>& list, int32_t index) {
  return index >= 0 && index < std::ssize(list) ? list[index].get() : nullptr;
}

static void showChild(const SceneObject& button, std::string_view name, bool shown) {
  if (SceneObject* child = button.child(name)) child->setActive(shown);
}

template <class Visit>
static void forEachLabel(const SceneObject* button, Visit&& visit) {
  for (const char* name : {"SelLabel", "Label"})
    if (const SceneObject* child = button ? button->child(name) : nullptr)
      if (Label* label = child->get<Label>()) visit(*label);
}

SceneObject* FTab::ButtonAt(int32_t index) const { return at(kBtnList, index); }

void FTab::onCreated() {
  for (const Ref<SceneObject>& button : kBtnList) {
    const SceneObject* child = button ? button->child("CheckSpr") : nullptr;
    Sprite* check = child ? child->get<Sprite>() : nullptr;
    if (!check) continue;
    setActive(check, false);
    // Buttons without a mark add no entry, so places match only while the marked buttons come
    // first: with marks on 0 and 2 alone, the mark of 2 would land at 1.
    mListSprCheck.push_back(check);
  }
}

void FTab::onShown() {
  if (disableOnStart)
    DisableTab();
  else
    SetTab(kSelectTab, SelectEvent::Enable);
}

// --- Selecting

void FTab::SetTab(int32_t select, SelectEvent type) {
  // Stored before the callback runs, so that a handler reading kSelectTab sees the new index; a
  // refusal puts the old one back and leaves the look alone.
  const int32_t before = std::exchange(kSelectTab, select);
  if (EventCallBack && !EventCallBack(select, type)) {
    kSelectTab = before;
    return;
  }
  // Goes over all buttons, also when the selection is unchanged, so the selected page gets its
  // Renewal again. An index that no button has, such as -1, deselects everything.
  for (int32_t i = 0; i < std::ssize(kBtnList); ++i) Activate(i, i == select);
}

void FTab::OnClickTab(int32_t select) {
  if (!multiTab) return SetTab(select, SelectEvent::Click);
  // The child SelSpr is the only record of what is on here; kSelectTab doesn't change. A button
  // without SelSpr reads as off, so a click turns it on each time.
  if (!EventCallBack || EventCallBack(select, SelectEvent::Click))
    Activate(select, !GetTabButtonSelectCheck(select));
}

void FTab::DisableTab() {
  for (int32_t i = 0; i < std::ssize(kBtnList); ++i) DisableTab(i);
}

void FTab::DisableTab(int32_t index) { Activate(index, false); }

void FTab::DisableTabAnotherIndex(int32_t selectIdx) {
  for (int32_t i = 0; i < std::ssize(kBtnList); ++i)
    if (i != selectIdx) DisableTab(i);
}

void FTab::Activate(int32_t index, bool active) {
  ActiveTabButton(index, active);
  ActiveTabComponent(index, active);
}

// --- Look

bool FTab::GetTabButtonSelectCheck(const SceneObject* button) const {
  const SceneObject* mark = button ? button->child("SelSpr") : nullptr;
  return mark && mark->activeSelf();
}

void FTab::ActiveTabButton(int32_t index, bool active) {
  const SceneObject* button = ButtonAt(index);
  if (!button) return;
  for (const char* name : {"SelSpr", "SelLabel"}) showChild(*button, name, active);
  for (const char* name : {"Spr", "Label"}) showChild(*button, name, !active);
  const Sprite* check = at(mListSprCheck, index);
  // A visible check mark takes the place of the lock: a disabled button shows LockSpr only while
  // its mark is hidden.
  if (const Button* own = button->get<Button>())
    showChild(*button, "LockSpr", !own->enabled() && !(check && check->object()->activeSelf()));
}

void FTab::ActiveTabComponent(int32_t i, bool active) {
  const Ref<FComponent> page = at(kTabList, i);
  if (!page) return;
  page->object()->setActive(active);
  if (active && page) page->Renewal(false);
}

void FTab::ShowCheck(int32_t index, bool show) { setActive(at(mListSprCheck, index), show); }

void FTab::SetEnabled(int32_t index, bool b, bool showCheck) {
  const SceneObject* button = ButtonAt(index);
  if (!button) return;
  if (Button* own = button->get<Button>()) own->setEnabled(b);
  // Uses the argument, not the mark, because the mark changes only in the next step.
  showChild(*button, "LockSpr", !showCheck && !b);
  ShowCheck(index, showCheck);
}

void FTab::SetTabLabel(int32_t index, const std::string& text) {
  // Sets both labels, since the hidden one appears at the next change of selection.
  forEachLabel(ButtonAt(index), [&text](Label& label) { FLocalizeString::SetLabel(&label, text); });
}

void FTab::SetTabLabelAlpha(int32_t index, float alpha) {
  forEachLabel(ButtonAt(index), [alpha](Label& label) { label.setAlpha(alpha); });
}
