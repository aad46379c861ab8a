// A list of any length with a handful of cells: those that scroll out of sight show what scrolls in.
#pragma once
#include <deque>

#include "engine/ui/scroll_rect.h"

enum class Arrangement : uint8_t { Horizontal, Vertical };
enum class HorizontalAlign : uint8_t { Left, Middle, Right };
enum class VerticalAlign : uint8_t { Top, Middle, Bottom };

// A cell that waits to be filled.
struct RenderItem {
  bool inited = false;
  int index = 0;
  Handle<Node> transform;
};

// First come, first filled; an entry waits only once.
class RenderItemQueue {
 public:
  void Enqueue(const RenderItem& item);
  RenderItem Dequeue();
  int Count() const { return int(items.size()); }
  bool RemoveIndex(int index);
  bool Contains(int index) const;
  void Clear() { items.clear(); }

 private:
  std::deque<RenderItem> items;
};

class ScrollList : public Component {
 public:
  Arrangement arrangement = Arrangement::Vertical;
  int MaxPerLine = 1;
  float rowSpace = 0, columuSpace = 0;
  HorizontalAlign horizontalAlign = HorizontalAlign::Left;
  VerticalAlign verticalAlign = VerticalAlign::Top;
  Handle<Node> Child;  // the cell's template
  int childAlign = 0;  // where few entries stand: 0 upper left … 8 lower right
  Vec3 childLoaclScale{1, 1, 1};
  Vec2 startOffset, contenOffset;
  int defaultStartIndex = 0;  // the first line after a rebuild; earlier ones are never shown
  Vec2 itemSize;
  int renderCountPerFrame = 0;  // a rebuild fills so many cells a picture; 0: all at once
  bool IsSnap = false;
  Maybe<Node> snapCenterTran;
  float snapSpeed = 3, snapInterval = 5;

  std::function<void(int index, Node* cell)> onItemRender;

  void Init();
  int ChildCount() const { return childCount; }
  void SetChildCount(int count);
  void ReBuild(bool backTop);
  int TotalCount() const { return totalCount; }
  Node* ItemPar() const { return content; }

  void OnCreated() override { Init(); }
  void Update() override;
  void LateUpdate() override;

  FIELDS(arrangement, MaxPerLine, rowSpace, columuSpace, horizontalAlign, verticalAlign, Child, childAlign,
         childLoaclScale, startOffset, contenOffset, defaultStartIndex, itemSize, renderCountPerFrame, IsSnap,
         snapCenterTran, snapSpeed, snapInterval)

 private:
  struct Cell {
    Handle<Node> node;
    int entry;
  };

  bool IsVertical() const { return arrangement == Arrangement::Vertical; }
  float LinePitch() const { return IsVertical() ? itemSize.y + rowSpace : itemSize.x + columuSpace; }
  int LinesInView() const;
  Vec3 PlaceOf(int entry) const;
  void AddCell();
  void SizeContent();
  void SetMargins();
  void SetStart();
  int GetCurLineIndex() const;
  void OnValueChanged();
  void UpdateRectItem(int line, bool force);
  void Fill(Cell& cell);
  void Snap();
  int NearestLine() const;

  bool IsInit = false;
  Handle<ScrollRect> scrollRect;
  Handle<Node> content;
  Vec2 viewPort, startPos;
  float marginTop = 0, marginLeft = 0;
  std::vector<Cell> items;
  int childCount = 0, totalCount = 0, scrollLineIndex = 0;
  RenderItemQueue renderItemQueue;
};
