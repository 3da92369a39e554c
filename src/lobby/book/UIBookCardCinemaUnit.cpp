/*
 * Builds four widgets below one object, two for the body and two for the face, and puts pictures
 * into the first of each pair. The factories create the object and call one of the Init methods,
 * which builds either Picture or Sprite widgets and loads the first image. Later changes go
 * through Shown, which finds the widget for a target, and have to match the kind that was built.
 */
#include "lobby/book/UIBookCardCinemaUnit.h"

#include "assets/ResourceMgr.h"
#include "core/util/scene_objects.h"
#include "core/util/texts.h"

REGISTER_CLASS(UIBookCardCinemaUnit)

using enum UIBookCardCinemaUnit::eBookUnitTex;

static constexpr int32_t kDepth = 2;

// Blanks are removed, and the part before the first slash, in lower case, names the bundle.
// "Card/Card_1 _0" loads "Card/Card_1_0.png" from the bundle "card". A path without a slash gives
// null.
template <class Asset>
static Asset* load(const std::string& filePath) {
  const std::string path = replaceAll(filePath, " ", "");
  const size_t bundle = path.find('/');
  return bundle == std::string::npos
             ? nullptr
             : ResourceMgr::LoadFromAssetBundle<Asset>(lowerCase(path.substr(0, bundle)), path + ".png");
}

// --- Setting up

template <class Kind>
void UIBookCardCinemaUnit::Build(const char* kind, int32_t depth) {
  object()->getOrAdd<Widget>();
  kUnitObj = create(object()->name, object());
  // The kind and the place make up the name, such as "BodyTex_0" or "FaceSp_1".
  const auto layer = [&](const char* part, int32_t place) {
    Widget* widget = create(format("{0}{1}_{2}", part, kind, place), kUnitObj)->template add<Kind>();
    // The face lies one step above the body: with a depth of 2 the bodies get 2 and the faces 3.
    // Both widgets of a pair share their depth.
    widget->setDepth(part[0] == 'B' ? depth : depth + 1);
    // Nothing is visible until show() enables a widget that has got its picture.
    widget->setEnabled(false);
    return widget;
  };
  // The order has to follow eBookUnitTex, as Shown uses BODY (0) and FACE (1) as indexes.
  layers_ = {Layer{layer("Body", 0), layer("Body", 1)}, Layer{layer("Face", 0), layer("Face", 1)}};
  Utility::SetLayer(object(), object()->parent() ? object()->parent()->layer() : object()->layer(), true);
}

void UIBookCardCinemaUnit::InitBookUnit(const std::string& filePath, int32_t depath, eBookUnitTex target) {
  // Build comes first, for without widgets Shown returns null and the picture would be dropped
  // silently.
  Build<Picture>("Tex", depath);
  ChangeUnitTexture(filePath, target);
}

void UIBookCardCinemaUnit::InitBookSpirteUnit(const std::string& filePath, const std::string& imgName,
                                              int32_t depth, eBookUnitTex) {
  Build<Sprite>("Sp", depth);
  ChangeUnitSprite(filePath, imgName, BODY);  // an atlas begins with the body
}

// --- Pictures

Widget* UIBookCardCinemaUnit::Shown(eBookUnitTex target) const {
  // NONE is 2, just past the end of layers_, so it is answered with null rather than looked up.
  return target == BODY || target == FACE ? layers_[static_cast<size_t>(target)].shown.get() : nullptr;
}

static void show(Widget& widget) {
  // The size is taken from the picture, so callers set the new one before they call this.
  widget.makeNaturalSize();
  widget.setEnabled(true);
}

void UIBookCardCinemaUnit::ChangeUnitTexture(const std::string& filePath, eBookUnitTex target) {
  // The cast gives null for a unit made of sprites as well as for a missing widget, so such a call
  // changes nothing.
  auto* picture = dynamic_cast<Picture*>(Shown(target));
  if (!picture) return;
  picture->setTexture(load<Texture>(filePath));
  show(*picture);
}

void UIBookCardCinemaUnit::ChangeUnitSprite(const std::string& filePath, const std::string& imgName,
                                            eBookUnitTex target) {
  auto* sprite = dynamic_cast<Sprite*>(Shown(target));
  if (!sprite) return;
  // The name is looked for in an atlas, so both are set before show() takes the size.
  sprite->setAtlas(load<Atlas>(filePath));
  sprite->setSpriteName(imgName);
  show(*sprite);
}

// --- Making them

static UIBookCardCinemaUnit* make(const std::string& name, SceneObject* parent) {
  SceneObject* unit = create(name, parent);
  Utility::InitTransform(unit);
  return unit->add<UIBookCardCinemaUnit>();
}

UIBookCardCinemaUnit* BookCardUnit::CreateBookCardUnit(const std::string& unitName,
                                                       const std::string& texPath, int32_t depth,
                                                       SceneObject* parent) {
  UIBookCardCinemaUnit* unit = make(unitName, parent);
  unit->InitBookUnit(texPath, depth, BODY);
  return unit;
}

UIBookCardCinemaUnit* BookCardUnit::CreateBookCardUnit(const std::string& unitName,
                                                       const std::string& texPath, SceneObject* parent) {
  // Uses kDepth, which puts the body at 2 and a face at 3.
  return CreateBookCardUnit(unitName, texPath, kDepth, parent);
}

UIBookCardCinemaUnit* BookCardUnit::CreateBookCardUnitWithSprite(const std::string& unitName,
                                                                 const std::string& texPath,
                                                                 const std::string& imgName,
                                                                 SceneObject* parent) {
  UIBookCardCinemaUnit* unit = make(unitName, parent);
  unit->InitBookSpirteUnit(texPath, imgName, kDepth, BODY);
  return unit;
}
