#pragma once
// Store display, help pages, the collection book and the tutorial.
//
// One struct a sheet, its row type Param holding the columns in their stored order. How sheets are read and
// searched stands in sheet.h; the tables that hold them are game_table.h and game_client_table.h.

#include <cstdint>
#include <string>

#include "engine/object/fields.h"

namespace sheets {

// One row per place where a thing can be obtained; a group is the list shown for one item (its
// AcquisitionID), each row with a link that opens the place.
struct Acquisition {
  struct Param {
    int32_t GroupID = 0;  // acquisition group
    int32_t Num = 0;      // order number within the group
    int32_t Desc = 0;     // text id of the place's description
    // link kind, an eUIMOVEFUNCTIONTYPE member name (NONE, UIPANEL, UIPOPUP, WEBVIEW), matched exactly; no
    // match gives NONE
    std::string Type;
    // first link argument: a panel name for UIPANEL, a popup name for UIPOPUP, the text id of the page title
    // for WEBVIEW
    std::string Value1;
    // second link argument: a tab or sub-page number, or the page address for WEBVIEW
    std::string Value2;
    std::string Value3;  // third link argument
    FIELDS(GroupID, Num, Desc, Type, Value1, Value2, Value3)
  };
};

// One row per entry of the collection book.
struct Book {
  struct Param {
    int32_t Group = 0;          // book section: 1 weapons, 2 cards, 3 monsters, 4 costumes
    int32_t Num = 0;            // entry number shown in the book
    int32_t ItemID = 0;         // Weapon, Card, BookMonster or Costume id by section
    int32_t Desc = 0;           // text id
    int32_t AcquisitionID = 0;  // Acquisition.GroupID; below 1 for none
    FIELDS(Group, Num, ItemID, Desc, AcquisitionID)
  };
};

// One row per monster page of the collection book.
struct BookMonster {
  struct Param {
    int32_t ID = 0;            // monster page id (Book.ItemID of section 3)
    int32_t Name = 0;          // text id
    int32_t MonType = 0;       // monster type; its label is text id 10000 + type
    int32_t Grade = 0;         // grade; frame sprite "itemfrm_" followed by the grade
    std::string Icon;          // picture "Icon/Monster/" + value in the bundle "icon"
    int32_t RoomFigureID = 0;  // RoomFigure id used to show the monster in 3D
    float Scale = 0;           // display scale of that figure
    float Height = 0;          // display height of that figure
    FIELDS(ID, Name, MonType, Grade, Icon, RoomFigureID, Scale, Height)
  };
};

// One row per story chapter.
struct Chapter {
  struct Param {
    int32_t ID = 0;    // chapter id (Stage.Chapter)
    int32_t Name = 0;  // text id
    int32_t Desc = 0;  // text id
    // background picture in the bundle "story", shown by the loading screen and the story lobby
    std::string Bg;
    FIELDS(ID, Name, Desc, Bg)
  };
};

// One row per entry of the trade facility's formula help.
struct FacilityTradeHelp {
  struct Param {
    int32_t ID = 0;     // entry id
    int32_t Name = 0;   // text id
    int32_t Desc = 0;   // text id
    std::string Icon;   // sprite name
    int32_t Count = 0;  // count shown with the entry
    FIELDS(ID, Name, Desc, Icon, Count)
  };
};

// One row per tab of the gacha screen.
struct GachaTab {
  struct Param {
    int32_t ID = 0;         // tab id
    std::string Type;       // tab type text, matched with StoreDisplayGoods.Type; empty for none
    int32_t Category = 0;   // category, matched with StoreDisplayGoods.Category
    std::string TabIcon;    // sprite name of the tab and its banner
    std::string BGTaxture;  // background texture name
    int32_t StoreID1 = 0;   // StoreDisplayGoods id of the tab's first offer
    int32_t StoreID2 = 0;   // StoreDisplayGoods id of the tab's second offer
    int32_t Name = 0;       // text id
    FIELDS(ID, Type, Category, TabIcon, BGTaxture, StoreID1, StoreID2, Name)
  };
};

// One row per goods picture.
struct GoodsIcon {
  struct Param {
    int32_t ID = 0;    // picture id
    std::string Etc;   // text
    std::string Icon;  // picture "Icon/" + value
    FIELDS(ID, Etc, Icon)
  };
};

// One row per entry of the battle's buff and debuff help.
struct HelpBuffDebuff {
  struct Param {
    int32_t ID = 0;        // entry id
    int32_t Desc = 0;      // text id
    std::string Icon;      // picture "UI/UITexture/{0}" with the value
    int32_t BuffType = 0;  // 1 = buff (first tab), 2 = debuff (second tab)
    FIELDS(ID, Desc, Icon, BuffType)
  };
};

// One row per character of the type-match chart.
struct HelpCharInfo {
  struct Param {
    int32_t CharID = 0;  // Character id
    // comma-separated Character ids (spaces ignored) that the character is strong against
    std::string StrongID;
    // comma-separated Character ids (spaces ignored) that the character is weak against
    std::string WeakID;
    FIELDS(CharID, StrongID, WeakID)
  };
};

// One row per enemy shown in a stage's enemy information.
struct HelpEnemyInfo {
  struct Param {
    int32_t ID = 0;         // entry id
    int32_t StageType = 0;  // 1 = a Stage row, 2 = an ArenaTower floor
    int32_t StageID = 0;    // Stage or ArenaTower id by StageType
    int32_t Name = 0;       // text id
    int32_t Desc = 0;       // text id
    int32_t MonType = 0;    // monster type; its label is text id 10000 + type
    int32_t Grade = 0;      // grade; it picks the colour of the entry's frame and name
    std::string Icon;       // picture "Icon/{0}" with the value
    FIELDS(ID, StageType, StageID, Name, Desc, MonType, Grade, Icon)
  };
};

// One row per entry of the growth guide; a group is one guide page.
struct HowToBeStrong {
  struct Param {
    int32_t Group = 0;    // guide page
    int32_t Index = 0;    // entry within the page
    int32_t Name = 0;     // text id
    std::string Atlas;    // name of the localised sprite atlas that holds Icon
    std::string Icon;     // sprite name
    int32_t Detail = 0;   // text id
    int32_t Desc = 0;     // text id
    int32_t BtnText = 0;  // text id of the entry's button
    int32_t ItemID1 = 0;  // first Item id shown
    int32_t ItemID2 = 0;  // second Item id shown
    int32_t ItemID3 = 0;  // third Item id shown
    int32_t ItemID4 = 0;  // fourth Item id shown
    int32_t ItemID5 = 0;  // fifth Item id shown
    FIELDS(Group, Index, Name, Atlas, Icon, Detail, Desc, BtnText, ItemID1, ItemID2, ItemID3, ItemID4,
           ItemID5)
  };
};

// One row per loading tip; the loading screen shows the rows of one group.
struct LoadingTip {
  struct Param {
    int32_t GroupID = 0;  // tip group (Stage.LoadingTip)
    int32_t Name = 0;     // text id
    int32_t Desc = 0;     // text id
    FIELDS(GroupID, Name, Desc)
  };
};

// One row per entry of the lobby menu.
struct Menu {
  struct Param {
    int32_t ID = 0;          // menu entry id
    int32_t Name = 0;        // text id
    std::string Icon;        // sprite name
    int32_t PreVisible = 0;  // which builds list the entry: 1 = all
    FIELDS(ID, Name, Icon, PreVisible)
  };
};

// One row per entry that a store, gacha or arena-store screen lists; the entry shows a Store offer.
struct StoreDisplayGoods {
  struct Param {
    int32_t ID = 0;       // entry id
    std::string Etc;      // text
    int32_t StoreID = 0;  // Store id shown; -1 for none
    // non-zero: the entry is shown only once the account has bought this Store id
    int32_t ShowHaveStoreID = 0;
    // non-zero: once the account has bought this Store id, the entry's visibility depends only on the sale
    // state of StoreID
    int32_t HideHaveStoreID = 0;
    // hiding rule compared as text: "HCT_RankLess" hides the entry while the account rank is below
    // HideConValue
    std::string HideConType;
    int32_t HideConValue = 0;  // value of the hiding rule
    int32_t OriginalPriceID = 0;
    std::string CmpstBnfts;
    int32_t PanelType = 0;  // screen panel that lists the entry
    // entry type compared as text: "TICKET" marks gacha ticket entries, "DESIRE" desire-shop entries; other
    // values are gacha tab types (GachaTab.Type)
    std::string Type;
    int32_t Category = 0;     // category within the panel (desire-shop entries of the gacha screen use 13)
    int32_t SubCategory = 0;  // sub-category within the category
    int32_t DrtType = 0;      // non-zero: a presentation plays after the purchase
    int32_t Name = 0;         // text id
    int32_t Description = 0;  // text id
    int32_t Count = 0;        // count shown
    int32_t PackageUIType = 0;
    int32_t AdvancedPackage = 0;
    std::string Icon;           // picture or sprite name of the entry
    std::string MarkIcon;       // sprite name of a mark shown on the entry; empty for none
    bool IconLocalize = false;  // true: the picture is loaded in the player's language
    int32_t CharacterID = 0;    // Character id featured by the entry; 0 for none
    int32_t ShowButton = 0;
    FIELDS(ID, Etc, StoreID, ShowHaveStoreID, HideHaveStoreID, HideConType, HideConValue, OriginalPriceID,
           CmpstBnfts, PanelType, Type, Category, SubCategory, DrtType, Name, Description, Count,
           PackageUIType, AdvancedPackage, Icon, MarkIcon, IconLocalize, CharacterID, ShowButton)
  };
};

// One row per tutorial step.
struct Tutorial {
  struct Param {
    int32_t ID = 0;  // step id
    // tutorial state (eTutorialState) of the step, or 1000 + a tutorial flag number for the optional guides
    int32_t StateID = 0;
    int32_t Step = 0;  // step number within the state
    int32_t Desc = 0;  // text id of the guide text
    // non-zero (with NextID not -1): touches and NextTime do not advance the step; the guided screen's own
    // action does
    int32_t SendPacket = 0;
    // -1 ends the sequence; any other value continues with the step whose id is this step's id + 1
    int32_t NextID = 0;
    // 0 = a touch anywhere advances; 1 = only a touch on the highlighted area advances
    int32_t NextType = 0;
    // seconds after which the step advances by itself once its action is done; 0 advances at once
    float NextTime = 0;
    float TimeScale = 0;      // time scale set during the step
    bool Mask = false;        // true: the screen is masked around the target
    std::string Popup;        // name of the screen that holds the target
    std::string PopupObject;  // path of the target object under that screen
    int32_t MaskWidth = 0;    // width of the highlighted area
    int32_t MaskHeight = 0;   // height of the highlighted area
    int32_t MaskIndex = 0;    // shape of the highlighted area
    bool CharShow = false;    // guide character shown
    int32_t CharPosX = 0;     // x position of the guide character
    int32_t DescPosX = 0;     // x position of the guide text
    int32_t DescPosY = 0;     // y position of the guide text
    int32_t DescPivot = 0;    // pivot of the guide text (the widget toolkit's pivot number)
    int32_t HandStyle = 0;    // movement style of the pointing hand
    int32_t HandX = 0;        // hand x position; with HandY both 0 no hand is shown
    int32_t HandY = 0;        // hand y position
    int32_t HandMX = 0;       // x position that the hand moves to; with HandMY both 0 the hand stays
    int32_t HandMY = 0;       // y position that the hand moves to
    float HandSpeed = 0;      // duration of the hand movement
    float HandAngleZ = 0;     // rotation of the hand about the screen's z axis
    std::string HUDSprite;    // comma-separated sprite names shown on the battle screen; empty for none
    int32_t HUDUseSupporterTex = 0;  // 1 = the battle-screen hint uses the supporter picture
    FIELDS(ID, StateID, Step, Desc, SendPacket, NextID, NextType, NextTime, TimeScale, Mask, Popup,
           PopupObject, MaskWidth, MaskHeight, MaskIndex, CharShow, CharPosX, DescPosX, DescPosY, DescPivot,
           HandStyle, HandX, HandY, HandMX, HandMY, HandSpeed, HandAngleZ, HUDSprite, HUDUseSupporterTex)
  };
};

// One row per bonus step of a weapon-depot set (armory).
struct WpnDepotSet {
  struct Param {
    int32_t GroupID = 0;     // set (Weapon.WpnDepotSetFlag numbers)
    int32_t GroupOrder = 0;  // step order within the set
    int32_t Name = 0;        // text id
    int32_t ReqCnt = 0;      // number of the set's weapons in the armory that unlock the step
    float BonusATK = 0;      // attack bonus of the step (shown with two decimals)
    FIELDS(GroupID, GroupOrder, Name, ReqCnt, BonusATK)
  };
};

}  // namespace sheets
