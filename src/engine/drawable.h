// A component that draws itself. In the world, drawables are sorted by layer, then order, then the order of the tree;
// in the interface the tree alone decides: later siblings and children stand in front.
#pragma once
#include "engine/node.h"

class Batcher;

// Back to front.
enum class SortingLayer : uint8_t {
  FarScene1,
  TerrainSurface,
  TerrainShadow,
  TerrainSurfaceEffect,
  TerrainUp,
  Scene,
  SceneUp,
};

class Drawable : public Component {
 public:
  SortingLayer layer = SortingLayer::Scene;
  int order = 0;

  // `world` is the node's place, `alpha` the product of its own and its parents' opacity.
  virtual void Draw(Batcher& batcher, const Affine& world, float alpha) = 0;
  virtual void SetColor(Color color) {}
};
