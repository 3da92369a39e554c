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

// In the tutorial's fights the hero can't fall.
inline void endTutorial() {
  constexpr int32_t kEnd = 11;
  GameInfo::Instance()->UserData->SetTutorial(kEnd, 1);
  GameInfo::Instance()->UserData->TutorialFlag = -1;
}

class RunningScene {
 public:
  // New players are led by the tutorial and have little; others have one of everything.
  explicit RunningScene(const char* scene, bool isNewPlayer = false)
      : program_(nullptr, {{"m_Network", "false"}, {"_Tutorial", isNewPlayer ? "true" : "false"}}) {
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
  engine::Program program_;
};

class Battle : RunningScene {
 public:
  Battle() : RunningScene("BattleTest") {}
};
