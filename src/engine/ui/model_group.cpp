/*
 * Has the model painter set its object apart from creation until destruction.
 */
#include "engine/ui/model_group.h"

#include "engine/model/model_painter.h"

namespace engine {

REGISTER_CLASS(ModelGroup)

void ModelGroup::onCreated() { modelPainter::setApart(*object(), true); }
void ModelGroup::onDestroyed() { modelPainter::setApart(*object(), false); }

}  // namespace engine
