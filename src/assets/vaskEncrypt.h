#pragma once
// vaskEncrypt: the form in which the bundle "system" is stored wherever it lies: its first and its last block
// have changed places. That keeps curious hands from opening it and protects nothing.
//
// Doing it twice gives the bundle back. Bytes shorter than two blocks are no bundle and stay as they are.

#include <optional>
#include <string>
#include <string_view>

struct vaskEncrypt {
  static constexpr size_t kBlock = 16;  // the packer and every client must agree on it

  static std::string Encrypt(std::string bytes);
  static std::string Decrypt(std::string bytes) { return Encrypt(std::move(bytes)); }
  static std::string GetDecryptBytes(std::string bytes) { return Decrypt(std::move(bytes)); }

  static bool IsSystem(std::string_view bundleName);  // in any letter case

  // --- Whole files; false or nothing when one can't be read or written
  static bool CreateEncryptFile(const std::string& input, const std::string& output);
  static bool CreateDecryptFile(const std::string& input, const std::string& output);
  // The bytes of the bundle "system", as they were before; a single zero byte for any other file.
  static std::optional<std::string> GetDecryptFile(const std::string& file);
  // Scrambles a packed bundle in its place when it is "system", and leaves any other alone.
  static bool EncryptBundleFile(const std::string& file);
};
