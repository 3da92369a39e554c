/*
 * Generates templates for the screens that have layout notes but no template of their own. For
 * each, a ScreenMaker copies a frame, measures its panels "Fields" and "Buttons", lays the
 * contents out in them and adds the result to the library. A screen with tabs keeps a head for
 * itself and leaves the rest to its pages, which are made as screens of their own in the same
 * frame. The scenes come last, as they refer to the templates by name.
 */
#include "screen_maker.h"

#include <cmath>

#include "captions.h"
#include "contents.h"
#include "engine/asset/assets.h"
#include "engine/ui/clip_player.h"
#include "engine/ui/label.h"
#include "engine/ui/panel.h"
#include "scene_screens.h"

using namespace engine;

namespace pack {

namespace {

constexpr float kAreaEdge = kGap.x / 2;  // free around the contents of an area, for what reaches over
constexpr float kPagePart = 0.6f;        // of a screen's height at the least, for the pages of its tabs

// A window of the frame that contents are laid out in.
struct Area {
  std::string path;
  // Points into the JSON of the screen, so it holds only while the arrays around it aren't
  // replaced. Null if the frame lacks the area.
  Json* object = nullptr;
  // `x` and `y` are the middle, not a corner, and y grows upwards.
  Panel::Region region;

  float left() const { return region.x - region.width / 2; }
  float right() const { return region.x + region.width / 2; }
  // Leaves what the pages of a tab bar take, or the head above them.
  void cut(bool isPage, float head) {
    // With 600 around y = 0 and a head of 200, a page gets 400 around -100 and its holder 200
    // around 200. Together they fill the region without a gap.
    const float height = isPage ? region.height - head : head;
    region.y += (isPage ? height - region.height : region.height - height) / 2;
    region.height = height;
  }
  void reach(float from, float to) {
    region.x = (from + to) / 2;
    region.width = to - from;
  }
};

// Makes one screen: make() moves `screen_` away at its end, so it can be called once. The
// constructor follows the pointer to the layout notes, so the caller must know that the type has
// some.
class ScreenMaker {
 public:
  // `holder` is the screen that this one is a page of, or null.
  ScreenMaker(Library& library, Parts& parts, const ClassInfo& type, const ClassInfo* holder)
      : library_(library),
        parts_(parts),
        type_(type),
        holder_(holder),
        notes_(*LayoutNotes::find(type.name)),
        name_(screenName(type.name)) {}

  void make() {
    const Parts::Part* frame = frameOf(holder_ ? *holder_ : type_);
    if (!frame) return fail("there is no part for its frame");
    screen_ = parts_.copy(*frame, name_).object;
    // Has to come before area(), because it replaces the very arrays that the areas point into.
    if (holder_) leaveOnlyAreas();
    Area fields = area("Fields"), controls = area("Buttons");
    if (!fields.object) return fail(fillIn("the part {0} has no panel \"Fields\"", frame->item->name));
    const bool hasButtons = controls.object;
    if (holder_ || hasPages()) {
      // Page and holder both measure the head by the holder's type and frame, so they arrive at
      // the same border without knowing of each other.
      const float head = headHeight(holder_ ? *holder_ : type_, fields, controls);
      for (Area* area : {&fields, &controls}) area->cut(holder_ != nullptr, head);
    }

    std::string root;
    findObject(screen_, "Root", &root);
    Contents::Places places{fields.path, hasButtons ? controls.path : fields.path, root, 0, holder_};
    // These contents are a trial, with a width of 0, and serve only to count the cells. The real
    // ones can't be made until share() has settled the width.
    if (hasButtons) share(fields, controls, Contents(type_, parts_, places));
    places.width = fields.region.width - 2 * kAreaEdge;
    Contents contents(type_, parts_, places);
    for (const std::string& problem : contents.problems) fail(problem);
    // With no area for them, the buttons follow below the fields.
    if (!hasButtons)
      std::move(contents.controls.begin(), contents.controls.end(), std::back_inserter(contents.fields));
    fill(fields, contents.fields);
    if (hasButtons) fill(controls, contents.controls);

    if (Json* title = findObject(screen_, "Title"))
      if (Json* label = componentOn(*title, Label::staticClass())) label->set("text", pack::title(name_));
    Json& holder = root.empty() ? screen_ : *findObject(screen_, "Root");
    // Both areas are filled by now, so their pointers into this tree aren't needed any more as it
    // grows.
    for (Json& page : contents.pages) holder.at("children").add(std::move(page));
    screen_.at("components").add(std::move(contents.component));
    addClips();
    // Comes after the contents and pages are in place, so that their panels are raised as well.
    raisePanels(screen_);
    add(TemplateAsset::kAssetKind, name_, std::move(screen_));
  }

 private:
  const Parts::Part* frameOf(const ClassInfo& type) {
    const LayoutNotes& notes = *LayoutNotes::find(type.name);
    // A frame named in the notes has no substitute: if there is no such part, make() reports it.
    // Only without a name do the value "Type" and then the class itself decide.
    if (!notes.frame.empty()) return parts_.find(notes.frame);
    const auto kind = notes.values.find("Type");
    const Parts::Part* own = kind == notes.values.end() ? nullptr : parts_.find(kind->second.string());
    return own ? own : parts_.find(type);
  }

  bool hasPages() const {
    return std::any_of(notes_.tabs.begin(), notes_.tabs.end(),
                       [](const auto& tabs) { return !tabs.second.pages.empty(); });
  }

  // What a screen takes for itself above its pages.
  float headHeight(const ClassInfo& type, Area fields, Area controls) {
    // The areas came by value, so share() here changes copies and leaves those of make() as they
    // were.
    Contents contents(type, parts_, {});
    if (controls.object) share(fields, controls, contents);
    const auto height = [](std::vector<Cell>& cells, const Area& area) {
      return flow(cells, {}, area.region.width - 2 * kAreaEdge) + 2 * kAreaEdge;
    };
    // The taller of both areas counts, but no more than the pages can spare: of 500, the head gets
    // at most 200.
    return std::min(std::max(height(contents.fields, fields), height(contents.controls, controls)),
                    fields.region.height * (1 - kPagePart));
  }

  // A page lies in the frame of its holder, whose background and title it doesn't repeat.
  void leaveOnlyAreas() {
    Json* root = findObject(screen_, "Root");
    Json& holder = root ? *root : screen_;
    Json areas = Json::array();
    for (const Json& child : holder["children"].items())
      if (child["name"].string() == "Fields" || child["name"].string() == "Buttons") areas.add(child);
    holder.set("children", std::move(areas));
    // Root is copied before the children are replaced, since it lies among them itself.
    if (root) screen_.set("children", Json::array().add(Json(*root)));
  }

  void fail(std::string what) { library_.fail(item("", ""), 0, std::move(what)); }
  Item item(std::string_view kind, std::string name) const {
    Item item{"ui", std::string(kind), std::move(name), fillIn("generated template of {0}", type_.name)};
    item.isGenerated = true;
    return item;
  }
  void add(std::string_view kind, std::string name, Json json) {
    Item made = item(kind, std::move(name));
    // Has to be written out before `json` is moved in the line below.
    if (kind != TemplateAsset::kAssetKind) made.bytes = std::make_shared<const std::string>(json.dump());
    made.json = std::move(json);
    library_.add(std::move(made));
  }

  Area area(std::string_view name) {
    Area area;
    area.object = findObject(screen_, name, &area.path);
    const Json* panel = area.object ? componentOn(*area.object, Panel::staticClass()) : nullptr;
    // An object without a Panel counts as no area at all, so `object` is null, too.
    if (!panel) return {};
    const Json& region = (*panel)["baseClip"];
    const auto number = [&region](const char* key) { return static_cast<float>(region[key].number()); };
    area.region = {number("x"), number("y"), number("width"), number("height")};
    return area;
  }

  // Buttons get as many columns as they need to be in sight all at once, if the fields can spare them.
  static void share(Area& fields, Area& controls, const Contents& contents) {
    const float left = std::min(fields.left(), controls.left()),
                right = std::max(fields.right(), controls.right());
    const int32_t columns = columnsIn(right - left - 2 * kAreaEdge);
    const float height = contents.controls.empty() ? 0 : contents.controls.front().box.height;
    // n lines have only n - 1 gaps, so one gap is added before dividing. If 290 are free, buttons
    // are 50 high and gaps 10, that makes 300 / 60 = 5 lines, and 12 buttons need 3 columns.
    const float lines = std::floor((controls.region.height - 2 * kAreaEdge + kGap.y) / (height + kGap.y));
    const float needed = std::ceil(static_cast<float>(contents.controls.size()) / std::max(lines, 1.0f));
    // Without fields the buttons take the whole width; otherwise at least one column is kept for
    // the fields, even if some buttons are then out of sight.
    const int32_t taken =
        contents.fields.empty() ? columns : std::min(static_cast<int32_t>(needed), columns - 1);
    const float border = right - (taken ? widthOf(taken) + 2 * kAreaEdge : 0);
    // Neither area gets narrower than 1, not even when the other takes everything.
    fields.reach(left, std::max(border, left + 1));
    controls.reach(std::min(border, right - 1), right);
  }

  static void fill(Area& area, std::vector<Cell>& cells) {
    const Panel::Region& r = area.region;
    Json region = Json::object().set("x", r.x).set("y", r.y).set("width", r.width).set("height", r.height);
    componentOn(*area.object, Panel::staticClass())->set("baseClip", std::move(region));
    const float height =
        flow(cells, {area.left() + kAreaEdge, r.y + r.height / 2 - kAreaEdge}, r.width - 2 * kAreaEdge);
    const float left = r.height - 2 * kAreaEdge - height;
    // Only the last cell can take up the free height, as there is nothing below it that would have
    // to move.
    if (!cells.empty() && cells.back().grows && left > 0) growDown(cells.back().object, left);
    for (Cell& cell : cells) area.object->at("children").add(std::move(cell.object));
  }

  static void growDown(Json& object, float by) {
    stretch(object, {0, by});
    const Json& at = object["position"];
    // The position is lowered by half of the growth, so the upper edge stays where it was: 40 more
    // in height means 20 further down.
    place(object, static_cast<float>(at[0].number()), static_cast<float>(at[1].number()) - by / 2);
  }

  int32_t depth() const {
    // Holders come from notes that list them, so those of a holder exist.
    return std::max(notes_.depth, holder_ ? LayoutNotes::find(holder_->name)->depth : 0);
  }

  // Panels don't count their depth from the one above them.
  void raisePanels(Json& object) {
    if (Json* panel = componentOn(object, Panel::staticClass()))
      panel->set("depth", (*panel)["depth"].int32() + depth());
    for (size_t i = 0; i < object["children"].size(); ++i) raisePanels(object.at("children").at(i));
  }

  void addClips() {
    Json* player = componentOn(screen_, ClipPlayer::staticClass());
    if (!player || notes_.clips.empty()) return;
    // A copy, as the list itself is lengthened and overwritten below.
    const Json usual = (*player)["clips"];
    Json& clips = player->at("clips");
    while (clips.size() <= notes_.clips.rbegin()->first) clips.add(Json());
    for (size_t i = 0; i < clips.size(); ++i) {
      const auto noted = notes_.clips.find(i);
      // A clip of the frame stays unless the notes have one for its place. With two clips there
      // and a note for place 3, the first two stay, place 2 gets an empty default and place 3 the
      // noted one.
      if (noted == notes_.clips.end() && !usual[i].isNull()) continue;
      const LayoutNotes::Clip clip = noted == notes_.clips.end() ? LayoutNotes::Clip() : noted->second;
      const Item* model = library_.find(usual[i].string(), Clip::kAssetKind, "ui");
      // The frame's clip for this place serves as the model: its length is replaced, and the noted
      // events are added to its own.
      Json json = model ? model->json : Json::object();
      json.set("length", clip.length);
      for (const LayoutNotes::ClipEvent& event : clip.events) {
        Json entry = Json::object().set("time", event.time).set("operation", event.operation);
        if (!event.argument.isNull()) entry.set("argument", event.argument);
        json.at("events").add(std::move(entry));
        if (!type_.operation(event.operation))
          fail(fillIn("{0} has no operation \"{1}\"", type_.name, event.operation));
      }
      const std::string name = name_ + "Clip" + toText(i);
      add(Clip::kAssetKind, name, std::move(json));
      clips.at(i) = name;
    }
  }

  Library& library_;
  Parts& parts_;
  const ClassInfo& type_;
  const ClassInfo* holder_;
  const LayoutNotes& notes_;
  const std::string name_;
  Json screen_;
};

bool isBase(const ClassInfo& type, const std::vector<const ClassInfo*>& screens) {
  // The type itself is left out, or each screen would count as its own base.
  return std::any_of(screens.begin(), screens.end(),
                     [&type](const ClassInfo* other) { return other != &type && other->isA(type); });
}

}  // namespace

void makeScreens(const std::vector<const ClassInfo*>& screens, Library& library) {
  // Filled before any screen is made, as a page may come before its holder in the list. If two
  // screens name the same page, emplace() keeps the first.
  std::map<std::string, const ClassInfo*> holders;  // of the pages by their names
  for (const ClassInfo* screen : screens)
    if (const LayoutNotes* notes = LayoutNotes::find(screen->name))
      for (const auto& [field, tabs] : notes->tabs)
        for (const std::string& page : tabs.pages) holders.emplace(page, screen);

  Parts parts(library);
  for (const ClassInfo* screen : screens) {
    const std::string name = screenName(screen->name);
    // A template that exists already wins over a generated one.
    if (library.findAnywhere(name, TemplateAsset::kAssetKind)) continue;
    const auto holder = holders.find(name);
    if (LayoutNotes::find(screen->name))
      ScreenMaker(library, parts, *screen, holder == holders.end() ? nullptr : holder->second).make();
    else if (!isBase(*screen, screens))
      library.fail({.file = std::string(screen->name)}, 0,
                   fillIn("has neither a template \"{0}\" nor layout notes", name));
  }
  std::vector<const ClassInfo*> alone = screens;
  // Pages come into a scene with their holders, so they aren't placed there by themselves.
  std::erase_if(alone, [&](const ClassInfo* screen) { return holders.contains(screenName(screen->name)); });
  for (Item* scene : library.all(SceneAsset::kAssetKind)) placeScreens(*scene, alone, library);
}

}  // namespace pack
