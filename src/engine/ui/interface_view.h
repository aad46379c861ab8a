// Draws the interface over the world, and keeps its roots as large as the screen.
#pragma once
#include "engine/node.h"

class Batcher;

// On a root of the interface: keeps it as large as the virtual screen.
class ScreenRoot : public Component {
 public:
  void OnCreated() override { Update(); }
  void Update() override;
};

void DrawInterface(Batcher& batcher);
