// The places of a story: what StoryScreen does to the picture behind everybody.

#include "lobby/scenario/StoryScreen.h"

// Needs at least four numbers; further ones are ignored, and with fewer there is no color.
static std::optional<Color> colorIn(const std::string& text) {
  const std::vector<float> parts = story::NumbersIn(text);
  return parts.size() >= 4 ? std::optional(Color{parts[0], parts[1], parts[2], parts[3]}) : std::nullopt;
}

// Less than one second counts as not set: 0.5 asks TimeOf for 2, while 1 stays 1.
float StoryScreen::LongTimeOf(float seconds) const {
  constexpr float kUsual = 2;
  return TimeOf(seconds >= 1 ? seconds : kUsual);
}

void StoryScreen::BeginPlace(const ScenarioParam& row, StoryStep& step) {
  step.buttonDelay = row.Time;
  // This has to come before the next check, so that a step which placesGoOn has just made timed
  // hides the talk as well.
  if (Style().placesGoOn) step.next = StoryStep::AfterTime;
  if (step.next == StoryStep::AfterTime) ShowTalk(false);
  Uncover(row.Time);
}

// Over the place, where the first two of three numbers say.
static void addTo(UIStoryBGUnit& place, const StoryPicture& picture, const ScenarioParam& row, float time) {
  const std::vector<float> at = story::NumbersIn(row.Value3);
  // Exactly three numbers count as a position: "40,25,0" gives {40, 25}, but "40,25" gives the
  // default one.
  const Vec2 position = at.size() == 3 ? Vec2{at[0], at[1]} : Vec2{};
  const std::string how = lowerCase(row.Value4);
  if (how == "out") return place.FadeOutWithAddTex(time);
  if (how == "in") return place.FadeInWithAddTex(picture, position, time);
  place.SetTextureWithAddTex(picture, position);
}

void StoryScreen::ChangePlace(const ScenarioParam& row, StoryStep& step) {
  // Comes before the check for a background, so that the step gets its delay and its end even
  // where there is nothing to change.
  BeginPlace(row, step);
  if (!kCharBG) return;
  UIStoryBGUnit& place = *kCharBG;
  const StoryPicture picture{row.Value2, row.Voice};
  const std::string &way = row.Value1, &how = row.Value4;
  // Fades use the row's time as it is. Moves, turns and colors use longTime, so a row with 0 still
  // gets a movement that can be seen.
  const float time = TimeOf(row.Time), longTime = LongTimeOf(row.Time);
  const Callback<void()> changed(this, [this] { OnPlaceChanged(); });

  // Fading out needs no new picture, so it is handled before an empty path ends the method. In
  // Value4 it counts only when the row names no picture.
  if (way == "FADE_OUT" || (picture.path.empty() && how == "FADE_OUT")) return place.FadeOut(time);
  if (picture.path.empty()) return;
  if (way == "CHANGE") return how == "CROSS" ? place.ChangeBG(picture, time) : place.SetTexture(picture);
  if (way == "FADE_IN") return place.FadeIn(picture, time);
  if (way == "MOVE") return place.MoveChangeBG(how, row.Value5, picture, longTime, changed);
  if (way == "ROTATE") {
    const bool isReversed = how == "FORWARD";
    if (isReversed || how == "REVERSE")
      place.RotateChangeBG(picture, row.Value5, isReversed, longTime, changed);
    return;
  }
  if (way == "COLOR") {
    const auto color = bSkip() ? std::nullopt : colorIn(how);
    // colorIn insists on a fourth number, but 1 takes its place here.
    if (color) place.ColorOutChangeBG(picture, {color->r, color->g, color->b, 1}, longTime);
    return;
  }
  // Where places go on by themselves, only the ways above change the picture. Elsewhere an unknown
  // or empty way sets it at once.
  if (Style().placesGoOn) return;
  way == "ADD" ? addTo(place, picture, row, time) : place.SetTexture(picture);
}

void StoryScreen::PaintPlace(const ScenarioParam& row, StoryStep& step) {
  if (!kCharBG || row.Value3.empty() || (bSkip() && Style().placesGoOn)) return;
  step.buttonDelay = row.Time;
  step.next = StoryStep::AfterTime;
  ShowTalk(false);
  // The step is already a timed one here, so a color that can't be read still costs the row's
  // time, but paints nothing.
  const auto color = colorIn(row.Value3);
  if (color && (row.Value4.empty() || row.Value4 == "NONE")) kCharBG->SetBGColor(*color, 0);
  if (color && row.Value4 == "FADE") kCharBG->SetBGColor(*color, TimeOf(row.Time));
}

void StoryScreen::BlurPlace(const ScenarioParam& row, StoryStep&) {
  if (kCharBG) row.Command == eScenarioType::BLR_TEX_ON ? kCharBG->BlurOn(row.Pos) : kCharBG->BlurOff();
}

void StoryScreen::ShakePlace(const ScenarioParam& row, StoryStep& step) {
  step.buttonDelay = row.Time;
  // "BG" and "TALK" count only while their object exists; otherwise, as with an unknown name, the
  // target is null.
  SceneObject* target = row.Value1 == "ALL"                    ? object()
                        : row.Value1 == "BG" && kCharBG        ? kCharBG->object()
                        : row.Value1 == "TALK" && kTalkAniPlay ? kTalkAniPlay->object()
                                                               : nullptr;
  Shake(target, TimeOf(row.Time));
}
