#include "tune_maker.h"

#include <sndfile.h>

#include "engine/object/plain_reader.h"
#include "engine/text/text.h"

using namespace engine;

namespace pack {

namespace {

constexpr int32_t kRate = 44100;
constexpr double kTurn = 2 * 3.14159265358979;

struct Voice {
  std::string notes;
  float step = 0.25f;
  std::vector<float> tones = {1};
  float volume = 1;
  float attack = 0.005f;
  float decay = 1;
  float release = 0.05f;
  float slide = 0;
  float pan = 0;
  FIELDS(notes, step, tones, volume, attack, decay, release, slide, pan)
};

struct Echo {
  float delay = 0;
  float volume = 0;
  FIELDS(delay, volume)
};

struct Tune {
  std::vector<Voice> voices;
  float volume = 0.7f;
  bool loop = false;
  Echo echo;
  FIELDS(voices, volume, loop, echo)
};

struct Note {
  double start = 0;  // seconds
  double length = 0;
  double pitch = 0;  // in halftones above the lowest C
};

// "C4", "F#3", "Bb5".
std::optional<double> pitchOf(std::string_view name) {
  constexpr std::string_view kLetters = "C D EF G A B";
  const size_t letter = name.empty() || name[0] == ' ' ? std::string_view::npos : kLetters.find(name[0]);
  if (letter == std::string_view::npos) return std::nullopt;
  name.remove_prefix(1);
  const int32_t shift = name.starts_with('#') ? 1 : name.starts_with('b') ? -1 : 0;
  if (shift != 0) name.remove_prefix(1);
  if (name.size() != 1 || name[0] < '0' || name[0] > '8') return std::nullopt;
  return static_cast<double>(letter) + shift + 12 * (name[0] - '0');
}

// False, with `wrong` telling the one, for a note that there isn't. `end` gets the end of the last step.
bool readNotes(const Voice& voice, std::vector<Note>& notes, double& end, std::string& wrong) {
  size_t held = 0;  // notes of the last chord
  end = 0;
  for (const std::string& word : split(voice.notes, U' ')) {
    if (word.empty()) continue;
    if (word == "-") {
      for (size_t i = notes.size() - held; i < notes.size(); ++i) notes[i].length += voice.step;
    } else {
      held = 0;
      for (const std::string& name : word == "." ? std::vector<std::string>() : split(word, U'+')) {
        const auto pitch = pitchOf(name);
        if (!pitch) {
          wrong = name;
          return false;
        }
        notes.push_back({end, voice.step, *pitch});
        ++held;
      }
    }
    end += voice.step;
  }
  return true;
}

class Recording {
 public:
  // What sounds on behind the end of a loop is heard at its beginning.
  Recording(double seconds, bool loop) : frames_(static_cast<size_t>(seconds * kRate)), loop_(loop) {}

  void play(const Note& note, const Voice& voice) {
    const double frequency = 440 * std::exp2((note.pitch - 57) / 12);
    const auto first = static_cast<size_t>(note.start * kRate);
    const auto count = static_cast<size_t>((note.length + voice.release) * kRate);
    double phase = 0;
    for (size_t i = 0; i < count; ++i) {
      const double t = static_cast<double>(i) / kRate;
      phase += frequency * std::exp2(voice.slide * std::min(t / note.length, 1.0) / 12) / kRate;
      double value = 0;
      // Higher tones die away sooner, as those of strings and bells do.
      for (size_t tone = 1; tone <= voice.tones.size(); ++tone)
        value += voice.tones[tone - 1] * std::sin(kTurn * phase * tone) * std::exp(-t * tone / voice.decay);
      const double swell = std::min(t / std::max(voice.attack, 1e-4f), 1.0);
      const double fall = std::min((note.length + voice.release - t) / std::max(voice.release, 1e-4f), 1.0);
      value *= voice.volume * swell * fall;
      add(first + i, {value * std::min(1 - voice.pan, 1.0f), value * std::min(1 + voice.pan, 1.0f)});
    }
  }

  // Each comes from the other side and is weaker than the one before.
  void addEchoes(const Echo& echo) {
    const std::vector<Frame> dry = frames_;
    const auto delay = static_cast<size_t>(echo.delay * kRate);
    float volume = echo.volume;
    for (size_t round = 1; volume > 0.01f; ++round, volume *= std::min(echo.volume, 0.9f))
      for (size_t i = 0; i < dry.size(); ++i) {
        const Frame heard{dry[i].left * volume, dry[i].right * volume};
        add(i + round * delay, round % 2 == 0 ? heard : Frame{heard.right, heard.left});
      }
  }

  std::vector<float> at(float volume) const {
    double peak = 1e-6;
    for (const Frame& frame : frames_) peak = std::max({peak, std::abs(frame.left), std::abs(frame.right)});
    std::vector<float> values;
    for (const Frame& frame : frames_)
      for (const double value : {frame.left, frame.right})
        values.push_back(static_cast<float>(value / peak * volume));
    return values;
  }

 private:
  struct Frame {
    double left = 0;
    double right = 0;
  };
  void add(size_t place, const Frame& frame) {
    if (place >= frames_.size() && !loop_) return;
    Frame& to = frames_[place % frames_.size()];
    to.left += frame.left;
    to.right += frame.right;
  }

  std::vector<Frame> frames_;
  bool loop_;
};

// --- The file

struct Target {
  std::string bytes;
  size_t at = 0;

  static Target& of(void* user) { return *static_cast<Target*>(user); }
  static sf_count_t size(void* user) { return static_cast<sf_count_t>(of(user).bytes.size()); }
  static sf_count_t tell(void* user) { return static_cast<sf_count_t>(of(user).at); }
  static sf_count_t seek(sf_count_t offset, int whence, void* user) {
    const sf_count_t from = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? tell(user) : size(user);
    return static_cast<sf_count_t>(of(user).at = static_cast<size_t>(from + offset));
  }
  static sf_count_t write(const void* from, sf_count_t count, void* user) {
    Target& self = of(user);
    const std::string_view written(static_cast<const char*>(from), static_cast<size_t>(count));
    self.bytes.replace(self.at, written.size(), written);
    self.at += written.size();
    return count;
  }
};

std::string flac(const std::vector<float>& values) {
  Target target;
  SF_VIRTUAL_IO io{Target::size, Target::seek, nullptr, Target::write, Target::tell};
  SF_INFO info{.samplerate = kRate, .channels = 2, .format = SF_FORMAT_FLAC | SF_FORMAT_PCM_16};
  SNDFILE* file = sf_open_virtual(&io, SFM_WRITE, &info, &target);
  if (!file) return {};
  sf_writef_float(file, values.data(), static_cast<sf_count_t>(values.size() / 2));
  sf_close(file);
  return target.bytes;
}

}  // namespace

std::string makeTune(const Json& json, const std::string& file, Problems& problems) {
  Tune tune;
  PlainReader reader;
  readFields(json, tune, reader);
  for (const ContentError& error : reader.errors) problems.push_back({file, error.line, error.what});
  if (!reader.errors.empty()) return {};

  std::vector<std::vector<Note>> notes(tune.voices.size());
  double length = 0;
  for (size_t i = 0; i < notes.size(); ++i) {
    const Voice& voice = tune.voices[i];
    double end = 0;
    std::string wrong;
    if (voice.step <= 0) {
      problems.push_back({file, json["voices"][i].line(), "a step must be longer than 0"});
      return {};
    }
    if (!readNotes(voice, notes[i], end, wrong)) {
      problems.push_back(
          {file, json["voices"][i]["notes"].line(), format("there is no note \"{0}\"", wrong)});
      return {};
    }
    length = std::max(length, end + (tune.loop ? 0 : voice.release));
  }
  if (length <= 0) {
    problems.push_back({file, json.line(), "has no notes"});
    return {};
  }

  Recording recording(tune.loop ? length : length + tune.echo.delay * 4, tune.loop);
  for (size_t i = 0; i < notes.size(); ++i)
    for (const Note& note : notes[i]) recording.play(note, tune.voices[i]);
  recording.addEchoes(tune.echo);
  return flac(recording.at(tune.volume));
}

}  // namespace pack
