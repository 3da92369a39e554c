/*
 * Brings a made-up hero into the test's fight. It writes a template with the wanted class, actions
 * and bones as JSON, opens it as a bundle, adds a character row and lets the game's own factory
 * create the player from that row.
 */
#include "support/hero_moves.h"

#include "battle/world/factory.h"
#include "engine/asset/bundle.h"

Player* HeroTest::enterAs(const std::string& kind, const std::vector<std::string>& actions,
                          const std::string& bones) {
  constexpr int32_t kId = 30;
  std::string all;
  // Each action brings its own comma, since it follows CostumeUnit in the component list. Without
  // actions the list simply ends there.
  for (const std::string& action : actions) all += R"(, {"class": ")" + action + R"("})";
  BundleWriter writer;
  writer.add("template", "Hero_G",
             R"({"name": "Fighter_G", "layer": 8, "components": [{"class": ")" + kind + R"("},
        {"class": "CapsuleCollider", "radius": 0.4, "height": 1.8, "center": [0, 0.9, 0]},
        {"class": "RigidBody"}, {"class": "CmptMovement"}, {"class": "CmptRotateByDirection"},
        {"class": "CmptJump", "m_jumpPower": 6}, {"class": "CostumeUnit"})" +
                 all + R"(],
        "children": [{"name": "Model", "components": [{"class": "Animator"}, {"class": "AniEvent"}],
                      "children": [)" +
                 bones + "]}]}",
             false);
  assets::open("update", Bundle::openBytes(writer.bytes()));
  row(table->Characters, kId) = {.ID = kId, .Model = "Test/Hero", .MoveSpeed = 4, .HP = 1000, .ATK = 100};
  Player* player = GameSupport::CreatePlayer(*table->FindCharacter(kId));
  world->Player = player;
  // The same 1000 as HP in the row, so the hero starts with full health.
  player->curHp = player->maxHp = 1000;
  play(0.2f);
  return player;
}
