/*
 * Carries out the commands of a play script against the running program. The table at the end ties
 * each name to a function that makes a CommandRun, a coroutine that stops at kNextFrame until its
 * condition holds or its time is up. Commands look at the UI through sight and act through
 * inputSource, so the game meets made-up input on the same path for all of them. What went wrong
 * travels back as the returned text, through co_await from an inner command to its outer one, and
 * at last to the player. Parameters are held by reference across frames, so the caller's vector
 * must outlive the run.
 */
#include "engine/play/commands.h"

#include <cstdio>
#include <fstream>
#include <map>

#include "engine/input/input.h"
#include "engine/play/film_sheet.h"
#include "engine/play/script_player.h"
#include "engine/play/sight.h"
#include "engine/render/screen.h"
#include "engine/text/format.h"
#include "engine/text/text.h"
#include "engine/time/time.h"
#include "engine/ui/pointer.h"
#include "engine/ui/text_input.h"
#include "engine/ui/ui_screen.h"

namespace engine {

namespace {

using Parameters = std::vector<std::string>;

void print(const std::string& line) {
  std::fputs((line + "\n").c_str(), stdout);
  std::fflush(stdout);  // a restart must not swallow it
}

// The fallback stands in only for a parameter that was left out. Text that is no number gives 0,
// but the parser has turned such lines away before a command runs.
float number(const Parameters& p, size_t index, float fallback = 0) {
  return index < p.size() ? static_cast<float>(parseNumber(p[index]).value_or(0)) : fallback;
}

// --- Looking

CommandRun untilOpen(ScriptPlayer&, const Parameters& p) {
  const float limit = number(p, 1, 30);
  const double end = time::unscaledNow() + limit;
  // Looks first and waits afterwards, so a screen that is open already costs no frame. The
  // continue below passes through the co_await as well.
  for (;; co_await kNextFrame) {
    const UIScreen* screen = sight::openScreen(p[0]);
    if (screen && screen->isOpen()) co_return "";
    if (time::unscaledNow() < end) continue;
    // A screen that was found but isn't open yet gets another message than one that wasn't found
    // at all.
    if (screen) co_return fillIn("its opening clip still runs after {0} s", limit);
    co_return fillIn("after {0} s {1}", limit, sight::noScreen(p[0]));
  }
}

CommandRun untilPressable(const Parameters& p) {
  const float limit = number(p, 1, 30);
  const double end = time::unscaledNow() + limit;
  for (;; co_await kNextFrame) {
    const sight::Found found = sight::findControl(p[0], 0);
    // Worked out anew in each frame, so a timeout reports the obstacle that stood there last, not
    // the first one.
    const std::string problem = found.object ? sight::placeOf(*found.object).problem : found.problem;
    if (problem.empty()) co_return "";
    if (time::unscaledNow() >= end) co_return fillIn("after {0} s {1}", limit, problem);
  }
}

// A dot decides: "Shop" waits for the screen, "Shop.buy" for a control that can be pressed. This
// is no coroutine itself, it hands on the run of the one it chose.
CommandRun untilReady(ScriptPlayer& player, const Parameters& p) {
  return p[0].find('.') == std::string::npos ? untilOpen(player, p) : untilPressable(p);
}

CommandRun wait(ScriptPlayer&, const Parameters& p) {
  // With 0 seconds the condition fails at once, and the command ends without a frame going by.
  for (const double end = time::unscaledNow() + number(p, 0); time::unscaledNow() < end;) co_await kNextFrame;
  co_return "";
}

CommandRun expectScreen(ScriptPlayer&, const Parameters& p) {
  co_return sight::openScreen(p[0]) ? "" : sight::noScreen(p[0]);
}

CommandRun expectNoScreen(ScriptPlayer&, const Parameters& p) {
  co_return sight::openScreen(p[0]) ? fillIn("{0} is open", p[0]) : "";
}

CommandRun expectText(ScriptPlayer&, const Parameters& p) {
  const sight::Found found = sight::find(p[0]);
  if (!found.object) co_return found.problem;
  // A wrong text is reported before a hidden one. It is quoted as a script would write it, so it
  // can be copied into the expectation.
  const std::string text = sight::textOf(*found.object);
  if (text != p[1]) co_return fillIn("the text is: {0}", asParameter(text));
  co_return found.object->active() ? "" : "the text is right, but hidden";
}

CommandRun printScreen(ScriptPlayer&, const Parameters& p) {
  const UIScreen* screen = sight::openScreen(p[0]);
  if (!screen) co_return sight::noScreen(p[0]);
  for (const std::string& text : sight::texts(*screen)) print("text " + asParameter(text));
  std::map<std::string, int32_t> seen;
  for (const sight::Control& control : sight::controls(*screen)) {
    // Disabled controls are counted though not printed, so the numbers of the others don't shift.
    // Of three with the same target, the middle one disabled, the lines are "tap X" and "tap X 2".
    const int32_t index = seen[control.target]++;
    if (control.enabled) print(fillIn(index ? "tap {0} {1}" : "tap {0}", control.target, index));
  }
  co_return "";
}

CommandRun printScreens(ScriptPlayer&, const Parameters&) {
  for (const std::string& name : sight::openScreens()) print(name);
  co_return "";
}

CommandRun printSmallTexts(ScriptPlayer&, const Parameters&) {
  for (const std::string& text : sight::smallTexts()) print(text);
  co_return "";
}

std::string save(const Image& picture, const std::string& path) {
  std::ofstream file(path, std::ios::binary);
  file << encodePng(picture);
  // Flushes before it asks, since a short file may still sit in the buffer. A stream that failed
  // to open stays failed, so this one test covers opening, writing and flushing.
  return file.flush() ? "" : "the file can't be written";
}

CommandRun takePicture(ScriptPlayer&, const Parameters& p) {
  const std::optional<Image> picture = screen::capture();
  co_return picture ? save(*picture, p[0]) : "nothing can draw here";
}

// While somebody plays, or nobody does.
CommandRun takeFilm(const Parameters& p, std::unique_ptr<Hands> hands) {
  // Checked before the sheet is made, because FilmSheet divides by a number of columns that would
  // be 0 for a count of 0.
  const int32_t count = toInt(number(p, 1));
  if (count < 1 || count > 64) co_return "a film has 1 to 64 pictures";
  const double start = time::unscaledNow();
  FilmSheet sheet(count);
  for (int32_t i = 0; i < count; ++i) {
    // Spreads the pictures from the start to the very end: 5 over 2 s are due at 0, 0.5, 1, 1.5
    // and 2 s. Each is measured from the start, so delays don't add up. The max keeps a single
    // picture from dividing by 0, and kRounding lets a frame count that comes a hair early.
    const double due = start + number(p, 2) * i / std::max(count - 1, 1) - time::kRounding;
    // Hands play once for each frame waited here. They belong to this coroutine, so they go with
    // it, however it ends, and let their keys go. A picture whose time has passed is taken without
    // another frame.
    for (; time::unscaledNow() < due; co_await kNextFrame)
      if (hands) hands->play();
    const std::optional<Image> picture = screen::capture();
    if (!picture) co_return "nothing can draw here";
    sheet.add(*picture);
  }
  co_return save(sheet.image(), p[0]);
}

CommandRun film(ScriptPlayer&, const Parameters& p) { return takeFilm(p, nullptr); }

CommandRun filmPlay(ScriptPlayer& player, const Parameters& p) {
  // Both a missing borrowHands and one that returns null end in the same message.
  std::unique_ptr<Hands> hands = player.borrowHands ? player.borrowHands() : nullptr;
  if (!hands) co_return "nobody here knows how to play";
  co_return co_await takeFilm(p, std::move(hands));
}

// --- Acting

// What goes down and up together is reported in two frames, a click with the second.
CommandRun press(int32_t code) {
  inputSource::key(code, true);
  inputSource::key(code, false);
  co_await kNextFrame;
  co_await kNextFrame;
  co_return "";
}

// A locked mouse reaches no widget, a finger does.
CommandRun touch(Vec2 point) {
  inputSource::touch(0, point, TouchPhase::Began);
  // The finger stays down for a frame, so that the touch and its lifting are seen in different
  // frames.
  co_await kNextFrame;
  inputSource::touch(0, point, TouchPhase::Ended);
  co_await kNextFrame;
  co_await kNextFrame;
  co_return "";
}

// Leads the pad's cursor there with the stick, and presses A.
CommandRun clickWithPad(Vec2 point) {
  constexpr float kNear = 2, kSlowly = 60;  // pixels
  const auto tilt = [](Vec2 stick) {
    inputSource::axis("GamePad L XAxis", stick.x);
    inputSource::axis("GamePad L YAxis", stick.y);
  };
  for (const double end = time::unscaledNow() + 10; time::unscaledNow() < end;) {
    // Reads the cursor anew in each frame and steers by what is left of the way, so it needn't
    // know how fast the stick moves it.
    const Vec2 way = point - pointer::mousePosition();
    if (length(way) < kNear) break;
    // Full tilt from 60 pixels on, less when nearer: 120 pixels away the stick has length 1, 30
    // pixels away 0.5. That keeps the cursor from shooting past the 2 pixels that count as there.
    tilt(way * (1 / std::max(length(way), kSlowly)));
    co_await kNextFrame;
  }
  // The stick goes back to the middle a frame before the press, or the cursor would still be
  // moving under it.
  tilt({});
  co_await kNextFrame;
  co_return co_await press(key::kPad0);
}

CommandRun click(PlayedWith with, SceneObject* widget) {
  // Asked before any input goes out: a widget with a problem gets no press, and the caller gets
  // the reason.
  const sight::Place place = sight::placeOf(*widget);
  if (!place.problem.empty()) co_return place.problem;
  if (with == PlayedWith::Pad) co_return co_await clickWithPad(place.point);
  if (with == PlayedWith::Fingers || input::isCursorLocked()) co_return co_await touch(place.point);
  inputSource::mouseMove(place.point);
  co_return co_await press(key::kMouse0);
}

CommandRun tap(ScriptPlayer& player, const Parameters& p) {
  // A slash means a path, as in "Shop/List/Buy", and then INDEX plays no part. Otherwise INDEX
  // picks among the controls of one operation, 0 if left out.
  const bool byPath = p[0].find('/') != std::string::npos;
  const sight::Found found = byPath ? sight::find(p[0]) : sight::findControl(p[0], toInt(number(p, 1)));
  if (!found.object) co_return found.problem;
  co_return co_await click(player.with, found.object);
}

// As a person does it: selects the input, takes away what stands in it, types.
CommandRun typeText(ScriptPlayer& player, const Parameters& p) {
  const sight::Found found = sight::find(p[0]);
  if (!found.object) co_return found.problem;
  const Ref<TextInput> input = found.object->getInChildren<TextInput>();
  if (!input) co_return "that is no text input";
  const std::string problem = co_await click(player.with, input->object());
  if (!problem.empty()) co_return problem;
  // Tested a second time, since the click took several frames in which the widget may have gone.
  if (!input || !input->isSelected()) co_return "it doesn't take the keyboard";

  // End puts the caret behind the last character, so that Backspace can reach them all. Each press
  // takes two frames: a text of 5 characters needs 10 to go, besides the 2 for End.
  co_await press(key::kEnd);
  for (int32_t left = textLength(input->value()); left > 0; --left) co_await press(key::kBackspace);
  inputSource::text(p[1]);
  co_await kNextFrame;
  co_return "";
}

CommandRun pressKey(ScriptPlayer&, const Parameters& p) {
  const int32_t code = input::keyCode(p[0]);
  if (code == key::kNone) co_return "there is no key of that name";
  co_return co_await press(code);
}

CommandRun holdKey(ScriptPlayer& player, const Parameters& p) {
  const int32_t code = input::keyCode(p[0]);
  if (code == key::kNone) co_return "there is no key of that name";
  // Ends at once and leaves the release to the player, so the next lines run while the key is
  // down.
  player.hold(code, number(p, 1));
  co_return "";
}

CommandRun playUntilOpen(ScriptPlayer& player, const Parameters& p) {
  const std::unique_ptr<Hands> hands = player.borrowHands ? player.borrowHands() : nullptr;
  if (!hands) co_return "nobody here knows how to play";
  // Looks for the screen before each play(), so nobody plays on once it is open.
  for (const double end = time::unscaledNow() + number(p, 1); !sight::openScreen(p[0]); co_await kNextFrame) {
    if (time::unscaledNow() >= end) co_return fillIn("after {0} s {1}", p[1], sight::noScreen(p[0]));
    hands->play();
  }
  co_return "";
}

CommandRun drag(ScriptPlayer&, const Parameters& p) {
  const Vec2 from = sight::pixelAt({number(p, 0), number(p, 1)});
  const Vec2 to = sight::pixelAt({number(p, 2), number(p, 3)});
  const double start = time::unscaledNow();
  const float duration = number(p, 4);
  inputSource::mouseMove(from);
  inputSource::key(key::kMouse0, true);
  float part = 0;
  while (part < 1) {
    co_await kNextFrame;
    // Follows the clock, not the number of frames: 0.5 s into a drag of 2 s the mouse is a quarter
    // of the way. A duration of 0 skips the division and jumps to the goal after one frame.
    part = duration > 0 ? static_cast<float>(time::unscaledNow() - start) / duration : 1;
    inputSource::mouseMove(lerp(from, to, part));
  }
  co_await kNextFrame;  // arrived, still held
  inputSource::key(key::kMouse0, false);
  co_await kNextFrame;
  co_return "";
}

// --- The program

CommandRun restart(ScriptPlayer& player, const Parameters&) {
  // Doesn't return where a restart works, so getting to the next line is itself the failure.
  player.restart();
  co_return "the program can't be restarted here";
}

CommandRun quit(ScriptPlayer& player, const Parameters&) {
  // Moves the player behind its last line; its step() then finds nothing left and quits with 0.
  player.end();
  co_return "";
}

// The second text is more than help: parseScript reads it to check a line. Brackets make a
// parameter optional, TEXT takes the rest of the line, and names that begin with SECONDS, INDEX,
// COUNT, X or Y must be numbers. The functions index the required parameters unchecked and rely on
// this, so both must change together.
constexpr PlayCommand kCommands[] = {
    {"until", "SCREEN[.OPERATION] [SECONDS]",
     "waits until the screen is open and its opening clip has ended,\n"
     "or until the operation's button can be pressed; 30 s at most if left out",
     untilReady},
    {"wait", "SECONDS", "of game time", wait},
    {"tap", "SCREEN.OPERATION [INDEX]",
     "presses the button that calls the operation; where several do, the\n"
     "INDEXth visible one from 0; SCREEN/CHILD/PATH finds one by its path",
     tap},
    {"type", "SCREEN.FIELD TEXT", "into a text input, in place of what stands there", typeText},
    {"key", "NAME", "presses a key: A, Escape, Return, F1", pressKey},
    {"hold", "KEY SECONDS", "keeps a key down while the script goes on", holdKey},
    {"drag", "X1 Y1 X2 Y2 SECONDS", "in UI units from the middle of the screen, y up", drag},
    {"play", "SCREEN SECONDS",
     "lets a beginner play the fight or mini-game until the screen is open,\n"
     "which takes so long at the most",
     playUntilOpen},
    {"expect", "SCREEN", "fails unless the screen is open", expectScreen},
    {"expect-not", "SCREEN", "fails when it is", expectNoScreen},
    {"expect-text", "SCREEN.FIELD TEXT", "fails unless that is the text", expectText},
    {"print", "SCREEN", "every visible text of the screen and every tap that it takes", printScreen},
    {"small-texts", "", "prints the visible texts that are smaller than people can read", printSmallTexts},
    {"screens", "", "prints the open screens, the uppermost first", printScreens},
    {"shot", "FILE.png", "saves a picture of the screen", takePicture},
    {"film", "FILE.png COUNT SECONDS", "saves so many pictures over that time on one sheet", film},
    {"film-play", "FILE.png COUNT SECONDS", "the same, while a beginner plays", filmPlay},
    {"restart", "", "ends the program as a kill would and starts it again on the same data", restart},
    {"quit", "", "ends the program and the script", quit},
};

}  // namespace

std::span<const PlayCommand> playCommands() { return kCommands; }

// Gives null for an unknown name, which the parser reports as an error of that line.
const PlayCommand* findPlayCommand(std::string_view name) {
  for (const PlayCommand& command : kCommands)
    if (command.name == name) return &command;
  return nullptr;
}

// --- Running

CommandRun::~CommandRun() {
  // A run may be dropped halfway. Destroying the frame also destroys the command it waits for,
  // since that one lives inside it.
  if (handle_) handle_.destroy();
}

// Goes down to the innermost command and resumes that one; an outer command goes on in the same
// frame in which its inner one ends. The first call starts the body. After false it must not be
// called again, as a finished coroutine can't be resumed.
bool CommandRun::step() {
  promise_type& promise = handle_.promise();
  if (promise.inner && promise.inner->step()) return true;
  // Cleared before resuming, because the inner run is destroyed as the outer one goes on, and the
  // pointer would dangle.
  promise.inner = nullptr;
  handle_.resume();
  return !handle_.done();
}

const std::string& CommandRun::problem() const { return handle_.promise().problem; }

}  // namespace engine
