/*
 * Reads and sets a number by name in the materials of all renderers on and below an object,
 * passing over empty places and materials whose look lacks the name. BorrowedNumbers also
 * remembers the old numbers; its user calls set() anew in each round and settle() once per round.
 */
#include "engine/model/material_numbers.h"

#include "engine/model/renderer.h"

namespace engine {

// A material that two renderers share is visited twice, so a visitor must bear repeats.
template <class Visit>
static void forEachWith(const SceneObject& object, std::string_view name, Visit&& visit) {
  for (const Renderer* renderer : object.getAllInChildren<Renderer>())
    for (const Ref<Material>& material : renderer->materials)
      if (material && material->has(name)) visit(*material);
}

float materialNumber(const SceneObject& object, std::string_view name) {
  std::optional<float> found;
  // value_or() keeps the first number found; later materials don't change it.
  forEachWith(object, name, [&](const Material& m) { found = found.value_or(m.number(name)); });
  return found.value_or(0);
}

void setMaterialNumber(const SceneObject& object, std::string_view name, float number) {
  forEachWith(object, name, [&](Material& m) { m.setNumber(name, number); });
}

void BorrowedNumbers::set(const SceneObject& object, std::string_view name, float number) {
  forEachWith(object, name, [&](Material& m) {
    // The old number is noted at the first set alone. With 0.2 at the start, then 1 and 2, it is
    // still 0.2 that comes back.
    const auto known = std::find_if(all_.begin(), all_.end(),
                                    [&](const Number& n) { return n.material == &m && n.name == name; });
    if (known == all_.end())
      all_.push_back({&m, std::string(name), m.number(name), true});
    else
      known->isSet = true;
    m.setNumber(name, number);
  });
}

void BorrowedNumbers::settle() {
  for (const Number& n : all_)
    if (!n.isSet && n.material) n.material->setNumber(n.name, n.before);
  std::erase_if(all_, [](const Number& n) { return !n.isSet || !n.material; });
  // Clearing the marks must come last, as both steps above go by them. A number set before this
  // call thus survives it and is given back at the next one, unless set again.
  for (Number& n : all_) n.isSet = false;
}

}  // namespace engine
