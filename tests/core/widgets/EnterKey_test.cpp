/*
 * Checks that a key press reaches a page's button only if it began after the page had finished
 * opening.
 */
#include "core/widgets/EnterKey.h"

#include "core/FComponent.h"
#include "engine/input/input.h"
#include "support/screen_fixture.h"

namespace {

class EnterKeys : public ScreenTest {};

TEST_F(EnterKeys, CountWhatIsPressedOnceTheScreenHasOpened) {
  openTemplates({R"({"name": "Page", "active": false, "components": [{"class": "Panel"},
      {"class": "ClipPlayer", "clips": ["ui:In"]}, {"class": "FComponent", "Type": "Popup"}], "children": [
        {"name": "Ok", "components": [{"class": "Widget", "width": 100, "height": 50}, {"class": "TouchArea"},
          {"class": "Button"}, {"class": "EnterKey"}]}]})"});
  auto* page = place("Page")->get<FComponent>();
  int32_t answers = 0;
  page->object()->child("Ok")->get<Button>()->clicked.add(Callback<void()>::unowned([&] { ++answers; }));
  // The key is already down when the page appears, and holding it must not count as an answer.
  inputSource::key(key::kSpace, true);  // the dash, in a fight that is just over
  page->SetUIActive(true);
  wait(0.1f);
  inputSource::key(key::kSpace, false);
  wait(0.02f);
  // A fresh press, but it begins about 0.12 seconds after the page was shown. Holding it for
  // another half second does not make it count later.
  inputSource::key(key::kSpace, true);
  wait(0.5f);
  EXPECT_EQ(answers, 0);
  inputSource::key(key::kSpace, false);
  wait(0.02f);
  // Released and pressed again once the page is open, so exactly one answer comes, however long
  // the key is held.
  inputSource::key(key::kSpace, true);
  wait(0.5f);
  EXPECT_EQ(answers, 1);
}

}  // namespace
