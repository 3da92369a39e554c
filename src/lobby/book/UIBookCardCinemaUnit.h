#pragma once
// UIBookCardCinemaUnit: somebody on the stage of a favour story: a body, and a face over it. Each is a
// picture of its own or one of an atlas, and has a second widget behind it for what it showed before.
//
// Pictures are named by their path, which begins with the bundle: "Card/Card_1_0".

#include <array>
#include <string>

#include "core/prelude.h"
#include "engine/ui/sprite.h"

class UIBookCardCinemaUnit : public Component {
  CLASS(UIBookCardCinemaUnit, Component)

  NESTED_ENUM(eBookUnitTex, int32_t, BODY = 0, FACE = 1, NONE = 2)

  Ref<SceneObject> kUnitObj;  // holds the widgets

  void InitBookUnit(const std::string& filePath, int32_t depath, eBookUnitTex target);
  void InitBookSpirteUnit(const std::string& filePath, const std::string& imgName, int32_t depth,
                          eBookUnitTex target);
  void ChangeUnitTexture(const std::string& filePath, eBookUnitTex target);
  void ChangeUnitSprite(const std::string& filePath, const std::string& imgName, eBookUnitTex target);

  Widget* Shown(eBookUnitTex target) const;  // a Picture or a Sprite; null before it is set up

 private:
  template <class Kind>
  void Build(const char* kind, int32_t depth);

  struct Layer {
    Ref<Widget> shown, before;
  };
  std::array<Layer, 2> layers_;  // by eBookUnitTex
};

// Makes such actors below an object.
class BookCardUnit {
 public:
  static UIBookCardCinemaUnit* CreateBookCardUnit(const std::string& unitName, const std::string& texPath,
                                                  int32_t depth, SceneObject* parent);
  static UIBookCardCinemaUnit* CreateBookCardUnit(const std::string& unitName, const std::string& texPath,
                                                  SceneObject* parent);
  static UIBookCardCinemaUnit* CreateBookCardUnitWithSprite(const std::string& unitName,
                                                            const std::string& texPath,
                                                            const std::string& imgName, SceneObject* parent);
};
