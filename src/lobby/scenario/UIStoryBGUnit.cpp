/*
 * Shows the background of a story with two stacks of pictures that take turns, and changes it by
 * fades or behind a moving cover. Enter puts a picture on the widget whose turn it is, and Leave
 * fades that widget out and passes the turn on. Covered changes are kept in change_: Begin starts
 * one, onFrame adds the time, and ShowChange draws the cover, swaps the picture from the half on
 * and ends it. There is one such change at a time, so a new one first finishes the one before.
 */
#include "lobby/scenario/UIStoryBGUnit.h"

#include <map>

#include "engine/ui/anchor.h"
#include "engine/ui/root.h"
#include "lobby/scenario/ScenarioParam.h"

REGISTER_CLASS(UIStoryBGUnit)

static constexpr Color kShown{1, 1, 1, 1}, kHidden{1, 1, 1, 0};

// The only way that colours are set here, so that what is set last holds.
static Tween* fade(const Widget* picture, const Color& to, float duration) {
  return picture ? Tween::start(*picture->object(), TweenProperty::Color, duration, {to.r, to.g, to.b, to.a})
                 : nullptr;
}

// --- Pictures

template <class Visit>
void UIStoryBGUnit::ForEachPicture(Visit&& visit) {
  for (const auto* stack : {&kBGList, &kAddList})
    for (SoftPicture* picture : *stack)
      if (picture) visit(*picture);
}

void UIStoryBGUnit::Init() {
  // Draws the cover in its last state, where each kind is invisible, so that none stays on the
  // screen. The halfway callback isn't called here.
  if (change_) (this->*change_->drawCover)(*change_, 1);
  change_.reset();
  index_ = addIndex_ = 0;
  ForEachPicture([](SoftPicture& picture) {
    picture.setTexture(nullptr);
    picture.object()->setPosition({});
  });
  DisableTexture();
}

void UIStoryBGUnit::DisableTexture() {
  ForEachPicture([](const SoftPicture& picture) { fade(&picture, kHidden, 0); });
  BlurOff();
}

void UIStoryBGUnit::BlurOn(float strength) {
  ForEachPicture([strength](SoftPicture& picture) { picture.blur = strength; });
}

Picture* UIStoryBGUnit::Stack::Enter(const StoryPicture& picture, float duration) {
  Picture* shown = Current();
  // A stack without a picture for this turn shows nothing, and the callers then skip the placing
  // too.
  if (!shown) return nullptr;
  picture.ShowOn(*shown);
  // Sets the start at once, so that the fade begins from clear even if this widget was still
  // visible.
  fade(shown, kHidden, 0);
  fade(shown, kShown, duration);
  return shown;
}

Tween* UIStoryBGUnit::Stack::Leave(float duration) {
  Tween* leaving = fade(Current(), kHidden, duration);
  // With two pictures the turn goes 0, 1, 0. The check keeps an empty list from a division by
  // zero. Enter doesn't pass the turn on, so two in a row use the same widget.
  if (!pictures.empty()) index = (index + 1) % pictures.size();
  return leaving;
}

void UIStoryBGUnit::SetTexture(const StoryPicture& picture) { FadeIn(picture, 0); }

void UIStoryBGUnit::FadeIn(const StoryPicture& picture, float duration) {
  // Pictures of the place are laid out by Cover, unlike added ones, which only get a position.
  if (const Picture* shown = Place().Enter(picture, duration)) shown->object()->getOrAdd<Cover>()->layOut();
}

void UIStoryBGUnit::FadeOut(float duration) { Place().Leave(duration); }

// Only the upper one of the two fades, or one would see through both.
void UIStoryBGUnit::ChangeBG(const StoryPicture& picture, float duration) {
  const size_t before = index_;
  Tween* leaving = Place().Leave(duration);
  const bool isAbove = index_ > before;
  // From 0 to 1 the new picture lies above: it fades in while the old one waits, fully visible,
  // for the whole duration and only then goes. From 1 back to 0 the new one lies below, so it is
  // there at once and the old one fades off it.
  if (isAbove && leaving) leaving->delay = duration;
  FadeIn(picture, isAbove ? duration : 0);
}

void UIStoryBGUnit::SetBGColor(const Color& color, float duration) {
  fade(Place().Current(), color, duration);
  fade(Added().Current(), color, duration);
}

void UIStoryBGUnit::SetTextureWithAddTex(const StoryPicture& picture, Vec2 position) {
  FadeInWithAddTex(picture, position, 0);
}

void UIStoryBGUnit::FadeInWithAddTex(const StoryPicture& picture, Vec2 position, float duration) {
  if (const Picture* shown = Added().Enter(picture, duration)) shown->object()->setPosition(Vec3(position));
}

void UIStoryBGUnit::FadeOutWithAddTex(float duration) { Added().Leave(duration); }

// --- Changes behind a cover

static Color colorOrBlackIn(const std::string& text, size_t leastParts) {
  const std::vector<float> parts = story::NumbersIn(text);
  // Only the first three parts are taken, as the covers set their own opacity. "0.1,0.2,0.4" is
  // enough for the bar, which asks for 3, but not for the fans, which ask for 4.
  return parts.size() >= leastParts ? Color{parts[0], parts[1], parts[2], 1} : kShown;
}

void UIStoryBGUnit::RotateChangeBG(const StoryPicture& picture, const std::string& color, bool reverse,
                                   float duration, const OnBGChangeEvent& halfway) {
  // The fans get opposite directions, and both are set each time because the widgets keep what the
  // last change gave them.
  if (kBGRotateSpr) kBGRotateSpr->setFillInverted(reverse);
  if (kBGSecondRotateSpr) kBGSecondRotateSpr->setFillInverted(!reverse);
  Begin({&UIStoryBGUnit::DrawFans, picture, colorOrBlackIn(color, 4), duration, halfway, {}});
}

void UIStoryBGUnit::MoveChangeBG(const std::string& moveDir, const std::string& color,
                                 const StoryPicture& picture, float duration,
                                 const OnBGChangeEvent& halfway) {
  static const std::map<std::string, Vec2> kWays = {
      {"DOWN_UP", {0, 1}}, {"UP_DOWN", {0, -1}}, {"LEFT_RIGHT", {1, 0}}, {"RIGHT_LEFT", {-1, 0}}};
  const auto way = kWays.find(moveDir);
  // With an unknown direction no change begins, and halfway isn't called.
  if (way != kWays.end())
    Begin({&UIStoryBGUnit::DrawBar, picture, colorOrBlackIn(color, 3), duration, halfway, way->second});
}

void UIStoryBGUnit::ColorOutChangeBG(const StoryPicture& picture, const Color& color, float duration) {
  Begin({&UIStoryBGUnit::DrawFlash, picture, color, duration, {}, {}});
}

void UIStoryBGUnit::Begin(const Change& change) {
  if (change_) {  // who waits for the middle of the one before hears of it
    // Taken as run out, the old change goes through ShowChange once more: its cover vanishes, and
    // its picture and callback still come if the half wasn't reached.
    change_->passed = change_->duration;
    ShowChange();
  }
  change_ = change;
  ShowChange();
}

void UIStoryBGUnit::onFrame() {
  if (!change_) return;
  change_->passed += time::delta();
  ShowChange();
}

void UIStoryBGUnit::ShowChange() {
  // A duration of 0 gives 1 without dividing, so cover, picture and callback are all done within
  // Begin.
  const float part = change_->passed < change_->duration ? change_->passed / change_->duration : 1;
  (this->*change_->drawCover)(*change_, part);
  OnBGChangeEvent halfway;  // may begin the next change
  // The exchange lets this happen once per change. A long frame that jumps from 0.4 to 1 still
  // swaps the picture before the change ends.
  if (part >= 0.5f && !std::exchange(change_->isHalfway, true)) {
    SetTexture(change_->picture);
    halfway = change_->halfway;
  }
  if (part >= 1) change_.reset();
  // Called last, from a copy: a change begun in the callback would otherwise be wiped by the reset
  // above.
  halfway();
}

// --- Covers

static void draw(ImageWidget* cover, const Color& color, float opacity, float fill = 1) {
  if (!cover) return;
  cover->setColor(color.withAlpha(opacity));
  cover->setFill(fill);
}

// Rises and falls in a straight line: 0 gives 0, 0.25 gives 0.5, 0.5 gives 1, and 1 gives 0 again.
static float upAndDown(float part) { return 1 - std::abs(part * 2 - 1); }

// At 0.25 the first fan is half filled under a half-strong veil. At 0.5 the veil is opaque, which
// hides that the first fan drops to 0 and the second starts full but clear. At 0.75 the second is
// half filled at half strength, and at 1 nothing is left.
void UIStoryBGUnit::DrawFans(const Change& change, float part) const {
  const bool isClosing = part < 0.5f;
  draw(kBGAlphaSpr, change.color, upAndDown(part));
  draw(kBGRotateSpr, change.color, 1, isClosing ? part * 2 : 0);
  draw(kBGSecondRotateSpr, change.color, 1 - upAndDown(part), isClosing ? 0 : 2 - part * 2);
}

// Four screens long, so that it hides everything for a while.
void UIStoryBGUnit::DrawBar(const Change& change, float part) const {
  const UIRoot* root = UIRoot::of(*object());
  if (!kBGMoveSpr || !root) return;
  const int32_t width = root->activeWidth(), height = root->activeHeight();
  const Vec2 screen{static_cast<float>(width), static_cast<float>(height)};
  const bool isUpright = change.way.x == 0;
  constexpr int32_t kLength = 4;
  // For a sideways move the bar is turned by 90 degrees, so its width has to match the screen's
  // height: on 1920 by 1080 it is 1080 wide and 7680 long, and upright it is 1920 by 4320.
  kBGMoveSpr->setSize(isUpright ? width : height, kLength * (isUpright ? height : width));
  kBGMoveSpr->object()->setRotation(Quat::euler({0, 0, isUpright ? 0.0f : 90.0f}));
  // Runs from -4 to 4 screens along the way and is 0 at the half, when the picture is swapped.
  const float distance = kLength * (part * 2 - 1);
  kBGMoveSpr->object()->setPosition({change.way.x * screen.x * distance, change.way.y * screen.y * distance});
  draw(kBGMoveSpr, change.color, part < 1 ? 1 : 0);
}

void UIStoryBGUnit::DrawFlash(const Change& change, float part) const {
  // Full strength comes at the half, the point from which ShowChange swaps the picture.
  draw(kBGSpr, change.color, upAndDown(part));
}
