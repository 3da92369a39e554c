/*
 * Swaps the outer blocks of a bundle, in memory or for a whole file read, changed and written
 * back, and the file's name decides whether that happens.
 */
#include "assets/vaskEncrypt.h"

#include <algorithm>

#include "engine/store/files.h"
#include "engine/text/text.h"

using namespace engine;

std::string vaskEncrypt::Encrypt(std::string bytes) {
  // With 32 bytes the two blocks just meet; with 31 they would overlap, which swap_ranges doesn't
  // allow.
  if (bytes.size() >= 2 * kBlock)
    std::swap_ranges(bytes.begin(), bytes.begin() + kBlock, bytes.end() - kBlock);
  return bytes;
}

bool vaskEncrypt::IsSystem(std::string_view bundleName) { return equalIgnoringCase(bundleName, "system"); }

bool vaskEncrypt::CreateEncryptFile(const std::string& input, const std::string& output) {
  std::optional<std::string> bytes = files::read(input);
  return bytes && files::write(output, Encrypt(std::move(*bytes)));
}

bool vaskEncrypt::CreateDecryptFile(const std::string& input, const std::string& output) {
  return CreateEncryptFile(input, output);
}

static bool holdsSystem(const std::string& file) {
  // Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole string is the name.
  return vaskEncrypt::IsSystem(file.substr(file.rfind('/') + 1));
}

std::optional<std::string> vaskEncrypt::GetDecryptFile(const std::string& file) {
  if (!holdsSystem(file)) return std::string(1, '\0');
  std::optional<std::string> bytes = files::read(file);
  return bytes ? std::optional(Decrypt(std::move(*bytes))) : std::nullopt;
}

bool vaskEncrypt::EncryptBundleFile(const std::string& file) {
  // Reading is finished before writing begins, so one path can serve as both.
  return !holdsSystem(file) || CreateEncryptFile(file, file);
}
