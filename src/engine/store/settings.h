#pragma once
// The device's key-value settings store: options, markers, resume data, the offline account.
//
// Values are typed: 32-bit integer, float or text. An integer reads as a float and the other way round; any
// other mismatch reads as the default. Reads and writes are free of disk access: changed keys are written
// together, once a frame at the most, and a killed process loses nothing that was written.

#include <cstdint>
#include <string>
#include <string_view>

namespace engine::settings {

bool has(std::string_view key);
int32_t getInt(std::string_view key, int32_t fallback = 0);
float getFloat(std::string_view key, float fallback = 0);
std::string getText(std::string_view key, std::string_view fallback = {});

void setInt(std::string_view key, int32_t value);
void setFloat(std::string_view key, float value);
void setText(std::string_view key, std::string_view value);
void erase(std::string_view key);
void eraseAll();

// Asks for a write at the end of this frame. Changes between begin and end are written together or not at
// all, whatever asks in between; pairs may nest.
void flush();
class Batch {
 public:
  Batch();
  ~Batch();
  Batch(const Batch&) = delete;
  Batch& operator=(const Batch&) = delete;
};

// --- For the program's start and end, not for game code
// Opens the file, readable by its owner alone. A damaged file is put aside and the store starts empty.
// An empty path keeps everything in memory.
void open(const std::string& file);
void writeChanges();  // now, in one transaction
void checkpoint();    // writeChanges and tidy the file; at scene switches and pauses
void close();

}  // namespace engine::settings
