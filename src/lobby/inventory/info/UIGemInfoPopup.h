#pragma once
// UIGemInfoPopup: all about a gem: one or two stats, and the options that its awakenings have opened.

#include "lobby/inventory/UIGemOptUnit.h"
#include "lobby/inventory/info/ThingInfoPopup.h"

class UIGemInfoPopup : public ThingInfoPopup {
  CLASS(UIGemInfoPopup, ThingInfoPopup)

  Ref<Picture> kGemTex;
  Ref<SceneObject> kOpt;
  std::vector<Ref<UIGemOptUnit>> kGemOptList;
  Ref<Button> kOptChangeBtn;
  FIELDS(kGemTex, kOpt, kGemOptList, kOptChangeBtn)

  void OnClick_OptChangeBtn();
  OPERATIONS(OnClick_OptChangeBtn)

  void OnClickClose() override;

 protected:
  eContentsPosKind Kind() const override { return eContentsPosKind::GEM; }
  bool Read() override;
  void ShowThing() override;
  Places FindPlaces() const override;
  GameSupport::ThingUse Use() const override { return GameSupport::UseOf(*gem_); }

 private:
  void ShowOptions();

  Shared<GemData> gem_;
};
