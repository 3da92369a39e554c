/*
 * Gives pack tests a scratch folder that starts empty. A test writes files below "content", runs
 * the packer over them, then reads the problems as one text or opens a packed bundle from "out".
 * Each call of problems() packs again, so files written or erased since the last call count.
 */
#pragma once
// A folder with content that a test writes and packs.

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "../../../tools/pack/packer.h"
#include "engine/asset/assets.h"
#include "engine/asset/bundle.h"

namespace engine {

class Packing : public testing::Test {
 protected:
  // What a broken-off run left behind would otherwise be packed along.
  Packing() : folder_(std::filesystem::path(testing::TempDir()) / "packing") { clear(); }
  // Assets are closed before the folder they may come from is removed.
  ~Packing() override {
    assets::closeAll();
    clear();
  }

  void write(const std::string& file, const std::string& text) {
    std::filesystem::create_directories((folder_ / "content" / file).parent_path());
    std::ofstream(folder_ / "content" / file, std::ios::binary) << text;
  }
  void erase(const std::string& file) { std::filesystem::remove_all(folder_ / "content" / file); }

  pack::Outcome pack() {
    return pack::pack({.content = folder_ / "content", .output = folder_ / "out", .screens = screens_});
  }
  std::string problems() {
    std::string all;
    for (const pack::Problem& problem : pack().problems) all += problem.text() + "\n";
    return all;
  }
  std::unique_ptr<Bundle> bundle(const std::string& name) { return Bundle::open(folder_ / "out" / name); }

  std::filesystem::path folder_;
  std::vector<const ClassInfo*> screens_;

 private:
  void clear() { std::filesystem::remove_all(folder_); }
};

}  // namespace engine
