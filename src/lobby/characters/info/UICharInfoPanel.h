#pragma once
// UICharInfoPanel: one character of the account, in front of the player, and six pages about it. The board
// says who (CharSelUID), and may name the first page (CharInfoTab); the pages read it there, too.

#include "core/FComponent.h"
#include "core/widgets/FTab.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "requests/Request.h"
#include "state/records/characters.h"

class UICharInfoPanel : public FComponent {
  CLASS(UICharInfoPanel, FComponent)

  NESTED_ENUM(eCHARINFOTAB, int32_t, NONE = -1, STATUS = 0, WEAPON = 1, SKILL = 2, SUPPORTER = 3, COSTUME = 4,
              FAVOR = 5, COUNT = 6)

  Ref<Picture> kCharTex;
  Ref<FTab> kMainTab;                     // without pages of its own: they are changed here
  std::vector<Ref<Sprite>> kNoticeList;   // red dots of the first four tabs
  std::vector<Ref<FComponent>> kTabList;  // the pages, by eCHARINFOTAB
  Ref<Label> kCombatPowerLabel;
  FIELDS(kCharTex, kMainTab, kNoticeList, kTabList, kCombatPowerLabel)

  const Shared<::CharData>& CharData() const { return chardata_; }
  eCHARINFOTAB CharinfoTab() const { return tab_; }
  void SetCharInfoTab(eCHARINFOTAB etab);
  void SetDefaultTab() { tab_ = eCHARINFOTAB::NONE; }  // the next opening follows the board again
  // After the costume was dyed: true for one that was begun earlier, when the page knows nothing of it.
  void CostumeRestore(bool bRestore);
  void CharSkillCheck();  // takes out a last skill that may not be there any more, or opens the page anew
  OPERATIONS(CharSkillCheck)

  template <class Page>
  Page* PageOf(eCHARINFOTAB etab) const {
    const auto index = static_cast<size_t>(toNumber(etab));
    return index < kTabList.size() ? dynamic_cast<Page*>(kTabList[index].get()) : nullptr;
  }

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;
  void onHidden() override;

 private:
  bool OnTabMainSelect(int32_t nSelect, SelectEvent type);
  eCHARINFOTAB FirstTab();
  Request EmptyLastSkillSlot();
  void ResumeDyeing(Request before);
  Routine AskForColors(Request before);
  void OnNetDyeingInfoResult(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void ShowNotices();
  void OnNetCharSkillRelease(int32_t, std::shared_ptr<PktMsgType>) {}

  eCHARINFOTAB tab_ = eCHARINFOTAB::NONE;
  Shared<::CharData> chardata_;
};
