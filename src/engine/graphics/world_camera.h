// The camera that looks at the world. It shows `size` units above and below its node's place in the middle of the
// virtual screen; where the window shows more than that screen, the world fills it.
#pragma once
#include "engine/drawable.h"
#include "engine/graphics/atlas.h"
#include "engine/prefab.h"

class WorldCamera : public Component {
 public:
  float size = 1.8f;
  Color background{0.06f, 0.08f, 0.14f, 1};
  bool grey = false;     // the world without colours; the interface keeps its own
  float greyOffset = 0;  // added to the grey world's light; -1: black

  static WorldCamera* Current();  // the first active one, or none

  // From world units to those of the interface's virtual screen, and back.
  Affine ToInterface() const;
  Rect Visible() const;  // in world units

  FIELDS(size, background, grey, greyOffset)
};

// Between places in the world and points of the interface.
Vec2 WorldToInterface(Vec2 world);
Vec2 InterfaceToWorld(Vec2 point);

// What stands behind everything where the camera shows the sky: two colours, or a picture that fills the view and
// follows the camera by a part of its way.
class SkyBox : public Component {
 public:
  bool isEnabled = true;
  Color top{0.55f, 0.8f, 0.95f, 1}, bottom{0.9f, 0.97f, 0.9f, 1};
  const Sprite* picture = nullptr;
  float follow = 0.9f;    // 1: as far away as the sky
  float horizon = -1000;  // in the world; below it the scene hides the sky

  void Draw(Batcher& batcher, const WorldCamera& camera) const;

  FIELDS(isEnabled, top, bottom, picture, follow, horizon)

 private:
  void DrawColours(Batcher& batcher, Rect view) const;
  void DrawPicture(Batcher& batcher, Rect view) const;
};

// All drawables of the world by layer, order and tree. `afterGround` is called between the floor and what lies on it.
void DrawWorld(Batcher& batcher, const std::function<void()>& afterGround);

bool ParseField(const std::string& text, SortingLayer& layer);
