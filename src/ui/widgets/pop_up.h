// A tip that stays on the screen and is shown until the next press anywhere.
#pragma once
#include "engine/prefab.h"

// Gives a tip its size and puts it there. What would cross an edge of the screen stands a tenth of its size inside.
void PlaceOnScreen(Node* tip, Vec3 place);

class PopUp : public Component {
 public:
  void ShowAt(Vec3 place);
  void Update() override;
  void OnHidden() override { node->SetActive(false); }  // it does not come back with its window
};

// The same without words: a mark on the cell that was chosen.
class ItemSelect : public PopUp {
 public:
  void Show(Vec3 position) { ShowAt(position); }
};
