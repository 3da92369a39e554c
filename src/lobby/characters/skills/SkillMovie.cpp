/*
 * Plays a skill's movie in a loop, with a placeholder whenever no movie is on. Show ends the old
 * loop before the player is dropped, because the loop in Play goes on using player_.
 */
#include "lobby/characters/skills/SkillMovie.h"

#include "core/FSaveData.h"
#include "core/util/scene_objects.h"

REGISTER_CLASS(SkillMovie)

void SkillMovie::Show(const std::string& movie) {
  stop("movie");
  Stop();
  if (!movie.empty()) restart("movie", Play(movie));
}

void SkillMovie::onHidden() {
  Super::onHidden();
  Stop();
}

void SkillMovie::Stop() {
  setActive(kMovieTex, false);
  if (kMovieTex) kMovieTex->setTexture(nullptr);
  player_ = nullptr;
  Utility::SetActive(kPlaceholder, true);
}

Routine SkillMovie::Play(std::string movie) {
  co_await nextFrame();  // the choice is seen before the file is read
  player_ = VideoPlayer::openFrom("movie", "Movie/Skill/" + movie);
  // The placeholder is still on here, so a movie that can't be opened leaves it standing.
  if (!player_ || !kMovieTex) co_return;
  kMovieTex->setTexture(player_->picture());
  setActive(kMovieTex, true);
  Utility::SetActive(kPlaceholder, false);
  for (;;) {
    // Read anew each round, so a changed volume counts from the next repeat.
    player_->volume = FSaveData::Instance()->GetSEVolume();
    player_->play();
    co_await seconds(player_->length());
  }
}
