#include "engine/render/draw_target.h"

namespace engine {
REGISTER_CLASS(DrawTarget)
}  // namespace engine
