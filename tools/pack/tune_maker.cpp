#include "tune_maker.h"

#include <sndfile.h>

#include "engine/object/plain_reader.h"
#include "engine/text/text.h"
#include "loudness.h"

using namespace engine;

namespace pack {

namespace {

constexpr int32_t kRate = 44100;
constexpr double kTurn = 2 * 3.14159265358979;

struct Voice {
  std::string note;  // for people, as in all content
  std::string notes;
  float step = 0.25f;
  std::vector<float> tones = {1};
  std::vector<float> accents = {1};  // how strong the steps of a bar are
  float air = 0;                     // halftones
  float pluck = 0;                   // how hard each note is struck
  float volume = 1;
  float attack = 0.005f;
  float decay = 1;
  float release = 0.05f;
  float slide = 0;
  float pan = 0;
  FIELDS(note, notes, step, tones, accents, air, pluck, volume, attack, decay, release, slide, pan)
};

struct Echo {
  float delay = 0;
  float volume = 0;
  FIELDS(delay, volume)
};

// How long a place sounds on, and how loudly.
struct Room {
  float seconds = 0;
  float volume = 0;
  FIELDS(seconds, volume)
};

// Notes that voices play by its name.
struct Phrase {
  std::string name;
  std::string notes;
  FIELDS(name, notes)
};

struct Tune {
  std::string note;
  std::vector<Phrase> phrases;
  std::vector<Voice> voices;
  float volume = 0.7f;
  bool loop = false;
  Echo echo;
  Room room;
  FIELDS(note, phrases, voices, volume, loop, echo, room)
};

struct Note {
  double start = 0;  // seconds
  double length = 0;
  double pitch = 0;  // in halftones above the lowest C
  double strength = 1;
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

// One word for each step: phrases are written out, and within them those that stand before them.
std::vector<std::string> stepsOf(std::string_view notes, std::span<const Phrase> phrases) {
  std::vector<std::string> steps;
  for (std::string& word : split(notes, U' ')) {
    const auto phrase =
        std::find_if(phrases.begin(), phrases.end(), [&word](const Phrase& p) { return p.name == word; });
    if (phrase == phrases.end())
      steps.push_back(std::move(word));
    else
      for (std::string& step : stepsOf(phrase->notes, {phrases.begin(), phrase}))
        steps.push_back(std::move(step));
  }
  return steps;
}

// False, with `wrong` telling the one, for a note that there isn't. `end` gets the end of the last step.
bool readNotes(const Voice& voice, const std::vector<Phrase>& phrases, std::vector<Note>& notes, double& end,
               std::string& wrong) {
  size_t held = 0;  // notes of the last chord
  size_t number = 0;
  end = 0;
  for (const std::string& word : stepsOf(voice.notes, phrases)) {
    if (word.empty()) continue;
    const double strength = voice.accents.empty() ? 1 : voice.accents[number++ % voice.accents.size()];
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
        notes.push_back({end, voice.step, *pitch, strength});
        ++held;
      }
    }
    end += voice.step;
  }
  return true;
}

// Wind and blades have no tone, but all those around one: noise that is let through `width` halftones wide.
class Air {
 public:
  explicit Air(double width) {
    const double ratio = std::exp2(width / 12);
    damping_ = (ratio - 1) / std::sqrt(ratio);
  }
  double next(double frequency) {
    noise_ = noise_ * 1664525 + 1013904223;
    double sound = static_cast<double>(noise_) / 0x80000000u - 1;
    const double g = std::tan(kTurn / 2 * std::min(frequency / kRate, 0.45));
    for (Gate& gate : gates_) {
      const double band = (gate.band + g * (sound - gate.low)) / (1 + g * (g + damping_));
      const double low = gate.low + g * band;
      gate = {2 * band - gate.band, 2 * low - gate.low};
      sound = band * damping_;
    }
    return sound;
  }

 private:
  struct Gate {
    double band = 0, low = 0;
  };
  std::array<Gate, 2> gates_;
  double damping_;
  uint32_t noise_ = 1;
};

// One ear's part of a room: walls that throw the sound back again and again, softer and duller each time, and
// corners that scatter it.
class Reverberation {
 public:
  Reverberation(float seconds, size_t ear) {
    constexpr std::array<size_t, 6> kWalls = {1847, 1777, 1733, 1949, 2027, 2111};  // frames there and back
    constexpr std::array<size_t, 3> kCorners = {223, 557, 341};
    for (const size_t way : kWalls) {
      const size_t length = way + ear * 37;
      walls_.push_back({Line(length), std::pow(0.001f, static_cast<float>(length) / kRate / seconds)});
    }
    for (const size_t way : kCorners) corners_.emplace_back(way + ear * 11);
  }

  float next(float heard) {
    float sum = 0;
    for (Wall& wall : walls_) {
      const float back = wall.line.oldest();
      wall.dull += 0.65f * (back - wall.dull);
      wall.line.put(heard + wall.dull * wall.strength);
      sum += back;
    }
    sum /= static_cast<float>(walls_.size());
    for (Line& corner : corners_) {
      const float back = corner.oldest();
      const float in = sum + back / 2;
      corner.put(in);
      sum = back - in / 2;
    }
    return sum;
  }

 private:
  class Line {
   public:
    explicit Line(size_t length) : values_(length) {}
    float oldest() const { return values_[at_]; }
    void put(float value) {
      values_[at_] = value;
      if (++at_ == values_.size()) at_ = 0;
    }

   private:
    std::vector<float> values_;
    size_t at_ = 0;
  };
  struct Wall {
    Line line;
    float strength;
    float dull = 0;
  };
  std::vector<Wall> walls_;
  std::vector<Line> corners_;
};

class Recording {
 public:
  // What sounds on behind the end of a loop is heard at its beginning.
  Recording(double seconds, bool loop) : frames_(static_cast<size_t>(seconds * kRate)), loop_(loop) {}

  void play(const Note& note, const Voice& voice) {
    constexpr double kStroke = 0.03, kStrokeWidth = 20;  // seconds, halftones
    const double frequency = 440 * std::exp2((note.pitch - 57) / 12);
    const auto first = static_cast<size_t>(note.start * kRate);
    const auto count = static_cast<size_t>((note.length + voice.release) * kRate);
    const double fadeOfFrame = std::exp(-1 / (voice.decay * kRate));
    double phase = 0;
    double fade = 1;
    Air air(voice.air);
    Air stroke(kStrokeWidth);
    for (size_t i = 0; i < count; ++i) {
      const double t = static_cast<double>(i) / kRate;
      const double slide =
          voice.slide == 0 ? 1 : std::exp2(voice.slide * std::min(t / note.length, 1.0) / 12);
      phase += frequency * slide / kRate;
      fade *= fadeOfFrame;
      // Higher tones die away sooner, as those of strings and bells do. Each follows from the two below it.
      double value = 0, below = 0, tone = std::sin(kTurn * phase), strength = fade;
      const double twoCosines = 2 * std::cos(kTurn * phase);
      for (const float share : voice.tones) {
        value += share * tone * strength;
        below = std::exchange(tone, twoCosines * tone - below);
        strength *= fade;
      }
      if (voice.air > 0) value = air.next(frequency * slide) * fade;
      if (voice.pluck > 0 && t < kStroke)
        value += voice.pluck * stroke.next(std::min(frequency * 8, 8000.0)) * std::pow(1 - t / kStroke, 4);
      const double swell = std::min(t / std::max(voice.attack, 1e-4f), 1.0);
      const double fall = std::min((note.length + voice.release - t) / std::max(voice.release, 1e-4f), 1.0);
      value *= voice.volume * note.strength * swell * fall;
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

  void addRoom(const Room& room) {
    if (room.volume <= 0 || room.seconds <= 0) return;
    const std::vector<Frame> dry = frames_;
    // A loop begins in a room that still sounds of its end.
    const size_t lead = loop_ ? std::min(static_cast<size_t>(room.seconds * kRate), dry.size()) : 0;
    Reverberation left(room.seconds, 0), right(room.seconds, 1);
    for (size_t i = 0; i < lead + dry.size(); ++i) {
      const size_t place = (dry.size() - lead + i) % dry.size();
      const auto middle = static_cast<float>(dry[place].left + dry[place].right) / 2;
      const Frame heard{left.next(middle), right.next(middle)};
      if (i < lead) continue;
      frames_[place].left += heard.left * room.volume;
      frames_[place].right += heard.right * room.volume;
    }
  }

  // So loud to ears, whatever it is made of: a loop as a whole, another sound in its loudest moment. The
  // highest peaks give way.
  std::vector<float> at(float volume) const {
    std::vector<float> values;
    for (const Frame& frame : frames_)
      for (const double value : {frame.left, frame.right}) values.push_back(static_cast<float>(value));
    if (!loop_) endSoftly(values);
    const Loudness loudness = loudnessOf(values, kRate);
    if (volume <= 0) return std::vector<float>(values.size());
    const double gain = volume * std::pow(10, (kLoudest - (loop_ ? loudness.whole : loudness.loudest)) / 20);
    // Ten blows may fall together: a single one has no high peak of its own.
    const double highest = loop_ ? kHighest : std::min(kHighest, volume * kHighestBlow);
    for (float& value : values) value = withoutPeak(value * gain, highest);
    return values;
  }

 private:
  static constexpr double kLoudest = -14;                        // LUFS, at a volume of 1
  static constexpr double kHighest = 0.89, kHighestBlow = 0.71;  // of full scale, the latter at a volume of 1

  // What can't be heard any more is left out, and the last moment fades.
  static void endSoftly(std::vector<float>& values) {
    constexpr float kUnheard = 0.001f;  // of the loudest
    constexpr size_t kFade = kRate / 100 * 2;
    float peak = 0;
    for (const float value : values) peak = std::max(peak, std::abs(value));
    size_t end = values.size();
    while (end > 2 && std::abs(values[end - 1]) <= peak * kUnheard) --end;
    values.resize(std::min((end + 1) / 2 * 2 + kFade, values.size()));
    const size_t fade = std::min(kFade, values.size());
    for (size_t i = 0; i < fade; ++i)
      values[values.size() - 1 - i] *= static_cast<float>(i / 2) / static_cast<float>(fade / 2);
  }

  // Bends what would go higher, and leaves what is much lower as it is.
  static float withoutPeak(double value, double highest) {
    const double straight = highest * 0.56, room = highest - straight;
    const double over = (std::abs(value) - straight) / room;
    return static_cast<float>(over <= 0 ? value : std::copysign(straight + room * std::tanh(over), value));
  }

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
    if (!readNotes(voice, tune.phrases, notes[i], end, wrong)) {
      problems.push_back(
          {file, json["voices"][i]["notes"].line(), fillIn("there is no note \"{0}\"", wrong)});
      return {};
    }
    length = std::max(length, end + (tune.loop ? 0 : voice.release));
  }
  if (length <= 0) {
    problems.push_back({file, json.line(), "has no notes"});
    return {};
  }

  if (!tune.loop) length += tune.echo.delay * 4 + tune.room.seconds;
  Recording recording(length, tune.loop);
  for (size_t i = 0; i < notes.size(); ++i)
    for (const Note& note : notes[i]) recording.play(note, tune.voices[i]);
  recording.addEchoes(tune.echo);
  recording.addRoom(tune.room);
  return flac(recording.at(tune.volume));
}

}  // namespace pack
