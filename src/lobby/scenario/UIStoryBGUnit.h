#pragma once
// UIStoryBGUnit: the place where a story happens. Its pictures take turns in two stacks: one that covers the
// screen, and one with things that are added to it. They fade into each other, or change behind a cover,
// which tells half-way that nobody sees what happens now.
//
// Times are seconds; 0 does all of it inside the call.

#include <optional>
#include <vector>

#include "core/widgets/FSlot.h"
#include "engine/ui/soft_picture.h"
#include "engine/ui/tween.h"
#include "lobby/scenario/StoryPicture.h"

class UIStoryBGUnit : public FUnit {
  CLASS(UIStoryBGUnit, FUnit)

  using OnBGChangeEvent = Callback<void()>;

  std::vector<Ref<SoftPicture>> kBGList;   // at least two, each above the one before it
  std::vector<Ref<SoftPicture>> kAddList;  // over them
  // --- Covers, above the people
  Ref<ImageWidget> kBGSpr;                            // flashes up
  Ref<ImageWidget> kBGRotateSpr, kBGSecondRotateSpr;  // close and open like fans,
  Ref<ImageWidget> kBGAlphaSpr;                       // with this veil between them
  Ref<ImageWidget> kBGMoveSpr;                        // passes by
  FIELDS(kBGList, kAddList, kBGSpr, kBGRotateSpr, kBGSecondRotateSpr, kBGAlphaSpr, kBGMoveSpr)

  void Init();            // nothing is shown, and nothing is still to come
  void DisableTexture();  // hides all pictures

  // --- The place
  void SetTexture(const StoryPicture& picture);
  void FadeIn(const StoryPicture& picture, float duration);
  void FadeOut(float duration);
  void ChangeBG(const StoryPicture& picture, float duration);  // from one to the other
  void SetBGColor(const Color& color, float duration);         // tints it, with what was added

  // --- What is added to it, in its own size
  void SetTextureWithAddTex(const StoryPicture& picture, Vec2 position);
  void FadeInWithAddTex(const StoryPicture& picture, Vec2 position, float duration);
  void FadeOutWithAddTex(float duration);

  // --- Behind a cover. A colour is a list of its parts: "0.1,0.2,0.4,1".
  void RotateChangeBG(const StoryPicture& picture, const std::string& color, bool reverse, float duration,
                      const OnBGChangeEvent& halfway);
  // DOWN_UP, UP_DOWN, LEFT_RIGHT or RIGHT_LEFT; any other way leads nowhere.
  void MoveChangeBG(const std::string& moveDir, const std::string& color, const StoryPicture& picture,
                    float duration, const OnBGChangeEvent& halfway);
  void ColorOutChangeBG(const StoryPicture& picture, const Color& color, float duration);

  void BlurOn(float strength);  // 0 to 1
  void BlurOff() { BlurOn(0); }

  void onFrame() override;

 private:
  struct Stack {
    const std::vector<Ref<SoftPicture>>& pictures;
    size_t& index;  // of the one whose turn it is
    Picture* Current() const { return index < pictures.size() ? pictures[index].get() : nullptr; }
    Picture* Enter(const StoryPicture& picture, float duration);  // null without any
    Tween* Leave(float duration);  // the next one's turn comes; null when there was none
  };
  Stack Place() { return {kBGList, index_}; }
  Stack Added() { return {kAddList, addIndex_}; }
  template <class Visit>
  void ForEachPicture(Visit&& visit);

  struct Change {
    void (UIStoryBGUnit::*drawCover)(const Change&, float part) const;  // its way, from 0 to 1
    StoryPicture picture;
    Color color;
    float duration;
    OnBGChangeEvent halfway;
    Vec2 way;
    float passed = 0;
    bool isHalfway = false;
  };
  void Begin(const Change& change);
  void ShowChange();
  void DrawFans(const Change& change, float part) const;
  void DrawBar(const Change& change, float part) const;
  void DrawFlash(const Change& change, float part) const;

  size_t index_ = 0, addIndex_ = 0;
  std::optional<Change> change_;
};
