#pragma once
// FPatchSaveData: a list of the game's packages with their versions, as the patch server announces it and as
// the settings store remembers what this device has.
//
// Loading and parsing append: call Init() first.

#include <cstdint>
#include <string>
#include <vector>

#include "core/prelude.h"
#include "engine/text/json.h"

class FPatchSaveData {
 public:
  // The members' names are the keys of the settings store; those of the packages are followed by their place.
  NESTED_ENUM(PATCHSAVETYPE, int32_t, PATCHVERSION = 0, PACKAGECOUNT = 1, PACKAGE_NAME = 2,
              PACKAGE_VERSION = 3)

  struct PackageSaveData {
    std::string mName;
    int32_t mVersion = 0;
    int64_t mSize = 0;  // bytes; only the server tells
  };

  std::string mPatchVerstion;
  std::vector<PackageSaveData> mPackageList;

  void Init() { mPackageList.clear(); }
  // {"version": {"version": "12"}, "packages": [{"name": "ui", "version": 3, "size": 1024}]}
  // Anything that lacks one of the two changes nothing; nor does a list that names a package twice, or whose
  // sizes are no sizes.
  void ParseJson(const Json& json);

  // --- The settings store
  static bool IsPatchData();
  void LoadPatchData();
  void SavePatchData() const;
  static void SavePackageCount(int32_t count);
  static void SavePackage(int32_t index, std::string_view name, int32_t version);
  static void DeletePatchData();
};
