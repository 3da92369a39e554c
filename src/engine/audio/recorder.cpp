/*
 * Writes the engine's mix into a sound file instead of playing it. start() uses up the request,
 * opens the file at its end and puts the loudspeaker into memory; each step() then renders and
 * appends as many frames as the clock has moved on. Notes take their time from the same count of
 * frames, so they match the sound.
 */
#include "engine/audio/recorder.h"

#include <sndfile.h>

#include <fstream>

#include "engine/audio/loudspeaker.h"
#include "engine/base/log.h"
#include "engine/text/format.h"
#include "engine/time/time.h"

namespace engine::recorder {

namespace {

constexpr int32_t kRate = 44100;

std::string asked;

struct Tape {
  SNDFILE* file = nullptr;
  std::ofstream notes;
  int64_t before = 0;  // frames of the program before a restart
  int64_t written = 0;
} tape;

}  // namespace

void askFor(const std::string& file) { asked = file; }

bool start() {
  if (asked.empty()) return false;
  const std::string file = std::exchange(asked, {});
  SF_INFO form{.samplerate = kRate, .channels = 2, .format = SF_FORMAT_WAV | SF_FORMAT_FLOAT};
  tape.file = sf_open(file.c_str(), SFM_RDWR, &form);
  if (!tape.file) {
    log::warn("{0} can't be recorded to: {1}", file, sf_strerror(nullptr));
    return false;
  }
  sf_command(tape.file, SFC_SET_UPDATE_HEADER_AUTO, nullptr, SF_TRUE);  // a restart ends the program at once
  // The length so far: 0 for a new file, else where the earlier run ended.
  tape.before = sf_seek(tape.file, 0, SEEK_END);
  tape.notes.open(file + ".txt", std::ios::app);
  loudspeaker::openInMemory(kRate);
  return true;
}

void step() {
  // Counted from the whole time, not frame by frame, so rounding doesn't add up. After a sixtieth
  // of a second it is 735.
  const auto until = static_cast<int64_t>(time::unscaledNow() * kRate);
  if (!tape.file || until <= tape.written) return;
  const std::vector<float> heard = loudspeaker::render(until - tape.written);
  sf_writef_float(tape.file, heard.data(), until - tape.written);
  tape.written = until;
}

void note(std::string_view what) {
  // std::endl flushes each line, so it is in the file even if the program ends abruptly.
  if (tape.file)
    tape.notes << fillIn("{0:0.000} {1}", static_cast<double>(tape.before + tape.written) / kRate, what)
               << std::endl;
}

bool isOn() { return tape.file != nullptr; }

void stop() {
  if (tape.file) sf_close(tape.file);
  tape = {};
}

}  // namespace engine::recorder
