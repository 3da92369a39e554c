/*
 * Searches the built content for faults that would otherwise pass unnoticed and reports them to
 * the library. checkRules() first runs the checks that compare items with one another, then takes
 * each sound item by itself. For scenes and templates, checkTree() lists the objects and hands
 * them to the rules in the tables further down, chosen by scene or bundle; other rules are chosen
 * by the kind of asset. These rules only append to a list of faults, and checkRules() adds the
 * item that each belongs to. checkNamed(), checkMonsters() and checkPieces() call Library::fail()
 * themselves, as they look at many items at once.
 */
#include "rules.h"

#include <algorithm>

#include "battle/cutscene/TimelineDirector.h"
#include "battle/enemy/ai/tree_file.h"
#include "battle/player/costume/AttachObject.h"
#include "battle/player/costume/CostumeBody.h"
#include "battle/world/BattleArea.h"
#include "battle/world/BattleAreaManager.h"
#include "battle/world/BattleSpawnGroup.h"
#include "core/enums/animation.h"
#include "core/enums/stages.h"
#include "engine/asset/assets.h"
#include "engine/asset/table.h"
#include "engine/model/animator.h"
#include "engine/model/material.h"
#include "engine/model/motion.h"
#include "engine/model/spring_bones.h"
#include "engine/physics/collider.h"
#include "engine/physics/rigid_body.h"
#include "engine/render/camera.h"
#include "engine/render/picture_effects.h"
#include "engine/timeline/timeline_player.h"
#include "engine/timeline/virtual_camera.h"
#include "engine/ui/atlas.h"
#include "engine/ui/button.h"
#include "label_checks.h"
#include "objects.h"

using namespace engine;

namespace pack {

namespace {

using Faults = std::vector<ContentError>;

// Goes through the list one by one and compares with ==, so it takes plain arrays as well as
// vectors.
template <class List, class T>
bool contains(const List& list, const T& value) {
  return std::find(std::begin(list), std::end(list), value) != std::end(list);
}

// --- Pictures

const Atlas* atlasOf(const Component& component) {
  // A button's pictures are looked up in the atlas of its target or, if it names none, in that of
  // the Widget on its own object. Any other component answers for itself.
  const auto* button = dynamic_cast<const Button*>(&component);
  const Component* holder = button && button->target ? button->target.get()
                            : button                 ? component.object()->get<Widget>()
                                                     : &component;
  // The field is found by its name, whatever the class is. The cast relies on "atlas" being a
  // Ref<Atlas> in each class that has it; a new class with another type under that name would be
  // misread here.
  const FieldInfo* field = holder ? holder->classInfo().field("atlas") : nullptr;
  return field ? static_cast<const Ref<Atlas>*>(field->in(*holder))->get() : nullptr;
}

// What names a picture that its atlas hasn't would show nothing, silently.
void checkSprites(const Objects& objects, Faults& faults) {
  for (const Listed& at : objects)
    for (const Json& entry : at.stated["components"].items()) {
      // An entry whose class is unknown, or whose component the object doesn't have, is passed
      // over: there is nothing to read a name from.
      const ClassInfo* type = ClassInfo::find(entry["class"].string());
      const Component* component = type ? at.object.get(*type) : nullptr;
      if (!component) continue;
      for (const char* key : {"spriteName", "hoverSprite", "pressedSprite", "disabledSprite",
                              "backgroundSprite", "highlightSprite"}) {
        const FieldInfo* field = type->field(key);
        // Judges an entry by what it states. One that sets "atlas" alone has its names checked as
        // well, since they may come from elsewhere and not be in the new atlas; the fault then
        // stands at the line of "atlas", as there is none for the name.
        if (!field || !(entry.has(key) || entry.has("atlas"))) continue;
        const std::string& name = *static_cast<const std::string*>(field->in(*component));
        const Atlas* atlas = atlasOf(*component);
        // An empty name asks for no picture. Any other needs an atlas that has it, so a missing
        // atlas is a fault, too.
        if (name.empty() || (atlas && atlas->find(name))) continue;
        faults.push_back({entry[entry.has(key) ? key : "atlas"].line(),
                          atlas ? fillIn("its atlas has no picture \"{0}\"", name)
                                : fillIn("there is no atlas for the picture \"{0}\"", name)});
      }
    }
}

// --- Colliders

constexpr eLayer kSolidLayers[] = {eLayer::Floor, eLayer::Wall, eLayer::EnvObject, eLayer::Wall_Inside};

// What a solid collider on `layer` must be: a box on an object whose tag begins with `tag`, and no
// lower than `height`.
struct GroundKind {
  eLayer layer;
  std::string_view tag;
  float height;  // at the least
};
constexpr GroundKind kGrounds[] = {{eLayer::Floor, "Floor", 2},  // a fast fall goes 0.7 m in a step
                                   {eLayer::Wall, "Wall", 0}};

// Gives the first fault found, or an empty text. The order matters: triggers are settled at the
// top, so that the rules for floors and walls see solid colliders alone.
std::string faultOf(const Collider& collider) {
  const SceneObject& object = *collider.object();
  const auto layer = static_cast<eLayer>(object.layer());
  if (collider.trigger)
    return contains(kSolidLayers, layer) ? fillIn("a trigger can't lie on the layer {0}", enumName(layer))
                                         : "";
  if (collider.body()) return {};  // a piece of somebody
  for (const GroundKind& ground : kGrounds) {
    if (ground.layer != layer) continue;
    const auto* box = dynamic_cast<const BoxCollider*>(&collider);
    if (!object.tag.starts_with(ground.tag))  // "Wall_Barricade" is a wall, too
      return fillIn("what lies on the layer {0} has that tag", ground.tag);
    if (!box) return "floors and walls are boxes";
    // Size and scale count together: a box of 1 at a scale of 2 makes 2 and passes, one of 1.5 at
    // a scale of 1 doesn't. A mirrored object has a negative scale, hence abs(). Walls ask for 0,
    // so they need no particular height.
    if (box->size().y * std::abs(object.worldScale().y) < ground.height)
      return "floors are at least 2 m thick, or fast ones fall through";
  }
  return {};
}

// Objects without `isChanged` aren't judged. Each collider of an object is looked at by itself, so
// one object can get several faults, all at its line.
void checkColliders(const Objects& objects, Faults& faults) {
  for (const Listed& at : objects)
    for (const Collider* collider : at.object.getAll<Collider>())
      if (std::string fault = at.isChanged ? faultOf(*collider) : ""; !fault.empty())
        faults.push_back({at.line, std::move(fault)});
}

// --- Cameras of scenes

constexpr eLayer kUnitLayers[] = {eLayer::Player, eLayer::Enemy, eLayer::PlayerClone, eLayer::EnemyClone};

// A scene without units may lack the camera. Otherwise one fault is enough, at the first unit,
// however many there are. A unit needs both a RigidBody and one of the unit layers; scenery with a
// body doesn't count.
void checkMainCamera(const Objects& objects, Faults& faults) {
  const auto isUnit = [](const Listed& at) {
    return at.object.get<RigidBody>() && contains(kUnitLayers, static_cast<eLayer>(at.object.layer()));
  };
  const auto isMain = [](const Listed& at) {
    return at.object.get<Camera>() && at.object.tag == "MainCamera";
  };
  const auto unit = std::find_if(objects.begin(), objects.end(), isUnit);
  if (unit != objects.end() && std::none_of(objects.begin(), objects.end(), isMain))
    faults.push_back({unit->line, "units do nothing without a camera with the tag \"MainCamera\""});
}

void checkCameraLayers(const Objects& objects, Faults& faults) {
  const auto drawsScreens = [](const Listed& at) {
    const auto* camera = at.object.get<Camera>();
    return camera && contains(camera->layers, toNumber(eLayer::UI));
  };
  // An empty list of layers is a fault only where some camera names the UI layer itself. In a
  // scene without such a camera nothing would be drawn twice.
  if (std::none_of(objects.begin(), objects.end(), drawsScreens)) return;
  for (const Listed& at : objects)
    if (const auto* camera = at.object.get<Camera>(); camera && camera->layers.empty())
      faults.push_back({at.line, "a camera needs its \"layers\", or it draws the interface once more"});
}

// --- Timelines

// What a track names below the player's object; the cast that rules bind is their own matter.
std::string faultOf(const TimelineTrack& track, const SceneObject& root) {
  // A track without an object is no fault by itself: `target` stays null, and the checks that need
  // it are left out. A path that leads nowhere ends the matter here, so below a null `target`
  // means that none was named.
  const SceneObject* target = track.object.empty() ? nullptr : root.find(track.object);
  if (!track.object.empty() && !target) return fillIn("\"{0}\" leads to no object", track.object);
  if (target && track.kind == TrackKind::Audio && !target->get<AudioSource>())
    return fillIn("\"{0}\" has no AudioSource", track.object);
  for (const TimelineClip& clip : track.clips) {
    // Camera tracks name an object in each clip, not once for the track, so it is looked up per
    // clip, from the root.
    const SceneObject* camera = track.kind == TrackKind::Camera ? root.find(clip.object) : nullptr;
    if (track.kind == TrackKind::Camera && !(camera && camera->get<VirtualCamera>()))
      return fillIn("\"{0}\" leads to no VirtualCamera", clip.object);
    // The Animator may lie deeper than the target, but one is needed only if a clip plays a motion
    // or names a state.
    if (target && (clip.motion || !clip.state.empty()) && !target->getInChildren<Animator>())
      return fillIn("\"{0}\" has no Animator", track.object);
    // The paths within a clip start from the track's target, not from the root. A single one that
    // leads nowhere condemns the track.
    if (target && clip.clip)
      for (const Clip::Track& moved : clip.clip->tracks)
        if (!target->find(moved.path))
          return fillIn("{0}: \"{1}\" leads to no object", clip.clip->name, moved.path);
  }
  return {};
}

void checkTimelines(const Objects& objects, Faults& faults) {
  for (const Listed& at : objects) {
    const auto* player = at.object.get<TimelinePlayer>();
    // Objects with nothing stated are skipped, as there is no text of theirs in this item to
    // blame. Each track then yields at most its first fault.
    if (!player || !player->timeline || at.stated.isNull()) continue;
    for (const TimelineTrack& track : player->timeline->tracks)
      if (const std::string fault = faultOf(track, at.object); !fault.empty())
        faults.push_back(
            {at.line, fillIn("{0}, track \"{1}\": {2}", player->timeline->name, track.name, fault)});
  }
}

// --- Cut-scenes of the battle

struct Cast {
  // Ties one kind of track to the common beginning of its tracks' names and to the list of roles
  // that go with it. `roles` is a reference, so a Cast mustn't outlive the director it was made
  // from.
  TrackKind kind;
  std::string_view track;
  const std::vector<sActorInfo>& roles;
};

// Tracks and roles find each other by their numbers; one without the other would stay out, silently.
void checkRoles(const Cast& cast, const Timeline& timeline, int32_t line, Faults& faults) {
  // Works in both directions on two lists of names: tracks without a role first, then roles
  // without a track.
  std::vector<std::string> roles, tracks;
  // The number "0" stands for the bare name: "0" gives "Animation Track", while "3" gives
  // "Animation Track3".
  for (const sActorInfo& role : cast.roles)
    roles.push_back(std::string(cast.track) + (role.trackNumber == "0" ? "" : role.trackNumber));
  for (const TimelineTrack& track : timeline.tracks) {
    if (track.kind != cast.kind) continue;
    tracks.push_back(track.name);
    // A track that names its own object needs nobody cast for it. Its name was still noted above,
    // so a role that asks for it finds it.
    if (track.object.empty() && !contains(roles, track.name))
      faults.push_back(
          {line, fillIn("{0}: nobody is cast for the track \"{1}\"", timeline.name, track.name)});
  }
  for (const std::string& role : roles)
    if (!contains(tracks, role))
      faults.push_back({line, fillIn("{0} has no track \"{1}\" for its cast", timeline.name, role)});
}

// Needs the director and the player on the same object, since the roles are in one and the tracks
// in the other. An object with just one of them is passed over.
void checkCutScenes(const Objects& objects, Faults& faults) {
  for (const Listed& at : objects) {
    const auto* director = at.object.get<TimelineDirector>();
    const auto* player = at.object.get<TimelinePlayer>();
    if (!director || !player || !player->timeline || at.stated.isNull()) continue;
    const Timeline& timeline = *player->timeline;
    checkRoles({TrackKind::Animation, "Animation Track", director->listAnimationActorInfo}, timeline, at.line,
               faults);
    checkRoles({TrackKind::Activation, "Activation Track", director->listActivationActorInfo}, timeline,
               at.line, faults);
    // An end of 0 or less means that there is no loop. With a length of 5, a loop from 2 to 4
    // passes; one from 4 to 4 is empty and one from 2 to 6 runs past the end, so both are faults.
    const float loopEnd = director->loopEndTime;
    if (loopEnd > 0 && (director->loopStartTime >= loopEnd || loopEnd > timeline.length))
      faults.push_back({at.line, fillIn("{0} has no such part to go round in", timeline.name)});
    // `StartFrame` counts sixtieths, so 120 stands for 2 in the unit of the length. The later of
    // both times decides, and one right at the end still passes.
    if (std::max(director->clickStartTime, director->StartFrame / 60) > timeline.length)
      faults.push_back({at.line, fillIn("{0} is over by then", timeline.name)});
  }
}

// --- Levels

std::string faultOf(const BattleArea& area) {
  // Climbs to the nearest BattleAreaManager above, however far up, to tell an area in the wrong
  // place from one that has no level around it at all.
  const SceneObject* level = area.object()->parent();
  while (level && !level->get<BattleAreaManager>()) level = level->parent();
  if (!level) return {};  // a part that levels take in
  const auto& listed = level->get<BattleAreaManager>()->kBattleAreaList;
  const auto isThis = [&](const Ref<BattleArea>& one) { return one.get() == &area; };
  // Both must hold: the manager is the direct parent, and its list has this very area. Pointers
  // are compared, so a second area of the same name doesn't count.
  if (level != area.object()->parent() || std::none_of(listed.begin(), listed.end(), isThis))
    return "an area lies right below its BattleAreaManager, which lists it";
  // One trigger is enough; the other colliders of the area may be solid.
  for (const Collider* collider : area.object()->getAll<Collider>())
    if (collider->trigger) return {};
  return "nobody can enter an area without a trigger";
}

void checkLevels(const Objects& objects, Faults& faults) {
  for (const Listed& at : objects) {
    // Any parent at all is a fault for a manager, whereas areas are judged by faultOf() from where
    // they stand below one.
    if (at.object.parent() && at.object.get<BattleAreaManager>())
      faults.push_back({at.line, "a BattleAreaManager is the top of its level"});
    const auto* area = at.object.get<BattleArea>();
    if (std::string fault = area ? faultOf(*area) : ""; !fault.empty())
      faults.push_back({at.line, std::move(fault)});
  }
}

// --- Templates that rules take apart

void checkProjectile(const Objects& objects, Faults& faults) {
  // The first object is the root of the template. It exists, because checkTree() returns early
  // when the list is empty.
  const SceneObject& root = objects.front().object;
  const SceneObject* main = root.child("main");
  // The scale is that in the world, so one on the root counts as much as one on "main". It is
  // compared exactly: 1.001 is already a fault.
  const bool isSound =
      root.get<RigidBody>() && main && main->get<BoxCollider>() && main->worldScale() == Vec3{1, 1, 1};
  if (!isSound)
    faults.push_back(
        {0, "a projectile has its RigidBody on top, its BoxCollider on the child \"main\", and scale 1"});
}

// Where heroes are hit, hold something, or have something hung on them.
constexpr std::string_view kHeroBones[] = {
    "root",           "Bip001 Head",    "Socket_head",    "HitPos",         "hpbar",
    "Bip001 L Hand",  "Bip001 R Hand",  "Bip001 Pelvis",  "Bip001 Spine",   "Bip001 Prop1",
    "sub_weapon_L_1", "sub_weapon_L_2", "sub_weapon_R_1", "sub_weapon_R_2", "AddedUnitWeaponPos"};

void checkBones(const SceneObject& hero, Faults& faults) {
  for (const std::string_view bone : kHeroBones)
    if (!hero.findInTree(bone)) faults.push_back({0, fillIn("a hero has a bone \"{0}\"", bone)});
}

void checkHero(const Objects& objects, Faults& faults) {
  const SceneObject& root = objects.front().object;
  // Only names such as "X_G" count, where X is a value of ePlayerCharType; other templates of the
  // bundle needn't have these bones. The test of the ending comes first, so the name is long
  // enough for two characters to be cut off.
  if (root.name.ends_with("_G") && enumValue<ePlayerCharType>(root.name.substr(0, root.name.size() - 2)))
    checkBones(root, faults);
}

// A costume takes the place of the body.
void checkCostume(const Objects& objects, Faults& faults) {
  const SceneObject& root = objects.front().object;
  if (root.get<CostumeBody>()) checkBones(root, faults);
}

// Some effects work within a box: who stands on its lower side isn't in it, and a solid one pushes people.
void checkEffectArea(const Objects& objects, Faults& faults) {
  for (const Listed& at : objects) {
    const auto* area = at.object.get<BoxCollider>();
    if (!area) continue;
    // A solid box is allowed while it is switched off, for then it pushes nobody.
    if (area->enabled() && !area->trigger)
      faults.push_back({at.line, "the area of an effect is a trigger, or switched off"});
    // The lower side must be truly below 0: a box 2 high with its middle at 1 ends at exactly 0
    // and is a fault, one with its middle at 0.9 reaches down to -0.1 and passes.
    if (area->bounds().min.y >= 0)
      faults.push_back({at.line, "the area of an effect reaches below the floor"});
  }
}

// --- Motions

void checkStates(const Item& item, Faults& faults) {
  std::vector<std::string_view> seen;
  for (const Json& state : item.json["states"].items()) {
    const std::string& name = state["name"].string();
    // A state may be named after a movement of the body or of the face, so a name is wrong only if
    // neither enum has it.
    if (!enumValue<eAnimation>(name) && !enumValue<eFaceAnimation>(name))
      faults.push_back({state.line(), fillIn("no animation is called \"{0}\"", name)});
    // Searched before the name is added, so the first state of a name passes and each later one is
    // reported at its own line.
    if (contains(seen, name)) faults.push_back({state.line(), fillIn("\"{0}\" stands here twice", name)});
    seen.push_back(name);
  }
}

// "root" moves the unit itself, from where it is; in a loop it would jump back.
void checkMotion(const Item& item, Faults& faults) {
  // The cast holds because kAssetRules picks this rule by the kind of Motion, and because only
  // sound items get here.
  const auto& motion = static_cast<const Motion&>(*item.asset);
  if (motion.length <= 0) faults.push_back({0, fillIn("{0} takes no time", item.name)});
  const int32_t root = motion.trackOf("root");
  if (root < 0) return;
  const std::vector<Vec3>& places = motion.tracks[static_cast<size_t>(root)].positions;
  // A single position is a pose and moves nothing, so neither rule below applies to it.
  if (places.size() < 2) return;
  // Allows for a thousandth, as positions seldom come out at exactly 0.
  if (length(places.front()) > 1e-3f)
    faults.push_back({0, fillIn("{0} should begin with \"root\" at 0 0 0", item.name)});
  if (motion.loop) faults.push_back({0, fillIn("{0} moves \"root\", so it can't loop", item.name)});
}

// --- Behaviour trees

void checkBehaviour(const Item& item, Faults& faults) {
  // Other bundles may hold plain files of the same kind, which aren't trees.
  if (item.bundle != "ai") return;
  const TreeFile tree = readTree(item.json);
  // Errors and slips weigh the same here: both become faults of the item, the errors first.
  for (const auto* list : {&tree.errors, &tree.slips})
    faults.insert(faults.end(), list->begin(), list->end());
}

// --- All of them

using ObjectsRule = void (*)(const Objects&, Faults&);
// These run on scenes and templates alike, so each must cope with a list that has nothing of
// interest to it.
constexpr ObjectsRule kObjectsRules[] = {checkSprites, checkColliders, checkTimelines, checkCutScenes,
                                         checkLevels};
constexpr ObjectsRule kSceneRules[] = {checkMainCamera, checkCameraLayers};
// The loop over this table doesn't stop at the first match, so a bundle may have several rows.
constexpr std::pair<std::string_view, ObjectsRule> kTemplateRules[] = {  // by bundle
    {"projectile", checkProjectile},
    {"unit", checkHero},
    {"item", checkCostume},
    {"effect", checkEffectArea}};
// A rule may cast the item's asset to the class of its row's kind, as checkMotion() does; a row
// with the wrong kind would make that cast invalid.
constexpr std::pair<std::string_view, void (*)(const Item&, Faults&)> kAssetRules[] = {  // by kind
    {Controller::kAssetKind, checkStates},
    {Motion::kAssetKind, checkMotion},
    {FileAsset::kAssetKind, checkBehaviour}};

// What the game loads by these names alone, and would miss in silence. Counts once its bundle exists.
struct Named {
  std::string_view bundle, kind, name;
};
constexpr Named kNamed[] = {{"etc", Material::kAssetKind, "mat_fx_graxul_die_dissolve"},
                            {"etc", Material::kAssetKind, "ShadowProjector"},
                            {"etc", Surface::kAssetKind, "PM_Wall"},
                            {"etc", PictureProfile::kAssetKind, "scene_roof_top"},
                            {"etc", PictureProfile::kAssetKind, "slowmotion_invert"},
                            {"shader", Look::kAssetKind, "fx_ondrel_evasion_skill"}};

void checkNamed(Library& library) {
  const std::vector<std::string> bundles = library.bundles();
  // A bundle that the library doesn't have is passed over, so content can be built up step by
  // step. A fault is put on the folder of the bundle, as there is no item to put it on.
  for (const auto& [bundle, kind, name] : kNamed)
    if (contains(bundles, bundle) && !library.find(name, kind, bundle))
      library.fail({.file = fillIn("content/{0}", bundle)}, 0,
                   fillIn("lacks the {0} \"{1}\", which the game loads by that name", kind, name));
}

// The one column of "Monsters" that is needed here. CostumeKey does the same for "Costumes".
struct MonsterKey {
  int32_t ID = 0;
  FIELDS(ID)
};

// A wave whose monsters don't exist would be won before it begins.
void checkMonsters(Library& library) {
  const Item* tables = library.find("GameClient", TableAsset::kAssetKind, "system");
  // Without the table no number could be told right from wrong, so nothing is reported instead of
  // every spawn point.
  if (!tables || !tables->asset) return;
  const auto monsters = static_cast<const TableAsset&>(*tables->asset).rows<MonsterKey>("Monsters");
  const auto isKnown = [&](int32_t id) {
    return std::any_of(monsters.begin(), monsters.end(), [&](const MonsterKey& row) { return row.ID == id; });
  };
  for (const Item* level : library.all(TemplateAsset::kAssetKind)) {
    if (!level->isSound) continue;
    for (const Listed& at : objectsOf(*level)) {
      const auto* point = at.stated.isNull() ? nullptr : at.object.get<BattleSpawnPoint>();
      if (!point) continue;
      // Both numbers of a point are looked up in the same table. 0 or less stands for none, so a
      // point without a gate passes.
      for (const int32_t id : {point->kMonsterID, point->GateObjTableId})
        if (id > 0 && !isKnown(id)) library.fail(*level, at.line, fillIn("there is no monster {0}", id));
    }
  }
}

struct CostumeKey {
  std::string Model, HairModel;
  FIELDS(Model, HairModel)
};

// Null stands for an empty name, a template that is missing or not sound, and one without a T
// anywhere in its tree. The caller therefore compares only pairs of which both halves are there.
template <class T>
const T* partOf(Library& library, const std::string& model) {
  const Item* item = model.empty() ? nullptr : library.find(model, TemplateAsset::kAssetKind, "item");
  return item && item->isSound ? item->roots.front()->getInChildren<T>() : nullptr;
}

// Pieces hang on the bones of costumes, and hair keeps clear of the balls on them, one for one of its own.
void checkPieces(Library& library) {
  // Collects first and compares afterwards, as a piece may come up before the costume that has its
  // bone.
  std::vector<const SceneObject*> bodies;
  std::vector<std::pair<const Item*, const AttachObject*>> pieces;
  for (const Item* item : library.all(TemplateAsset::kAssetKind)) {
    if (!item->isSound || item->bundle != "item") continue;
    const SceneObject* root = item->roots.front();
    if (root->get<CostumeBody>()) bodies.push_back(root);
    if (const auto* piece = root->get<AttachObject>()) pieces.push_back({item, piece});
  }
  // One costume with the bone is enough. If there are no costumes at all, each piece is reported.
  for (const auto& [item, piece] : pieces)
    if (std::none_of(bodies.begin(), bodies.end(),
                     [&](const SceneObject* body) { return body->findInTree(piece->kBoneName); }))
      library.fail(*item, 0, fillIn("no costume has a bone \"{0}\" to hang it on", piece->kBoneName));

  const Item* tables = library.find("Game", TableAsset::kAssetKind, "system");
  if (!tables || !tables->asset) return;
  for (const CostumeKey& row : static_cast<const TableAsset&>(*tables->asset).rows<CostumeKey>("Costumes")) {
    const auto* body = partOf<CostumeBody>(library, row.Model);
    const auto* hair = partOf<SpringBones>(library, row.HairModel);
    // Compares the two counts, not which ball is which: hair with 3 against a body with 4 is a
    // fault. The find() below yields an item, because partOf() has just found `hair` by the same
    // name, kind and bundle.
    if (body && hair && hair->colliders.size() != body->kColliderList.size())
      library.fail(*library.find(row.HairModel, TemplateAsset::kAssetKind, "item"), 0,
                   fillIn("keeps clear of {0} balls, but {1} lists {2}", hair->colliders.size(), row.Model,
                          body->kColliderList.size()));
  }
}

// The rules for templates read the first object without asking, so an empty list must end here.
void checkTree(const Item& item, Faults& faults) {
  const bool isScene = item.kind == SceneAsset::kAssetKind;
  const Objects objects = objectsOf(item);
  if (objects.empty()) return;
  for (const ObjectsRule rule : kObjectsRules) rule(objects, faults);
  if (isScene)
    for (const ObjectsRule rule : kSceneRules) rule(objects, faults);
  else
    for (const auto& [bundle, rule] : kTemplateRules)
      if (bundle == item.bundle) rule(objects, faults);
}

}  // namespace

void checkRules(Library& library) {
  checkNamed(library);
  checkMonsters(library);
  checkPieces(library);
  checkLabels(library);
  for (const std::string& bundle : library.bundles())
    for (const auto& item : library.items(bundle)) {
      // Items that couldn't be read or built have been reported already, and the rules below would
      // reach for assets and objects that they may not have.
      if (!item->isSound) continue;
      Faults faults;
      if (item->isTree()) checkTree(*item, faults);
      for (const auto& [kind, rule] : kAssetRules)
        if (kind == item->kind) rule(*item, faults);
      // The texts are moved out of `faults`, which is made anew for each item.
      for (ContentError& fault : faults) library.fail(*item, fault.line, std::move(fault.what));
    }
}

}  // namespace pack
