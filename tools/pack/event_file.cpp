/*
 * Writes clips and their events into the bytes of the two event files. The transfer functions of
 * the field structs name the fields in order, and File or Text takes them: File appends binary
 * values, Text makes one comma-separated text of a projectile, effect, sound or voice. These texts
 * are made first and then handed to the transfer of their event.
 */
#include "event_file.h"

#include <charconv>

using namespace engine;

namespace pack {

namespace {

// The shortest text that reads as the same number.
std::string textOf(float value) {
  char text[32];
  // to_chars writes no closing zero, so the pointer that it returns marks the end.
  return {text, std::to_chars(text, std::end(text), value).ptr};
}
// Bars, because commas already part the fields of a Text: (1, 0.5, -2) gives "1|0.5|-2".
std::string textOf(const Vec3& v) { return textOf(v.x) + '|' + textOf(v.y) + '|' + textOf(v.z); }
std::string textOf(const Color& color) {
  std::string text = "#";
  // Two hex digits a channel, clamped and rounded: 0.5 gives 128, written "80".
  for (const float part : {color.r, color.g, color.b, color.a})
    for (const int32_t digit :
         {toInt(clamp01(part) * 255 + 0.5f) / 16, toInt(clamp01(part) * 255 + 0.5f) % 16})
      text += "0123456789ABCDEF"[digit];
  return text;
}

class File {
 public:
  static constexpr int32_t version = aniEvents::kVersion;
  std::string bytes;

  template <class... Fields>
  void operator()(const Fields&... fields) {
    (put(fields), ...);
  }
  void name(std::string text) {
    // The field has a fixed size: shorter names are filled up with zero bytes, longer ones are
    // cut.
    text.resize(aniEvents::kNameSize);
    bytes += text;
  }
  void texts(int32_t, const std::vector<std::string>& list) {
    // Writes the texts without their count, unlike put for a list, which writes the count first.
    for (const std::string& text : list) put(text);
  }

 private:
  template <class T>
  void put(const T& value) {
    // The memory of the value is copied as it is, so a size_t must be cast to int32_t first or
    // this doesn't compile.
    static_assert(sizeof value == 4 || std::is_same_v<T, bool>);
    bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
  }
  void put(const std::string& text) {
    // The length in bytes stands in front, and no zero byte follows.
    put(static_cast<int32_t>(text.size()));
    bytes += text;
  }
  void put(const Vec3& v) { put(textOf(v)); }
  void put(const Color& color) { put(textOf(color)); }
  void put(const std::vector<std::string>& list) {
    put(static_cast<int32_t>(list.size()));
    texts(0, list);
  }
};

// One thing of an event, as a text with commas.
class Text {
 public:
  explicit Text(size_t parts) : parts(parts) {}
  const size_t parts;
  std::string text;

  template <class... Fields>
  void operator()(const Fields&... fields) {
    ((text += text.empty() ? "" : ",", put(fields)), ...);
  }

 private:
  void put(const std::string& part) { text += part; }
  void put(bool value) { text += value ? "True" : "False"; }
  void put(int32_t value) { text += std::to_string(value); }
  void put(float value) { text += textOf(value); }
  void put(const Vec3& value) { text += textOf(value); }
  template <NamedEnum E>
  void put(E value) {
    put(toNumber(value));
  }
};

template <class Record, class... Rest>
std::vector<std::string> textsOf(const std::vector<Record>& records, const Rest&... rest) {
  std::vector<std::string> texts;
  for (const Record& record : records) {
    Text text(Record::kParts);
    Record::transfer(text, record, rest...);
    texts.push_back(std::move(text.text));
  }
  return texts;
}

void putClip(File& file, AniClipFields clip, size_t events) {
  // The number of events is a parameter, since the sound file has fewer of them than the clip when
  // events are silent or merged.
  file(aniEvents::kClipSize);
  AniClipFields::transfer(file, clip);
  file(static_cast<int32_t>(events));
}

// What sounds at one frame is one event, since a later one would take the place of the first.
std::vector<UnitEvent> soundsOf(const UnitClip& clip) {
  std::vector<UnitEvent> found;
  for (const UnitEvent& event : clip.events) {
    if (event.sounds.empty() && event.voices.empty()) continue;
    // Relies on events sorted by frame, as only the last one found is compared. Frames 12,
    // 12.00005 and 15 give two events; the first keeps its other fields and gains the sounds and
    // voices of the second.
    if (found.empty() || event.frame - found.back().frame > 1e-4f) {
      found.push_back(event);
      continue;
    }
    UnitEvent& last = found.back();
    last.sounds.insert(last.sounds.end(), event.sounds.begin(), event.sounds.end());
    last.voices.insert(last.voices.end(), event.voices.begin(), event.voices.end());
  }
  return found;
}

}  // namespace

std::string eventBytes(const std::vector<UnitClip>& clips) {
  File file;
  file(aniEvents::kVersion, static_cast<int32_t>(clips.size()));
  for (const UnitClip& clip : clips) {
    putClip(file, clip, clip.events.size());
    for (const UnitEvent& event : clip.events) {
      std::vector<std::string> projectiles = textsOf(event.projectiles, event),
                               effects = textsOf(event.effects);
      AniEventFields::transfer(file, event, projectiles, effects);
    }
  }
  return std::move(file.bytes);
}

std::string soundBytes(const std::vector<UnitClip>& clips) {
  File file;
  file(aniEvents::kVersion, static_cast<int32_t>(clips.size()));
  for (const UnitClip& clip : clips) {
    const std::vector<UnitEvent> events = soundsOf(clip);
    putClip(file, clip, events.size());
    for (const UnitEvent& event : events) {
      std::vector<std::string> sounds = textsOf(event.sounds), voices = textsOf(event.voices);
      AniSoundsFields::transfer(file, event, sounds, voices);
    }
  }
  return std::move(file.bytes);
}

}  // namespace pack
