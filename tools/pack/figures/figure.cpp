/*
 * Turns the line-based text of a figure into a Figure. FigureReader goes through a text twice,
 * first for its colours and then line by line, so a line can only name bones and parts that were
 * read before it. A part line opens `part_` and `field_`, shape lines fill them, and finishPart
 * moves both into the figure when another part, a `use` or the end comes. A `use` line reads a
 * shared text into the same figure at that point. Mistakes go to the list of problems while
 * reading goes on with stand-by values, so one run can report several.
 */
#include "figure.h"

#include <set>

#include "engine/model/mesh_data.h"
#include "engine/object/value.h"
#include "engine/text/text.h"

using namespace engine;

namespace pack {

namespace {

// Drawings of faces are 400 units wide; their middle lies between the eyes.
Vec2 fromDrawing(Vec2 point) { return {(200 - point.x) * 0.00236f, 1.3f + (200 - point.y) * 0.00236f}; }

// "cone" and "tube" give the same kind. readShape passes on which word it was, and give then
// smooths the knots of a tube but leaves those of a cone straight.
constexpr std::pair<std::string_view, Shape::Kind> kKinds[] = {
    {"ball", Shape::Kind::Ball},   {"box", Shape::Kind::Box},     {"cone", Shape::Kind::Tube},
    {"tube", Shape::Kind::Tube},   {"lathe", Shape::Kind::Lathe}, {"bell", Shape::Kind::Bell},
    {"plate", Shape::Kind::Plate}, {"over", Shape::Kind::Over}};

// The values are bits: beginPart joins them with |=, so a part can have several marks.
constexpr std::pair<std::string_view, MeshData::Mark> kMarks[] = {{"shine", MeshData::Shine},
                                                                  {"face", MeshData::Face},
                                                                  {"glow", MeshData::Glow},
                                                                  {"metal", MeshData::Metal}};

// Gives a pointer into the table, or null for an unknown word, so that callers can report the word
// themselves.
template <class T, size_t N>
const T* find(const std::pair<std::string_view, T> (&table)[N], std::string_view word) {
  for (const auto& [name, value] : table)
    if (name == word) return &value;
  return nullptr;
}

Vec3 placeOf(const Vec4& knot) { return {knot.x, knot.y, knot.z}; }

class FigureReader {
 public:
  FigureReader(const SharedShapes& shared, Problems& problems) : shared_(shared), problems_(problems) {}

  // The last part has no line behind it that would close it, hence finishPart at the end. The
  // figure is moved out, so a reader serves for one call.
  Figure read(const FigureText& source) {
    readText(source);
    finishPart();
    return std::move(figure_);
  }

 private:
  // What follows a shape's numbers and isn't kept in it.
  struct Options {
    // Paints and keeps turn this into Shape::onBoth, while joined and cut shapes get a mirrored
    // twin.
    bool both = false;
    bool sharp = false;
    // How many bones the shape gets for swinging; 0 leaves it fixed to its own bone.
    int32_t swing = 0;
    // Holds stiff, weight and drag from the line. Bones, tips and directions are filled in later,
    // one copy for each new bone.
    Figure::Swing hang;
  };

  void readText(const FigureText& source) {
    // The file is noted before its lines are read, so texts that use each other come to an end as
    // well.
    if (!read_.insert(source.file).second) return;  // several texts may use the same one
    readTints(source);
    for (TextLines line(source.text, source.file, problems_); line.next();) readLine(line, source.file);
    // A `from` must not shift what follows in the text that used this one. That text has to say
    // `from` again after its `use` line if it wants another origin.
    origin_ = {};
  }

  // Before anything else, so that the colours of a text hold in all that it uses.
  void readTints(const FigureText& source) {
    for (TextLines line(source.text, source.file, problems_); line.next();) {
      if (!line.take("colour")) continue;
      const std::string name(line.word());
      Figure::Tint tint;
      // One colour fills top and foot alike; a second one behind it replaces the foot.
      tint.top = tint.foot = color(line);
      if (line.peek().starts_with('#')) tint.foot = color(line);
      if (line.take("dye")) tint.dye = wholeNumber(line, 1, 3);
      // emplace keeps the first tint of a name. The figure's own colours are read before those of
      // texts it uses, so a "skin" of its own wins over a shared "skin".
      figure_.tints.emplace(name, tint);
      checkEnd(line);
    }
  }

  // Branches that return deal with the rest of the line themselves; the others rely on checkEnd
  // below. Shapes come last, so a new kind of shape can't have one of the words taken above.
  void readLine(TextLines& line, const std::string& file) {
    if (line.take("colour")) return;
    if (line.take("use")) return use(line);
    if (line.take("part")) return beginPart(line, file);
    if (line.take("bone"))
      readBone(line);
    else if (line.take("scale"))
      figure_.scale = positive(line);
    else if (line.take("piece"))
      readPiece(line);
    else if (line.take("variant"))
      readVariant(line);
    else if (line.take("from"))
      origin_ = line.atEnd() ? Vec3() : placeOfBone(bone(line));
    else if (line.take("glow"))
      readHalo(line);
    else if (line.take("bump"))
      readBump(line);
    else
      return readShape(line);
    checkEnd(line);
  }

  // Closing the open part first keeps the used text from adding shapes to it. Closing again
  // afterwards means that shapes below `use` need a part line of their own.
  void use(TextLines& line) {
    const std::string name(line.word());
    const auto text = shared_.find(lowerCase(name));
    if (text == shared_.end()) return line.fail(fillIn("there is no \"{0}.shapes.txt\"", name));
    finishPart();
    readText(text->second);
    finishPart();
    checkEnd(line);
  }

  // --- Bones and what hangs on them

  int32_t bone(TextLines& line) {
    // In a figure without bones the name may be left out, and -1 then means "on no bone" without a
    // problem. Otherwise -1 comes with a problem, so callers must check the index before they use
    // it.
    const std::string name = line.name();
    if (figure_.skeleton.bones.empty() && name.empty()) return -1;
    const int32_t index = figure_.skeleton.find(name);
    if (index < 0) line.fail(name.empty() ? "a bone is missing" : fillIn("there is no bone \"{0}\"", name));
    return index;
  }
  Vec3 placeOfBone(int32_t bone) const {
    return bone < 0 ? Vec3() : figure_.skeleton.bones[static_cast<size_t>(bone)].place;
  }

  void readBone(TextLines& line) {
    const int32_t index = figure_.skeleton.read(line);
    // The options are read even when the bone itself failed, so their mistakes are reported too;
    // only the swing is dropped.
    if (!line.take("swing")) return;
    Options options;
    // In the order of Swing's fields: drag 0.06, stiff 0.02 and weight 0.6 replace the defaults of
    // the struct, and options on the line may change them again.
    options.hang = {index, line.vec3(), 0.06f, 0.02f, 0.6f, {}};
    while (!line.atEnd()) readOption(line, options, nullptr);
    if (index >= 0) figure_.swings.push_back(options.hang);
  }

  void readHalo(TextLines& line) {
    const int32_t on = bone(line);
    const Vec3 place = line.vec3() + origin_;
    const float radius = positive(line);
    figure_.halos.push_back({on, place, radius, color(line)});
  }

  void readPiece(TextLines& line) {
    // Neither slot nor bone is looked up, as the bone belongs to the skeleton of whoever carries
    // the piece.
    figure_.piece.slot = line.word();
    if (!line.take("on"))
      line.fail("a piece says on which bone it hangs: \"piece WEAPON_R on Bip001 Prop1\"");
    figure_.piece.bone = line.name();
  }

  // Reads pairs of a colour's name and its new value, stored by dye region: for a tint with dye 2
  // the value lands in colors[2]. Colours of a shared text are known only below its `use` line.
  void readVariant(TextLines& line) {
    auto& colors = figure_.variants.emplace_back();
    while (!line.atEnd()) {
      const std::string_view name = line.word();
      const auto tint = figure_.tints.find(name);
      if (tint == figure_.tints.end() || tint->second.dye == 0)
        return line.fail(fillIn("no colour \"{0}\" can be dyed", name));
      colors[tint->second.dye] = color(line);
    }
  }

  void readBump(TextLines& line) {
    const int32_t on = bone(line);
    const Vec3 from = line.vec3(), to = line.vec3();
    const float radius = positive(line);
    if (on < 0) return;
    // Because the twin is added below, writing out the other side by hand ends here as well.
    for (const Figure::Bump& bump : figure_.bumps)
      if (bump.bone == on) return line.fail("this bone has a bump already");
    figure_.bumps.push_back({on, from, to, radius});
    const std::string& name = figure_.skeleton.bones[static_cast<size_t>(on)].name;
    // The other side gets the same ball with x negated: from {0.1, 0.9, 0} becomes {-0.1, 0.9, 0}.
    // Both bones must stand above this line in the text, or no twin is made.
    if (const int32_t twin = figure_.skeleton.find(otherSide(name)); twin != on && twin >= 0)
      figure_.bumps.push_back({twin, {-from.x, from.y, from.z}, {-to.x, to.y, to.z}, radius});
  }

  // --- Parts

  void beginPart(TextLines& line, const std::string& file) {
    // Must come before `part_` is overwritten, or the part before would be lost.
    finishPart();
    part_ = {};
    part_.name = line.word();
    part_.tint = tint(line);
    // finishPart compares the file to tell a name given twice in one text from a part that
    // replaces a shared one.
    part_.textFile = file;
    part_.textLine = line.line();
    // The words may come in any order. A cell below 0.002 is raised to that, and it has to be
    // known before the shapes, which take their melting and least thickness from it.
    while (!line.atEnd()) {
      const std::string_view word = line.word();
      if (const MeshData::Mark* mark = find(kMarks, word))
        part_.marks |= *mark;
      else if (word == "mesh")
        part_.mesh = line.word();
      else if (word == "cell")
        part_.cell = std::max(positive(line), 0.002f);
      else if (word == "exact")
        part_.exact = positive(line);
      else if (word == "off")
        part_.isOff = true;
      else if (word == "line")
        part_.line = line.number();
      else
        line.fail(fillIn("a part knows no \"{0}\"", word));
    }
    // A set `field_` is the sign that a part is open; readShape refuses shapes without it.
    field_ = std::make_shared<Field>();
  }

  // A part of a text that is used gives way to one of the same name.
  void finishPart() {
    // The move below leaves `field_` empty, so calling this twice in a row does nothing the second
    // time.
    if (!field_) return;
    part_.field = std::move(field_);
    const auto same = std::find_if(figure_.parts.begin(), figure_.parts.end(),
                                   [this](const Figure::Part& part) { return part.name == part_.name; });
    // The part read later takes the place of the earlier one in the list, so `use` belongs above
    // the parts that replace its own. An "over" shape made before that keeps the field of the
    // replaced part. Within one file the second part is reported and dropped.
    if (same == figure_.parts.end())
      figure_.parts.push_back(std::move(part_));
    else if (same->textFile == part_.textFile)
      problems_.push_back(
          {part_.textFile, part_.textLine, fillIn("there are two parts \"{0}\"", part_.name)});
    else
      *same = std::move(part_);
  }

  // Known names go first, then a plain colour such as #4468DC, which fills top and foot and has no
  // dye region.
  Figure::Tint tint(TextLines& line) {
    const std::string_view name = line.peek();
    if (const auto known = figure_.tints.find(name); known != figure_.tints.end()) {
      line.word();
      return known->second;
    }
    if (name.starts_with('#')) {
      const Color plain = color(line);
      return {plain, plain};
    }
    line.fail(fillIn("there is no colour \"{0}\"", line.word()));
    return {};
  }

  // --- Shapes

  void readShape(TextLines& line) {
    Figure::Paint paint;
    Shape shape;
    const bool paints = line.take("paint");
    if (paints) paint.tint = tint(line);
    if (line.take("cut")) shape.way = Shape::Way::Cut;
    if (line.take("keep")) shape.way = Shape::Way::Keep;
    const std::string_view word = line.word();
    const Shape::Kind* kind = find(kKinds, word);
    if (!kind) return line.fail(fillIn("there is no \"{0}\"", word));
    if (!field_) return line.fail("shapes belong behind a part");

    // Only shapes that are joined to the part keep their own melting. Paints, cuts and keeps get
    // 1.2 cells, 0.0108 with the usual cell of 0.009, unless `k` says otherwise.
    const bool joins = !paints && shape.way == Shape::Way::Join;
    shape.kind = *kind;
    if (!joins) shape.melt = part_.cell * 1.2f;  // sharper edges fray
    if (shape.kind == Shape::Kind::Over)
      shape.covered = covered(line);
    else
      shape.bone = bone(line);
    // Numbers stand before the options, but give gets them only after the options are read, since
    // it depends on `sharp`, `round` and an outline from `path`.
    std::vector<float> numbers;
    while (line.atNumber()) numbers.push_back(line.number());
    Options options;
    while (!line.atEnd()) readOption(line, options, &shape);
    if (!give(shape, numbers, options, word == "tube"))
      return line.fail(fillIn("a {0} has other numbers", word));

    const std::string boneName =
        shape.bone < 0 ? "" : figure_.skeleton.bones[static_cast<size_t>(shape.bone)].name;
    // Paints and keeps stay a single shape that counts for both sides. Clearing `both` here stops
    // the twin below.
    if (!joins && options.both && shape.way != Shape::Way::Cut) shape.onBoth = true, options.both = false;
    // Paints are kept beside the field, not in it, and return before hang, so they get no swinging
    // bones.
    if (paints) {
      paint.shape = std::move(shape);
      part_.paints.push_back(std::move(paint));
      return;
    }
    std::optional<Shape> twin;
    // Mirrored before hang, so that the twin gets a chain of its own and not a copy of the first.
    // With `swing 3` in a part "braid" the shape gets braid_1 to braid_3 and the twin braid_4 to
    // braid_6, if those names are free.
    if (options.both) {
      twin = shape.mirrored();
      twin->bone = figure_.skeleton.find(otherSide(boneName));
    }
    hang(shape, options);
    field_->shapes.push_back(std::move(shape));
    if (!twin) return;
    hang(*twin, options);
    field_->shapes.push_back(std::move(*twin));
  }

  // Looks through finished parts only, so a part can't cover itself. The field is shared, not
  // copied; after a mistake an empty one keeps `covered` from being null.
  std::shared_ptr<const Field> covered(TextLines& line) {
    const std::string_view name = line.word();
    for (const Figure::Part& part : figure_.parts)
      if (part.name == name) return part.field;
    line.fail(fillIn("there is no part \"{0}\" before this one", name));
    return std::make_shared<Field>();
  }

  // `shape` is null for a bone that swings.
  void readOption(TextLines& line, Options& options, Shape* shape) {
    const std::string_view word = line.word();
    if (word == "stiff") {
      options.hang.stiff = line.number();
    } else if (word == "weight") {
      options.hang.weight = line.number();
    } else if (word == "drag") {
      options.hang.drag = line.number();
    } else if (!shape) {
      // Below this branch `shape` is never null. Options that bones may have too must stand above
      // it.
      line.fail(fillIn("a bone knows no \"{0}\"", word));
    } else if (word == "both") {
      options.both = true;
    } else if (word == "sharp") {
      options.sharp = true;
    } else if (word == "swing") {
      options.swing = wholeNumber(line, 1, 16);
    } else if (word == "k") {
      shape->melt = std::max(line.number(), 0.0f);
    } else if (word == "flat") {
      shape->flat = positive(line);
    } else if (word == "bevel") {
      shape->bevel = line.number();
    } else if (word == "round") {
      shape->round = line.number();
    } else if (word == "squash") {
      shape->squash.x = positive(line);
      shape->squash.y = positive(line);
    } else if (word == "folds") {
      shape->folds = static_cast<float>(wholeNumber(line, 1, 40));
      shape->foldDepth = line.number();
      shape->foldTips = line.number(0);
    } else if (word == "turn") {
      // Turns the axes as they are by now, so a second `turn` acts on top of the first.
      const Quat turn = Quat::euler(line.vec3());
      shape->x = turn * shape->x, shape->y = turn * shape->y, shape->z = turn * shape->z;
    } else if (word == "path") {
      // Takes the whole rest of the line, so `path` has to be the last option.
      readPath(line, *shape);
    } else {
      line.fail(fillIn("a shape knows no \"{0}\"", word));
    }
  }

  static void readPath(TextLines& line, Shape& shape) {
    std::string path;
    while (!line.atEnd()) path += std::string(line.word()) + " ";
    std::vector<Vec2> points = pathPoints(path);
    if (points.size() < 3) line.fail("a path has M, L, C, Q and Z, all in capitals, with places behind them");
    // The point (200, 200) becomes (0, 1.3) and (300, 300) becomes (-0.236, 1.064), in the places
    // that the other shapes use.
    for (Vec2& point : points) point = fromDrawing(point);
    shape.outline = Outline(points, true);
  }

  // Puts the numbers where this kind of shape has them; false when there are too few or too many.
  bool give(Shape& shape, const std::vector<float>& n, const Options& options, bool curved) {
    using Kind = Shape::Kind;
    const size_t count = n.size();
    const auto size = [&n](size_t i) { return std::max(n[i], 0.0005f); };
    if (shape.kind == Kind::Over) {
      if (count == 1) shape.thickness = n[0];
      return count == 1;
    }
    if (shape.kind == Kind::Tube) {
      // Four numbers make a knot, place and thickness, and a tube needs at least two knots; hang
      // relies on that.
      if (count < 8 || count % 4 != 0) return false;
      for (size_t i = 0; i < count; i += 4)
        shape.knots.emplace_back(n[i] + origin_.x, n[i + 1] + origin_.y, n[i + 2] + origin_.z, n[i + 3]);
      if (curved) shape.knots = smoothed(shape.knots, false, 5);
      // Done after smoothing, so that it holds for the added knots too. A cone that is written to
      // end in 0 ends in 0.0015.
      for (Vec4& knot : shape.knots) knot.w = std::max(knot.w, 0.0015f);
      // Slightly more than a cell, 0.00945 for a cell of 0.009, as nothing thinner than a cell is
      // allowed.
      shape.thinnest = part_.cell * 1.05f;
      // The bone "Head" must be read before the tube, or the point falls back to zero.
      const int32_t head = figure_.skeleton.find("Head");
      shape.pressedTo = head < 0 ? Vec3() : placeOfBone(head) + Vec3{0, 0.2f, 0};
      return true;
    }
    if (count < 3) return false;
    shape.center = Vec3{n[0], n[1], n[2]} + origin_;
    if (shape.kind == Kind::Ball || shape.kind == Kind::Box) {
      if (count < 6 || count > (shape.kind == Kind::Box ? 7u : 6u)) return false;
      shape.half = {size(3), size(4), size(5)};
      shape.round = count == 7 ? n[6] : 0.01f;
      return true;
    }
    const bool isPlate = shape.kind == Kind::Plate;
    // A plate has its half depth as fourth number; outline points follow in pairs, from the fourth
    // number on for lathes and bells and from the fifth for plates.
    const size_t first = isPlate ? 4 : 3;
    if (count < first || (count - first) % 2 != 0) return false;
    if (isPlate) shape.half.z = size(3);
    if (shape.kind == Kind::Bell && shape.round == 0) shape.round = 0.011f;
    // With an outline from `path` a plate takes exactly its four numbers, and its points aren't
    // smoothed.
    if (isPlate && !shape.outline.empty()) return count == first;

    std::vector<Vec2> points;
    for (size_t i = first; i < count; i += 2) points.push_back({n[i], n[i + 1]});
    if (points.size() < (isPlate ? 3u : 2u)) return false;
    if (!options.sharp) points = smoothed(points, isPlate, 4);
    if (shape.kind == Kind::Lathe) {  // closed along its axis
      // Added after smoothing so these corners stay sharp. Points (0.05, 0) and (0.03, 0.1) get
      // (-0.02, 0) before and (-0.02, 0.1) behind them, so the closing edge lies beyond the axis.
      points.insert(points.begin(), {-0.02f, points.front().y});
      points.push_back({-0.02f, points.back().y});
    }
    shape.outline = Outline(points, shape.kind != Kind::Bell);
    return true;
  }

  // --- What swings

  // A tube gets a chain of bones, a bell a ring of strips.
  void hang(Shape& shape, const Options& options) {
    if (options.swing == 0 || shape.bone < 0) return;
    const auto count = static_cast<float>(options.swing);
    Figure::Swing swing = options.hang;
    if (shape.kind == Shape::Kind::Tube) {
      const auto placeAt = [&shape](float t) {
        const float at = t * static_cast<float>(shape.knots.size() - 1);
        // Held at the last but one knot, so that t = 1 works: with 5 knots `at` is 4, i is 3 and
        // lerp goes all the way to the last knot.
        const size_t i = std::min(static_cast<size_t>(at), shape.knots.size() - 2);
        return lerp(placeOf(shape.knots[i]), placeOf(shape.knots[i + 1]), at - static_cast<float>(i));
      };
      // The chain of a tube starts with the fixed bone, so it has one entry more than there are
      // swinging bones; that of a bell holds only its strips.
      shape.chain.push_back(shape.bone);
      for (float i = 0; i < count; ++i) {
        // Each tip is the place of the next bone. For 3 bones the places lie at 0.25, 1.25 and
        // 2.25 of 3.25, and the last tip at 3.25 of 3.25, the tube's end.
        swing.tip = placeAt((i + 1.25f) / (count + 0.25f));
        shape.chain.push_back(addSwing(swing, placeAt((i + 0.25f) / (count + 0.25f)), shape.chain.back()));
      }
    } else if (shape.kind == Shape::Kind::Bell) {
      // The outline of a bell is open and must be written from top to foot, as its ends are taken
      // for these.
      const Vec2 top = shape.outline.points().front(), foot = shape.outline.points().back();
      swing.drag = 0.15f;
      for (float i = 0; i < count; ++i) {
        const float angle = i * 2 * kPi / count;
        // Strips stand evenly around the bell: 4 of them point to +z, +x, -z and -x. All hang on
        // the shape's own bone, not on each other.
        swing.out = {std::sin(angle) * shape.squash.x, 0, std::cos(angle) * shape.squash.y};
        swing.tip = shape.center + swing.out * foot.x + Vec3{0, foot.y, 0};
        shape.chain.push_back(
            addSwing(swing, shape.center + swing.out * top.x + Vec3{0, top.y, 0}, shape.bone));
      }
    }
  }

  // Counts up until "part_number" is free, so several shapes of a part can swing. The parent has
  // to exist already, which keeps `swings` in the order of parents first.
  int32_t addSwing(Figure::Swing swing, const Vec3& place, int32_t parent) {
    int32_t number = 1;
    const auto name = [&] { return fillIn("{0}_{1}", part_.name, number); };
    while (figure_.skeleton.find(name()) >= 0) ++number;
    swing.bone = figure_.skeleton.add(name(), place, parent);
    figure_.swings.push_back(swing);
    return swing.bone;
  }

  // --- Words

  static Color color(TextLines& line) {
    Color value;
    if (const std::string word(line.word()); !readColor(Json(word), value))
      line.fail(fillIn("\"{0}\" is no colour such as #4468DC", word));
    return value;
  }
  // Gives 1 after a mistake, so callers can go on with a value that is above 0.
  static float positive(TextLines& line) {
    const float value = line.number();
    if (value > 0) return value;
    line.fail("the number must be above 0");
    return 1;
  }
  static int32_t wholeNumber(TextLines& line, int32_t least, int32_t most) {
    const float value = line.number();
    if (value >= static_cast<float>(least) && value <= static_cast<float>(most)) return toInt(value);
    line.fail(fillIn("the number must lie between {0} and {1}", least, most));
    return least;
  }
  static void checkEnd(TextLines& line) {
    if (!line.atEnd()) line.fail(fillIn("nothing is known of \"{0}\" here", line.peek()));
  }

  const SharedShapes& shared_;
  Problems& problems_;
  Figure figure_;
  // Holds a part in the making only while `field_` is set.
  Figure::Part part_;
  std::shared_ptr<Field> field_;  // of the part that is being read
  Vec3 origin_;                   // places count from here
  std::set<std::string> read_;    // files
};

}  // namespace

// Each call has its own reader, so nothing carries over between figures. A figure comes back even
// after mistakes; `problems` tells whether there were some.
Figure readFigure(const FigureText& source, const SharedShapes& shared, Problems& problems) {
  return FigureReader(shared, problems).read(source);
}

}  // namespace pack
