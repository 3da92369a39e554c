#pragma once

// Lets the layers below ask the running battle. Called once, when the program starts.
void ConnectBattle();
