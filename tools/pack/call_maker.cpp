/*
 * Turns each greeting into a set of short calls by giving its voice new notes. The first note of
 * the greeting is placed on a scale of five steps by stepOf(), notesOf() counts the call's numbers
 * from there, and callOf() puts the resulting notes into a copy of the voice with its own speed
 * and volume. A greeting that starts off the scale is told and skipped; the others still get their
 * calls.
 */
#include "call_maker.h"

#include "engine/object/plain_reader.h"
#include "engine/text/text.h"
#include "tune_maker.h"

using namespace engine;

namespace pack {

namespace {

struct Call {
  std::string name;
  float volume = 1;                // compared with a greeting
  std::vector<std::string> notes;  // of each version
  FIELDS(name, volume, notes)
};

struct Calls {
  std::string note;
  float speed = 1;  // compared with a greeting
  std::vector<Call> calls;
  FIELDS(note, speed, calls)
};

// The steps of the scale in which everybody greets.
constexpr std::array<std::string_view, 5> kScale = {"D", "E", "F#", "A", "B"};

// Counted up from D of the lowest octave.
std::optional<int32_t> stepOf(std::string_view note) {
  if (note.size() < 2) return std::nullopt;
  const auto step = std::find(kScale.begin(), kScale.end(), note.substr(0, note.size() - 1));
  if (step == kScale.end()) return std::nullopt;
  // The last character is the octave: A4 is 3 + 5 * 4 = 23. Two notes at once, as in "A4+D5",
  // aren't found on the scale.
  return static_cast<int32_t>(step - kScale.begin()) + 5 * (note.back() - '0');
}

// "2" is two steps above the note on which a greeting begins.
std::string notesOf(std::string_view call, int32_t home) {
  std::string notes;
  for (const std::string& word : split(call, U' ')) {
    const auto step = parseInt32(word);
    // Keeps the note between D0 and B8, which is 4 + 5 * 8 = 44. From A4, "2" leads to 25, which
    // is D5, and "-5" to 18, which is A3.
    const int32_t place = std::clamp(home + step.value_or(0), 0, 44);
    // What is no number, such as "-" or ".", goes into the tune as it is.
    notes += (notes.empty() ? "" : " ") +
             (step ? fillIn("{0}{1}", kScale[static_cast<size_t>(place % 5)], place / 5) : word);
  }
  return notes;
}

Json callOf(const Json& greeting, float speed, float volume, const std::string& notes) {
  Json tune = Json::object();
  tune.set("volume", greeting["volume"].number() * volume);
  Json voices = Json::array();
  // Voices that play the same notes as the first make up the speaker; they all get the new ones.
  const std::string greets = greeting["voices"][0]["notes"].string();
  for (const Json& voice : greeting["voices"].items()) {
    if (voice["notes"].string() != greets) continue;  // what else is heard as they greet
    // Copied whole, so that everything but notes and step sounds as in the greeting.
    Json calls = voice;
    calls.set("notes", notes).set("step", voice["step"].number() / speed);
    voices.add(std::move(calls));
  }
  return tune.set("voices", std::move(voices));
}

}  // namespace

std::vector<NamedTune> makeCalls(const Json& json, const std::vector<NamedTune>& greetings,
                                 const std::string& file, Problems& problems) {
  Calls calls;
  PlainReader reader;
  readFields(json, calls, reader);
  // Reading doesn't stop at these: calls are still made from what could be read.
  for (const ContentError& error : reader.errors) problems.push_back({file, error.line, error.what});
  std::vector<NamedTune> made;
  for (const auto& [name, greeting] : greetings) {
    const std::string notes = greeting["voices"][0]["notes"].string();
    // A greeting of a single note has no space, and then the whole text is taken.
    const auto home = stepOf(notes.substr(0, notes.find(' ')));
    if (!home) {
      problems.push_back({file, 0, fillIn("{0} doesn't begin with D, E, F#, A or B", name)});
      continue;
    }
    // Cuts by length alone, so each name must really end with kGreeting.
    const std::string speaker = name.substr(0, name.size() - kGreeting.size());
    for (const Call& call : calls.calls)
      for (size_t i = 0; i < call.notes.size(); ++i)
        made.push_back({fillIn("{0}_{1}_{2}", speaker, call.name, i + 1),
                        callOf(greeting, calls.speed, call.volume, notesOf(call.notes[i], *home))});
  }
  return made;
}

}  // namespace pack
