/*
 * Lets simulated time pass for a particle emitter and checks what it draws by the number of draw
 * calls, the covered area and the box around them. The emitter belongs to a particle system, whose
 * duration, looping and activity decide when particles come.
 */
#include "engine/ui/particle_emitter.h"

#include "engine/render/particles.h"
#include "engine/time/time.h"
#include "support/drawn_shapes.h"
#include "support/ui_fixture.h"

namespace engine {
namespace {

class Particles : public UITest {
 protected:
  void SetUp() override {
    UITest::SetUp();
    system = add<ParticleSystem>("Effect");
    emitter = add<ParticleEmitter>("Sparks", system);
    emitter->lifetime = 0.5f;
    emitter->variety = 0;
    emitter->speed = 100;
    emitter->size = emitter->endSize = 10;
  }
  DrawnShapes drawn() const {
    DrawnShapes shapes;
    emitter->draw(shapes, {});
    return shapes;
  }
  static void wait(float seconds) {
    // Stopping at half a frame keeps rounding from adding one: 0.4 makes 20 frames.
    for (; seconds > 0.01f; seconds -= 0.02f) frame(0.02f);
  }

  Ref<ParticleSystem> system;
  Ref<ParticleEmitter> emitter;
};

TEST_F(Particles, FlyApartAndVanish) {
  emitter->burst = 12;
  EXPECT_EQ(drawn().calls, 12);
  EXPECT_FLOAT_EQ(drawn().area(), 1200);
  EXPECT_NEAR(drawn().box().width, 10, 0.01f);
  wait(0.4f);
  EXPECT_EQ(drawn().box(), drawn().box()) << "the same however often it is drawn";
  EXPECT_GT(drawn().box().width, 40);
  // In 0.4 s at speed 100 a particle gets 40 away, so two opposite ones of size 10 span at most
  // 90.
  EXPECT_LE(drawn().box().width, 90.1f);
  wait(0.2f);
  EXPECT_EQ(drawn().calls, 0);

  // Shown again, it begins again.
  system->object()->setActive(false);
  system->object()->setActive(true);
  EXPECT_EQ(drawn().calls, 12);
}

TEST_F(Particles, KeepComingForAsLongAsTheirSystemLasts) {
  emitter->rate = 100;
  system->duration = 0.3f;
  wait(0.3f);
  EXPECT_NEAR(drawn().calls, 31, 1);
  wait(0.3f);
  // Of those born up to 0.3, the ones since 0.1 are still alive.
  EXPECT_NEAR(drawn().calls, 20, 2);
  wait(0.3f);
  EXPECT_EQ(drawn().calls, 0);

  system->loop = true;
  emitter->burst = 5;
  system->play();
  wait(100 * 0.3f);
  // 100 a second for 0.5 s are 50, and two bursts of 5 fall within a lifetime.
  EXPECT_NEAR(drawn().calls, 50 + 10, 6);
}

}  // namespace
}  // namespace engine
