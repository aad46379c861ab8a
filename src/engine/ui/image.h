// A picture in the interface.
#pragma once
#include "engine/drawable.h"
#include "engine/graphics/atlas.h"
#include "engine/prefab.h"
#include "engine/ui/layout_element.h"

enum class ImageType : uint8_t { Simple, Sliced, Tiled, Filled };
enum class FillMethod : uint8_t { Right, Left, Up, Down, Clockwise, Counterclockwise };  // Clockwise from the top
bool ParseField(const std::string& text, ImageType& value);
bool ParseField(const std::string& text, FillMethod& value);

class Image : public Drawable, public LayoutElement {
 public:
  const Sprite* sprite = nullptr;  // none: a plain rectangle when it has a size
  Color color;
  ImageType type = ImageType::Simple;
  FillMethod fill = FillMethod::Right;
  float fillAmount = 1;
  bool grey = false;
  bool keepsShape = false;  // the picture fits into the node without being stretched
  bool isEnabled = true;

  void SetNativeSize();
  void SetColor(Color value) override { color = value; }
  void OnCreated() override;
  void Draw(Batcher& batcher, const Affine& world, float alpha) override;
  Vec2 PreferredSize() override { return sprite ? sprite->size : node->Size(); }

  FIELDS(sprite, color, type, fill, fillAmount, grey, keepsShape)

 private:
  void DrawFilled(Batcher& batcher, const Affine& world, Rect rect, Color shown);
  void DrawShortened(Batcher& batcher, const Affine& world, Rect rect, Color shown);
  void DrawSector(Batcher& batcher, const Affine& world, Rect rect, Color shown);
};
