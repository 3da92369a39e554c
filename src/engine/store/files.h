#pragma once
// Small files of the program's own, each written whole or not at all. Deleting, renaming and listing are
// std::filesystem's.

#include <optional>
#include <string>
#include <string_view>

namespace engine::files {

enum class Readers { Anyone, Owner };

std::optional<std::string> read(const std::string& file);  // none when it can't be read
// Whatever happens meanwhile, the file is either the old or the new one. False, with a line in the log, when
// it can't be written.
bool write(const std::string& file, std::string_view bytes, Readers readers = Readers::Anyone);
// Waits until the disk has all of the file, so that renaming it over another one is safe.
bool flush(const std::string& file);

}  // namespace engine::files
