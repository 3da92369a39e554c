/*
 * Turns dyes into the records that are sent: one colour by itself, or all the choices of a draw,
 * each with the number of its part and its place there, leaving out those never drawn.
 */
#include "offline/dye_answers.h"

PktInfoColor TellDye(const economy::Dye& dye) {
  PktInfoColor told;
  told.red_ = dye.red, told.green_ = dye.green, told.blue_ = dye.blue;
  return told;
}

PktInfoUserCostumeColor TellDyes(const economy::Dyes& dyes) {
  PktInfoUserCostumeColor told;
  for (uint8_t part = 0; part < dyes.size(); ++part)
    for (uint8_t choice = 0; choice < dyes[part].size(); ++choice) {
      if (dyes[part][choice] == economy::Dye()) continue;  // the part is locked
      PktInfoUserCostumeColor::Piece& piece = told.infos_.emplace_back();
      piece.partIndex_ = part;
      piece.colorIndex_ = choice;
      piece.color_ = TellDye(dyes[part][choice]);
    }
  return told;
}
