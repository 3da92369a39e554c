#pragma once
// What the values of table columns stand for. The packer refuses rows whose values lead nowhere.
//
//   {"Weapon", "Name Desc: text; CharacterID: Character; ProductType: eREWARDTYPE; ProductIndex: reward"}
//
//   text                   a text with that number
//   text+3000+4000         the same, and the texts that screens look for so far behind it
//   Character              a row with that key in the sheet; "Scenario_Trem.Trem" where several tables have
//                          such a sheet
//   eREWARDTYPE            a member of the enumeration. Rows name it in columns of numbers, too: "ITEM"
//   reward                 what the column of the same name, but with Type in place of Index, says: a row of
//                          its sheet
//   chapter                a row of Chapter, for the stages that lie in chapters; the others count their own
//   contents               a row of what the row's ContentsType says
//   figure                 its model: a thing on a stand for weapons, and else somebody to look at
//   icon/texture/Set_{0}   the texture of that name in the bundle "icon", if the content has such a bundle
//   Model/state/{0}_G      a state of the controller that is called like the row's Model, with "_G"
//   Popup/object/{0}       an object of the screen that the row's Popup names, by its path
//   ui/sprite/{0}          a picture of that name in any atlas of the bundle "ui", if there is one
//
// 0, negative numbers and empty texts stand for nothing. A text column holds several values with commas
// between them, which a reference to an enumeration doesn't split.

#include <cstdint>
#include <optional>
#include <string_view>

namespace pack {

// Empty for a column that stands for itself.
std::string_view referenceOf(std::string_view sheet, std::string_view column);

// The sheet of the things that rewards of this kind give, or an enumeration.
std::string_view rewardReference(int64_t kind);

// The sheet of the chapters of such a stage; empty when its kind has none.
std::string_view chapterReference(int64_t stageType);

// The sheet of what a figure shows.
std::string_view contentsReference(int64_t kind);

bool isEnumeration(std::string_view reference);
std::optional<int64_t> enumerationValue(std::string_view enumeration, std::string_view member);
std::string_view enumerationMember(std::string_view enumeration, int64_t number);  // empty for none

}  // namespace pack
