#pragma once
// Figure: a hero, a monster or a weapon as its text tells it. content/README.md explains the text.

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "../skeleton.h"
#include "shape.h"

namespace pack {

struct Figure {
  struct Tint {  // runs from the top of a part to its foot
    engine::Color top, foot;
    int32_t dye = 0;  // region, 0 for none
  };
  struct Paint {
    Shape shape;
    Tint tint;
  };
  // Shapes that melt together. Parts never do.
  struct Part {
    std::string name;
    std::string mesh = "body";  // that it belongs to
    bool isOff = false;         // the mesh is hidden at first
    Tint tint;
    uint8_t marks = 0;     // MeshData::Mark
    float cell = 0.009f;   // metres; nothing may be thinner
    float exact = 0.002f;  // metres that simplifying may take from its shape
    float line = 1;        // width of the outline
    std::shared_ptr<const Field> field;
    std::vector<Paint> paints;
    int32_t textLine = 0;
    std::string textFile;
  };
  struct Swing {  // a bone that hangs freely; see SpringBones
    int32_t bone = -1;
    engine::Vec3 tip;
    float drag = 0.2f, stiff = 0.035f, weight = 0.35f;
    engine::Vec3 out;
  };
  struct Bump {  // what swinging bones keep clear of: a ball that is drawn out from one place to another
    int32_t bone = -1;
    engine::Vec3 from, to;
    float radius = 0;
  };
  struct Halo {
    int32_t bone = -1;
    engine::Vec3 place;
    float radius = 0;
    engine::Color color;
  };
  struct Piece {  // hangs on a bone of others; see AttachObject
    std::string slot, bone;
  };

  float scale = 1;
  Piece piece;        // without a bone it stands for itself
  Skeleton skeleton;  // without bones for things that don't move in themselves
  std::map<std::string, Tint, std::less<>> tints;
  // The dress in other colours: the first one of each region that can be dyed.
  std::vector<std::map<int32_t, engine::Color>> variants;
  std::vector<Part> parts;
  std::vector<Swing> swings;  // parents first
  std::vector<Bump> bumps;
  std::vector<Halo> halos;
};

struct FigureText {
  std::string file;  // as people call it
  std::string text;
};
using SharedShapes = std::map<std::string, FigureText, std::less<>>;  // by their names in small letters

Figure readFigure(const FigureText& source, const SharedShapes& shared, Problems& problems);

}  // namespace pack
