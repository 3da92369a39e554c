#pragma once
// On most pages the character on the stage stands there with empty hands, without what it only wears in
// battle.

void DressForHome();
