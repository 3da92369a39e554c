#pragma once
// The program in any scene, or in a fight of the developers, without a server, run by a benchmark frame by
// frame.

#include "battle/world/WorldStage.h"
#include "bench/running_program.h"
#include "engine/asset/assets.h"
#include "engine/ui/font.h"
#include "lobby/shell/GameScreens.h"
#include "offline/NetLocalSvr.h"

inline void frames(int32_t count) {
  for (int32_t i = 0; i < count; ++i) engine::program::frame(engine::kFixedFrame);
}

class RunningScene {
 public:
  explicit RunningScene(const char* scene) {
    const auto content = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content";
    for (const auto& file : std::filesystem::directory_iterator(content)) {
      const std::string name = file.path().filename();
      if (file.is_regular_file() && name != "builtin" && !name.starts_with('.'))
        engine::assets::open(name, engine::Bundle::open(file.path()));
    }
    Font::setStandard(engine::assets::loadBuiltIn<Font>("ENG"));
    GameScreens::Connect();
    WorldStage::TellStory = nullptr;  // there is nobody to read
    NetLocalSvr::Instance();          // the account is on this device
    engine::scenes::load(scene);
    frames(60);
  }

 private:
  engine::Program program_{nullptr, {{"m_Network", "false"}, {"_Tutorial", "false"}}};
};

class Battle : RunningScene {
 public:
  Battle() : RunningScene("BattleTest") {}
};
