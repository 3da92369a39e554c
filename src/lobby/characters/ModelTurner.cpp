/*
 * Turns the model on the stage by sideways drags about its upright axis; each drag also sets the
 * other two angles to zero.
 */
#include "lobby/characters/ModelTurner.h"

#include "lobby/characters/RenderTargetChar.h"

REGISTER_CLASS(ModelTurner)

void ModelTurner::onDrag(Vec2 delta) {
  const auto* stage = RenderTargetChar::Instance();
  const Unit* model = stage ? stage->Model() : nullptr;
  if (!model) return;
  const float yaw = model->object()->rotation().toEuler().y;
  // A drag of 6 units in a frame of 0.02 seconds at speed 10 turns it by 1.2 degrees.
  model->object()->setRotation(Quat::euler({0, yaw - delta.x * rotSpeed * time::delta(), 0}));
}
