// The game's first moment: what stands in the tree before the first picture.
#pragma once

void StartGame();
