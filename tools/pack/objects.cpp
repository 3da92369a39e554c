/*
 * Walks a built object tree and its JSON together, depth first, pairing children by name. The line
 * and both flags go down by value, so a child inherits them and siblings don't affect each other.
 */
#include "objects.h"

#include <algorithm>

#include "engine/asset/assets.h"

using namespace engine;

namespace pack {

static void list(const SceneObject& object, const Json& stated, int32_t line, bool isChanged, bool isResized,
                 Objects& to) {
  // Listed keeps a reference to this, so it has to outlive the call.
  static const Json kNothing;
  if (stated.line() > 0) line = stated.line();
  isResized = isResized || stated.has("scale");
  isChanged = isChanged || isResized || stated.has("layer");
  to.push_back({object, stated, line, isChanged || !stated.isNull(), isResized});
  std::vector<const Json*> left;  // names may repeat
  for (const Json& child : stated["children"].items()) left.push_back(&child);
  for (size_t i = 0; i < object.childCount(); ++i) {
    const SceneObject& child = *object.childAt(i);
    const auto found = std::find_if(left.begin(), left.end(), [&](const Json* json) {
      const Json& name = (*json)["name"];
      return name.isNull() ? json->has("template") : name.string() == child.name;
    });
    const Json* json = found == left.end() ? &kNothing : *found;
    // A statement serves one child: of two called "Slot", the first built takes the first
    // statement and the second the next.
    if (found != left.end()) left.erase(found);
    list(child, *json, line, isChanged, isResized, to);
  }
}

Objects objectsOf(const Item& item) {
  Objects objects;
  for (size_t i = 0; i < item.roots.size(); ++i)
    list(*item.roots[i], item.kind == SceneAsset::kAssetKind ? item.json["objects"][i] : item.json, 0, false,
         false, objects);
  return objects;
}

}  // namespace pack
