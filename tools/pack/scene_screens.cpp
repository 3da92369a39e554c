/*
 * Rewrites the JSON of a scene, replacing hints about screens with real objects and names. It
 * notes what the file places, then expands the hints among the objects, and at last fills in the
 * fields that ask for the remaining screens. The three steps share the set of placed names, so
 * their order decides the result.
 */
#include "scene_screens.h"

#include <set>

#include "captions.h"
#include "engine/asset/assets.h"
#include "engine/ui/ui_screen.h"

using namespace engine;

namespace pack {

namespace {

class ScenePlacer {
 public:
  ScenePlacer(Library& library, const std::vector<const ClassInfo*>& screens)
      : library_(library), screens_(screens) {}

  void place(Item& scene) {
    if (!scene.json["objects"].isArray()) return;  // told by the check
    // Must come first: a hint near the top would otherwise add a screen that the file places
    // itself further down.
    note(scene.json["objects"]);
    expand(scene.json.at("objects"));
    nameOthers(scene.json.at("objects"));
  }

 private:
  void note(const Json& objects) {
    for (const Json& object : objects.items()) {
      placed_.insert(object["name"].string());
      const std::string& name = object["template"].string();
      // Takes the name behind the bundle: "ui:Popup" gives "Popup". Without a colon, npos + 1 is 0
      // and the whole name stays.
      placed_.insert(name.substr(name.find(':') + 1));
      note(object["children"]);
    }
  }

  void expand(Json& objects) {
    // A hint can become any number of objects or none, so a new list is built, in the old order.
    Json all = Json::array();
    for (size_t i = 0; i < objects.size(); ++i) {
      Json& object = objects.at(i);
      if (object.has("screens")) {
        addScreens(object["screens"].string(), all);
        continue;
      }
      if (object["children"].isArray()) expand(object.at("children"));
      all.add(std::move(object));
    }
    objects = std::move(all);
  }

  void nameOthers(Json& objects) const {
    for (size_t i = 0; i < objects.size(); ++i) {
      Json& object = objects.at(i);
      if (object["children"].isArray()) nameOthers(object.at("children"));
      for (size_t c = 0; c < object["components"].size(); ++c) {
        Json& component = object.at("components").at(c);
        // A copy, because set() changes the component while its members are being gone through.
        const Json before = component;
        for (const auto& [name, value] : before.members())
          if (value.has("otherScreens")) component.set(name, otherScreens());
      }
    }
  }

  Json otherScreens() const {
    Json names = Json::array();
    for (const ClassInfo* screen : screens_) {
      const std::string name = screenName(screen->name);
      const Item* item =
          placed_.contains(name) ? nullptr : library_.findAnywhere(name, TemplateAsset::kAssetKind);
      if (item) names.add(item->bundle + ":" + name);
    }
    return names;
  }

  void addScreens(const std::string& scene, Json& to) {
    for (const ClassInfo* screen : screens_) {
      const LayoutNotes* notes = LayoutNotes::find(screen->name);
      const std::string name = screenName(screen->name);
      if (!notes || placed_.contains(name)) continue;
      if (std::find(notes->scenes.begin(), notes->scenes.end(), scene) == notes->scenes.end()) continue;
      const Item* item = library_.findAnywhere(name, TemplateAsset::kAssetKind);
      if (!item) continue;  // told already
      // Keeps a second hint from adding the screen again, and otherScreens() from naming it.
      placed_.insert(name);
      to.add(
          Json::object().set("name", name).set("template", item->bundle + ":" + name).set("active", false));
    }
  }

  Library& library_;
  const std::vector<const ClassInfo*>& screens_;
  // Names without their bundle; starts empty for each scene.
  std::set<std::string> placed_;
};

}  // namespace

void placeScreens(Item& scene, const std::vector<const ClassInfo*>& screens, Library& library) {
  ScenePlacer(library, screens).place(scene);
}

}  // namespace pack
