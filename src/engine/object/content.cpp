/*
 * Turns the Json of a scene or template into a tree of SceneObjects in two passes. buildObject(),
 * apply() and buildComponent() make or copy objects and queue each component with its Json entry;
 * then readComponent() works through the queue and reads the fields, which call back into the
 * ContentReader methods for objects, components, assets and handlers. Mistakes go to the caller's
 * error list with their line and building goes on, so a tree can come back along with errors. The
 * Json must outlive the build, since the queue points into it.
 */
#include "engine/object/content.h"

#include <algorithm>
#include <utility>

#include "engine/object/scenes.h"

namespace engine {

// Builds the whole tree first and sets the fields afterwards, so that a reference may lead anywhere in it.
class ContentBuilder final : private ContentReader {
 public:
  ContentBuilder(ContentSource& source, std::vector<ContentError>& errors)
      : source_(source), errors_(errors) {}

  std::vector<SceneObject*> build(std::span<const Json> objects, bool isScene) {
    isScene_ = isScene;
    for (const Json& json : objects)
      if (SceneObject* root = buildObject(json, nullptr)) roots_.push_back(root);
    for (const auto& [component, json] : fields_) readComponent(*component, *json);
    // A member isn't moved out by a plain return, which would copy the list. The builder is spent
    // after this.
    return std::move(roots_);
  }

  static void drop(SceneObject* root) { delete root; }

 private:
  static bool isObjectKey(std::string_view key) {
    constexpr std::string_view keys[] = {"name",  "template", "layer",      "tag",      "active", "position",
                                         "scale", "rotation", "components", "children", "note"};
    return std::find(std::begin(keys), std::end(keys), key) != std::end(keys);
  }

  SceneObject* buildObject(const Json& json, SceneObject* parent) {
    if (!json.isObject()) {
      fail(json, "an object of the scene should be {\"name\": ...}");
      return nullptr;
    }
    SceneObject* object = nullptr;
    if (json.has("template")) {
      const Json& name = json["template"];
      const SceneObject* original = source_.templateRoot(name.string());
      if (!original)
        fail(name, fillIn("there is no template \"{0}\"", name.text()));
      else
        object = Lifecycle::copyTree(*original);
    }
    // After an unknown template an empty object takes its place, so that its components and
    // children are still built and checked.
    if (!object) object = new SceneObject;
    object->parent_ = parent;
    if (parent) {
      // Done before apply(), so that a "layer" in the entry wins. Under a parent on layer 8, a
      // copy with its top on 0 and children on 0 and 5 ends up with 8, 8 and 5.
      moveLayer(*object, object->layer_, parent->layer_);
      parent->children_.push_back(object);
    }
    apply(json, *object);
    return object;
  }

  void apply(const Json& json, SceneObject& object) {
    for (const auto& [key, value] : json.members())
      if (!isObjectKey(key)) fail(value, fillIn("unknown key \"{0}\" of an object", key));

    if (json.has("name")) readValue(json["name"], object.name, *this);
    if (json.has("tag")) readValue(json["tag"], object.tag, *this);
    if (json.has("active")) readValue(json["active"], object.activeSelf_, *this);
    if (json.has("position")) readPlace(json["position"], object.position_);
    if (json.has("scale")) readPlace(json["scale"], object.scale_);
    if (json.has("rotation")) {
      Vec3 angles;
      readPlace(json["rotation"], angles);
      object.rotation_ = Quat::euler(angles);
    }
    if (json.has("layer")) {
      int32_t layer = 0;
      readValue(json["layer"], layer, *this);
      if (layer < 0 || layer >= SceneObject::kLayerCount)
        fail(json["layer"], "a layer is a number from 0 to 31");
      else
        setLayer(object, layer);
    }

    std::vector<Component*>
        given;  // by an earlier entry of this list, which the next of that class leaves alone
    for (const Json& entry : json["components"].items())
      if (Component* c = buildComponent(entry, object, given)) given.push_back(c);
    for (const Json& entry : json["children"].items()) {
      // Only within a template's copy does a name stand for a child that is already there;
      // elsewhere two entries of the same name make two objects.
      SceneObject* known =
          json.has("template") || isMerging_ ? object.child(entry["name"].string()) : nullptr;
      if (!known) {
        // A new object has no copied children to match, unless its entry names a template itself.
        const bool merging = std::exchange(isMerging_, false);
        buildObject(entry, &object);
        isMerging_ = merging;
        continue;
      }
      // Carried downward, so that deeper entries, which have no "template" key of their own, also
      // change the copy instead of adding to it.
      const bool merging = std::exchange(isMerging_, true);
      apply(entry, *known);
      isMerging_ = merging;
    }
  }

  Component* buildComponent(const Json& json, SceneObject& object, const std::vector<Component*>& given) {
    const std::string& name = json["class"].string();
    const ClassInfo* type = ClassInfo::find(name);
    // An abstract class is found but has no create, and is reported like an unknown one.
    if (!type || !type->create) {
      fail(json, name.empty() ? "a component should be {\"class\": ...}"
                              : fillIn("there is no class \"{0}\"", name));
      return nullptr;
    }
    Component* component = nullptr;
    // The class must be exactly the same; a derived one doesn't count. If a copy holds one
    // component of a class and the list names that class twice, the first entry takes the copied
    // one and the second, finding it in given, adds another.
    for (const auto& c : object.components_)
      if (&c->classInfo() == type && std::find(given.begin(), given.end(), c.get()) == given.end()) {
        component = c.get();
        break;
      }
    if (!component) component = object.add(*type);
    fields_.emplace_back(component, &json);
    return component;
  }

  void readComponent(Component& component, const Json& json) {
    // Set before any field is read, because relative paths and handlers without a target start
    // from here.
    at_ = component.object();
    for (const auto& [key, value] : json.members()) {
      if (key == "class" || key == "note") continue;
      if (key == "enabled") {
        bool enabled = true;
        readValue(value, enabled, *this);
        component.setEnabled(enabled);
        continue;
      }
      const FieldInfo* field = component.classInfo().field(key);
      if (field)
        field->type->read(value, field->in(component), *this);
      else
        fail(value, fillIn("{0} has no field \"{1}\"", component.classInfo().name, key));
    }
  }

  // Two numbers leave z as it is.
  void readPlace(const Json& json, Vec3& to) {
    // [3, 4] read over (1, 2, 9) gives (3, 4, 9). Whatever isn't two numbers is read as a whole
    // Vec3.
    if (json.size() != 2 || !readNumbers(json, &to.x, 2)) readValue(json, to, *this);
  }

  static void setLayer(SceneObject& object, int32_t layer) {
    object.layer_ = layer;
    for (SceneObject* child : object.children_) setLayer(*child, layer);
  }

  // What shares its layer with the top of a copied template goes along with it.
  static void moveLayer(SceneObject& object, int32_t from, int32_t to) {
    // A node on another layer ends the walk, so what lies below it stays too, even nodes on the
    // old layer.
    if (object.layer_ != from) return;
    object.layer_ = to;
    for (SceneObject* child : object.children_) moveLayer(*child, from, to);
  }

  // --- ContentReader
  SceneObject* find(const Json& json) {
    const std::string& path = json.string();
    SceneObject* found = nullptr;
    if (path.find(':') != std::string::npos) {
      // Tested first, so a colon anywhere in the path means a template. The result is the source's
      // own root, not a copy.
      found = source_.templateRoot(path);
    } else if (!path.starts_with('/')) {
      found = at_->find(path);
    } else if (!isScene_) {
      // A template has a single root, whose name is not part of the path: "/a/b" looks for "a/b"
      // below it.
      found = roots_.front()->find(path.substr(1));
    } else {
      // In "/Menu/Panel" slash is 5, so the root "Menu" is asked for "Panel". In "/Menu" it is
      // npos, the name runs to the end of the text and the root itself is meant. If several roots
      // share the name, the next is tried when one lacks the rest of the path.
      const size_t slash = path.find('/', 1);
      for (SceneObject* root : roots_)
        if (!found && root->name == std::string_view(path).substr(1, slash - 1))
          found = slash == std::string::npos ? root : root->find(path.substr(slash + 1));
    }
    if (!json.isText() || !found) fail(json, fillIn("\"{0}\" leads to no object", json.text()));
    return found;
  }

  SceneObject* object(const Json& path) override { return find(path); }

  Component* component(const Json& path, const ClassInfo& wanted) override {
    SceneObject* holder = find(path);
    // find() has already reported this.
    if (!holder) return nullptr;
    Component* found = holder->get(wanted);
    if (!found) fail(path, fillIn("\"{0}\" has no {1}", path.text(), wanted.name));
    return found;
  }

  Asset* asset(const Json& name, std::string_view kind) override {
    Asset* found = source_.asset(name.string(), kind);
    if (!found) fail(name, fillIn("there is no {0} \"{1}\"", kind, name.text()));
    return found;
  }

  Callback<void()> handler(const Json& binding) override {
    // A binding is either the bare name or an object with "operation" and, if needed, "target" and
    // "argument".
    const std::string& name = binding.isText() ? binding.string() : binding["operation"].string();
    const auto offers = [&name](const SceneObject& o) -> Component* {
      for (const auto& c : o.components())
        if (c->classInfo().operation(name)) return c.get();
      return nullptr;
    };
    Component* target = nullptr;
    if (binding.has("target")) {
      if (const SceneObject* holder = find(binding["target"])) target = offers(*holder);
    } else {
      // The nearest object wins, from the component's own upward, and on each object the first
      // component that lists the operation.
      for (const SceneObject* o = at_; o && !target; o = o->parent()) target = offers(*o);
    }
    if (!target) {
      fail(binding, fillIn("nothing here has an operation \"{0}\"", name));
      return {};
    }
    // Can't be null here, as offers() chose the target for having this operation.
    const OperationInfo& operation = *target->classInfo().operation(name);
    // After a wrong argument the operation is still bound; if it takes one, valueOf() gives it 0,
    // an empty text or no object.
    return operation.bind(*target, argument(binding, operation));
  }

  OperationArgument argument(const Json& binding, const OperationInfo& operation) {
    using Argument = OperationInfo::Argument;
    const Json& json = binding["argument"];
    // Kinds are not converted into each other: the text "5" for an Integer operation ends in
    // fail().
    switch (operation.argument) {
      case Argument::Integer:
        if (json.isInteger()) return json.int64();
        break;
      case Argument::Number:
        if (json.isNumber()) return json.number();
        break;
      case Argument::Text:
        if (json.isText()) return json.string();
        break;
      case Argument::Object:
        if (json.isText()) return Ref<SceneObject>(find(json));
        break;
      case Argument::None:
        if (json.isNull()) return {};
        break;
    }
    fail(binding, fillIn("{0} takes another argument", operation.name));
    return {};
  }

  void fail(const Json& where, const std::string& what) override { errors_.push_back({where.line(), what}); }

  ContentSource& source_;
  std::vector<ContentError>& errors_;
  std::vector<SceneObject*> roots_;
  std::vector<std::pair<Component*, const Json*>> fields_;
  SceneObject* at_ = nullptr;  // whose component is being read
  bool isScene_ = false;
  bool isMerging_ = false;  // inside the copy of a template
};

SceneObject* buildTemplate(const Json& json, ContentSource& source, std::vector<ContentError>& errors) {
  const std::vector<SceneObject*> roots = ContentBuilder(source, errors).build({&json, 1}, /*isScene=*/false);
  // Empty only when json is not an object; after other errors the tree comes back as far as it
  // could be built.
  return roots.empty() ? nullptr : roots.front();
}

std::vector<SceneObject*> buildScene(const Json& json, ContentSource& source,
                                     std::vector<ContentError>& errors) {
  if (!json["objects"].isArray()) errors.push_back({json.line(), "a scene should be {\"objects\": [...]}"});
  return ContentBuilder(source, errors).build(json["objects"].items(), /*isScene=*/true);
}

// Takes the root that buildTemplate() gave; a null one does nothing.
void dropTemplate(SceneObject* root) { ContentBuilder::drop(root); }

}  // namespace engine
