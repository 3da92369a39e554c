#pragma once
// Scenes and templates as text.
//
//   {"name": "MailPopup", "layer": 5, "tag": "", "active": false, "position": [0, 0, 0], "rotation": [0, 0,
//   45],
//    "scale": [1, 1, 1],
//    "components": [{"class": "Panel", "depth": 20}, {"class": "UIMailPopup", "kTitle": "Root/Title"}],
//    "children": [{"name": "Root", "children": [...]}, {"template": "ui:GoodsUnit", "name": "Goods"}]}
//
// Everything but the name may be left out; a child without a layer takes its parent's. A child that names a
// template is a copy of it, and what else it states is applied to that copy: components to those of the same
// class, children to those of the same name, and new ones are added. A scene file is {"objects": [...]}. What
// a field may hold stands in value.h.

#include <memory>
#include <string>
#include <vector>

#include "engine/object/scene_object.h"
#include "engine/text/json.h"

namespace engine {

// Finds what content names. At run time that is the open bundles; the packer has its own.
class ContentSource {
 public:
  virtual ~ContentSource() = default;
  virtual Asset* asset(std::string_view name, std::string_view kind) = 0;  // "bundle:Name" or "Name"
  virtual SceneObject* templateRoot(std::string_view name) = 0;
};

struct ContentError {
  int32_t line;
  std::string what;
};

// A template: its whole tree, in no scene, without any hook having run. Null when `json` is no object; other
// errors leave out only what they concern.
SceneObject* buildTemplate(const Json& json, ContentSource& source, std::vector<ContentError>& errors);

// The top objects of a scene, ready to enter it.
std::vector<SceneObject*> buildScene(const Json& json, ContentSource& source,
                                     std::vector<ContentError>& errors);

void dropTemplate(SceneObject* root);  // frees a template; Refs to it read as none

}  // namespace engine
