#pragma once
// ModelGroup: the place of models in the interface. All that lies below it is drawn in its turn among the
// widgets, with depths of its own: queues and distances don't reach out of it, and no z cuts anything off.
//
// It is as large as the part of the screen that its models may appear in, and can't be touched itself.

#include "engine/ui/widget.h"

namespace engine {

class ModelGroup final : public Widget {
  CLASS(ModelGroup, Widget)
  void onCreated() override;
  void onDestroyed() override;
};

}  // namespace engine
