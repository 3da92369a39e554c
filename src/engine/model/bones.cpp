/*
 * Searches a figure depth first and puts off children that have an Animator, so that the figure's
 * own bones are found before those of what it carries.
 */
#include "engine/model/bones.h"

#include "engine/model/animator.h"

namespace engine {

static const SceneObject* search(const SceneObject& from, std::string_view name,
                                 std::vector<const SceneObject*>& carried) {
  if (from.name == name) return &from;
  for (size_t i = 0; i < from.childCount(); ++i) {
    const SceneObject& child = *from.childAt(i);
    // The name of a carried figure counts here already; only its inside waits.
    if (child.name == name) return &child;
    if (child.get<Animator>())
      carried.push_back(&child);
    else if (const SceneObject* found = search(child, name, carried))
      return found;
  }
  return nullptr;
}

SceneObject* findBone(const SceneObject& figure, std::string_view name) {
  std::vector<const SceneObject*> figures{&figure};
  // search() appends to the list during the loop, hence the index.
  for (size_t i = 0; i < figures.size(); ++i)
    if (const SceneObject* found = search(*figures[i], name, figures)) return const_cast<SceneObject*>(found);
  return nullptr;
}

}  // namespace engine
