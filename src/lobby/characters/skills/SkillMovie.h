#pragma once
// SkillMovie: shows a skill in use, again and again, for as long as it is seen. Where there is no movie, a
// picture stands in its place.

#include "core/prelude.h"
#include "engine/render/video_player.h"
#include "engine/ui/sprite.h"

class SkillMovie : public Component {
  CLASS(SkillMovie, Component)

  Ref<Picture> kMovieTex;
  Ref<SceneObject> kPlaceholder;
  FIELDS(kMovieTex, kPlaceholder)

  void Show(const std::string& movie);  // by its name; empty for none
  void onHidden() override;

 private:
  Routine Play(std::string movie);
  void Stop();

  std::unique_ptr<VideoPlayer> player_;
};
