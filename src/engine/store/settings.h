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

// Says that what was set until now matters. Changes are written at every frame's end anyway; after a write
// that failed, a flush or the next change tries again.
void flush();

// Changes between its begin and end are written together or not at all, whatever asks in between and however
// many frames pass; batches may nest.
class Batch {
 public:
  Batch();
  ~Batch();
  Batch(const Batch&) = delete;
  Batch& operator=(const Batch&) = delete;
};

// --- For the program's start and end, not for game code
// Reads the file, which is made when it is missing, readable by its owner alone. A damaged one is put aside,
// and its last good copy takes its place. False, with a line in the log, when the file can't be used:
// everything is kept in memory then, as with an empty name. What the player has to know of this stands in
// settings_file.h.
bool open(const std::string& file);
void writeChanges();  // now, in one transaction; waits for no disk
void checkpoint();    // writeChanges and tidy the file, which may take a while; at scene switches and pauses
void close();         // with a checkpoint; the store is empty then

}  // namespace engine::settings
