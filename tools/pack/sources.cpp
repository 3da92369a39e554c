/*
 * Turns the files of the content folder into assets of the library. A first pass gathers the
 * shapes that figures share, a second sends each file by its folder or ending to the tables, an
 * atlas, a figure or the reader for its kind. Slow work starts in threads of its own and is
 * collected later in the order it was started, so that only the calling thread adds to the
 * library. Calls wait until all greetings are known, events until the made assets are in the
 * library, and the checks of the tables come last.
 */
#include "sources.h"

#include <filesystem>
#include <future>
#include <set>

#include "atlas_maker.h"
#include "call_maker.h"
#include "engine/asset/assets.h"
#include "engine/audio/audio_clip.h"
#include "engine/model/material.h"
#include "engine/model/motion.h"
#include "engine/render/texture.h"
#include "engine/store/files.h"
#include "engine/text/text.h"
#include "event_maker.h"
#include "figures/figure_maker.h"
#include "figures/gltf_figure.h"
#include "font_files.h"
#include "motion_maker.h"
#include "stage_maker.h"
#include "svg.h"
#include "table_maker.h"
#include "tune_maker.h"

using namespace engine;
namespace fs = std::filesystem;

namespace pack {

namespace {

constexpr std::string_view kTune = "tune";        // notes that become a sound
constexpr std::string_view kCalls = "calls";      // more tunes, made of greetings
constexpr std::string_view kSvg = "svg";          // a drawing that becomes a texture
constexpr std::string_view kMotions = "motions";  // several motions of figures
constexpr std::string_view kStage = "stage";      // a place to act in
constexpr std::string_view kEvents = "events";    // what happens in a unit's motions
constexpr std::string_view kFigure = ".figure.txt", kShapes = ".shapes.txt";

bool isGltf(const std::string& file) { return file.ends_with(".glb") || file.ends_with(".gltf"); }

struct Naming {
  std::string kind;
  std::string name;
};

// "Popup.template.json" is the template Popup, and so for every kind of asset; what is no JSON goes by its
// ending and keeps it.
Naming namingOf(const std::string& file) {
  // Only the last ending is compared in small letters: "Icon.PNG" is a texture and keeps its name
  // as it is written.
  const std::string ending = lowerCase(fs::path(file).extension().string());
  const fs::path stem = fs::path(file).stem();
  // A second ending that is no known kind is no error: such a JSON file falls through to the last
  // line and becomes a plain "file" under its full name.
  if (ending == ".json" && stem.has_extension())
    if (const std::string kind = stem.extension().string().substr(1);
        assetKinds::find(kind) || kind == kTune || kind == kCalls || kind == kEvents)
      return {kind, stem.stem()};
  // "Walk.motions.txt" has the stem "Walk.motions", whose own ending names the kind, and becomes
  // "Walk"; other texts stay plain files.
  if (ending == ".txt")
    for (const std::string_view kind : {kMotions, kStage})
      if (stem.extension() == "." + std::string(kind)) return {std::string(kind), stem.stem()};
  // A drawing is named after the picture it will become: "Star.svg" gives the texture "Star.png".
  if (ending == ".svg") return {std::string(kSvg), stem.string() + ".png"};
  const bool isPicture = ending == ".png" || ending == ".jpg" || ending == ".jpeg";
  const bool isSound = ending == ".ogg" || ending == ".wav" || ending == ".flac";
  return {isPicture ? "texture" : isSound ? "sound" : "file", file};
}

std::shared_ptr<const std::string> shared(std::string bytes) {
  return std::make_shared<const std::string>(std::move(bytes));
}

std::vector<Made> oneThing(std::string bytes) {
  // Empty bytes stand for something that could not be made. Without a part, addMade adds nothing
  // to the library for it.
  if (bytes.empty()) return {};
  return {{"", "", std::move(bytes)}};
}

// As the library takes them: what is read as JSON is kept as its text.
std::vector<Made> partsOf(const std::string& name, MadeFigure& figure) {
  std::vector<Made> parts;
  const auto add = [&](std::string_view kind, const std::string& asset, std::string bytes) {
    parts.push_back({std::string(kind), asset, std::move(bytes)});
  };
  // Meshes get the figure's name in front, as in "Hero_body", and the template bears the figure's
  // name alone. Materials, textures and motions keep the names they come with.
  for (const NamedMesh& mesh : figure.meshes)
    add(Mesh::kAssetKind, name + "_" + mesh.name, mesh.data.bytes());
  for (const MadeFigure::Material& material : figure.materials)
    add(Material::kAssetKind, material.name, material.json.dump());
  // The bytes are moved out, so the figure's textures and motions are spent after this.
  for (MadeFigure::File& texture : figure.textures)
    add(Texture::kAssetKind, texture.name, std::move(texture.bytes));
  for (MadeFigure::File& motion : figure.motions)
    add(Motion::kAssetKind, motion.name, std::move(motion.bytes));
  add(TemplateAsset::kAssetKind, name, figure.tree.dump());
  return parts;
}

// Meant for one call of read. The threads it starts use its folders and shapes through this, so it
// has to outlive them; addMade waits for each of them.
class SourceReader {
 public:
  SourceReader(const Folders& folders, Library& library, Problems& problems, std::vector<std::string>& used)
      : folders_(folders), library_(library), problems_(problems), used_(used) {}

  void read() {
    std::map<std::string, std::vector<std::string>> atlases;  // folder -> its files
    TableMaker tables(library_, problems_);
    const std::vector<std::string> all = contentFiles(folders_.content);
    // All shapes must be in the map before the first figure starts, because the threads of figures
    // read it without a lock. Nothing changes it after this loop.
    for (const std::string& file : all)
      if (file.ends_with(kShapes)) shapes_[lowerCase(nameOf(file))] = {shown(file), readFile(path(file))};
    for (const std::string& file : all) {
      // The folder is cut before its slash: in "ui/icons.atlas/a.png" the ending is found at 8,
      // and the first 14 characters are "ui/icons.atlas".
      const size_t atlas = file.find(".atlas/");
      const size_t table = file.find(".table/");
      if (atlas != std::string::npos)
        atlases[file.substr(0, atlas + 6)].push_back(file);
      else if (table != std::string::npos)
        tables.add(bundleOf(file), shown(file.substr(0, table + 6)), shown(file),
                   readJson(path(file), shown(file), problems_));
      else if (file.ends_with(kFigure) || isGltf(file))
        startFigure(file);
      else if (!file.ends_with(kShapes))
        readFileOf(bundleOf(file), file);
    }
    // An atlas needs all of its pictures at once, so its files are only gathered in the loop above
    // and it starts here.
    for (const auto& [folder, files] : atlases) startAtlas(bundleOf(folder), folder, files);
    // Comes after the loop, when all greetings have been started, and before addMade, which moves
    // the items out and waits for the calls as well.
    startCalls();
    addMade();
    tables.make();
    // Events were held back until here, so that makeEvents gets a library that already has the
    // figures and motions from above.
    makeEvents(
        events_, [&](int32_t id) { return tables.hasKey("CommonEffect", std::to_string(id)); }, library_,
        problems_);
    tables.checkConfigurations();
    tables.checkReferences();
  }

 private:
  std::string path(const std::string& file) const { return folders_.content + "/" + file; }
  std::string shown(const std::string& file) const {
    return fs::path(folders_.content).filename().string() + "/" + file;
  }
  // The first folder is the bundle: "ui/Lobby.scene.json" lies in "ui". contentFiles leaves out
  // files that lie in no folder, so there is a slash to find.
  static std::string bundleOf(const std::string& file) { return file.substr(0, file.find('/')); }
  // Takes off up to two endings, so both "Hero.figure.txt" and "Hero.glb" give "Hero".
  static std::string nameOf(const std::string& file) { return fs::path(file).stem().stem(); }

  void readFileOf(const std::string& bundle, const std::string& file) {
    const std::string fileName = fs::path(file).filename();
    const Naming naming = namingOf(fileName);
    Item item{bundle, naming.kind, naming.name, shown(file)};
    // readJson tells a failure only by a new problem, so the count before and after shows whether
    // this file could be read. If not, it is left out.
    const size_t before = problems_.size();
    if (fileName.ends_with(".json")) item.json = readJson(path(file), item.file, problems_);
    if (problems_.size() > before) return;

    if (item.kind == "font") return readFont(std::move(item));
    if (item.kind == kTune) return startTune(std::move(item));
    if (item.kind == kCalls) return calls_.push_back(std::move(item));
    if (item.kind == kEvents)
      return void(events_.push_back({item.bundle, item.name, item.file, std::move(item.json)}));
    if (item.kind == kSvg) return startDrawing(std::move(item), path(file));
    if (item.kind == kMotions) return readMotions(item, path(file));
    if (item.kind == kStage) return readStage(item, path(file));
    // Scenes and templates are kept as their tree alone; other kinds that get this far keep the
    // bytes of the file, even if it was read as JSON too.
    const bool isTree = item.kind == SceneAsset::kAssetKind || item.kind == TemplateAsset::kAssetKind;
    if (!isTree) item.bytes = shared(readFile(path(file)));
    library_.add(std::move(item));
  }

  // --- What takes long: all of it is made at once, while everything else is read

  struct Output {
    // Each thread fills an Output of its own, which needs no lock and reaches the other side
    // through the future.
    std::vector<Made> parts;  // one without a kind is the item itself
    Problems problems;
  };
  struct Making {
    Item item;
    std::future<Output> output;
  };

  // `make` is called in a thread of its own and may tell problems.
  template <class Make>
  void start(Item item, Make make) {
    makings_.push_back({std::move(item), std::async(std::launch::async, [make = std::move(make)] {
                          Output output;
                          output.parts = make(output.problems);
                          return output;
                        })});
  }

  void addMade() {
    // Waits in the order of starting, not of finishing, so the order of assets and problems does
    // not depend on which thread was faster.
    for (Making& making : makings_) {
      Output output = making.output.get();
      problems_.insert(problems_.end(), output.problems.begin(), output.problems.end());
      for (Made& part : output.parts) {
        // The item keeps its own kind and name and only gets the bytes. It is moved away here, so
        // a maker may give at most one such part.
        if (part.kind.empty()) {
          making.item.bytes = shared(std::move(part.bytes));
          library_.add(std::move(making.item));
          continue;
        }
        const bool isTree = part.kind == TemplateAsset::kAssetKind;
        // Parts travel as bytes, so JSON is parsed again here. A template keeps only its tree, a
        // material both the tree and the text, and other kinds only the bytes.
        Json json = isTree || part.kind == Material::kAssetKind ? Json::parse(part.bytes) : Json();
        addPart({making.item.bundle, part.kind, part.name, making.item.file}, std::move(json),
                isTree ? std::string() : std::move(part.bytes));
      }
    }
  }

  void startTune(Item item) {
    // The name and the notes stay in the item, because startCalls looks there for the greetings.
    item.kind = AudioClip::kAssetKind;
    const auto play = [this, json = item.json, file = item.file](Problems& problems) {
      // The text handed to the stock here has to hold all that decides the result; for a tune that
      // is the whole of its notes.
      return folders_.stock.get("tune", json.dump(),
                                [&] { return oneThing(makeTune(json, file, problems)); });
    };
    start(std::move(item), play);
  }

  void startCalls() {
    // Only greetings of the same bundle are used. They are copied before startTune is called,
    // since that appends to the list they were found in.
    for (const Item& calls : calls_) {
      std::vector<NamedTune> greetings;
      for (const Making& making : makings_)
        if (making.item.bundle == calls.bundle && making.item.name.ends_with(kGreeting))
          greetings.push_back({making.item.name, making.item.json});
      for (NamedTune& call : makeCalls(calls.json, greetings, calls.file, problems_))
        startTune({calls.bundle, std::string(kTune), call.name, calls.file, {}, std::move(call.tune)});
    }
  }

  // A link shows the neighbours of its target.
  void startDrawing(Item item, const std::string& path) {
    item.kind = Texture::kAssetKind;
    const auto draw = [this, path, file = item.file](Problems& problems) {
      // The path is resolved first, so that for a link both the neighbours and the drawing itself
      // go by the target's folder.
      const std::string text = readFile(path), place = fs::canonical(path);
      std::vector<Made> png = folders_.stock.get("drawing", withNeighbours(text, place), [&] {
        const std::optional<Image> image = drawSvg(text, place, 1);
        return oneThing(image ? encodePng(*image) : std::string());
      });
      // A drawing that fails comes back as no part at all. The problem is told out here, behind
      // the stock, and no texture is added.
      if (png.empty()) problems.push_back({file, 0, "is no picture that can be read"});
      return png;
    };
    start(std::move(item), draw);
  }

  void startFigure(const std::string& file) {
    const std::string name = nameOf(file), drawing = name + ".face";
    // A drawing "Hero.face.svg" beside the figure's file counts as its face. The drawing itself is
    // read like any other; the figure only gets its name.
    const bool isDrawn = fs::exists(fs::path(path(file)).parent_path() / (drawing + ".svg"));
    // The item has no kind of its own, because each part of a figure brings its kind and name; it
    // only lends them the bundle and the file.
    start({bundleOf(file), "", name, shown(file)}, [=, this](Problems& problems) {
      const FigureText text{shown(file), readFile(path(file))};
      const auto shape = [&] {
        MadeFigure figure = isGltf(file) ? readGltf(name, path(file), shown(file))
                                         : makeFigure(name, text, shapes_, isDrawn ? drawing : "");
        // A figure is added whole or not at all: a single problem drops all of its parts.
        problems = std::move(figure.problems);
        return problems.empty() ? partsOf(name, figure) : std::vector<Made>();
      };
      // A file of an artist names others beside it.
      return isGltf(file) ? shape() : folders_.stock.get("figure", sourcesOf(name, text, isDrawn), shape);
    });
  }

  // Takes in every shape, whether the figure uses it or not, so a change in one shapes file gives
  // each figure made of text a new key. The name and isDrawn are in it because they go into the
  // making as well.
  std::string sourcesOf(const std::string& name, const FigureText& text, bool isDrawn) const {
    std::string all = fillIn("{0} {1}\n", name, isDrawn) + text.text;
    for (const auto& [shape, source] : shapes_) all += source.text;
    return all;
  }

  void startAtlas(const std::string& bundle, const std::string& folder,
                  const std::vector<std::string>& files) {
    const std::string name = fs::path(folder).stem();
    AtlasSource source{shown(folder)};
    // Everything in the folder but "atlas.json" is taken for a picture. The files are read here,
    // before the thread starts, which then owns the source.
    for (const std::string& file : files)
      if (fs::path(file).filename() == "atlas.json")
        source.settings = readJson(path(file), shown(file), problems_);
      else
        source.pictures.push_back({fs::path(file).stem(), shown(file), path(file), readFile(path(file))});
    start({bundle, "", name, shown(folder)}, [this, name, source = std::move(source)](Problems& problems) {
      const std::string texture = name + ".atlas.png";
      std::string sources = texture + source.settings.dump();
      // A drawing among the pictures may show files beside it, so their content has to count too,
      // not just that of the picture.
      for (const AtlasSource::Picture& picture : source.pictures)
        sources += picture.name + withNeighbours(picture.bytes, picture.path);
      return folders_.stock.get("atlas", sources, [&]() -> std::vector<Made> {
        std::optional<MadeAtlas> atlas = makeAtlas(source, texture, problems);
        if (!atlas) return {};
        return {{"texture", texture, std::move(atlas->png)}, {"atlas", name, atlas->json.dump()}};
      });
    });
  }

  // --- What is read at once

  void readMotions(const Item& item, const std::string& path) {
    // Names are compared in small letters, as the map was filled, and an unknown one gives an
    // empty text.
    const auto readShapes = [this](const std::string& name) {
      const auto found = shapes_.find(lowerCase(name));
      return found == shapes_.end() ? std::string() : found->second.text;
    };
    for (MadeMotion& motion : makeMotions(readFile(path), item.file, readShapes, problems_))
      library_.add({item.bundle, std::string(Motion::kAssetKind), motion.name, item.file,
                    shared(std::move(motion.bytes))});
  }

  // An asset that was made of a text of another kind.
  void addPart(Item item, Json json, std::string bytes) {
    item.isGenerated = true;
    item.json = std::move(json);
    if (!bytes.empty()) item.bytes = shared(std::move(bytes));
    library_.add(std::move(item));
  }

  void readStage(const Item& item, const std::string& path) {
    // As in readFileOf, a new problem means that nothing is added, so a stage never lands in the
    // library in pieces.
    const size_t before = problems_.size();
    // makeStage gets no text, only names and this way to read them, each from "<name>.stage.txt"
    // in the same folder. One that does not exist gives an empty text.
    const auto read = [&](const std::string& name) {
      const fs::path text = fs::path(path).parent_path() / (name + ".stage.txt");
      return fs::exists(text) ? readFile(text) : std::string();
    };
    MadeStage stage = makeStage(item.name, item.file, read, problems_);
    if (problems_.size() > before) return;
    // The part is put behind the stage's name: a stage "Park" gives "Park_ground" and, with an
    // empty part, the template "Park" itself.
    const auto add = [&](std::string_view kind, const std::string& part, Json json, std::string bytes) {
      addPart({item.bundle, std::string(kind), item.name + part, item.file}, std::move(json),
              std::move(bytes));
    };
    const auto addMaterial = [&](const std::string& part, const Json& json) {
      add(Material::kAssetKind, part, json, json.dump());
    };
    add(Mesh::kAssetKind, "_ground", {}, stage.ground.bytes());
    addMaterial("_ground", stage.groundMaterial);
    if (!stage.skyMaterial.isNull()) addMaterial("_sky", stage.skyMaterial);
    // Sky and halos are optional; without corners there is neither a mesh nor a material for
    // halos.
    if (!stage.halos.corners.empty()) {
      add(Mesh::kAssetKind, "_halos", {}, stage.halos.bytes());
      addMaterial("_halos", Json::object().set("look", "builtin:Glow"));
    }
    add(TemplateAsset::kAssetKind, "", std::move(stage.tree), {});
  }

  void readFont(Item item) {
    Json stored = Json::object();
    for (const auto& [fileKey, faceKey] : {std::pair("file", "face"), std::pair("boldFile", "boldFace")}) {
      const Json& name = item.json[fileKey];
      // Only "file" is needed. Without "boldFile" the font has no bold keys in what is stored.
      if (name.isNull() && fileKey != std::string_view("file")) continue;
      // The bold font falls back to "face" if it names no face of its own.
      const Json& face = item.json.has(faceKey) ? item.json[faceKey] : item.json["face"];
      const auto font = findFont(folders_.fonts, name.string(), face);
      if (!font) {
        const std::string which = face.isNull() ? "" : fillIn(" with the face {0}", face.text());
        library_.fail(item, name.line(), fillIn("this machine has no font \"{0}\"{1}", name.text(), which));
        return;
      }
      // Stores the face that was found, not the one asked for, so the stored font has a face even
      // where the text gives none.
      stored.set(fileKey, name).set(faceKey, font->face);
      addFontFile(item, name.string(), font->path);
    }
    // What was stored counts as known, so "boldFace" without "boldFile" is told as unknown as
    // well. The font is still added after these problems.
    for (const auto& [key, value] : item.json.members())
      if (!stored.has(key) && key != "face" && key != "note")
        library_.fail(item, value.line(), fillIn("unknown key \"{0}\" of a font", key));
    item.bytes = shared(stored.dump());
    library_.add(std::move(item));
  }

  // Several fonts of a bundle may lie in one file.
  void addFontFile(const Item& font, const std::string& name, const std::string& path) {
    // The set goes by bundle and name, so a file is added once to each bundle that needs it, and
    // later requests from the same bundle end here.
    if (!fontFiles_.emplace(font.bundle, name).second) return;
    used_.push_back(path);
    library_.add({font.bundle, std::string(FileAsset::kAssetKind), name, font.file, shared(readFile(path))});
  }

  const Folders& folders_;
  Library& library_;
  Problems& problems_;
  std::vector<std::string>& used_;
  std::set<std::pair<std::string, std::string>> fontFiles_;
  std::vector<Making> makings_;
  std::deque<EventText> events_;
  std::vector<Item> calls_;
  SharedShapes shapes_;
};

}  // namespace

std::vector<std::string> contentFiles(const std::string& content) {
  std::vector<std::string> files;
  std::error_code error;
  // The error code keeps the walk from throwing: a folder that cannot be read ends it, and the
  // files found so far are returned.
  for (fs::recursive_directory_iterator at(content, error), end; !error && at != end; at.increment(error)) {
    const std::string name = at->path().filename();
    if (name.starts_with('.')) {
      // Keeps the walk out of hidden folders, so nothing inside them is listed either.
      at.disable_recursion_pending();
    } else if (at->is_regular_file(error) && at.depth() > 0 && !name.ends_with(".md")) {
      files.push_back(at->path().lexically_relative(content));
    }
  }
  // A directory is listed in no fixed order; sorting makes the order of assets and problems the
  // same on every run.
  std::sort(files.begin(), files.end());
  return files;
}

void readSources(const Folders& folders, Library& library, Problems& problems,
                 std::vector<std::string>& used) {
  SourceReader(folders, library, problems, used).read();
}

// A file that cannot be read looks just like an empty one here. Callers that care have to check
// for it beforehand, as readStage does.
std::string readFile(const std::string& path) { return files::read(path).value_or(""); }

Json readJson(const std::string& path, const std::string& shownAs, Problems& problems) {
  std::string error;
  Json json = Json::parse(readFile(path), &error);
  if (error.empty()) return json;
  // "line 12: what"
  const size_t colon = error.find(": ");
  const std::optional<int32_t> line =
      error.starts_with("line ") ? parseInt32(error.substr(5, colon - 5)) : std::nullopt;
  problems.push_back({shownAs, line.value_or(0), line ? error.substr(colon + 2) : error});
  return {};
}

}  // namespace pack
